/*
 * Builds small scenes by hand and checks how label panels and their lines are placed, and how
 * groups of animations are played and paused. The label tests share a cloud with a near and a far
 * tag, which is enabled once both exist. The animation tests share the static play states of
 * AnimationManager, so these are emptied after each test. Listeners count the notices that a
 * change gives out.
 */
#include <glm/geometric.hpp>

#include "body/details/label_cloud.h"
#include "body/details/model_animations.h"
#include "tests/body/camera/camera_scene.h"

namespace {

// Two labels before the body, one nearer than the other.
struct LabelCloud : CameraScene {
  void SetUp() override {
    CameraScene::SetUp();
    cloud = &SceneObject::Create("Cloud").Add<TagManager>();
    // The nearest label reads the curve at 0 and the furthest at 1, which gives opacities of 1 and
    // 0.5 here.
    cloud->transparencyCurve = AnimationCurve{{{0, 1}, {1, 0.5f}}};
    for (Tag** tag : {&near, &far}) *tag = &AddLabel();
    near->object->GetTransform().SetPosition({30, 100, -60});
    far->object->GetTransform().SetPosition({-30, 100, 0});
    Enable(*cloud);
    Frames(0.1);
  }

  // A panel, and anchors one above the other.
  Tag& AddLabel() const {
    SceneObject& object = SceneObject::Create("Tag", cloud->object.Get());
    SceneObject& panel = SceneObject::CreateRect("Panel", &object);
    panel.Add<Canvas>().standsInWorld = true;
    panel.GetTransform().SetLocalPosition({10, 0, 0});
    auto& behaviour = panel.Add<TagBehavior>();
    behaviour.canvasGroup = &panel.Add<CanvasGroup>();
    SceneObject& anchors = SceneObject::Create("Anchors", &object);
    for (const float height : {-1.f, 1.f}) {
      SceneObject::Create("Anchor", &anchors).GetTransform().SetLocalPosition({0, height, 0});
    }
    auto& line = object.Add<TagLineBehaviour>();
    line.startPointsParent = &anchors;
    line.tagRectTransform = panel.GetRect();
    line.lineRenderer = &SceneObject::Create("Line", &object).Add<LineRenderer>();
    line.bridgeLineRenderer = &SceneObject::Create("Bridge", &object).Add<LineRenderer>();
    auto& tag = object.Add<Tag>();
    tag.tagBehaviour = &behaviour;
    tag.tagLineBehaviour = &line;
    return tag;
  }

  TagManager* cloud = nullptr;
  Tag *near = nullptr, *far = nullptr;
};

struct Piece : Animateable {
  bool plays = false;
  void Play() override { plays = true; }
  void Pause() override { plays = false; }
};

struct Animations : KitTest {
  void TearDown() override {
    KitTest::TearDown();
    // Both are static and outlive the test; a group paused in one test could otherwise be found
    // paused in the next.
    AnimationManager::setToPlayState.clear();
    AnimationManager::setToPauseState.clear();
  }
};

}  // namespace

TEST_F(LabelCloud, FacesTheViewerWithTheNearestOnTop) {
  EXPECT_EQ(TagManager::allActiveTags.size(), 2);
  const auto canvas = [](const Tag* tag) { return tag->tagBehaviour->object->Get<Canvas>(); };
  EXPECT_GT(canvas(near)->sortingOrder, canvas(far)->sortingOrder);
  EXPECT_FLOAT_EQ(near->tagBehaviour->canvasGroup->Alpha(), 1);
  EXPECT_FLOAT_EQ(far->tagBehaviour->canvasGroup->Alpha(), 0.5f);

  Swipe({200, 400}, {300, 420});
  Frames(1);
  const Transform& panel = near->tagBehaviour->object->GetTransform();
  // Above 0.9999 the two directions differ by less than one degree: the panel is turned the way
  // the camera looks, even after the swipe.
  EXPECT_GT(glm::dot(panel.Forward(), navigation->cam->object->GetTransform().Forward()), 0.9999f);

  const Counter changes(Add<OnTagManagerTagChanges>().Notify());
  cloud->object->SetActive(false);
  EXPECT_EQ(changes.count, 1);
  EXPECT_FALSE(Add<IfTagsInScene>().GetConditionalState());
}

TEST_F(LabelCloud, LinesLeadFromTheAnchorsToPanelsThatSlideOut) {
  const TagLineBehaviour& line = *far->tagLineBehaviour;
  const auto& points = line.lineRenderer->points.Get();
  ASSERT_EQ(points.size(), 2);
  EXPECT_EQ(line.bridgeLineRenderer->points->size(), 4);
  const Vec3 middle = far->object->GetTransform().Position();
  // With two anchors the line does not start at their middle but twoPointBridgeHeight away from
  // it.
  EXPECT_NEAR(glm::distance(points[0], middle), line.twoPointBridgeHeight, 0.01f);
  const float distance = glm::distance(navigation->cam->object->GetTransform().Position(),
                                       far->tagBehaviour->object->GetTransform().Position());
  const float slid = glm::distance(points[1], middle + Vec3(10, 0, 0));
  // The panel rests 10 beside the tag and slides further out with the distance of the camera: by
  // nothing at 150, by 20 at 700, and so by 10 at 425.
  EXPECT_NEAR(slid, 20 * (distance - 150) / (700 - 150), 0.5f);
}

TEST_F(LabelCloud, FurtherLinesLookLikeTheLeader) {
  TagLineBehaviour& leader = *near->tagLineBehaviour;
  leader.additionalTagLinesParent = &SceneObject::Create("Further");
  SceneObject& object = SceneObject::Create("Line", leader.additionalTagLinesParent.Get());
  auto& drawn = object.Add<LineRenderer>();
  auto& line = object.Add<TagLineSimple>();
  line.startTransform = near->object;
  line.endTransform = far->object;
  // The further line was added after the cloud had been enabled, so the tag is set up once more to
  // take it in.
  near->Setup(navigation->cam.Get());
  EXPECT_EQ(drawn.points.Get(), (std::vector<Vec3>{{30, 100, -60}, {-30, 100, 0}}));
  EXPECT_EQ(drawn.SharedMaterial(), leader.lineRenderer->SharedMaterial());
}

TEST(AutoWrapRichText, BreaksBetweenWords) {
  // Seven characters fit in the first line, and the blank at the break stays at its end.
  EXPECT_EQ(AutoWrapRichText::WrapText("aaa bbb ccc", 7), "aaa bbb \nccc");
  // A word longer than the limit is kept whole: ten letters stand on a line meant for seven.
  EXPECT_EQ(AutoWrapRichText::WrapText("aaaaaaaaaa bbb", 7), "aaaaaaaaaa \nbbb");
}

TEST_F(Animations, AGroupComesBackAsItWasLeft) {
  auto& group = Add<AnimationManager>();
  auto& piece = Add<Piece>(group.object.Get());
  group.animateablesParent = group.object;
  Enable(group);
  EXPECT_TRUE(piece.plays);
  auto& pause = Add<PauseAnimationManagersWithID>();
  pause.OnEventTriggered();
  EXPECT_FALSE(piece.plays);
  // Enabling the group again does not start it, as its paused state was kept.
  Enable(group);
  EXPECT_FALSE(piece.plays);
  EXPECT_TRUE(Add<IfAnimateablesInScene>().GetConditionalState());
}

TEST_F(Animations, ATextureMovesInATurn) {
  // The range is one wide, so 0.6 goes back by 1 and -1.7 goes forward by 2. A range without
  // width, as from 1 to 1, leaves the offset alone.
  EXPECT_FLOAT_EQ(MoveTextureAnimatable::LoopOffset(0.6f, -0.5f, 0.5f), -0.4f);
  EXPECT_FLOAT_EQ(MoveTextureAnimatable::LoopOffset(-1.7f, -0.5f, 0.5f), 0.3f);
  EXPECT_FLOAT_EQ(MoveTextureAnimatable::LoopOffset(3, 1, 1), 3);

  Material surface("skin", white);
  auto& flow = Add<MoveTextureAnimatable>();
  flow.targetMaterial = &surface;
  flow.speed = flow.scaleFactor = 1;
  Enable(flow);
  flow.Play();
  Step(6);
  EXPECT_NEAR(surface.GetTextureOffset("_MainTex").x, -0.4f, 1e-4f);
}

TEST_F(Animations, ListenersReachOnePieceOrTheGroupsOfAnId) {
  const Counter changes(Add<OnAnimateablesInSceneChanges>().Notify());
  auto& group = Add<AnimationManager>();
  auto& animator = Add<Animator>(group.object.Get());
  auto& piece = animator.object->Add<AnimatorSpeedAnimateable>();
  group.id = "heart";
  group.animateablesParent = group.object;
  // A group plays when first enabled unless this is false, so the animator begins at speed 0.
  group.startPlayState = false;
  Enable(group);
  EXPECT_EQ(changes.count, 3);
  EXPECT_EQ(animator.speed, 0);
  auto& play = Add<PlayAnimationManagersWithID>();
  // No group has the id lung, so the first round must leave the heart at speed 0.
  for (const std::string id : {"lung", "heart"}) {
    play.id = id;
    play.OnEventTriggered();
    EXPECT_EQ(animator.speed, id == "heart" ? 1 : 0);
  }
  auto& pause = Add<PauseAnimateable>();
  pause.animateable = &piece;
  pause.OnEventTriggered();
  EXPECT_EQ(animator.speed, 0);
  AnimationManager::PlayAllActiveAnimateablesInScene();
  EXPECT_EQ(animator.speed, 1);
}
