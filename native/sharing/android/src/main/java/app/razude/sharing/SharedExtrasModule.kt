package app.razude.sharing

import android.content.Intent
import android.net.Uri
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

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

    /** The text beside shared files. */
    Function("readCaption") {
      shared?.getCharSequenceExtra(Intent.EXTRA_TEXT)?.toString()
    }

    /** The address of a shared file, also of a text file. */
    Function("readFileAddress") {
      readFile()?.toString()
    }

    Function("clear") {
      shared?.removeExtra(Intent.EXTRA_STREAM)
    }
  }

  @Suppress("DEPRECATION")
  private fun readFile(): Uri? = shared?.getParcelableExtra<Uri>(Intent.EXTRA_STREAM)
}
