// Detail models in the running app: from their cards to the viewer and back.
#include <glm/geometric.hpp>

#include "body/camera/navigation.h"
#include "body/details/label_columns.h"
#include "body/details/model_animations.h"
#include "body/selection/game_state_data.h"
#include "body/selection/selection_manager.h"
#include "body/widgets/model_viewer.h"
#include "engine/system/files.h"
#include "engine/system/http.h"
#include "interface/screen/full_screen.h"
#include "shell/information_tweening_manager.h"
#include "tests/support/places.h"
#include "tests/support/running_app.h"
#include "utilities/text/text.h"

namespace {

const std::string section = "Interface/Panel/PointPages/Location/Page/Content/Models";
const std::string card = section + "/Cards/First";
const std::string viewer = "Interface/ModelViewer/Window/Safe";

// The bytes of a model that ships with the app. Tests cut, alter or serve copies of them, while
// the shipped file itself is only read.
std::string ShippedHand() {
  return Files::ReadBytes(DataFolder() +
                          "/content/data/selectionData/v1/en/_files/models/hand-_universal");
}

struct Models : RunningApp {
  // Leaves the page scrolled so that the first card is in view, which the taps that follow need.
  // The panel has to be raised and settled before its tab is tapped, and the scrolling gets a
  // second to come to rest.
  static void OpenPage(const std::string& point) {
    Select(point);
    InformationTweeningManager::Instance()->TweenFirstLevel(true);
    Settle();
    Tap("Interface/Panel/PointTabs/Content/Location");
    Find(section).GetAbove<ScrollView>()->Reveal(*Find(card).GetRect());
    StepFor(1);
  }
  static void Open(const std::string& point) {
    OpenPage(point);
    Tap(card);
    Settle();
  }
  // Goes round the cards: the gallery gets a list of just this item and starts at index 0, so a
  // test can choose file, address and template itself.
  static void OpenItem(const StepableModelGalleryItem& item) {
    Find<StepableModelGallery>().Setup({item}, 0);
    Find<ModelViewer>().Open();
  }
  // Null as long as no model stands in the viewer, which the tests of failed loading rely on.
  static SceneObject* Model() { return Find<AssetDownloadSetup>().instantiatedTemplate.Get(); }

  // A label with presence 0 is hidden. Any other value counts as shown, even a partial one, so let
  // the view come to rest before asking.
  static std::vector<PointTag*> ShownLabels() {
    auto labels = Model()->GetAllBelow<PointTag>();
    std::erase_if(labels, [](const PointTag* label) { return label->tag->presence == 0; });
    return labels;
  }
  // Corners of the interface serve as screen coordinates just as they are, while PlateOf has to
  // project its corners through the camera first. This brings both into the same units, so that
  // ExpectSoundLabels can compare them. Corners 0 and 2 lie opposite each other, and their
  // difference is the size.
  static Rect RectOf(const std::string& path) {
    const auto corners = Find(path).GetRect()->WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
  }
  static Rect PlateOf(const PointTag& label) {
    const auto corners = label.plate->WorldCorners();
    const Vec3 low = Camera::Main()->WorldToScreen(corners[0]),
               high = Camera::Main()->WorldToScreen(corners[2]);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
  }
  // Both sides have to be positive, so rectangles that merely touch along an edge don't overlap.
  static bool Overlap(const Rect& a, const Rect& b) {
    return a.Intersect(b).width > 0 && a.Intersect(b).height > 0;
  }
  // Checks the labels as they stand on the screen now, at least as many as given. The list of
  // taken places begins with the title and the bar and grows by each plate that was checked, so
  // every pair of plates is compared once.
  static void ExpectSoundLabels(size_t least) {
    std::vector<Rect> taken{RectOf(viewer + "/Title"), RectOf(viewer + "/Bar")};
    const Rect window = RectOf(viewer);
    EXPECT_GE(ShownLabels().size(), least);
    for (const PointTag* label : ShownLabels()) {
      const std::string& key = label->object->name;
      SCOPED_TRACE(key);
      const Rect plate = PlateOf(*label);
      // Plates scale with the title: one that is 44 high asks for plates of 26, one of 88 for
      // plates of 52. Index 0 remains the title because plates are added at the end.
      EXPECT_NEAR(plate.height, taken[0].height * 26 / 44, 0.1f);
      // Two opposite corners are enough, as the rectangle's sides run along the axes.
      EXPECT_TRUE(window.Contains({plate.x, plate.y}) &&
                  window.Contains({plate.Right(), plate.Top()}));
      for (const Rect& other : taken) EXPECT_FALSE(Overlap(plate, other));
      taken.push_back(plate);

      // A place on both sides of the body has a child for the left one, such as LI_4_L_ for the
      // label LI_4. Places without such a child go by the plain key.
      const SceneObject* left = Model()->FindChild(key + "_L_");
      const Vec3 place = (left ? *left : Model()->Child(key)).GetTransform().Position();
      const auto& line = label->tag->tagLineBehaviour->lineRenderer->points.Get();
      // The line runs from the marker to the height of its plate. Both ends are compared in screen
      // units, where half a unit can't be seen.
      const Vec2 start = Camera::Main()->WorldToScreen(line.front());
      EXPECT_LT(glm::distance(start, Vec2(Camera::Main()->WorldToScreen(place))), 0.5f);
      EXPECT_NEAR(Camera::Main()->WorldToScreen(line.back()).y, plate.Center().y, 0.5f);
      // Samples the line at its start and at 30, 60 and 90 percent. Each ray ends at the sampled
      // part, so a surface behind the line doesn't count as a hit, only one in front of it. The
      // far end at the plate is left out.
      for (const float share : {0.f, 0.3f, 0.6f, 0.9f}) {
        const Vec3 part = glm::mix(line.front(), line.back(), share);
        const Ray sight = Camera::Main()->RayThrough(Vec2(Camera::Main()->WorldToScreen(part)));
        EXPECT_FALSE(CastRay(sight, glm::distance(sight.origin, part))) << "the model hides it";
      }
      EXPECT_EQ(label->code->Text(), ReplaceAll(key, "_", " "));
    }
  }
};

}  // namespace

TEST_F(Models, APageOffersTheModelOfItsPointFirstAndNoneForOtherPoints) {
  OpenPage("LIV_3");
  // The page is opened once and stays open while the selection changes, so this also covers the
  // section appearing and disappearing in place. An empty title stands for a hidden section. The
  // first pair is spelled out to give the list its type.
  for (const auto& [point, title] : {std::pair("LIV_3", "Left foot"),
                                     {"ST_36", ""},
                                     {"DU_20", "Head"},
                                     {"LU_9", "Left hand"},
                                     {"LU_8", ""}}) {
    Select(point);
    EXPECT_EQ(Find(section).IsActive() ? Find(card).GetBelow<Label>()->Text() : "", title) << point;
  }
}

TEST_F(Models, LabelsCoverNothingAndPointAtTheirPlaces) {
  Open("LI_4");
  for (int model = 0; model < 3; ++model) {
    // An upright window, a low wide one and a large one. With three models this makes nine checks,
    // since labels have to be placed anew whenever the window changes.
    for (const auto& [width, height] : {std::pair(360, 640), {800, 400}, {1180, 760}}) {
      SCOPED_TRACE(Model()->name + " " + std::to_string(width));
      Resize(width, height);
      StepFor(1);
      ExpectSoundLabels(12);
    }
    Tap(viewer + "/Bar/Next");
  }
  const auto isShown = [](const char* key) {
    return std::ranges::count(ShownLabels(), key, [](auto* label) { return label->object->name; }) >
           0;
  };
  // Next has been tapped three times by now, and the model then in view has to carry both SJ_3 and
  // P_8. They face opposite ways, so half a turn must swap which of them has a label.
  EXPECT_TRUE(isShown("SJ_3") && !isShown("P_8"));
  CamNavigation::Instance()->targetRotation.y += 180;
  // The rotation set above is only a target; the camera needs time to get there before the labels
  // can be judged.
  StepFor(1.5);
  EXPECT_TRUE(!isShown("SJ_3") && isShown("P_8"));
  ExpectSoundLabels(8);
}

TEST_F(Models, ShowTheSelectedPointFromTheStart) {
  for (const std::string point :
       {"P_8", "HT_8", "KID_1", "SP_4", "GB_12", "DU_17", "SJ_18", "SJ_19"}) {
    Open(point);
    const auto isNamed = [&](const PointTag* label) { return label->object->name == point; };
    EXPECT_TRUE(std::ranges::any_of(ShownLabels(), isNamed)) << point;
    const SceneObject* left = Model()->FindChild(point + "_L_");
    // The marker's forward axis points into the body. Its product with the viewing direction is 1
    // when the point is seen straight on and 0 when seen from the side; 0.6 allows about 53
    // degrees between them.
    const Vec3 inward = (left ? *left : Model()->Child(point)).GetTransform().Forward();
    const Vec3 sight = Camera::Main()->object->GetTransform().Forward();
    EXPECT_GT(glm::dot(inward, sight), 0.6f) << point << " is seen edge-on";
    // The viewer has to be closed before the next round, which begins again at the page.
    Press(Key::Escape);
    StepFor(1);
  }
}

TEST_F(Models, WhatLiesBehindTheEarIsNotShownOnIt) {
  Open("SJ_21");
  const auto isSeen = [](const char* name) {
    return Model()->Child(name).Get<MarkerRenderer>()->opacity > 0;
  };
  // All three markers belong to the same model, but from the front the ear covers two of them.
  // Turning by 110 degrees brings those into sight.
  EXPECT_TRUE(isSeen("SJ_21_L_") && !isSeen("SJ_18_L_") && !isSeen("SJ_19_L_"));
  CamNavigation::Instance()->targetRotation.y -= 110;
  StepFor(1);
  EXPECT_TRUE(isSeen("SJ_18_L_") && isSeen("SJ_19_L_"));
}

TEST_F(Models, StripesFlowAlongTheirMeridianAndRestWhenPaused) {
  Open("LI_4");
  // The large intestine meridian begins at a finger, which points up, and the lung meridian ends at
  // one.
  for (const auto& [name, rises] : {std::pair("LI_L_", false), {"LU_L_", true}}) {
    const auto& band = *Model()->Child(name).Get<MeshRenderer>();
    const Mesh& mesh = **band.mesh;
    // A single frame is enough, since only the direction of the movement matters and not its
    // speed.
    const float before = band.GetMaterial()->GetTextureOffset("_MainTex").x;
    StepFrames(1);
    // The offset wraps at 1, so the plain difference can be almost a whole turn off. From 0.02 to
    // 0.99 it is -0.97, which the remainder turns into 0.03. A falling offset moves the stripes
    // towards larger texture places, hence before minus after.
    const float moved =
        std::remainder(before - band.GetMaterial()->GetTextureOffset("_MainTex").x, 1.f);
    // Height gained per unit of texture along the band. Times the movement it gives the change in
    // height: positive where stripes climb, negative where they sink.
    const float slope = (mesh.Corners().back().position.y - mesh.Corners().front().position.y) /
                        (mesh.texturePlaces.back().x - mesh.texturePlaces.front().x);
    EXPECT_GT(moved * slope * (rises ? 1 : -1), 0) << name;
  }
  Tap(viewer + "/Bar/Flow");
  // The pause has to outlast the change to another model, whose stripes must not start to flow on
  // their own.
  Tap(viewer + "/Bar/Next");
  StepFor(1.5);
  EXPECT_TRUE(IsVisible(viewer + "/Bar/Flow/Icon"));
  // With the stripes at rest and the camera arrived, nothing is left that could change the
  // picture.
  const auto changes = pictureChanges;
  Settle();
  EXPECT_EQ(pictureChanges, changes);
}

TEST_F(Models, LeavingFindsEverythingAsBefore) {
  SelectionManager& selection = SelectionManager::Get();
  OpenPage("LI_4");
  Tap("Interface/SelectionOptions/Options/Xray");
  Tap("Interface/SelectionOptions/Options/Pin");
  // What has to come back is noted before the viewer opens: the part with its pinned option, the
  // camera, the number of undo steps, the place of the card and the loaded bundles.
  const Ref<SelectionObject> part = selection.GetSingleSelection();
  const CamView view = CamNavigation::Instance()->CurrentView();
  const int steps = CommandManager::Get().GetNrOfCommands("global");
  const Rect place = RectOf(card);
  const size_t bundles = ModelBundle::All().size();

  Tap(card);
  EXPECT_EQ(selection.isolatedSelection, part);
  // The pinned option is lifted while the model is shown, or it would apply there too; it has to
  // return on leaving.
  EXPECT_EQ(selection.persistantSelectionOption, "");
  for (const char* gone : {"Body", "Interface/TopBar", "Interface/ViewPill", "Interface/Panel"}) {
    EXPECT_FALSE(Find(gone).IsActive()) << gone;
  }
  // The viewer has isolated the part already. A second entry is refused and logged, and one Escape
  // must still be enough to leave.
  Find<EnterExitIsolationMode>().EnterIsolationMode();
  EXPECT_TRUE(log.Has("already in isolation mode"));
  Press(Key::Escape);
  StepFor(1);

  EXPECT_EQ(selection.GetSingleSelection(), part.Get());
  EXPECT_EQ(part->currentActiveSelectionOption, "xray");
  EXPECT_EQ(selection.persistantSelectionOption, "xray");
  EXPECT_TRUE(Find("Interface/SelectionOptions/Options/Xray").Get<Toggle>()->IsOn());
  EXPECT_FALSE(view->IsDifferent(CamNavigation::Instance()->CurrentView().get()));
  // Neither entering nor leaving may add a step of undo, and new steps must be recorded again
  // afterwards.
  EXPECT_EQ(CommandManager::Get().GetNrOfCommands("global"), steps);
  EXPECT_TRUE(CommandManager::Get().addingCommandsEnabled);
  EXPECT_NEAR(RectOf(card).y, place.y, 0.5f);
  EXPECT_EQ(ModelBundle::All().size(), bundles);
  EXPECT_TRUE(Find("Body").IsActive() && IsVisible("Interface/ViewPill"));
}

TEST_F(Models, TheKeysReachTheViewerAndNotTheBarsThatLeftForIt) {
  Open("LI_4");
  Press(Key::Tab);
  Press(Key::Return);
  Settle();
  // Had the keys reached the hidden bars, they would have switched to full screen or given the
  // part a selection option.
  EXPECT_FALSE(UIEvents::IsFullScreenUI());
  EXPECT_EQ(SelectionManager::Get().GetSingleSelection()->currentActiveSelectionOption, "");
}

TEST_F(Models, TheLastWishWinsWheneverItComes) {
  OpenPage("LI_4");
  // From no frame to five between one wish and the next, so that the second one meets the loading
  // of the first at different stages.
  for (int frames = 0; frames < 6; ++frames) {
    SCOPED_TRACE(frames);
    Find(card).Get<AssetDownloadButtonSetup>()->OpenAssetBundleGallery();
    Find<ModelViewer>().Open();
    StepFrames(frames);
    Find<StepableModelGallery>().NextStepVoid();
    Settle();
    // The model asked for first must not turn up beside the second when its loading ends late.
    ASSERT_EQ(Find("DetailModels").Children().size(), 1);
    EXPECT_EQ(Model()->name, "foot");

    // Now the viewer closes while yet another model may be loading. Nothing of it may appear
    // afterwards or keep the body hidden.
    Find<StepableModelGallery>().NextStepVoid();
    StepFrames(frames);
    Find<ModelViewer>().Close();
    Settle();
    EXPECT_TRUE(Find("Body").IsActive() && Find("DetailModels").Children().empty());
    EXPECT_FALSE(UIEvents::IsFullScreenUI());
  }
}

TEST_F(Models, ADamagedModelSaysSoAndLeavesAWayBack) {
  mayLogErrors = true;
  const std::string hand = ShippedHand(), file = scratch / "hand-_universal";
  // Works on a copy and changes the first match, which has to exist, as replace throws for a
  // position that wasn't found. The pairs used below are of equal length, so everything behind the
  // change keeps its position and only the name is wrong.
  const auto changed = [&](const std::string& from, const std::string& to) {
    return std::string(hand).replace(hand.find(from), from.size(), to);
  };
  Select("LI_4");
  // No model at all, half a file, and three whole ones in which a single name is wrong. Each of
  // them must end in the same message, with neither a model nor the loading sign left.
  for (const std::string& bytes :
       {std::string("no model"), hand.substr(0, hand.size() / 2), changed("\"hand\"", "\"hund\""),
        changed("\"frustum\"", "\"frustam\""), changed("\"key\":\"LI_4\"", "\"key\":\"dark\"")}) {
    Files::Write(file, bytes);
    OpenItem({.localpath = file, .templateName = "hand"});
    Settle();
    EXPECT_TRUE(IsVisible(viewer + "/Failed"));
    EXPECT_FALSE(IsVisible(viewer + "/Loading") || Model());
    Tap(viewer + "/Title/Close");
    EXPECT_TRUE(Find("Body").IsActive() && IsVisible("Interface/SelectionBar"));
  }
  // The last damaged bytes are still in the file. It is mended only once the message is up, so the
  // button has to read it anew.
  OpenItem({.localpath = file, .templateName = "hand"});
  Settle();
  Files::Write(file, hand);
  Tap(viewer + "/Failed/Button");
  EXPECT_TRUE(Model() && !IsVisible(viewer + "/Failed"));
}

TEST_F(Models, AModelFromAServerIsKeptAndWithoutAViewIsSeenFromNearby) {
  SetOnline(true);
  // The renamed entry keeps its length, so the model still loads but has no view of its own. The
  // camera then falls back to a distance of 30.
  const std::string bytes = ReplaceAll(ShippedHand(), "\"view\"", "\"vies\"");
  answerHttp = [&](const HttpCall&) { return HttpReply{.status = 200, .body = bytes}; };
  Select("LI_4");
  OpenItem({.url = "https://example.org/hand-_universal",
            .localpath = scratch / "hand-_universal",
            .templateName = "hand"});
  StepFor(1.5);
  EXPECT_TRUE(Model() && Files::Exists(scratch / "hand-_universal"));
  EXPECT_FLOAT_EQ(CamNavigation::Instance()->targetDistance, 30);

  SceneObject& holder = SceneObject::Create("Trial");
  // The object is inactive while the component is added and filled in, so that it can't start
  // before its address and name are set. Activating it starts the download.
  holder.SetActive(false);
  auto& trial = holder.Add<AssetDownloadTest>();
  trial.url = "https://example.org/other";
  trial.modelName = "hand";
  trial.parentTo = trial.object;
  holder.SetActive(true);
  Settle();
  EXPECT_TRUE(trial.object->FindChild("hand"));
}

TEST_F(Models, AListsGapsAreSkippedAndItsPathsStayInTheirFolder) {
  mayLogErrors = true;
  OpenPage("LI_4");
  const auto list = std::make_shared<SelectionObjectFilePointerList>();
  // The first entry gets no metadata and so has no card. The second climbs with .. and comes down
  // in a folder of models; its card has to end in the failure message instead of following that
  // path.
  for (const char* path : {"bare", "../v1/../../selectionData/v1/en/_files/models/hand"}) {
    list->assetBundleFilePointers.push_back(
        std::make_shared<GlobalAssetBundleFilePointer>("", path));
  }
  list->assetBundleFilePointers[1]->SetMetadataFromJson(
      R"({"title": "[de]Ohr[en]Ear", "templateModelName": "hand"})");
  Await(Find<AssetBundleFielsPointerListResultHandler>().HandleResult(list, {}));
  Settle();
  // Only the English part of the title is shown. The gap doesn't move the others up: the entry's
  // card is still the second.
  EXPECT_EQ(Text(section + "/Cards"), "Ear");
  Tap(section + "/Cards/Second");
  EXPECT_TRUE(IsVisible(viewer + "/Failed"));
}

TEST_F(Models, FullScreenIsToldOncePerChangeAndBeforeItHolds) {
  std::string heard;
  auto& listener = Find<ModelViewer>();
  for (auto* event : {&UIEvents::OnFullScreenUI, &UIEvents::OnNormalSreenUI}) {
    // Writes down the state during the event, not the event's name. The first call changes nothing
    // and is silent. Going full is announced while the default still holds, which gives "default
    // ", the repeated call is silent, and going back gives "full ".
    event->Connect(&listener, [&] { heard += UIEvents::IsFullScreenUI() ? "full " : "default "; });
  }
  UIEvents::SetDefaultScreenUI();
  UIEvents::SetFullScreenUI();
  UIEvents::SetFullScreenUI();
  Settle();
  EXPECT_FALSE(IsVisible("Interface/TopBar") || IsVisible("Interface/VisibilityBar"));
  UIEvents::SetDefaultScreenUI();
  Settle();
  EXPECT_TRUE(IsVisible("Interface/TopBar") && IsVisible("Interface/VisibilityBar"));
  EXPECT_EQ(heard, "default full ");
}

TEST_F(Models, SceneDataCanSetHearAndAskForFullScreen) {
  SceneObject& holder = SceneObject::Create("Wiring");
  std::string heard;
  holder.Add<OnFullScreenUIEvent>().Notify().Connect(&holder, [&] { heard += "full "; });
  holder.Add<OnDefaultScreenUIEvent>().Notify().Connect(&holder, [&] { heard += "default "; });
  auto& isFull = holder.Add<ifIsFullScreenUI>();
  // The components act on the same state as UIEvents, so what one of them sets, the others hear
  // and report without knowing it.
  holder.Add<SetFullScreenUI>().OnEventTriggered();
  EXPECT_TRUE(isFull.GetConditionalState());
  holder.Add<SetDefaultScreenUI>().OnEventTriggered();
  EXPECT_FALSE(isFull.GetConditionalState());
  EXPECT_EQ(heard, "full default ");
}

TEST_F(Models, IsolationNeedsAPartAndRemembersTheLastOne) {
  mayLogErrors = true;
  auto& isolation = Find<EnterExitIsolationMode>();
  SelectionManager& selection = SelectionManager::Get();
  // Nothing has been isolated so far, so there is no earlier part to fall back on and the call can
  // only log.
  isolation.EnterIsolationMode();
  EXPECT_TRUE(log.Has("cannot isolate without a selection.."));

  Select("ST_36");
  const Ref<SelectionObject> part = selection.GetSingleSelection();
  // Switched off beforehand to show that leaving puts back what it found instead of always
  // switching it on. The second exit must be refused without touching it.
  CommandManager::Get().addingCommandsEnabled = false;
  isolation.EnterIsolationMode();
  isolation.ExitIsolationMode();
  isolation.ExitIsolationMode();
  Settle();
  EXPECT_TRUE(log.Has("cannot exit iso, when not active"));
  EXPECT_FALSE(CommandManager::Get().addingCommandsEnabled);

  selection.DeselectCurrentSelection();
  CommandManager::Get().addingCommandsEnabled = true;
  // With this off, entering counts as a step of its own, so that undo can leave the isolation
  // again. Without a selection, the part isolated last is taken.
  selection.dontAddCommandsDuringIsolationMode = false;
  isolation.EnterIsolationMode();
  EXPECT_EQ(selection.isolatedSelection, part);
  CommandManager::Get().UndoLastCommand("global");
  EXPECT_FALSE(selection.isolationModeActive);
}

TEST_F(Models, AViewThatEndsTheIsolationAlsoEndsItsPauseOfUndo) {
  Select("ST_36");
  GameStateData view;
  // Taken before the isolation begins, so loading it has to end the isolation, and with it the
  // pause in recording undo steps.
  view.GetGamestateForCurrentScene();
  Find<EnterExitIsolationMode>().EnterIsolationMode();
  EXPECT_FALSE(CommandManager::Get().addingCommandsEnabled);
  Await(view.LoadGamestate());
  EXPECT_FALSE(SelectionManager::Get().isolationModeActive);
  EXPECT_TRUE(CommandManager::Get().addingCommandsEnabled);
}
