#pragma once
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "drawing/brush.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "kit/commands/undo_redo.h"
#include "localization/type_localizers.h"

enum class DrawingMode { freeform, erase, line, arrow, box, circle, text };
ENUMERATORS(DrawingMode, "freeform", "erase", "line", "arrow", "box", "circle", "text");

class DrawingModeButton;

// Makes the screen a surface to draw on. One image holds what is drawn, a second one the shape that
// is being dragged. Nothing of a drawing outlives the drawing mode.
class DrawOverScreen : public Component {
 public:
  static constexpr int order = -50;  // it is there when those who ask for the instance are enabled
  FIELDS(Component, drawingImage, previewDrawingImage, drawingMode, initializeWithDrawingMode,
         drawingTextureScaleFactor, refreshDrawingEvent, brushSizeSlider, currentColor,
         drawingModeButtons, textAnnotationSceneParent, textAnnotationTemplate,
         sizeChangesStretchingPopupMessage, undoRedoManager)
  Ref<RawImage> drawingImage, previewDrawingImage;
  DrawingMode drawingMode = DrawingMode::freeform;
  DrawingMode initializeWithDrawingMode = DrawingMode::freeform;
  float drawingTextureScaleFactor = 1;  // units of the interface for each texel
  Ref<MonoEvent> refreshDrawingEvent;
  Ref<Slider> brushSizeSlider;  // in units of the interface
  Color currentColor{0, 0, 0, 1};
  std::vector<Ref<DrawingModeButton>> drawingModeButtons;
  Ref<SceneObject> textAnnotationSceneParent;
  Ref<SceneObject> textAnnotationTemplate;  // inactive, with a SetupTextAnnotation
  LocalizeableStringValue sizeChangesStretchingPopupMessage;
  Ref<UndoRedoManager> undoRedoManager;

  std::vector<Ref<SceneObject>> textAnnotationInstances;
  std::shared_ptr<Texture> drawTexture, previewDrawTexture;  // none outside the drawing mode

  inline static bool active = false;
  inline static Ref<DrawOverScreen> Instance;
  inline static const std::string commandContext = "drawing";

  Event<> OnRefreshCanvas, OnDrawModeChanges, OnColorChanges, OnExitDrawMode, OnEnterDrawMode;

  Task<> InitializeDrawing();
  Task<> DeinitializeDrawing();
  void RefreshDrawing();  // discards everything, and fits the textures to the present size
  void DeleteTextAnnotations();
  bool GotActiveDrawing() const;

  void SetDrawColor(Color color);
  void SetDrawMode(DrawingMode mode);
  void UpdateBrushSize(float size);
  void UpdateBrushColor(Color color);

  Vec2 ConvertScreenPositionToTexture(Vec2 position) const;
  bool IsPointerOverDrawingImage(Vec2 position) const;  // or over what can be dragged on it
  bool IsPointerOverDrawingImageAndNotOverTextAnnotation(Vec2 position) const;

  // Snapshots of the pixels, for undo and redo.
  static std::string temporaryFolder();
  std::string SaveDrawingState(const std::vector<uint8_t>& pixels);  // returns the file's path
  void ResetDrawingState(const std::string& path);

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  // A stroke or a shape under way.
  struct Drag {
    drawing::Texel start, last;
    drawing::Patch preview;
    bool isReleased = false;
  };
  void StepDrag(Vec2 position, std::span<const Vec2> passed);
  void FinishDrag();
  void CancelDrag();
  void StepText(Vec2 position);
  void CreateTextAnnotation(Vec2 position);

  void ShowPixels(const std::vector<uint8_t>& pixels);
  void ShowTextures() const;
  void ShowMode() const;
  void Discard();
  void NoteScreenChange() { OnScreenChanges().Forget(); }
  Task<> OnScreenChanges();

  drawing::Brush brush_;
  std::optional<Drag> drag_;
  std::vector<uint8_t> beforePixels_;  // of the drag; its memory serves all strokes
  std::optional<Vec2> pressPosition_;  // of the finger that draws
  bool blockedByUI_ = false;           // the press began on something else
  bool inputProcessed_ = false;        // the press has been used for a text
  int drawingStateIndex_ = 0;          // of the last snapshot
  Vec2 originalWindowSize_{0};
  bool isFollowingScreen_ = false;  // it waits for the new size, or for the user to read the notice
};

// Brings back the pixels from before or after a stroke.
class DrawingStateCommand : public ICommand {
 public:
  DrawingStateCommand(std::string textureBefore, std::string textureAfter, DrawOverScreen* layer)
      : textureBefore_(std::move(textureBefore)),
        textureAfter_(std::move(textureAfter)),
        layer_(layer) {}
  void Do() override { layer_->ResetDrawingState(textureAfter_); }
  void Undo() override { layer_->ResetDrawingState(textureBefore_); }

 private:
  std::string textureBefore_, textureAfter_;
  Ref<DrawOverScreen> layer_;
};

template <class Value, void (DrawOverScreen::*Setter)(Value)>
class DrawingChoiceCommand : public ICommand {
 public:
  DrawingChoiceCommand(Value from, Value to) : from_(from), to_(to) {}
  void Do() override { (*DrawOverScreen::Instance.*Setter)(to_); }
  void Undo() override { (*DrawOverScreen::Instance.*Setter)(from_); }

 private:
  Value from_, to_;
};
using DrawingColorCommand = DrawingChoiceCommand<Color, &DrawOverScreen::SetDrawColor>;
using DrawingModeCommand = DrawingChoiceCommand<DrawingMode, &DrawOverScreen::SetDrawMode>;

// The button of one tool, with a look for each of its two states.
class DrawingModeButton : public Component {
 public:
  FIELDS(Component, drawingMode, SetDrawingModeEvent, undoRedoManager, activeUI, inActiveUI)
  DrawingMode drawingMode = DrawingMode::freeform;
  Ref<MonoEvent> SetDrawingModeEvent;
  Ref<UndoRedoManager> undoRedoManager;  // without one the change can't be undone
  Ref<SceneObject> activeUI, inActiveUI;

  void Setup(DrawOverScreen* layer) { drawManager_ = layer; }
  void SetState(bool active) const;
  void Set();
  void OnEnable() override;

 private:
  Ref<DrawOverScreen> drawManager_;
};
