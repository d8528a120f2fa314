package com.corvane.velmora

import android.webkit.CookieManager
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** What servers have set through requests and in web views, also what they keep from scripts. */
class CookieStore : Module() {
  override fun definition() = ModuleDefinition {
    Name("CookieStore")

    Function("read") { url: String ->
      CookieManager.getInstance().getCookie(url) ?: ""
    }
  }
}
