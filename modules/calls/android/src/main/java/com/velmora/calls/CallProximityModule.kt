package com.velmora.calls

import android.os.PowerManager
import android.os.PowerManager.PROXIMITY_SCREEN_OFF_WAKE_LOCK
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Turns the screen off while the phone is held to an ear. */
class CallProximityModule : Module() {
  private val lock by lazy {
    appContext.reactContext?.getSystemService(PowerManager::class.java)
      ?.takeIf { it.isWakeLockLevelSupported(PROXIMITY_SCREEN_OFF_WAKE_LOCK) }
      ?.newWakeLock(PROXIMITY_SCREEN_OFF_WAKE_LOCK, "velmora:call")
      ?.apply { setReferenceCounted(false) }
  }

  override fun definition() = ModuleDefinition {
    Name("CallProximity")

    /** Answers whether the phone can do it. */
    AsyncFunction("setEnabled") { on: Boolean ->
      lock?.run { if (on) acquire() else release(PowerManager.RELEASE_FLAG_WAIT_FOR_NO_PROXIMITY) } != null
    }

    OnDestroy { lock?.release() }
  }
}
