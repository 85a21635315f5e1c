/*
 * Small components that connect scene events to the DrawOverScreen. Listeners act on it when their
 * event fires, events pass its own signals on to the scene, and conditionals answer questions
 * about its state. Most reach it through DrawOverScreen::Instance, so that has to be set before
 * they are used.
 */
#pragma once
#include "drawing/draw_over_screen.h"

// What scene data composes the drawing tools from.

class ResetDrawImage : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, drawOverScreen)
  Ref<DrawOverScreen> drawOverScreen;
  void OnEventTriggered() override { drawOverScreen->RefreshDrawing(); }
};

class SetDrawColor : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, colorToSet, colorFromImage, asCommand)
  Color colorToSet{0, 0, 0, 1};
  Ref<Image> colorFromImage;  // counts in its place
  // When false, the colour changes without leaving a step to undo.
  bool asCommand = true;
  void OnEventTriggered() override;
};

class SetDrawMode : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, drawingModeToSet, asCommand)
  OPERATIONS(MonoEventListener, set)
  DrawingMode drawingModeToSet = DrawingMode::freeform;
  // When false, the tool changes without leaving a step to undo.
  bool asCommand = true;
  void set();
  void OnEventTriggered() override { set(); }
};

class DeinitializeDrawManager : public MonoEventListener {
 public:
  void OnEventTriggered() override {}
};

// Puts a ring around a disc while its colour is the one that is drawn with.
class DrawColorRing : public Component {
 public:
  FIELDS(Component, disc, ring)
  Ref<Image> disc;
  Ref<SceneObject> ring;
  void OnEnable() override;

 private:
  // Compares the colours exactly, so a disc that is even slightly off the drawing colour gets no
  // ring.
  void Show();
};

class OnColorChanges : public MonoEvent {
 public:
  // The field has the same name as its type, hence the leading :: in its declaration.
  FIELDS(MonoEvent, DrawOverScreen)
  Ref<::DrawOverScreen> DrawOverScreen;

 protected:
  void SubscribeToEvents() override { Hear(DrawOverScreen->OnColorChanges); }
};

// Gives the aliases below their source, so that they need no reference in scene data.
class DrawingLayerEvent : public MonoEvent {
 public:
  static DrawOverScreen* Source() { return DrawOverScreen::Instance.Get(); }
};
using OnDrawModeChanges = ForwardedEvent<DrawingLayerEvent, &DrawOverScreen::OnDrawModeChanges>;
using OnEnterDrawMode = ForwardedEvent<DrawingLayerEvent, &DrawOverScreen::OnEnterDrawMode>;
using OnExitDrawMode = ForwardedEvent<DrawingLayerEvent, &DrawOverScreen::OnExitDrawMode>;

class ConditionalIfDrawingActiveState : public MonoConditional {
 public:
  FIELDS(MonoConditional, activeState)
  bool activeState = false;
  // With activeState left at false, the condition holds while drawing is off.
  bool GetConditionalState() override { return DrawOverScreen::active == activeState; }
};

class ConditionalIfSpecificDrawingModeActive : public MonoConditional {
 public:
  FIELDS(MonoConditional, drawingMode)
  DrawingMode drawingMode = DrawingMode::freeform;
  bool GetConditionalState() override {
    return DrawOverScreen::Instance->drawingMode == drawingMode;
  }
};

class ConditionalIfNothingIsDrawn : public MonoConditional {
 public:
  bool GetConditionalState() override { return !DrawOverScreen::Instance->GotActiveDrawing(); }
};
