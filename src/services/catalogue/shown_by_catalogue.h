#pragma once
#include "engine/scene/component.h"

// Shows its object only while there is something behind it, and decides anew with each catalogue.
class ShownByCatalogue : public Component {
 public:
  void OnCreate() override;

 protected:
  virtual bool HasSomethingToShow() const = 0;

 private:
  void Decide();
};
