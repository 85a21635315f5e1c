#pragma once
#include <string>
#include <vector>

#include "engine/core/log.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "interface/layout/layout_pass.h"

class ButtonCloudLayout;

// One tag of a cloud. It is on or off, and as large as its text.
class ButtonCloudItemLayout : public Component {
 public:
  FIELDS(Component, ActivateDeactiveEvent, deleteEvent, clickEvent, label, itemRect, padding,
         showOnActiveState, showOnInActiveState, activeState)
  Ref<MonoEvent> ActivateDeactiveEvent, deleteEvent, clickEvent;
  Ref<Label> label;
  OwnRef<RectTransform> itemRect;
  Vec2 padding{0};  // around the text, both sides together
  Ref<SceneObject> showOnActiveState, showOnInActiveState;
  bool activeState = false;

  Event<> OnActivated;  // it went on or off

  virtual void OnClicked() { Log::Info("clicked item"); }
  void Setup(ButtonCloudLayout* cloud);
  virtual void DeleteTagItem();
  void SetActiveState() { SetActiveState(!activeState); }
  virtual void SetActiveState(bool state);
  bool GetActiveState() const { return activeState; }
  void SetLayout();

  void OnEnable() override;

 private:
  void SwitchOver() { SetActiveState(); }
  void ShowState() const;

  Ref<ButtonCloudLayout> buttonCloudLayout_;
};

// Tags in rows that wrap at the width of a rectangle, which takes their height.
class ButtonCloudLayout : public Component, public virtual ILayoutSizeSetter {
 public:
  using Items = std::vector<Ref<ButtonCloudItemLayout>>;
  FIELDS(Component, parentRectTransform, spacing, turnOnOffAllItems)
  OPERATIONS(Component, SetActiveStateAllItems)
  OwnRef<RectTransform> parentRectTransform;
  Vec2 spacing{10};
  Ref<Toggle> turnOnOffAllItems;

  Items items;
  Event<ButtonCloudItemLayout*> OnTagDeleted;

  void SetItems(Items newItems);  // the former ones are destroyed
  virtual void DeleteItem(ButtonCloudItemLayout* tag);
  void SetActiveStateAllItems(bool state);
  void SetSize() override { RepositionItems(); }

  void OnEnable() override;
  void OnFrame() override { FollowWidth(); }
  void OnRectChanged() override { FollowWidth(); }

 protected:
  void Remove(ButtonCloudItemLayout* tag);

 private:
  void FollowWidth();
  void RepositionItems();

  float lastParentWidth_ = 0;
};

// A tag that stands for a piece of data.
template <class T>
class ButtonCloudItem : public ButtonCloudItemLayout {
 public:
  Event<const T&> OnActivatedItemdata;  // whenever its state is set, also to the same

  void Setup(T itemData, ButtonCloudLayout* buttonCloudLayout) {
    ButtonCloudItemLayout::Setup(buttonCloudLayout);
    itemData_ = std::move(itemData);
    SetupItemData(itemData_);
  }
  const T& GetItemData() const { return itemData_; }

  using ButtonCloudItemLayout::SetActiveState;
  void SetActiveState(bool state) override {
    ButtonCloudItemLayout::SetActiveState(state);
    OnActivatedItemdata(itemData_);
  }

 protected:
  virtual void SetupItemData(const T& itemData) = 0;  // writes its text

 private:
  T itemData_{};
};

// A tag of a choice, whose text stands on it twice: as it looks off and as it looks on.
template <class T>
class ButtonCloudChoice : public ButtonCloudItem<T> {
 public:
  FIELDS(ButtonCloudItemLayout, label2)
  Ref<Label> label2;

 protected:
  virtual std::string TextOf(const T& itemData) const = 0;
  void SetupItemData(const T& itemData) override {
    this->label->SetText(TextOf(itemData));
    if (label2) label2->SetText(TextOf(itemData));
  }
};

// A cloud with one tag for each piece of data in a list.
template <class T>
class ButtonCloudInstantiated : public ButtonCloudLayout {
 public:
  FIELDS(ButtonCloudLayout, buttonCloudItemTemplate)
  Ref<ButtonCloudItem<T>> buttonCloudItemTemplate;

  Event<const T&> OnActivatedItemdata;
  Event<const T&> OnTagDeleted;  // in place of the base's

  void Setup(const std::vector<T>& cloudData) { GenerateButtonCloud(cloudData); }
  void GenerateButtonCloud(const std::vector<T>& cloudData) {
    DeleteInstances();
    if (!buttonCloudItemTemplate || !parentRectTransform) return;
    Items tags;
    for (const T& data : cloudData) {
      SceneObject& copy =
          SceneObject::Copy(*buttonCloudItemTemplate->object, &*parentRectTransform->object);
      auto& tag = *copy.Get<ButtonCloudItem<T>>();
      tag.Setup(data, this);
      tag.OnActivatedItemdata.template Add<&ButtonCloudInstantiated::ActivatedItem>(this);
      tags.emplace_back(&tag);
    }
    SetItems(std::move(tags));
  }
  void DeleteInstances() { SetItems({}); }
  void DeleteItem(ButtonCloudItemLayout* tag) override {
    const auto* item = dynamic_cast<ButtonCloudItem<T>*>(tag);
    if (!item) return Log::Error("Could not cast to ButtonCloudItem<T>");
    const T data = item->GetItemData();
    Log::Info("Deleting item with data: " + item->label->Text());
    Remove(tag);
    OnTagDeleted(data);
  }

  std::vector<T> GetAllData() const { return DataOf(false); }
  std::vector<T> GetActivatedData() const { return DataOf(true); }

 private:
  void ActivatedItem(const T& data) { OnActivatedItemdata(data); }
  std::vector<T> DataOf(bool onlyActivated) const {
    std::vector<T> data;
    for (const auto& tag : items) {
      const auto* item = dynamic_cast<ButtonCloudItem<T>*>(tag.Get());
      if (item && (item->activeState || !onlyActivated)) data.push_back(item->GetItemData());
    }
    return data;
  }
};
