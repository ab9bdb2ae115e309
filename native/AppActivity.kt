package id.dorirur.lapangan

import android.content.Intent
import android.net.ConnectivityManager
import android.os.Build
import android.os.Bundle
import android.view.KeyEvent
import android.view.MotionEvent
import androidx.lifecycle.Lifecycle
import com.facebook.react.ReactActivity
import com.facebook.react.common.LifecycleState

/** What the app's window does beyond React Native's own. */
abstract class AppActivity : ReactActivity() {
  override fun onCreate(savedInstanceState: Bundle?) {
    super.onCreate(savedInstanceState)
    reactHost?.addBeforeDestroyListener(onScreensLost)
  }

  override fun onStart() {
    super.onStart()
    // On Android 12 and 13, Expo's fading of the splash screen can end the app, or leave that screen over it for good.
    // Android has one of its own.
    if (Build.VERSION.SDK_INT in 31..33) splashScreen.clearOnExitAnimationListener()
  }

  override fun onResume() {
    super.onResume()
    lookForInternet.run()
  }

  override fun onPause() {
    window.decorView.removeCallbacks(lookForInternet)
    super.onPause()
  }

  override fun onDestroy() {
    reactHost?.removeBeforeDestroyListener(onScreensLost)
    super.onDestroy()
  }

  /**
   * Android looks ever more rarely whether a network leads to the internet again, at last every ten minutes, and the
   * app counts as offline until then. Every two minutes it is to begin anew: it then looks at least once a minute, and
   * the phone's radio still rests. This does nothing while the network is known to work.
   */
  private val lookForInternet = object : Runnable {
    override fun run() {
      getSystemService(ConnectivityManager::class.java)?.reportNetworkConnectivity(null, true)
      window.decorView.postDelayed(this, 120_000)
    }
  }

  /** React Native takes all screens down when new scripts come over the air, but also in two cases without a return. */
  private val onScreensLost: () -> Unit = {
    // A run in the background has ended just as the window opened. New screens come, but React Native has forgotten
    // their window: no dialog would open and no timer run.
    window.decorView.post {
      if (lifecycle.currentState == Lifecycle.State.RESUMED) reactHost?.onHostResume(this)
    }
    // Native code has failed. React Native would close the app, but `expo-updates` keeps it open with a blank window.
    // With new scripts React Native never returns to its first state, so they may take as long as they need. A build for
    // trying shows the failure instead.
    if (!BuildConfig.DEBUG && reactHost?.lifecycleState == LifecycleState.BEFORE_CREATE) {
      window.decorView.postDelayed({
        check(isDestroyed || reactHost?.currentReactContext != null) { "A failure has taken all screens down." }
      }, 10_000)
    }
  }

  /**
   * Android ends the app in the background when it needs memory, but keeps its window among the recent ones. After a
   * tap on a server's notice it makes that window anew and hands the notice over at once. Before the first screen is
   * there, Expo would drop it.
   */
  override fun onNewIntent(intent: Intent) {
    val hasScreen = (reactDelegate?.reactRootView?.childCount ?: 0) > 0
    if (hasScreen) super.onNewIntent(intent)
    else window.decorView.postDelayed({ if (!isDestroyed) onNewIntent(intent) }, 100)
  }

  /**
   * The screen that cuts a profile photo answers 204 when it can't read the photo. `expo-image-picker` would fail on that
   * where no script can catch it, and all screens would go. So the library hears that the user has cancelled, and
   * `platform/image-picker` hears of the failure.
   */
  override fun onActivityResult(requestCode: Int, resultCode: Int, data: Intent?) {
    if (resultCode != 204) return super.onActivityResult(requestCode, resultCode, data)
    reactHost?.currentReactContext?.emitDeviceEvent("photoNotCut")
    super.onActivityResult(requestCode, RESULT_CANCELED, null)
  }

  /**
   * The camera has a window of its own. There Android answers the first press of a volume key with its panel alone, but
   * React Native tells this window when the key is let go.
   */
  override fun onKeyUp(keyCode: Int, event: KeyEvent): Boolean {
    if (keyCode == KeyEvent.KEYCODE_VOLUME_UP || keyCode == KeyEvent.KEYCODE_VOLUME_DOWN) {
      reactHost?.currentReactContext?.emitDeviceEvent("volumeKeyUp")
    }
    return super.onKeyUp(keyCode, event)
  }

  /**
   * Android's scroll view may ask where a finger is that has just been lifted from beside another one, and the app
   * would close. The next touch starts afresh anyway.
   */
  override fun dispatchTouchEvent(event: MotionEvent): Boolean =
    try {
      super.dispatchTouchEvent(event)
    } catch (error: IllegalArgumentException) {
      false
    }
}
