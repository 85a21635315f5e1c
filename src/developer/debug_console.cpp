/*
 * Puts a panel of developer operations over the app. An event reaches OpenDebugConsole, which asks
 * for a code where the deployment sets one, then copies the console from its template and shows
 * that same copy from then on. When the console is created, RowMaker visits the operations of its
 * options and makes a button for each.
 */
#include "developer/debug_console.h"

#include "engine/system/preferences.h"
#include "engine/ui/button.h"
#include "interface/lists/text_forms.h"
#include "interface/popups/popups.h"
#include "services/review/app_review_manager.h"
#include "utilities/media/screen.h"
#include "utilities/system/deployment.h"
#include "utilities/system/files.h"
#include "utilities/text/translation.h"

namespace {

// Makes a row for each operation that it is shown.
class RowMaker : public OperationVisitor {
 public:
  explicit RowMaker(DebugConsole& console) : console_(console) {}

 private:
  void Visit(const char* name, const std::function<void(const Argument&)>& call) override {
    SceneObject& row = SceneObject::Copy(*console_.optionRow, console_.optionRows.Get());
    row.name = name;
    Ref(row.GetBelow<Label>())->SetText(name);
    // The lambda keeps its own copy of the call, because the click comes long after the visit and
    // its RowMaker are gone.
    Ref(row.Get<Button>())->OnClick.Connect(&console_, [call] { call({}); });
  }

  DebugConsole& console_;
};

}  // namespace

void DebugConsoleOptions::OpenReviewWindow() {
  Log::Info("test review");
  AppReviewManager::Get().ShowRatingPopup();
}

void DebugConsoleOptions::ClearReviewDataSequencFile() {
  Log::Info("ClearReviewDataSequencFile");
  AppReviewManager::Get().DestroyRatingSequenceData();
}

void DebugConsoleOptions::ForceLandscape() {
  ScreenUtilities::ForceScreenOrientation(ScreenOrientation::LandscapeLeft);
}
void DebugConsoleOptions::ForcePortrait() {
  ScreenUtilities::ForceScreenOrientation(ScreenOrientation::Portrait);
}
void DebugConsoleOptions::SetAutoRotation() {
  ScreenUtilities::ForceScreenOrientation(ScreenOrientation::Automatic);
}

void DebugConsoleOptions::DeleteLocalData() {
  IOUtilities::DeleteAllLocallyStoredData();
  Preferences::Save();
}

void DebugConsole::OnCreate() {
  RowMaker rows(*this);
  options->VisitOperations(rows);
}

void OpenDebugConsole::OnEventTriggered() {
  Log::Info("open debug console");
  const auto code = DeploymentSetting("debugConsoleCode");
  // A console that has been made shows that the code was entered or not needed, so nobody is asked
  // twice. With no code and opensWithoutCode false, neither line applies and the event does
  // nothing.
  if (made_ || (code.empty() && opensWithoutCode)) return Show();
  if (!code.empty()) AskForCode(code);
}

void OpenDebugConsole::AskForCode(const std::string& code) {
  const auto form = StringInputPopup::Instance();
  form->Setup(PopupButtons::Ok(), Translate("consoleCode"));
  form->Open([self = Ref(this), code](const std::string& entered) {
    if (entered != code) return Tell(Translate("consoleCodeWrong"));
    // The popup may outlive this component, hence the check before showing.
    if (self) self->Show();
  });
}

void OpenDebugConsole::Show() {
  if (!made_) made_ = SceneObject::Copy(*console, object.Get()).Get<DebugConsole>();
  made_->Show();
}
