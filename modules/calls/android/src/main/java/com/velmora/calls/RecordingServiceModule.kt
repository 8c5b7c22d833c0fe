package com.velmora.calls

import android.content.Intent
import com.facebook.react.bridge.Arguments
import com.facebook.react.bridge.ReactContext
import com.facebook.react.jstasks.HeadlessJsTaskConfig
import com.facebook.react.jstasks.HeadlessJsTaskContext
import expo.modules.kotlin.Promise
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** The app registers a task of this name that never ends by itself. */
private const val TASK = "KeepTimers"

class RecordingServiceModule : Module() {
  /** As long as a task runs, the app's timers go on behind other apps. */
  private var task: Int? = null

  override fun definition() = ModuleDefinition {
    Name("RecordingService")

    AsyncFunction("start") { title: String, text: String, url: String?, isIdle: Boolean, promise: Promise ->
      RecordingService.start(requireNotNull(appContext.reactContext), title, text, url, isIdle, promise)
      if (task == null) task = tasks()?.startTask(HeadlessJsTaskConfig(TASK, Arguments.createMap(), 0, true))
      Unit
    }.runOnQueue(Queues.MAIN)

    AsyncFunction("stop") {
      appContext.reactContext?.let { it.stopService(Intent(it, RecordingService::class.java)) }
      task?.let { tasks()?.finishTask(it) }
      task = null
      Unit
    }.runOnQueue(Queues.MAIN)
  }

  private fun tasks(): HeadlessJsTaskContext? =
    (appContext.reactContext as? ReactContext)?.let { HeadlessJsTaskContext.getInstance(it) }
}
