#pragma once
#include <functional>
#include <string>

#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "interface/popups/questions.h"
#include "kit/tweens/tweenable.h"

// What all forms have, whatever they edit. The template "form" fills it.
class FormPopup : public Component {
 public:
  FIELDS(Component, doneEvent, tweener, buttonLabel, topTitleLabel, topTitleIcon)
  OPERATIONS(Component, Close)
  Ref<MonoEvent> doneEvent;
  Ref<TweenableBase> tweener;
  Ref<Label> buttonLabel, topTitleLabel;
  Ref<Image> topTitleIcon;

  // Without an icon, the authored one comes back.
  virtual void Setup(const std::string& buttonText, const std::string& topTitleText = "",
                     Sprite* icon = nullptr);
  virtual void Close() { TweenOut(); }  // without calling back

  void OnCreate() override;

 protected:
  virtual void OnDoneClicked() = 0;
  virtual void TweenIn();
  virtual void TweenOut();

 private:
  Ref<Sprite> originalSprite_;
};

// A dialog in which the user makes or changes one piece of data. A scene has one of each class, and
// all who need it share it:
//   const auto form = StringInputPopup::Instance();
//   form->Setup(buttonText, title);
//   form->Open(formerName, [id](std::string name) { Rename(id, name); });
// The callback comes later: let it keep what it needs by value, not through the row that opened it.
template <class TData, class TPopup>
class EditCreatePopup : public FormPopup {
 public:
  using Callback = std::function<void(TData)>;

  static Ref<TPopup> Instance() { return instance_; }

  virtual void Open(TData presetData, Callback onComplete) {
    callback_ = std::move(onComplete);
    _presetdata = std::move(presetData);
    PopulateFields(_presetdata);
    TweenIn();
  }
  virtual void Open(Callback onComplete) {
    callback_ = std::move(onComplete);
    ResetFields();
    TweenIn();
  }
  void Close() override {
    FormPopup::Close();
    callback_ = nullptr;
  }

  void OnCreate() override {
    if (!instance_) instance_ = object->template Get<TPopup>();
    FormPopup::OnCreate();
  }

 protected:
  virtual void PopulateFields(const TData& data) = 0;
  virtual void ResetFields() = 0;
  // What the user is told; empty if the data are acceptable.
  virtual std::string ValidateDataBeforeReturn(const TData& data) = 0;
  virtual TData CreateDataFromInput() = 0;

  void OnDoneClicked() override {
    if (tweener && tweener->IsCurrentlyTweeningOut()) return;  // the second of two quick taps
    TData data = CreateDataFromInput();
    const std::string message = ValidateDataBeforeReturn(data);
    if (!message.empty()) return Tell(message);
    if (const Callback callback = callback_) callback(std::move(data));  // it may replace itself
    Close();
  }

  TData _presetdata{};  // of the last opening that had one

 private:
  inline static Ref<TPopup> instance_;
  Callback callback_;
};

// The layer that a form stands on. It holds the keyboard while it is shown, and keeps the room for
// the card clear of the device's edges and of its on-screen keyboard.
class FormLayer : public Component {
 public:
  FIELDS(Component, area, firstField)
  Ref<RectTransform> area;
  Ref<AnyInputField> firstField;  // ready to be written into on opening

  void OnEnable() override;
  void OnLateFrame() override;

 private:
  void FitArea() const;
  void RevealFocus();

  float roomHeight_ = 0;
  bool isNew_ = false;
};
