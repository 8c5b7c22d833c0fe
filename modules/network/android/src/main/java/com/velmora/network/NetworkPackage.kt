package com.velmora.network

import android.app.Application
import android.content.Context
import com.facebook.react.modules.network.OkHttpClientProvider
import expo.modules.core.interfaces.ApplicationLifecycleListener
import expo.modules.core.interfaces.Package
import okhttp3.ConnectionPool

/** Gives the app's networking its client, before anything is sent. */
class NetworkPackage : Package {
  override fun createApplicationLifecycleListeners(context: Context) =
    listOf(
      object : ApplicationLifecycleListener {
        override fun onCreate(application: Application) {
          OkHttpClientProvider.setOkHttpClientFactory {
            val lines = ConnectionPool()
            OkHttpClientProvider.createClientBuilder().connectionPool(lines).addInterceptor(SentOnce(lines)).build()
          }
        }
      },
    )
}
