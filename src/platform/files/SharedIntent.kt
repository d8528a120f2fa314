package com.corvane.velmora

import android.content.Intent
import android.net.Uri

/** Of a share as plain text only the text is read, and of any other only the files: the text becomes one of them. */
fun Intent.keepTogether() {
  val files = when (val shared = extras?.get(Intent.EXTRA_STREAM)) {
    is Uri -> arrayListOf(shared)
    is List<*> -> ArrayList(shared.filterIsInstance<Uri>())
    else -> return
  }
  getCharSequenceExtra(Intent.EXTRA_TEXT)?.let { files.add(Uri.fromParts("text", it.toString(), null)) }
  action = Intent.ACTION_SEND_MULTIPLE
  putParcelableArrayListExtra(Intent.EXTRA_STREAM, files)
}
