#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/fields.h"
#include "engine/core/task.h"

// The small interfaces through which components use each other without knowing their classes. A
// property that every implementer keeps alike stands in the interface itself. They are always
// inherited virtually.
struct Interface {
  virtual ~Interface() = default;
};

struct IEvent : virtual Interface {
  Event<>& Notify() { return notify_; }

 private:
  Event<> notify_;
};
struct IEventListener : virtual Interface {
  virtual void OnEventTriggered() = 0;
};
struct IConditional : virtual Interface {
  virtual bool GetConditionalState() = 0;
};

struct IInitializeable : virtual Interface {
  virtual Task<> Initialize() = 0;  // ends when it is ready, or fails
  Event<>& OnInitialized() { return onInitialized_; }
  bool& IsInitialized() { return isInitialized_; }  // written by the implementer itself

 private:
  Event<> onInitialized_;
  bool isInitialized_ = false;
};
struct IDeInitializeable : virtual Interface {
  virtual void DeInitialize() = 0;
};
struct IInitializeDeinitializeable : virtual IInitializeable, virtual IDeInitializeable {};
struct ILoadable : virtual Interface {
  virtual Task<> Load() = 0;
};
struct ISaveable : virtual Interface {
  virtual void Save() = 0;
};
template <class T>
struct ISetupable : virtual Interface {
  virtual void Setup(T data) = 0;
};

struct IUISetter : virtual Interface {
  virtual void Set() = 0;
};
struct IUIResetter : virtual Interface {
  virtual void ResetNow() = 0;
};
struct IUISetterResetter : virtual IUISetter, virtual IUIResetter {
  std::optional<bool>& IsSet() { return isSet_; }  // unknown until somebody writes it

 private:
  std::optional<bool> isSet_;
};
struct IReversable : virtual Interface {
  virtual void Reverse() = 0;
};
struct IInvokeable : virtual Interface {
  virtual void InvokeNow() = 0;
};

template <class T>
struct IDisplayable : virtual Interface {
  virtual void Display(T data) = 0;
};
struct IDisplayer : virtual Interface {
  virtual void Display() = 0;
};
template <class T>
struct IGetableValue : virtual Interface {
  virtual T GetValue() = 0;  // found out at the moment of the call
};
template <class T>
struct ISetableValue : virtual Interface {
  virtual void SetValue(T value) = 0;
};

// A change that can be taken back. Do and Undo may follow each other any number of times.
struct ICommand : virtual Interface {
  virtual void Do() = 0;
  virtual void Undo() = 0;
};

struct IPath : virtual Interface {
  virtual std::string GetPath() = 0;
};
struct ISetPath : virtual Interface {
  virtual void SetPath(const std::string& path) = 0;
};
struct ISetGotPath : virtual ISetPath, virtual IPath {};

struct ICountable : virtual IUIResetter {
  virtual int GetCurrentCount() = 0;
  virtual void Add(int amount) = 0;
  virtual void Subtract(int amount) = 0;
  Event<>& OnValueAdded() { return onValueAdded_; }
  Event<>& OnValueSubtracted() { return onValueSubtracted_; }

 private:
  Event<> onValueAdded_, onValueSubtracted_;
};

// A list of items of which one is the present step, without the items' type.
struct ISteppable : virtual Interface {
  virtual bool GotNextStep() = 0;
  virtual bool GotPrevStep() = 0;
  virtual Task<> NextStep() = 0;
  virtual Task<> PreviousStep() = 0;
  virtual Task<> SetToStep(int setToStepNr, bool run) = 0;  // run false only prepares the item
  virtual int GetTotalNrOfSteps() = 0;
  virtual int GetCurrentStepNr() = 0;
  Event<int>& OnSetToStepChanges() { return onSetToStepChanges_; }
  Event<>& OnNextStep() { return onNextStep_; }
  Event<>& OnPreviousStep() { return onPreviousStep_; }

 private:
  Event<int> onSetToStepChanges_;
  Event<> onNextStep_, onPreviousStep_;
};
template <class T>
struct ISpecificStepable : virtual Interface {
  virtual Task<> SetToStep(T item, bool run) = 0;
};

// Fields that hold a component or an asset by its interface. Whoever adds an interface adds its
// holder beside it.
class MonoConditional;
using IEventContainer = Ref<IEvent>;
using IEventListenerContainer = Ref<IEventListener>;
using IConditionalContainer = Ref<MonoConditional>;
using IInitializeableContainer = Ref<IInitializeable>;
using IDeInitializeableContainer = Ref<IDeInitializeable>;
using IInitializeDeinitializeableContainer = Ref<IInitializeDeinitializeable>;
using ILoadableContainer = Ref<ILoadable>;
using ISaveableContainer = Ref<ISaveable>;
template <class T>
using ISetupableContainer = Ref<ISetupable<T>>;
using IUISetterContainer = Ref<IUISetter>;
using IUIResetterContainer = Ref<IUIResetter>;
using IUISetterResetterContainer = Ref<IUISetterResetter>;
using IReversableContainer = Ref<IReversable>;
using IInvokeableContainer = Ref<IInvokeable>;
template <class T>
using IDisplayableContainer = Ref<IDisplayable<T>>;
using IDisplayerContainer = Ref<IDisplayer>;
template <class T>
using IGetableValueContainer = Ref<IGetableValue<T>>;
template <class T>
using ISetableValueContainer = Ref<ISetableValue<T>>;
using ICommandContainer = Ref<ICommand>;
using IPathContainer = Ref<IPath>;
using ISetPathContainer = Ref<ISetPath>;
using ISetGotPathContainer = Ref<ISetGotPath>;
using ICountableContainer = Ref<ICountable>;
using ISteppableContainer = Ref<ISteppable>;
template <class T>
using ISpecificStepableContainer = Ref<ISpecificStepable<T>>;

// A holder, or a list of holders, that is asked until it gives a target. What it gave is then kept,
// whatever the holder gets later: Kept<IInvokeableContainer>,
// Kept<std::vector<IUISetterContainer>>.
template <class Holder>
class Kept {
 public:
  Kept& operator=(Holder holder) {
    holder_ = std::move(holder);
    return *this;
  }
  const Holder& Get() const {
    if (IsEmpty(found_)) found_ = Targets(holder_);
    return found_;
  }
  explicit operator bool() const { return static_cast<bool>(Get()); }
  auto* operator->() const { return Get().operator->(); }

 private:
  friend struct FieldOperations<Kept>;
  template <class T>
  static bool IsEmpty(const Ref<T>& found) {
    return !found;
  }
  template <class T>
  static bool IsEmpty(const std::vector<T>& found) {
    return found.empty();
  }
  template <class T>
  static Ref<T> Targets(const Ref<T>& holder) {
    return holder;
  }
  template <class T>
  static std::vector<T> Targets(std::vector<T> holders) {
    std::erase_if(holders, [](const T& holder) { return !holder; });
    return holders;
  }

  Holder holder_;
  mutable Holder found_;
};
template <class Holder>
struct FieldOperations<Kept<Holder>> {
  using Inner = FieldOperations<Holder>;
  static void Read(Kept<Holder>& field, const Json& data, const References& references) {
    Inner::Read(field.holder_, data, references);
  }
  static void Copy(Kept<Holder>& to, const Kept<Holder>& from, const Twins& twins) {
    Inner::Copy(to.holder_, from.holder_, twins);
  }
  static void Complete(Kept<Holder>& field, const References& references) {
    Inner::Complete(field.holder_, references);
  }
  static std::string Show(const Kept<Holder>& field) { return Inner::Show(field.holder_); }
};
