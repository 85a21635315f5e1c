/*
 * Pins down how side, front or back, top or bottom and layer markers are cut from selection names,
 * how a name becomes that of its mirrored twin, and how twins are found in a list. A table drives
 * the renaming rules; the list test compares whole objects by the names they own.
 */
#include "utilities/text/selection_names.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <memory>

using namespace SelectionObjectUtilities;

TEST(SelectionNames, FollowTheRules) {
  // The rules share one signature, so a row can hold a plain function pointer. RemoveLRTag accepts
  // a final marker without its closing underscore, but GetLRMirroredName doesn't: Gluteus_L comes
  // back unchanged. With two markers only the first is swapped, so a_L_b_R_ gives a_R_b_R_.
  const struct {
    std::string (*rule)(const std::string&);
    const char* name;
    const char* expected;
  } cases[] = {
      {RemoveLRTag, "LU1_L_", "LU1"},
      {RemoveLRTag, "Deltoid__R", "Deltoid"},
      {RemoveLRTag, "Gluteus(R)", "Gluteus"},
      {RemoveLRTag, "Flexor_Radialis", "Flexor_Radialis"},
      {RemoveLRTag, "Biceps (L)", "Biceps "},
      {RemoveLeftRightTag, "upper arm ( Right )", "upper arm "},
      {RemoveBackFrontTag, "arm_front_upper", "armupper"},
      {RemoveBackFrontTag, "back(Top)_BACK", "back"},
      {RemoveDetailsLayersTag, "Player", "P"},
      {RemoveAnteriorPosterior, "Tibialis anterior muscle", "Tibialis  muscle"},
      {CleanSpecialCharactersSelectionName, "Biceps (L)", "Biceps__L"},
      {CleanNameComplete, "LU1_l_details2", "LU1"},
      {CleanNameComplete, "GB-20_L_level3", "GB_20"},
      {CleanNameComplete, "Muscle_Back", "Muscle"},
      {CleanNameComplete, "Spine_top_2", "Spine2"},
      {CleanNameComplete, "upper arm (right)", "upper_arm__right"},
      {CleanNameComplete, "", ""},
      {CleanNameLeaveLRTag, "LU1_L_", "LU1_L"},
      {CleanNameForDisplaying, "gluteus_l_", "Gluteus(L)"},
      {CleanNameForDisplaying, "LU1_L_", "LU1 L"},
      {CleanNameForDisplaying, "x_r__detail", "X(R) detail"},
      {GetLRMirroredName, "Femur_R_layer1", "Femur_L_layer1"},
      {GetLRMirroredName, "Gluteus_L", "Gluteus_L"},
      {GetLRMirroredName, "ST36 (r)", "ST36 (l)"},
      {GetLRMirroredName, "a_L_b_R_", "a_R_b_R_"},
      {GetFrontBackMirroredName, "arm_frontal", "arm_backal"},
      {GetTopBottomMirroredName, "a(bottom)", "a(top)"},
  };
  for (const auto& [rule, name, expected] : cases) EXPECT_EQ(rule(name), expected) << name;
}

TEST(SelectionNames, OnlyWholeMarkersTellTheSide) {
  EXPECT_TRUE(GotLRTagInName("Gluteus_L_") && GotLTagInName("a(l)") && GotRTagInName("a_r_b"));
  // Gluteus_L lacks the closing underscore, a_R_ has the wrong side and a bare R has no marks
  // around it.
  EXPECT_FALSE(GotLRTagInName("Gluteus_L") || GotLTagInName("a_R_") || GotRTagInName("R"));
  EXPECT_TRUE(GotFrontBackTag("a_Front") && GotTopBottomTag("a(top)") &&
              GotDetailsLayersTag("l1Layer"));
  EXPECT_FALSE(GotFrontBackTag("a_frontal") || GotTopBottomTag("atop") || GotDetailsLayersTag("a"));
}

TEST(SelectionNames, FindTwinsInAList) {
  struct Node {
    std::string name;
  };
  // The functions are templates, and Part offers just what they read: an object pointer to
  // something with a name.
  struct Part {
    std::unique_ptr<Node> object;
    explicit Part(const char* name) : object(new Node{name}) {}
  };
  Part left("lu1_l_"), right("LU1_R_"), lowerRight("lu1_r_"), plain("Lu1"), other("LU2_R_");
  // The null entry has to be skipped, and left must not be found as its own twin. Case doesn't
  // count, so both spellings of the right side match.
  const std::vector<Part*> all{&left, &right, nullptr, &lowerRight, &plain, &other};
  EXPECT_THAT(GetMirrorNamedSelectionObjects_flipTags(&left, all),
              testing::ElementsAre(&right, &lowerRight));
  EXPECT_THAT(GetSimilairNamedSelectionObjects_withoutTags(&left, all),
              testing::ElementsAre(&right, &lowerRight, &plain));
  // A bare nullptr gives the compiler no type to deduce, hence the explicit Part.
  EXPECT_TRUE(GetMirrorNamedSelectionObjects_flipTags<Part>(nullptr, all).empty());
}
