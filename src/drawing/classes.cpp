/*
 * Passes the drawing classes to the macros CLASS and OFFERED, one group for each. The function has
 * no parameters and no result, so its whole effect lies in what the macros do with the names.
 */
#include "drawing/classes.h"

#include "drawing/draw_tweening_manager.h"
#include "drawing/drawing_controls.h"
#include "drawing/save_screenshot.h"
#include "drawing/text_annotation.h"
#include "engine/scene/classes.h"

// Within each group the names are in alphabetical order, capitals before small letters, so
// DrawTweeningManager comes before DrawingFrame. Keeping to it makes a doubled or forgotten class
// easy to spot.
void AddDrawingClasses() {
  CLASS(ConditionalIfNothingIsDrawn);
  CLASS(ConditionalIfSpecificDrawingModeActive);
  CLASS(DeleteTextAnnotation);
  CLASS(DeselectTextAnnotation);
  CLASS(DrawColorRing);
  CLASS(DrawOverScreen);
  CLASS(DrawTweeningManager);
  CLASS(DrawingFrame);
  CLASS(DrawingModeButton);
  CLASS(OnEnterDrawMode);
  CLASS(OnExitDrawMode);
  CLASS(SaveScreenshotWithPopup);
  CLASS(SetDrawColor);
  CLASS(SetupTextAnnotation);
  CLASS(TextAnnotationField);
  CLASS(TextAnnotationPlate);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(ConditionalIfDrawingActiveState);
  OFFERED(DeinitializeDrawManager);
  OFFERED(EnterEditModeTextAnnotation);
  OFFERED(ExitEditModeTextAnnotation);
  OFFERED(OnAllTextAnnotationsBecomeOutOfEditMode);
  OFFERED(OnAnyTextAnnotationBecameEditable);
  OFFERED(OnColorChanges);
  OFFERED(OnDrawModeChanges);
  OFFERED(OnEditModeActivated);
  OFFERED(OnExitEditMode);
  OFFERED(OnExitSelectionMode);
  OFFERED(OnSelectionModeActivated);
  OFFERED(ResetDrawImage);
  OFFERED(SelectTextAnnotation);
  OFFERED(SetDrawMode);
}
