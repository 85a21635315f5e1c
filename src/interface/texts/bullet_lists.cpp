/*
 * Shows a list of texts through displayers that are either preset or copied from a template.
 * Display sets the title and the text for an empty list, lets FitDisplayers provide the
 * displayers, then fills them by index through the virtual SetupBulletPoint. The list with links
 * overrides that step to colour the links and pass their clicks on.
 */
#include "interface/texts/bullet_lists.h"

#include "engine/ui/layout.h"
#include "utilities/text/rich_text.h"

void BulletPointDisplayer::Display() {
  if (label && !bulletpointText_.empty()) label->SetText(ColorLinks(bulletpointText_));
}

void BulletPointList::OnCreate() {
  StackChildren(*object);
  if (bulletpointsParent) StackChildren(*bulletpointsParent->object);
}

void BulletPointList::SetupBulletPoint(BulletPointDisplayer& displayer, const std::string& data) {
  displayer.Setup(data);
  displayer.Display();
}

namespace {

// A label is there only while it has something to say.
void ShowText(const Ref<Label>& label, const LocalizeableStringValue& value, bool isWanted = true) {
  if (!label) return;
  const std::string text = isWanted && value ? value.Value() : "";
  label->object->SetActive(!text.empty());
  label->SetText(text);
}

}  // namespace

void BulletPointList::Display() {
  ShowText(titleLabel, titleValue);
  ShowText(emptyLabel, emptyValue, bulletpoints_.empty());
  if (bulletpointsParent) bulletpointsParent->object->SetActive(!bulletpoints_.empty());
  FitDisplayers();
  for (size_t i = 0; i < bulletPointDisplayers_.size(); ++i) {
    BulletPointDisplayer& displayer = *bulletPointDisplayers_[i];
    // An empty text hides its displayer but keeps its index, so the texts after it don't move up.
    // Presets beyond the last text are hidden too.
    const bool isShown = i < bulletpoints_.size() && !bulletpoints_[i].empty();
    displayer.object->SetActive(isShown);
    if (isShown) SetupBulletPoint(displayer, bulletpoints_[i]);
  }
}

void BulletPointList::FitDisplayers() {
  if (displayMode == BulletPointMode::Preset) {
    // No displayers are made here, so texts beyond the number of presets are not shown.
    bulletPointDisplayers_ = Presets();
    return;
  }
  const size_t count = bulletpoints_.size();
  const size_t kept = std::max(count, static_cast<size_t>(std::max(0, maxKeep)));
  // With maxKeep 10, going from 12 texts to 3 destroys two displayers and hides seven. An empty
  // list destroys none.
  while (count > 0 && bulletPointDisplayers_.size() > kept) {
    bulletPointDisplayers_.back()->object->Destroy();
    bulletPointDisplayers_.pop_back();
  }
  while (bulletPointDisplayers_.size() < count) {
    SceneObject& copy = SceneObject::Copy(*Template()->object, &*bulletpointsParent->object);
    bulletPointDisplayers_.emplace_back(copy.Get<BulletPointDisplayer>());
  }
}

void BulletPointList::SetLayout() { Layout::Run(*object); }

void LinkeableBulletPointListDisplayer::SetupBulletPoint(BulletPointDisplayer& displayer,
                                                         const std::string& data) {
  auto& clicked =
      dynamic_cast<LinkeableBulletPointDisplayer&>(displayer).linkClickHandler->OnLinkClicked;
  // Displayers are set up again at each display; without the removal one click would be passed on
  // several times.
  clicked.Remove<&LinkeableBulletPointListDisplayer::PassOn>(this);
  clicked.Add<&LinkeableBulletPointListDisplayer::PassOn>(this);
  BulletPointListDisplayer::SetupBulletPoint(
      displayer, StringUtilities::ColorizeAndUnderlineLinksInText(data, hyperlinkColor));
}
