// Compiled against stand-ins for the system's classes only: nothing of this module has run on a phone yet.
package com.velmora.calls

import android.Manifest.permission.RECORD_AUDIO
import android.app.Notification
import android.app.PendingIntent
import android.app.Service
import android.content.Context
import android.content.Intent
import android.content.pm.PackageManager
import android.content.pm.ServiceInfo
import android.net.Uri
import android.os.IBinder
import android.os.PowerManager
import androidx.core.app.NotificationChannelCompat
import androidx.core.app.NotificationCompat
import androidx.core.app.NotificationManagerCompat
import androidx.core.app.ServiceCompat
import expo.modules.kotlin.Promise
import expo.modules.kotlin.exception.toCodedException

private const val CHANNEL = "calls"
private const val NOTIFICATION_ID = 1

/** Keeps the app and its microphone going behind other apps, and says so in a notification. */
class RecordingService : Service() {
  companion object {
    /** The starts that the system has not carried out yet. Only the main thread touches them. */
    private val waiting = ArrayDeque<Promise>()

    fun start(context: Context, title: String, text: String, url: String?, isIdle: Boolean, promise: Promise) {
      val intent = Intent(context, RecordingService::class.java)
        .putExtra("title", title)
        .putExtra("text", text)
        .putExtra("url", url)
        .putExtra("isIdle", isIdle)
      // Not startForegroundService, which ends the whole app when a stop overtakes the start.
      context.startService(intent)
      waiting.add(promise)
    }
  }

  /** Sound keeps the phone from sleeping, but there is none while a lost line is sought. */
  private val wakeLock by lazy {
    getSystemService(PowerManager::class.java)
      .newWakeLock(PowerManager.PARTIAL_WAKE_LOCK, "velmora:service")
      .apply { setReferenceCounted(false) }
  }

  override fun onBind(intent: Intent?): IBinder? = null

  override fun onDestroy() {
    wakeLock.release()
    super.onDestroy()
  }

  override fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int {
    val start = waiting.removeFirstOrNull()
    try {
      ServiceCompat.startForeground(this, NOTIFICATION_ID, notificationFor(intent), serviceType())
      if (intent?.getBooleanExtra("isIdle", false) == true) wakeLock.release() else wakeLock.acquire()
      start?.resolve(null)
    } catch (error: RuntimeException) {
      // The app has left the foreground meanwhile.
      stopSelf()
      start?.reject(error.toCodedException())
    }
    return START_NOT_STICKY
  }

  /** Since Android 14 the microphone's type is refused to whoever may not record; such a call only listens. */
  private fun serviceType(): Int {
    val mayRecord = checkSelfPermission(RECORD_AUDIO) == PackageManager.PERMISSION_GRANTED
    return if (mayRecord) ServiceInfo.FOREGROUND_SERVICE_TYPE_MICROPHONE
    else ServiceInfo.FOREGROUND_SERVICE_TYPE_MEDIA_PLAYBACK
  }

  private fun notificationFor(intent: Intent?): Notification {
    val channel = NotificationChannelCompat.Builder(CHANNEL, NotificationManagerCompat.IMPORTANCE_LOW)
      .setName(getString(R.string.calls_channel))
      .build()
    NotificationManagerCompat.from(this).createNotificationChannel(channel)
    return NotificationCompat.Builder(this, CHANNEL)
      .setSmallIcon(icon())
      .setContentTitle(intent?.getStringExtra("title"))
      .setContentText(intent?.getStringExtra("text"))
      .setContentIntent(openingOf(intent?.getStringExtra("url")))
      .setForegroundServiceBehavior(NotificationCompat.FOREGROUND_SERVICE_IMMEDIATE)
      .setOngoing(true)
      .build()
  }

  /** The icon of all the app's notifications, which the app's manifest names. */
  private fun icon(): Int =
    packageManager.getApplicationInfo(packageName, PackageManager.GET_META_DATA)
      .metaData.getInt("expo.modules.notifications.default_notification_icon")

  /** What a tap opens: the app's own address, or the app as it was left. */
  private fun openingOf(url: String?): PendingIntent? {
    val intent = if (url == null) packageManager.getLaunchIntentForPackage(packageName)
    else Intent(Intent.ACTION_VIEW, Uri.parse(url)).setPackage(packageName)
    val flags = PendingIntent.FLAG_UPDATE_CURRENT or PendingIntent.FLAG_IMMUTABLE
    return intent?.let { PendingIntent.getActivity(this, 0, it, flags) }
  }
}
