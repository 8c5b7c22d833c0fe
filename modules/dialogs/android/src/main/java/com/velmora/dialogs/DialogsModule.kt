package com.velmora.dialogs

import androidx.fragment.app.DialogFragment
import androidx.fragment.app.FragmentActivity
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** What React Native calls the one alert that it shows. */
private const val ALERT = "com.facebook.catalyst.react.dialog.DialogModule"

/** React Native shows alerts, and leaves it to their readers to close them. */
class DialogsModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("Dialogs")

    AsyncFunction("dismiss") {
      val windows = (appContext.currentActivity as? FragmentActivity)?.supportFragmentManager
      // Also while the app is behind others, where a plain dismissal would fail.
      (windows?.findFragmentByTag(ALERT) as? DialogFragment)?.dismissAllowingStateLoss()
      Unit
    }.runOnQueue(Queues.MAIN)
  }
}
