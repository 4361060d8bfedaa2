package app.razude.sharing

import android.content.Intent
import android.net.Uri
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.functions.Coroutine
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.withContext

/** Reads what `expo-sharing` leaves out of a share; `src/platform/sharedContent.ts` calls it. */
class SharedExtrasModule : Module() {
  // A running app is handed the new intent, while its activity keeps the one that started it.
  private var latest: Intent? = null

  private val shared: Intent?
    get() = latest ?: appContext.currentActivity?.intent

  override fun definition() = ModuleDefinition {
    Name("SharedExtras")

    OnNewIntent { latest = it }

    OnActivityDestroys { latest = null }

    /** The text beside shared files, or formatted text on its own. */
    Function("readCaption") {
      shared?.getCharSequenceExtra(Intent.EXTRA_TEXT)?.toString()
    }

    /** The address of a shared file, also of a text file. */
    Function("readFileAddress") {
      readFile()?.toString()
    }

    // The other app may hand over gigabytes, or keep this one waiting, which only a thread of its own can bear.
    AsyncFunction("readText") Coroutine { address: String, enough: Int ->
      withContext(Dispatchers.IO) { readText(Uri.parse(address), enough) }
    }

    Function("clear") {
      shared?.removeExtra(Intent.EXTRA_STREAM)
      shared?.removeExtra(Intent.EXTRA_TEXT)
    }
  }

  @Suppress("DEPRECATION")
  private fun readFile(): Uri? = shared?.getParcelableExtra<Uri>(Intent.EXTRA_STREAM)

  /** Stops soon after `enough` letters. */
  private fun readText(file: Uri, enough: Int): String? {
    val context = appContext.reactContext ?: throw Exceptions.ReactContextLost()
    return context.contentResolver.openInputStream(file)?.reader()?.use { reader ->
      val part = CharArray(8192)
      buildString {
        while (length < enough) {
          val count = reader.read(part)
          if (count < 0) break
          append(part, 0, count)
        }
      }
    }
  }
}
