package id.dorirur.lapangan

import android.location.Geocoder
import com.facebook.react.ReactPackage
import com.facebook.react.bridge.Arguments
import com.facebook.react.bridge.NativeModule
import com.facebook.react.bridge.Promise
import com.facebook.react.bridge.ReactApplicationContext
import com.facebook.react.bridge.ReactContextBaseJavaModule
import com.facebook.react.bridge.ReactMethod
import com.facebook.react.uimanager.ViewManager
import java.util.Locale
import kotlin.concurrent.thread

/**
 * Finds the address of a point. `expo-location` would wait for the network on the one thread that all of Expo's libraries
 * share. On a weak signal that takes 15 seconds and more, in which no photo is made ready and no request gets its token.
 */
class AddressFinder(context: ReactApplicationContext) : ReactContextBaseJavaModule(context) {
  override fun getName() = "AddressFinder"

  @ReactMethod
  fun find(latitude: Double, longitude: Double, promise: Promise) {
    thread {
      try {
        val geocoder = Geocoder(reactApplicationContext, Locale.getDefault())
        @Suppress("DEPRECATION")
        val address = geocoder.getFromLocation(latitude, longitude, 1)?.firstOrNull()
        val found = Arguments.createArray()
        if (address != null) {
          val parts = Arguments.createMap()
          parts.putString("street", address.thoroughfare)
          parts.putString("name", address.featureName)
          parts.putString("district", address.subLocality)
          parts.putString("subregion", address.subAdminArea)
          parts.putString("city", address.locality)
          parts.putString("region", address.adminArea)
          found.pushMap(parts)
        }
        promise.resolve(found)
      } catch (failure: Exception) {
        promise.reject(failure)
      }
    }
  }
}

/** The app's own native modules. */
class AppPackage : ReactPackage {
  override fun createNativeModules(reactContext: ReactApplicationContext): List<NativeModule> =
    listOf(AddressFinder(reactContext))

  override fun createViewManagers(reactContext: ReactApplicationContext): List<ViewManager<*, *>> = emptyList()
}
