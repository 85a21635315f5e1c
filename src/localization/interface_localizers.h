#pragma once
#include "engine/scene/scene_object.h"
#include "kit/core/event_kit.h"
#include "localization/media_localizers.h"

// Put texts and pictures of the present language onto interface elements: when they are enabled,
// and after each switch of the language.
//
// A label in scene data gets its text from its key:
//   Title: {Label: {size: 18}, LocalizeLabel: {key: favsTitle}}
// and where the label comes with a template, the second component is all there is to write. The
// texts stand in assets/languages; its README tells how to add one. Components that show a text
// have a field of type LocalizeableStringValue, which is written as the key, too.

class LocalizeUI : public Component {
 public:
  Event<> OnLocalized;  // at the end of the frame
  virtual void Localize() = 0;
  void StartLocalizeWhenInitialized();
  Routine LocalizeEndOfFrame();
  void OnEnable() override;
};

class LocalizeLabel : public LocalizeUI {
 public:
  void VisitFields(FieldVisitor& visit) override {
    LocalizeUI::VisitFields(visit);
    visit("key", localizeValue);
  }
  LocalizeableStringValue localizeValue;
  void Show(LocalizeableStringValue other) {
    localizeValue = std::move(other);
    Localize();
  }
  void Localize() override;
};

class LocalizeImageWithSprite : public LocalizeUI {
 public:
  FIELDS(LocalizeUI, UI_image)
  LocalizeableSpriteValue UI_image;
  void Localize() override;
};
class LocalizeImageWithTexture : public LocalizeUI {
 public:
  FIELDS(LocalizeUI, UI_image)
  LocalizeableTexture2DValue UI_image;
  void Localize() override;
};

// Writes a text onto a label when its event fires.
class LocalizeLabelSetable : public SetterListener {
 public:
  void VisitFields(FieldVisitor& visit) override {
    SetterListener::VisitFields(visit);
    visit("key", localizeValue);
    visit("label", label);
  }
  LocalizeableStringValue localizeValue;
  Ref<SceneObject> label;
  void Set() override;
};
