package id.dorirur.lapangan

import com.facebook.react.internal.featureflags.ReactNativeFeatureFlags
import com.facebook.react.internal.featureflags.ReactNativeNewArchitectureFeatureFlagsDefaults
import com.facebook.react.modules.network.NetworkingModule
import com.facebook.react.modules.network.OkHttpClientProvider
import java.net.Inet6Address
import java.util.concurrent.TimeUnit
import okhttp3.ConnectionPool
import okhttp3.Dns
import okhttp3.Protocol
import okhttp3.RequestBody
import okio.BufferedSink

/** What React Native is to do otherwise. It must be loaded, but not yet running. */
fun changeReactSettings() {
  ReactNativeFeatureFlags.dangerouslyForceOverride(Switches)

  // For requests, pictures and the sync's stream.
  OkHttpClientProvider.setOkHttpClientFactory {
    OkHttpClientProvider.createClientBuilder()
      // A gap in the signal or a long sleep may leave a connection that carries nothing any more, and nobody tells the
      // phone. With HTTP/2 all requests to a server would share it, and fail long after the signal is back. So each has
      // its own, and only one that nobody uses is kept, for some seconds.
      .protocols(listOf(Protocol.HTTP_1_1))
      .connectionPool(ConnectionPool(1, 20, TimeUnit.SECONDS))
      .dns(Ipv4First)
      .connectTimeout(20, TimeUnit.SECONDS)
      // The sync service sends something every 20 seconds.
      .readTimeout(1, TimeUnit.MINUTES)
      .build()
  }
  // For requests alone. They have a limit of their own, of five minutes at most. Ten may go to a server at a time,
  // because the photo queue takes five. Pictures stay at five: the more of them share a thin line, the later the first
  // is there.
  NetworkingModule.setCustomClientBuilder { settings ->
    val client = settings.readTimeout(5, TimeUnit.MINUTES).build()
    client.dispatcher.maxRequestsPerHost = 10
    // Each write gets a new connection. One that was used before may be closed already, and then the write would fail.
    settings.addInterceptor { chain ->
      val request = chain.request()
      if (request.method != "GET") client.connectionPool.evictAll()
      val once = request.body?.let { request.newBuilder().method(request.method, SentOnce(it)).build() }
      chain.proceed(once ?: request)
    }
  }
}

/**
 * When a connection breaks, the client sends the request again by itself, although the server may have it already. With
 * this body it fails instead, and the app looks whether the write was done.
 */
private class SentOnce(private val body: RequestBody) : RequestBody() {
  override fun contentType() = body.contentType()
  override fun contentLength() = body.contentLength()
  override fun isOneShot() = true
  override fun writeTo(sink: BufferedSink) = body.writeTo(sink)
}

/** A Wi-Fi may hand out IPv6 that leads nowhere. Browsers soon turn to IPv4, but this client tries one by one. */
private object Ipv4First : Dns {
  override fun lookup(hostname: String) = Dns.SYSTEM.lookup(hostname).sortedBy { it is Inet6Address }
}

/** Faults of React Native 0.86 that its own switches end. */
private object Switches : ReactNativeNewArchitectureFeatureFlagsDefaults() {
  /**
   * With each tap on a text field, it looks for the next thing that a hardware keyboard could go to. It reads the
   * screen's tree for that while another thread may replace it, and then the app closes. Without this search, Android
   * does its own.
   */
  override fun enableCustomFocusSearchOnClippedElementsAndroid() = false

  /**
   * Where several views, one inside the other, get a counterpart on Android at once, a change may name the wrong one as
   * their parent, and all screens go. Later versions have this mend without a switch.
   */
  override fun fixDifferentiatorParentTagForUnflattenCase() = true
}
