/*
 * Carries out what the colour and tool buttons ask for. Each listener builds a command from the
 * present value and the wanted one, and Run does it and may add it to the history.
 */
#include "drawing/drawing_controls.h"

namespace {

// It is recorded last, since leaving the text tool may record a step of its own.
void Run(const Command& command, bool isRecorded) {
  command->Do();
  if (isRecorded) CommandManager::Get().AddCommand(command, DrawOverScreen::commandContext);
}

}  // namespace

void SetDrawColor::OnEventTriggered() {
  const Color color = colorFromImage ? colorFromImage->GetColor().Get() : colorToSet;
  Run(std::make_shared<DrawingColorCommand>(DrawOverScreen::Instance->currentColor, color),
      asCommand);
}

void SetDrawMode::set() {
  Run(std::make_shared<DrawingModeCommand>(DrawOverScreen::Instance->drawingMode, drawingModeToSet),
      asCommand);
}

void DrawColorRing::OnEnable() {
  ListenWhileEnabled<&DrawColorRing::Show>(DrawOverScreen::Instance->OnColorChanges);
  // The colour may have changed while this was disabled, when nothing was heard.
  Show();
}

void DrawColorRing::Show() {
  constexpr float shareInRing = 24.f / 28;
  const bool isChosen = disc->GetColor().Get() == DrawOverScreen::Instance->currentColor;
  ring->SetActive(isChosen);
  // The chosen disc shrinks to 24/28, about 0.86 of its size, inside its ring.
  disc->GetRect().SetLocalScale(Vec3(isChosen ? shareInRing : 1));
}
