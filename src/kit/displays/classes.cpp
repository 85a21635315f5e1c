#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/displays/displayables.h"
#include "kit/displays/instantiators.h"
#include "kit/displays/sequences.h"

void AddKitDisplaysClasses() {
  CLASS(DisplayableString_RichText);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(DestroyTexture2D_RawImage);
  OFFERED(DisplayGetableString_RichText);
  OFFERED(DisplayableStringList);
  OFFERED(DisplayableString_RichTextInputfield);
  OFFERED(DisplayableTexture2D_RawImage);
  OFFERED(SetupStepablePaths);
  OFFERED(StepablePaths);
  OFFERED(StepableTweenableList);
  OFFERED(StringInstantiableElement);
  OFFERED(StringInstantiator);
  OFFERED(Texture2DStepable);
  OFFERED(Texture2DTypeDisplayer);
}
