package com.velmora.webpages

import android.webkit.CookieManager
import android.webkit.WebStorage
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** What the pages shown inside the app keep on the phone, and the view that holds them. */
class WebPagesModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("WebPages")

    AsyncFunction("forget") {
      WebStorage.getInstance().deleteAllData()
      CookieManager.getInstance().removeAllCookies(null)
    }.runOnQueue(Queues.MAIN)

    View(ClosedPageView::class) {}
  }
}
