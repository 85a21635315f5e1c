/*
 * Tests questions that are read from files or set up in a scene instead of coming with the app's
 * own set. A root of the test scene is copied into the running app. In the first test a list of
 * file names goes to the handler and the gallery steps through the questions; in the second a
 * question is wired up by hand and played as a quiz.
 */
#include "quiz/pages/question_files.h"

#include <filesystem>

#include "body/camera/flight.h"
#include "engine/render/texture.h"
#include "engine/scene/scene_data.h"
#include "quiz/questions/visibility_settings.h"
#include "tests/quiz/quiz_test.h"
#include "tests/support/places.h"
#include "utilities/system/files.h"

namespace {

struct QuestionFiles : QuizTest {
  static void AddFromTestScene(size_t root) {
    SceneBuilder builder = SceneBuilder::OfScene(std::filesystem::relative(
        TestDataFolder() + "/scenes/QuestionFiles", DataFolder() + "/assets/scenes"));
    builder.Step(1e9);
    SceneObject& original = *builder.Roots().at(root);
    // The tests look objects up by paths that begin with the root's name, such as "Files/Count",
    // so the copy must bear the original name.
    SceneObject::Copy(original).name = original.name;
  }
  static std::string PathOf(const std::string& name) {
    return folders.persistent + "/data/selectionData/v1/" + name;
  }
  static void List(const std::vector<std::string>& names) {
    const auto list = std::make_shared<SelectionObjectFilePointerList>();
    for (const std::string& name : names) {
      list->textFilePointers.push_back(std::make_shared<GlobalTextFilePointer>("", name));
    }
    Await(Find<QuizFilePointerListResultHandler>().HandleResult(list, {}));
    Settle();
  }
};

TEST_F(QuestionFiles, AreListedAndAsked) {
  mayLogErrors = true;
  AddFromTestScene(0);
  List({});
  EXPECT_TRUE(IsVisible("Files/None"));

  QuizMetadata content{"Which?", "Because", {{"right", true}}, "picture.jpg"};
  content.answers.resize(40, {"wrong", false});  // far more than there are buttons
  Files::Write(PathOf("1.json"), content.ToJson(true));
  IOUtilities::SaveTextureToJPGFile(Texture(8, 8), PathOf("picture.jpg"), 90, true);
  // Only the first of these files exists yet, but all three are counted. The second is written
  // afterwards, and Retry on its row loads it without listing anew.
  List({"1.json", "2.json", "3.json"});
  EXPECT_EQ(Text("Files/Count"), "quizzes found : 3");
  EXPECT_TRUE(log.Has("index not withing bounds"));
  Files::Write(PathOf("2.json"), R"({"question": "Without answers?"})");
  Tap("Files/Rows/2/Retry");
  EXPECT_EQ(Text("Files/Rows"), "Which?\nWithout answers?");

  Tap("Files/Rows/1");
  StepFor(1);
  EXPECT_EQ(Text("Files/Count"), "1/3");
  EXPECT_TRUE(IsVisible("Files/Question/Picture/Picture"));
  // FindText throws when nothing matches, so this demands that the right answer has a button
  // although 40 answers compete for them.
  EXPECT_NO_THROW(FindText("right"));
  TapText("wrong");
  StepFor(3);
  EXPECT_EQ(Text("Files/Question/Told"), "Because\nRight: right\nWrong: wrong");

  auto& gallery = Find<StepableQuizGallery>();
  // The second question has no answers and the third has no file, so the two steps end in
  // different messages.
  Await(gallery.NextStep());
  EXPECT_EQ(Text("Files/Error"), "This question is incomplete.");
  Await(gallery.NextStep());
  EXPECT_EQ(Text("Files/Error"), "You are offline");
  gallery.internetConnectionErrorMssg = {};
  // Steps count from zero, so 2 is the third question again, now failing without a message to
  // show.
  Await(gallery.SetToStep(2, true));
  EXPECT_TRUE(Find("Files/Error").IsActive()) << "also without a text";

  // Two steps overlap here. The later one wins, and the error of the overtaken one must not appear
  // over the first question.
  gallery.SetToStep(1, true).Forget();  // and on, before it has failed
  gallery.SetToStep(0, true).Forget();
  StepFor(2);
  EXPECT_TRUE(log.Has("quiz cancelled"));
  EXPECT_FALSE(IsVisible("Files/Error"));
  EXPECT_NO_THROW(FindText("right"));
}

TEST_F(QuestionFiles, AnArrowShowsWhatIsAsked) {
  AddFromTestScene(1);
  auto& quizable = Find<InstantiatedQuizable>();
  quizable.associatedSelectionObject = &Part("DU_20");
  EXPECT_FALSE(quizable.IsRunable());
  quizable.metadataAsset = dynamic_cast<JsonQuizable&>(QuizableOf("kind_LU_5")).metadataAsset;
  ASSERT_TRUE(quizable.IsRunable());
  Find<HideQuizVisibilitySetting>().hide = {nullptr, &Part("HT_1_L_")};
  Find<ShowQuizVisibilitySetting>().show = {&Part("DU_1")};
  Find<XrayVisibilitySetting>().xray = {&Part("HT_2_L_")};

  Play({quizable.GetQuizableQuestion()}, false);
  AwaitQuestion();
  EXPECT_EQ(AutoLocate_Manager::GetCamNavigationDataForCurrentState()->Position, Vec3(10, 100, 0));
  EXPECT_EQ(SelectionManager::Get().GetSingleSelection(), &Part("DU_20"));
  EXPECT_FALSE(Part("DU_20").isSelected);
  // DU_1 and DU_2 differ by the show setting, HT_1_L_ and HT_3_L_ by the hide setting, so each
  // pair shows that its setting took effect. The null entry in the hide list is passed over.
  for (const auto& [name, shown] : {std::pair{"DU_20", true},
                                    {"DU_1", true},
                                    {"DU_2", false},
                                    {"HT_1_L_", false},
                                    {"HT_3_L_", true}}) {
    EXPECT_EQ(Part(name).object->IsActiveSelf(), shown) << name;
  }
  EXPECT_TRUE(Part("HT_2_L_").isFaded);

  SceneObject& arrow = Find("Marked/Arrow");
  std::vector<float> depths;
  // The arrow moves to and fro, so its depth is sampled over many frames and only the two extremes
  // are compared.
  for (int i = 0; i < 120; ++i, StepFrames()) depths.push_back(arrow.GetTransform().Position().z);
  EXPECT_NEAR(std::ranges::min(depths), -20.5, 0.02);
  EXPECT_NEAR(std::ranges::max(depths), -20, 0.02);
  Quiz().runingManager->CancelCurrentRun();
  AwaitEnd();
  EXPECT_FALSE(arrow.IsActiveSelf());
}

}  // namespace
