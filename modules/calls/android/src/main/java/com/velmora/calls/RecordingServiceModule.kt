package com.velmora.calls

import android.content.Intent
import expo.modules.kotlin.Promise
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

class RecordingServiceModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("RecordingService")

    AsyncFunction("start") { title: String, text: String, url: String?, promise: Promise ->
      RecordingService.start(requireNotNull(appContext.reactContext), title, text, url, promise)
    }.runOnQueue(Queues.MAIN)

    AsyncFunction("stop") {
      appContext.reactContext?.let { it.stopService(Intent(it, RecordingService::class.java)) }
      Unit
    }.runOnQueue(Queues.MAIN)
  }
}
