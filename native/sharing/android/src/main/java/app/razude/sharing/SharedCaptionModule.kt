package app.razude.sharing

import android.content.Intent
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Reads the text beside shared files, which `expo-sharing` leaves out; `src/platform/sharedContent.ts` calls it. */
class SharedCaptionModule : Module() {
  // A running app is handed the new intent, while its activity keeps the one that started it.
  private var latest: Intent? = null

  override fun definition() = ModuleDefinition {
    Name("SharedCaption")

    OnNewIntent { latest = it }

    OnActivityDestroys { latest = null }

    Function("read") {
      val intent = latest ?: appContext.currentActivity?.intent
      intent?.getCharSequenceExtra(Intent.EXTRA_TEXT)?.toString()
    }
  }
}
