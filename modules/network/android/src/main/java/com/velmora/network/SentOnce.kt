package com.velmora.network

import java.util.concurrent.TimeUnit.NANOSECONDS
import okhttp3.ConnectionPool
import okhttp3.Interceptor
import okhttp3.Protocol
import okhttp3.RequestBody
import okhttp3.Response
import okio.BufferedSink

/** Many sites hang up on a quiet line after five seconds, and the client looks only after ten whether it still stands. */
private val DOUBTFUL_SECONDS = 4..10

/**
 * Lets nothing be sent twice. When the line goes before an answer has come, the client would send the same again by
 * itself, which the site may have carried out already. So the app hears of the failure, and looks.
 */
class SentOnce(private val lines: ConnectionPool) : Interceptor {
  @Volatile private var quietSince = 0L

  override fun intercept(chain: Interceptor.Chain): Response {
    val request = chain.request()
    val body = request.body ?: return noted(chain.proceed(request))
    if (NANOSECONDS.toSeconds(System.nanoTime() - quietSince) in DOUBTFUL_SECONDS) lines.evictAll()
    return noted(chain.proceed(request.newBuilder().method(request.method, OneShotBody(body)).build()))
  }

  /** Newer lines tell by themselves when they end. */
  private fun noted(response: Response) = response.also {
    if (it.protocol == Protocol.HTTP_1_1) quietSince = System.nanoTime()
  }
}

private class OneShotBody(private val body: RequestBody) : RequestBody() {
  override fun contentType() = body.contentType()
  override fun contentLength() = body.contentLength()
  override fun writeTo(sink: BufferedSink) = body.writeTo(sink)
  override fun isOneShot() = true
}
