#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/displays/displayables.h"
#include "kit/displays/instantiators.h"
#include "kit/displays/sequences.h"

void AddKitDisplaysClasses() {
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
