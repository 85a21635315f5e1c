/*
 * Names the components for showing strings and textures and for stepping through them, one CLASS
 * line each in byte order, with the headers they come from included above.
 */
#include "engine/scene/classes.h"
#include "kit/classes.h"
#include "kit/displayables.h"
#include "kit/instantiators.h"
#include "kit/stepables.h"

void AddDisplayClasses() {
  CLASS(DestroyTexture2D_RawImage);
  CLASS(DisplayGetableString_RichText);
  CLASS(DisplayableStringList);
  CLASS(DisplayableString_RichText);
  CLASS(DisplayableString_RichTextInputfield);
  CLASS(DisplayableTexture2D_RawImage);
  CLASS(SetupStepablePaths);
  CLASS(StepablePaths);
  CLASS(StepableTweenableList);
  CLASS(StringInstantiableElement);
  CLASS(StringInstantiator);
  CLASS(Texture2DStepable);
  CLASS(Texture2DTypeDisplayer);
}
