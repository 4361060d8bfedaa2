package app.razude.installer

import android.content.Context
import android.content.Intent
import android.net.Uri
import android.os.Build
import android.provider.Settings
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Lets a build that is not from a store update itself; `src/platform/apkInstaller.ts` calls it. */
class ApkInstallerModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  override fun definition() = ModuleDefinition {
    Name("ApkInstaller")

    Function("canInstall") {
      // Before Android 8 one switch for the whole phone decides, and the installer itself asks for it.
      Build.VERSION.SDK_INT < Build.VERSION_CODES.O ||
        context.packageManager.canRequestPackageInstalls()
    }

    Function("requestInstallPermission") {
      if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.O) {
        val app = Uri.parse("package:${context.packageName}")
        context.startActivity(
          Intent(Settings.ACTION_MANAGE_UNKNOWN_APP_SOURCES, app)
            .addFlags(Intent.FLAG_ACTIVITY_NEW_TASK)
        )
      }
    }

    // Android refuses a package of this name with another certificate, but would install one of another name.
    AsyncFunction("isOwnPackage") { fileUri: String ->
      val path = Uri.parse(fileUri).path
      val found = path?.let { context.packageManager.getPackageArchiveInfo(it, 0) }
      found?.packageName == context.packageName
    }

    AsyncFunction("open") { contentUri: String ->
      context.startActivity(
        Intent(Intent.ACTION_VIEW)
          .setDataAndType(Uri.parse(contentUri), "application/vnd.android.package-archive")
          .addFlags(Intent.FLAG_ACTIVITY_NEW_TASK or Intent.FLAG_GRANT_READ_URI_PERMISSION)
      )
    }
  }
}
