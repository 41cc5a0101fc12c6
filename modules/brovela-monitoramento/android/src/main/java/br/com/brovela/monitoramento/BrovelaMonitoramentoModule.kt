package br.com.brovela.monitoramento

import android.app.ActivityManager
import android.app.ApplicationExitInfo
import android.content.Context
import android.os.Build
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import org.json.JSONArray
import org.json.JSONObject

/** Tells how the app's process ended, from the record that Android keeps since version 11. */
class BrovelaMonitoramentoModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("BrovelaMonitoramento")

    AsyncFunction("saidasDesde") { instante: Double ->
      saidasDesde(instante.toLong()).toString()
    }
  }

  private fun saidasDesde(instante: Long): JSONArray {
    val saidas = JSONArray()
    val contexto = appContext.reactContext
    if (contexto == null || Build.VERSION.SDK_INT < Build.VERSION_CODES.R) return saidas
    val gerente = contexto.getSystemService(Context.ACTIVITY_SERVICE) as ActivityManager
    for (saida in gerente.getHistoricalProcessExitReasons(null, 0, 0)) {
      val tipo = when (saida.reason) {
        ApplicationExitInfo.REASON_CRASH -> "app_crash_java"
        ApplicationExitInfo.REASON_CRASH_NATIVE -> "app_crash_nativo"
        ApplicationExitInfo.REASON_ANR -> "app_anr"
        else -> continue
      }
      if (saida.timestamp > instante) saidas.put(JSONObject().put("tipo", tipo).put("instante", saida.timestamp))
    }
    return saidas
  }
}
