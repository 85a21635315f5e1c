#pragma once
#include "kit/event_kit.h"

// Components that call one operation of one target, on their event or when they are invoked.
#define INVOKER(Name, Holder, field, call) \
  class Name : public InvokeableListener { \
   public:                                 \
    FIELDS(InvokeableListener, field)      \
    Kept<Holder> field;                    \
    void InvokeNow() override {            \
      if (field) field->call;              \
    }                                      \
  }

INVOKER(InvokeDisplayer, IDisplayerContainer, displayer, Display());
INVOKER(InvokeSetable, IUISetterContainer, setable, Set());
INVOKER(InvokeLoadable, ILoadableContainer, loadable, Load().Forget());
