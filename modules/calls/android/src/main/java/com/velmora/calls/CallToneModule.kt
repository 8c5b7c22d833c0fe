package com.velmora.calls

import android.media.AudioAttributes
import android.media.AudioManager
import android.media.MediaPlayer
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Plays one tone of a call over and over, as loud as the phone itself rings or as calls are. */
class CallToneModule : Module() {
  private var player: MediaPlayer? = null

  private val audio by lazy { appContext.reactContext?.getSystemService(AudioManager::class.java) }
  private val focusListener = AudioManager.OnAudioFocusChangeListener {}

  override fun definition() = ModuleDefinition {
    Name("CallTone")

    AsyncFunction("ring") {
      // Music rests meanwhile.
      audio?.requestAudioFocus(focusListener, AudioManager.STREAM_RING, AudioManager.AUDIOFOCUS_GAIN_TRANSIENT)
      play(R.raw.call_ringtone, AudioAttributes.USAGE_NOTIFICATION_RINGTONE)
    }.runOnQueue(Queues.MAIN)

    AsyncFunction("ringBack") {
      play(R.raw.call_ringback, AudioAttributes.USAGE_VOICE_COMMUNICATION_SIGNALLING)
    }.runOnQueue(Queues.MAIN)

    AsyncFunction("stop") { stop() }.runOnQueue(Queues.MAIN)

    OnDestroy { stop() }
  }

  private fun play(sound: Int, usage: Int) {
    val context = requireNotNull(appContext.reactContext)
    player?.release()
    val attributes = AudioAttributes.Builder()
      .setUsage(usage)
      .setContentType(AudioAttributes.CONTENT_TYPE_SONIFICATION)
      .build()
    player = MediaPlayer.create(context, sound, attributes, AudioManager.AUDIO_SESSION_ID_GENERATE)
    player?.isLooping = true
    player?.start()
  }

  private fun stop() {
    player?.release()
    player = null
    audio?.abandonAudioFocus(focusListener)
  }
}
