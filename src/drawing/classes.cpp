#include "drawing/classes.h"

#include "drawing/draw_tweening_manager.h"
#include "drawing/drawing_controls.h"
#include "drawing/save_screenshot.h"
#include "drawing/text_annotation.h"
#include "engine/scene/classes.h"

void AddDrawingClasses() {
  CLASS(ConditionalIfDrawingActiveState);
  CLASS(ConditionalIfNothingIsDrawn);
  CLASS(ConditionalIfSpecificDrawingModeActive);
  CLASS(DeinitializeDrawManager);
  CLASS(DeleteTextAnnotation);
  CLASS(DeselectTextAnnotation);
  CLASS(DrawColorRing);
  CLASS(DrawOverScreen);
  CLASS(DrawTweeningManager);
  CLASS(DrawingFrame);
  CLASS(DrawingModeButton);
  CLASS(EnterEditModeTextAnnotation);
  CLASS(ExitEditModeTextAnnotation);
  CLASS(OnAllTextAnnotationsBecomeOutOfEditMode);
  CLASS(OnAnyTextAnnotationBecameEditable);
  CLASS(OnColorChanges);
  CLASS(OnDrawModeChanges);
  CLASS(OnEditModeActivated);
  CLASS(OnEnterDrawMode);
  CLASS(OnExitDrawMode);
  CLASS(OnExitEditMode);
  CLASS(OnExitSelectionMode);
  CLASS(OnSelectionModeActivated);
  CLASS(ResetDrawImage);
  CLASS(SaveScreenshotWithPopup);
  CLASS(SelectTextAnnotation);
  CLASS(SetDrawColor);
  CLASS(SetDrawMode);
  CLASS(SetupTextAnnotation);
  CLASS(TextAnnotationField);
  CLASS(TextAnnotationPlate);
}
