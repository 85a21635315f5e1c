/*
 * Declares bullet lists in two layers: a base that holds the texts and does the work without
 * knowing the kind of bullet, and a template that supplies typed displayers through Template and
 * Presets. Setup only stores the texts and Display shows them, both for the list and for a single
 * bullet. The variant with links sends the clicks of all its bullets through one event.
 */
#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "interface/layout/layout_pass.h"
#include "interface/texts/text_links.h"

// One point of a bullet list.
class BulletPointDisplayer : public Component {
 public:
  FIELDS(Component, label)
  Ref<Label> label;

  // Stores the text only; Display must follow for it to be seen.
  virtual void Setup(const std::string& bulletpointText) { bulletpointText_ = bulletpointText; }
  virtual void Display();  // an empty text leaves the label as it was
  virtual float GetHeight() { return label->PreferredHeight(); }

 protected:
  std::string bulletpointText_;
};
class SimpleBulletPointDisplayer : public BulletPointDisplayer {};
class LinkeableBulletPointDisplayer : public BulletPointDisplayer {
 public:
  FIELDS(BulletPointDisplayer, linkClickHandler)
  Ref<RichTextLinkClickHandler> linkClickHandler;
  // The text goes through the click handler instead of the label, and unlike in the base an empty
  // one is passed on too.
  void Display() override { linkClickHandler->SetText(bulletpointText_); }
};

// Preset fills the displayers listed in presetBulletpoints; Instantiate copies the template as
// often as there are texts.
enum class BulletPointMode { Preset, Instantiate };
ENUMERATORS(BulletPointMode, "preset", "instantiate");

// A few texts below each other with a title, or one text if there are none. What doesn't depend on
// the kind of bullets.
class BulletPointList : public Component, public virtual ILayoutElement {
 public:
  FIELDS(Component, displayMode, titleLabel, titleValue, emptyLabel, emptyValue, bulletpointsParent,
         maxKeep)
  BulletPointMode displayMode = BulletPointMode::Instantiate;
  Ref<Label> titleLabel, emptyLabel;
  LocalizeableStringValue titleValue, emptyValue;
  Ref<RectTransform> bulletpointsParent;
  int maxKeep = 10;  // so many displayers stay when fewer are needed

  void Setup(std::vector<std::string> bulletpoints) { bulletpoints_ = std::move(bulletpoints); }
  void Display();
  void SetLayout();  // at once; otherwise it follows with the next picture
  Vec2 GetSize() override { return object->GetRect()->Size(); }
  void SetSize() override { SetLayout(); }
  void OnCreate() override;

 protected:
  // Read only in Instantiate mode and when displayers are lacking, so a list of presets needs no
  // template.
  virtual BulletPointDisplayer* Template() const = 0;
  virtual std::vector<Ref<BulletPointDisplayer>> Presets() const = 0;
  // Called only for texts that aren't empty, and again for the same displayer at each Display, so
  // an override must bear repetition.
  virtual void SetupBulletPoint(BulletPointDisplayer& displayer, const std::string& data);

 private:
  void FitDisplayers();

  // Matched to the texts by index. There may be more of them than texts, with the surplus hidden.
  std::vector<Ref<BulletPointDisplayer>> bulletPointDisplayers_;
  std::vector<std::string> bulletpoints_;
};

template <class T>
class BulletPointListDisplayer : public BulletPointList {
 public:
  FIELDS(BulletPointList, bulletPointDisplayer, presetBulletpoints)
  Ref<T> bulletPointDisplayer;  // a template
  std::vector<Ref<T>> presetBulletpoints;

 protected:
  BulletPointDisplayer* Template() const override { return bulletPointDisplayer.Get(); }
  // Builds a new list at each call, turning the typed references into references to the base
  // class.
  std::vector<Ref<BulletPointDisplayer>> Presets() const override {
    return {presetBulletpoints.begin(), presetBulletpoints.end()};
  }
};
class SimpleBulletPointListDisplayer : public BulletPointListDisplayer<SimpleBulletPointDisplayer> {
};
class LinkeableBulletPointListDisplayer
    : public BulletPointListDisplayer<LinkeableBulletPointDisplayer> {
 public:
  FIELDS(BulletPointListDisplayer, hyperlinkColor)
  ColorValue hyperlinkColor;

  Event<const std::string&, const std::string&, int> OnLinkClicked;

 protected:
  void SetupBulletPoint(BulletPointDisplayer& displayer, const std::string& data) override;

 private:
  // Has the signature of the handler's event, so it can be added to each bullet and removed again
  // by its name.
  void PassOn(const std::string& id, const std::string& text, int index) {
    OnLinkClicked(id, text, index);
  }
};
