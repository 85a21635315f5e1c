/*
 * Gives scene objects ready-made actions: showing a message, opening a link, undoing everything,
 * reloading the scene or quitting. Those that ask wait in a coroutine and act only on the matching
 * answer. Undoing and reloading hold the screen from LoadingScreenManager::Cover in a local, so it
 * stays until they end.
 */
#include "interface/popups/popup_components.h"

#include "engine/scene/scenes.h"
#include "engine/system/application.h"
#include "interface/popups/key_events.h"
#include "interface/popups/loading_screens.h"
#include "interface/popups/questions.h"
#include "kit/commands/command_manager.h"
#include "utilities/text/formats.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/translation.h"

void DisplayNotificationPopup::Display() { Tell(message.Value()); }

Task<> DisplayNotificationPopupWithCustomButtons::AskAndAct() {
  const struct {
    const LocalizeableStringValue& text;
    const IEventContainer& event;
    const IInvokeableContainer& action;
  } groups[] = {{buttonString1, notifyEvent1, invoke1},
                {buttonString2, notifyEvent2, invoke2},
                {buttonString3, notifyEvent3, invoke3}};
  std::vector<std::string> names;
  for (const auto& group : groups) {
    // Empty texts are left out, so the buttons close up: with only the first and third filled,
    // they take the first two places.
    if (group.text && !group.text.Value().empty()) names.push_back(group.text.Value());
  }
  const auto answer =
      co_await NotificationManager::Instance()->defaultStringNotification->OpenAsync(
          message.Value(), names);
  // Groups are found by label, not by index, because the places may have shifted. Two groups with
  // the same label both act.
  for (const auto& group : groups) {
    if (!group.text || group.text.Value() != answer.buttonPressed) continue;
    if (group.event) group.event->Notify()();
    if (group.action) group.action->InvokeNow();
  }
}

Task<> OpenPath::Open(std::string path) const {
  const std::string question = Translate("openUrlQuestion") + "\n <i>(" + AsTyped(path) + ")</i>";
  // With showPopup off, the question is never asked and the link opens directly.
  if (!showPopup || co_await Ask(question)) co_await OpenLink(path);
}

void QuitApp::OnStart() {
  ListenForLife<&QuitApp::Quit>(KeyEvents::OnReturnKeyPressed);
  ListenForLife<&QuitApp::OnClose>(Application::onClose);
}

Task<> QuitApp::SaveAndQuit(bool alwaysAsks) {
  const std::string lost = application.Save();
  // With nothing to lose and no duty to ask, the app quits without a popup.
  if (lost.empty() && !alwaysAsks) co_return application.Quit();
  asked_.Cancel();  // the new question takes the place of the former one
  // OpenAsync throws at once on a cancelled token, so the new question needs a fresh source. The
  // former one must be cancelled before this, while it can still be reached.
  asked_ = {};
  const auto popup =
      question ? question : NotificationManager::Instance()->defaultStringNotification;
  const auto answer = co_await popup->OpenAsync(
      lost.empty() ? SureWantToQuitQuestionMessage.Value()
                   : Format(Translate("quitAndLose"), {lost}),
      false, 0, asked_.GetToken(), {PopupButtons::Yes(), PopupButtons::No()});
  if (answer.buttonPressed == PopupButtons::Yes()) application.Quit();
}

Task<> SetUndoAllCommands::UndoAll() {
  // Never read, but needed: the cover hides when this pointer goes, so it must outlive the
  // undoing.
  const auto screen = co_await LoadingScreenManager::Cover(Translate("resettings"));
  co_await NextFrame{};
  CommandManager::Get().UndoAllCommands("global");
  co_await NextFrame{};
}

namespace {

Task<> ReloadScene() {
  const auto screen = co_await LoadingScreenManager::Cover(Translate("loadingResettingScene"));
  // The cover hangs below the old scene's manager and may go with it; the deleter made in Cover
  // checks for that.
  co_await SceneLoader(Scenes::ActiveIndex()).Load();
}

}  // namespace

Task<> ResetScene::AskAndReset() {
  if (co_await Ask(Translate("sureResetScene"))) co_await ReloadScene();
}
Task<> ReloadCurrentScene::Load() {
  if (showLoadingScreen) co_await ReloadScene();
}
