#include "body/widgets/point_clouds.h"

#include "body/selection/selection_manager.h"
#include "interface/popups/questions.h"
#include "interface/texts/point_links.h"
#include "utilities/text/colors.h"
#include "utilities/text/rich_text.h"

void ButtonCloudItemSelectionName::SetupItemData(const std::string& name) {
  const std::string code = PointCode(name);
  if (code.empty()) Log::Error("could not localized: " + name);
  label->SetText(AsTyped(code.empty() ? name : code));
  const Tint color = MeridianColor(name);
  if (!plate || color.Get() == transparent) return;
  plate->SetColor(color);
  for (const auto& graphic : onPlate) graphic->SetColor(TextColorOn(color));
}

void ButtonCloudItemSelectionName::OnClicked() {
  ButtonCloudItem::OnClicked();
  const std::string question = sureSelectPopupMssg ? sureSelectPopupMssg.Value() : "";
  Select(GetItemData(), question.empty() ? "" : question + " (" + label->Text() + ")").Forget();
}

Task<> ButtonCloudItemSelectionName::Select(std::string name, std::string question) {
  if (question.empty() || co_await Ask(question)) SelectionManager::Get().SearchSelect(name, true);
}
