#pragma once
#include <memory>
#include <string>

#include "engine/scene/scene_object.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "interface/lists/list_data.h"
#include "interface/texts/text_links.h"
#include "interface/widgets/swipeable_element.h"
#include "kit/core/event_kit.h"

// Shows one item of a list view, and another one when its object is used again. A click is told
// with what was meant: "default" by the row itself, other words by other parts of it.
template <class T>
class DisplayListElement : public Component {
 public:
  FIELDS(Component, swipeableElement, toggle, padding, minHeight, defaultClickEvent)
  Ref<SwipeableElement> swipeableElement;  // tells "swipedLeft" and "swipedRight"
  Ref<Toggle> toggle;                      // shows and sets the state of an IToggleable item
  int padding = 0;                         // added to the height of the content
  float minHeight = 0;
  Ref<MonoEvent> defaultClickEvent;

  Event<const T&, const std::string&, SceneObject*> OnClickedElement;
  Event<const T&, bool> OnToggledElement;
  Event<DisplayListElement&> OnElementHeightChanges;

  void OnCreate() override { BindRowEvents(); }
  virtual void SetElementHeight(float height) {
    object->GetRect()->SetHeight(std::max(minHeight, static_cast<float>(padding) + height));
    OnElementHeightChanges(*this);
  }
  virtual void SetItemDefaultData(int index) { index_ = index; }
  virtual void SetItemData(const T& itemData) {
    itemData_ = itemData;
    if (auto* item = Toggleable(); item && toggle) toggle->SetOn(item->GetCurrentToggleState());
  }
  int GetItemIndex() const { return index_; }
  const T& GetItemData() const { return itemData_; }

 protected:
  virtual void BindRowEvents() {
    if (swipeableElement) {
      Report(swipeableElement->onLeftAreaEvent, "swipedLeft");
      Report(swipeableElement->OnFullSwipeLeft, "swipedLeft");
      Report(swipeableElement->onRightAreaEvent, "swipedRight");
      Report(swipeableElement->OnFullSwipeRight, "swipedRight");
    }
    AddClickEvent(defaultClickEvent, "default");
    if (toggle)
      toggle->OnValueChanged.template Add<&DisplayListElement::OnToggleValueChanged>(this);
  }
  void AddClickEvent(const Ref<MonoEvent>& monoEvent, const std::string& id) {
    if (monoEvent) Report(monoEvent->Notify(), id);
  }
  virtual void OnClickEvent(const std::string& id) {
    Log::Debug("on click element: " + id);
    ClickedItem(id);
    OnClickedElement(itemData_, id, object.Get());
  }
  virtual void ClickedItem(const std::string& /*id*/) {}

  // With the matches of a search in the colour that marks them.
  void ShowText(const Ref<Label>& label, const std::string& text) {
    if (label) label->SetText(ColorMatches(text));
  }
  void FitTo(const Ref<Label>& label) {
    if (label) SetElementHeight(label->PreferredHeight());
  }

 private:
  void Report(Event<>& event, const std::string& id) {
    event.Connect(this, [this, id] { OnClickEvent(id); });
  }
  IToggleable* Toggleable() const {
    if constexpr (std::is_polymorphic_v<std::remove_cvref_t<decltype(*itemData_)>>) {
      if (itemData_) return dynamic_cast<IToggleable*>(&*itemData_);
    }
    return nullptr;
  }
  void OnToggleValueChanged(bool state) {
    auto* item = Toggleable();
    if (!item || state == item->GetCurrentToggleState()) return;
    item->SetToggleState(state);
    OnToggledElement(itemData_, state);
  }

  T itemData_{};
  int index_ = 0;
};
