/*
 * Checks two components that change the materials of body parts. One fades the parts that do not
 * go with the selection and can undo it, the other puts the original material back and clears the
 * alpha of its highlight.
 */
#include "body/wiring/developer_options.h"

#include "tests/body/selection/selection_scene.h"

TEST_F(SelectionScene, XrayFadesAllThatDoesNotGoWithTheSelectedPart) {
  SelectionObject& left = AddPart("ST_36_L_");
  SelectionObject& right = AddPart("ST_36_R_");
  SelectionObject& other = AddPart("SP_6_L_");
  for (SelectionObject* part : {&left, &right, &other}) Equip(*part);
  // This link makes the right part go with the left one, so selecting the left fades SP_6 alone.
  left.shareSelectionOptionState = {&right};
  auto& xray = Add<SetXrayIso_DevOptions>();
  const auto fadedParts = [&] {
    std::string names;
    for (SelectionObject* part : {&left, &right, &other}) {
      const bool isFaded = part->objRenderer->SharedMaterial() == part->fadeMaterial.Get();
      // A faded part must cast no shadow and an unfaded one must not have its shadow off, which is
      // checked at each call.
      EXPECT_EQ(part->objRenderer->shadowCasting == ShadowCasting::Off, isFaded);
      if (isFaded) names += part->completeCleanName;
    }
    return names;
  };
  xray.Set();
  EXPECT_EQ(fadedParts(), "");
  selection.Select(&left);
  xray.Set();
  EXPECT_EQ(fadedParts(), "SP_6");
  xray.ResetNow();
  EXPECT_EQ(fadedParts(), "");
}

TEST_F(SelectionScene, AModelLosesTheHighlightOfItsMaterials) {
  SelectionObject& part = AddPart("ST_36_L_");
  Equip(part);
  part.originalMaterial->SetColor("_highlight", Color{1, 0, 0, 0.5f});
  // The part starts out faded, so the cleaner has to restore the material too. Of the color only
  // the alpha changes, from 0.5 to 0.
  part.objRenderer->SetMaterial(part.fadeMaterial.Get());
  auto& cleaner = Add<SetAlphaOnMaterials>();
  cleaner.parentObject = &*part.object;
  cleaner.SetAllChildAlphasToZero();
  EXPECT_EQ(part.objRenderer->SharedMaterial(), part.originalMaterial.Get());
  EXPECT_EQ(part.originalMaterial->GetColor("_highlight"), (Color{1, 0, 0, 0}));
}
