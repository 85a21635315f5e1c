#include "app/start_texts.h"

#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/preferences.h"
#include "localization/localization_manager.h"

namespace {

StartTexts English() {
  return {application.productName + " is running already.",
          "OpenGL ES 3 is missing, which the app draws with.\n"
          "Please install the driver of this computer's graphics card.",
          "Some files of the app are missing or damaged.\n"
          "If trying again doesn't help, please install the app again.\n"
          "Your own notes stay as they are.",
          "Try again", "Close"};
}

StartTexts German() {
  return {application.productName + " läuft bereits.",
          "Es fehlt OpenGL ES 3, womit die App zeichnet.\n"
          "Bitte installieren Sie den Treiber der Grafikkarte dieses Computers.",
          "Einige Dateien der App fehlen oder sind beschädigt.\n"
          "Wenn ein neuer Versuch nicht hilft, installieren Sie die App bitte neu.\n"
          "Ihre Notizen bleiben erhalten.",
          "Noch einmal", "Schließen"};
}

// The font of the system's boxes may lack the characters, so English stands beside them.
StartTexts Chinese() {
  const StartTexts english = English();
  return {application.productName + " 已在运行。\n" + english.runningAlready,
          "缺少应用绘图所需的 OpenGL ES 3。\n请安装此电脑的显卡驱动程序。\n\n" + english.noGraphics,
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
