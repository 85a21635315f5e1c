#include "collections/notes/note_opener.h"

#include "collections/notes/note_editor.h"
#include "engine/core/clock.h"
#include "engine/scene/world.h"
#include "shell/information_tweening_manager.h"
#include "shell/side_menu_tweening_manager.h"

namespace {

// Nothing while the page still loads. One that couldn't has its field below the message.
const SaveLoadNotes* FieldOn(NoteCategory page) {
  for (const auto* field : world.GetAll<SaveLoadNotes>(false)) {
    if (field->category == page) return field;
  }
  return nullptr;
}

}  // namespace

void NoteOpener::Open(NoteCategory page) {
  StopRoutine(showing_);
  showing_ = StartRoutine(Show(page));
}

Routine NoteOpener::Show(NoteCategory page) {
  const auto menu = SideMenuTweeningManager::Instance();
  while (menu && !menu->modeSwitchTweener->IsTweenedOut()) co_await NextFrame{};
  const auto panel = InformationTweeningManager::Instance();
  if (appState.informationLevel == 0) panel->TweenFirstLevel(true);

  constexpr double longest = 3, settled = 0.2;  // seconds
  const double end = now.real + longest;
  // Pages hear of their tabs only while the panel is in sight.
  const auto tab = tabs.at(static_cast<size_t>(page));
  do co_await EndOfFrame{};
  while (!tab->IsActiveAndEnabled() && now.real < end);
  tab->SetOn(true);

  // The page moves in, and starts at its top whenever it has loaded.
  for (double unseen = now.real; now.real < end && now.real < unseen + settled;) {
    co_await EndOfFrame{};
    const auto* field = panel->tweenerLevel01->IsTweenedIn() ? FieldOn(page) : nullptr;
    if (field) {
      Layout::Run(*field->scrollRect->content->object);
      field->scrollRect->Reveal(*field->object->GetRect());
    } else {
      unseen = now.real;
    }
  }
}
