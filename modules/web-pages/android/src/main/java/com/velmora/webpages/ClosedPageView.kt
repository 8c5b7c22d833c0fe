package com.velmora.webpages

import android.content.Context
import android.graphics.Bitmap
import android.view.View
import android.view.ViewGroup
import android.webkit.PermissionRequest
import com.facebook.react.views.view.ReactViewGroup
import com.reactnativecommunity.webview.RNCWebChromeClient
import com.reactnativecommunity.webview.RNCWebView

/** Holds a web view whose pages, with all frames in them, get neither the microphone nor the camera. */
class ClosedPageView(context: Context) : ReactViewGroup(context) {
  override fun onLayout(changed: Boolean, left: Int, top: Int, right: Int, bottom: Int) {
    super.onLayout(changed, left, top, right, bottom)
    // By now the web view is in its place and has its properties, which give it a client of their own.
    close(this)
  }

  private fun close(view: View) {
    if (view is RNCWebView) {
      if (view.webChromeClient !is ClosedPageClient) view.webChromeClient = ClosedPageClient(view)
    } else if (view is ViewGroup) {
      for (index in 0 until view.childCount) close(view.getChildAt(index))
    }
  }
}

/** The library's own client grants whatever the app itself may use, and asks nobody. */
private class ClosedPageClient(view: RNCWebView) : RNCWebChromeClient(view) {
  override fun onPermissionRequest(request: PermissionRequest) = request.deny()

  /** Some web views end the app when a video has neither a poster nor this. */
  override fun getDefaultVideoPoster(): Bitmap = Bitmap.createBitmap(1, 1, Bitmap.Config.ARGB_8888)
}
