#pragma once
#include <string>
#include <vector>

#include "engine/core/log.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "kit/core/event_kit.h"
#include "utilities/media/textures.h"

// Components that show what they are given, or what they find by themselves.

class DisplayableString : public Component, public virtual IDisplayable<std::string> {
 public:
  FIELDS(Component, eventAfterDisplayed, invokeAfterDisplayed)
  Ref<MonoEvent> eventAfterDisplayed;
  Kept<IInvokeableContainer> invokeAfterDisplayed;
  void Display(std::string text) override;

 protected:
  virtual void DisplayString(const std::string& text) = 0;
};
class DisplayableString_RichText : public DisplayableString {
 public:
  FIELDS(DisplayableString, label)
  Ref<AnyLabel> label;

 protected:
  void DisplayString(const std::string& text) override;
};
class DisplayableString_RichTextInputfield : public DisplayableString {
 public:
  FIELDS(DisplayableString, inputField)
  Ref<InputField> inputField;

 protected:
  void DisplayString(const std::string& text) override;
};

class DisplayableStringList : public Component, public virtual IDisplayable<std::string> {
 public:
  FIELDS(Component, list)
  std::vector<IDisplayableContainer<std::string>> list;
  void Display(std::string text) override;
};

class DisplayGetableString_RichText : public DisplayerListener {
 public:
  FIELDS(DisplayerListener, getableValue, label)
  IGetableValueContainer<std::string> getableValue;
  Ref<Label> label;
  void Display() override;
};

// False for one that came with the app, which stays.
bool DestroyPicture(Texture* picture);

// Owns the picture that it shows: by default the next one takes its place for good, and the last
// one goes with the component. Pictures that came with the app, or that are drawn anew each frame,
// are never destroyed.
class DisplayableTexture2D : public Component, public virtual IDisplayable<TexturePointer> {
 public:
  FIELDS(Component, destroyCurrTextureOnDisplay, destroyCurrTextureOnDestroy,
         destroyCurrTextureOnDisable)
  bool destroyCurrTextureOnDisplay = true;
  bool destroyCurrTextureOnDestroy = true;
  bool destroyCurrTextureOnDisable = false;
  void Display(TexturePointer texture) override;
  void OnDisable() override;
  void OnDestroy() override;

 protected:
  virtual void DisplayTexture(Texture* texture) = 0;
  virtual Texture* GetCurrentDisplayedTexture() const = 0;
  void DestroyCurrentTexture();
};
class DisplayableTexture2D_RawImage : public DisplayableTexture2D {
 public:
  FIELDS(DisplayableTexture2D, rawImage)
  Ref<RawImage> rawImage;

 protected:
  void DisplayTexture(Texture* texture) override;
  Texture* GetCurrentDisplayedTexture() const override;
};

class DestroyTexture2D_RawImage : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, rawImage)
  Ref<RawImage> rawImage;
  void OnEventTriggered() override;
};

// Shows a picture on an image of either kind.
class Texture2DTypeDisplayer : public Component, public virtual IDisplayable<TexturePointer> {
 public:
  FIELDS(Component, imgGoToDislayOn)
  Ref<SceneObject> imgGoToDislayOn;
  void Display(TexturePointer texture) override;
};

// Shows each item of a list on a copy of a template. New copies replace the old ones.
template <class T>
class DisplayableListInstantiated : public Component, public virtual IDisplayable<std::vector<T>> {
 public:
  FIELDS(Component, element, parent, invokeAfterInstantiation_GotData,
         invokeAfterInstantiation_NOData)
  Ref<SceneObject> element, parent;
  Kept<IInvokeableContainer> invokeAfterInstantiation_GotData, invokeAfterInstantiation_NOData;

  void Display(std::vector<T> list) override {
    for (const auto& copy : std::exchange(instantiatedElements_, {})) {
      if (copy) copy->Destroy();
    }
    for (size_t i = 0; i < list.size(); ++i) {
      SceneObject& copy = SceneObject::Copy(*element, parent.Get());
      if (auto* displayable = copy.Get<IDisplayable<T>>()) displayable->Display(list[i]);
      copy.name = "index_" + std::to_string(i);
      instantiatedElements_.emplace_back(&copy);
    }
    StartRoutine(TellAtEndOfFrame());
  }

 private:
  Routine TellAtEndOfFrame() {
    co_await EndOfFrame{};
    const bool gotData = !instantiatedElements_.empty();
    const auto& invokeable =
        gotData ? invokeAfterInstantiation_GotData : invokeAfterInstantiation_NOData;
    if (invokeable) invokeable->InvokeNow();
    if (gotData) Log::Info("invoke after got results");
  }
  std::vector<Ref<SceneObject>> instantiatedElements_;
};
