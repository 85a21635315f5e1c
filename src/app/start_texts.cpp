#include "app/start_texts.h"

#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/preferences.h"
#include "localization/localization_manager.h"

namespace {

StartTexts English() {
  return {application.productName + " is running already.",
          "Some files of the app are missing or damaged.\n"
          "If trying again doesn't help, please install the app again.\n"
          "Your own notes stay as they are.",
          "Try again", "Close"};
}

StartTexts German() {
  return {application.productName + " läuft bereits.",
          "Einige Dateien der App fehlen oder sind beschädigt.\n"
          "Wenn ein neuer Versuch nicht hilft, installieren Sie die App bitte neu.\n"
          "Ihre Notizen bleiben erhalten.",
          "Noch einmal", "Schließen"};
}

// The font of the system's boxes may lack the characters, so English stands beside them.
StartTexts Chinese() {
  const StartTexts english = English();
  return {application.productName + " 已在运行。\n" + english.runningAlready,
          "应用的部分文件缺失或已损坏。\n如果重试无效，请重新安装应用。您的笔记不受影响。\n\n" +
              english.damagedFiles,
          "重试 " + english.tryAgain, "关闭 " + english.close};
}

}  // namespace

StartTexts GetStartTexts() {
  const std::string language =
      Preferences::GetText(LocalizationManager().userSetLanguageKey, SystemLanguage());
  if (language.starts_with("German")) return German();
  return language.starts_with("Chinese") ? Chinese() : English();
}
