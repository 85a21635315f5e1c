/*
 * Draws small scenes into an offscreen picture and checks the colour of single pixels, then steps
 * an animator without drawing. The fixture sets an orthographic camera before a blue background; a
 * test adds objects to the global world and reads pixels through At, which draws anew before it
 * reads, so that a change made between two reads shows in the second. With one pixel for a
 * centimetre in a picture of 64 x 64, the world's origin lies at pixel (32, 32), and the expected
 * places follow from positions and sizes by adding.
 */
#include "engine/render/animator.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/renderers.h"
#include "engine/render/scene_painting.h"
#include "engine/scene/world.h"
#include "tests/support/offscreen.h"

namespace {

constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};

}  // namespace

// A camera at z = -100 that looks along z, with a blue background.
class SceneRendererTest : public Offscreen {
 protected:
  void SetUp() override {
    Offscreen::SetUp();
    camera = &Add<Camera>("camera", {0, 0, -100});
    camera->background = blue;
    camera->isOrthographic = true;
    camera->orthographicSize = 32;  // one pixel for a centimetre
  }
  void TearDown() override {
    // The components go while the mesh and the flat materials they point to, members of the
    // fixture, still exist.
    world.Clear();
    Offscreen::TearDown();
  }
  template <class T>
  T& Add(const std::string& name, Vec3 position) {
    SceneObject& object = SceneObject::Create(name);
    object.GetTransform().SetLocalPosition(position);
    return object.Add<T>();
  }
  // The sphere has a diameter of 1, so size is the ball's diameter: 30 at x = 0 covers the pixels
  // 17 to 47 of the middle row. The renderer holds a plain pointer to the mesh, and some tests put
  // a quad in the sphere's place.
  MeshRenderer& AddBall(Material& material, Vec3 position, float size) {
    auto& renderer = Add<MeshRenderer>("ball", position);
    renderer.object->GetTransform().SetLocalScale(Vec3(size));
    renderer.mesh = ball.get();
    renderer.SetMaterial(&material);
    return renderer;
  }
  Color At(int x, int y) {
    DrawPicture([](Painter&) {});
    return Screenshot().GetPixel(x, y);
  }
  // Blending rounds, so a channel may be off by 0.02, about 5 steps of 255. Alpha isn't compared.
  static void ExpectNear(const Color& seen, const Color& wanted) {
    EXPECT_NEAR(seen.r, wanted.r, 0.02f);
    EXPECT_NEAR(seen.g, wanted.g, 0.02f);
    EXPECT_NEAR(seen.b, wanted.b, 0.02f);
  }

  Camera* camera = nullptr;
  std::shared_ptr<Mesh> ball = Mesh::MakeSphere();
  Material redFlat{"flat", red}, greenFlat{"flat", green};
};

TEST_F(SceneRendererTest, NearerThingsHideFartherOnesAndLayersCanBeLeftOut) {
  AddBall(redFlat, {0, 0, 10}, 30);
  // Radius 5 before radius 15: pixel 42 is 10 from the middle, past the green ball and still on
  // the red one.
  MeshRenderer& front = AddBall(greenFlat, {0, 0, -20}, 10);
  EXPECT_EQ(At(32, 32), green);
  EXPECT_EQ(At(42, 32), red);
  EXPECT_EQ(At(2, 2), blue);

  front.object->layer = 3;
  camera->layers = ~(1u << 3);
  EXPECT_EQ(At(32, 32), red);
  // The upper right quarter, pixels 32 to 64 both ways, so the middle of the view moves to (48,
  // 48).
  camera->viewport = Rect{0.5f, 0.5f, 0.5f, 0.5f};
  EXPECT_EQ(At(48, 48), red);
  EXPECT_EQ(At(32, 20), blue) << "outside the viewport there is only background";

  ForgetGraphicsContext();
  EXPECT_EQ(At(48, 48), red) << "all is made again";
}

TEST_F(SceneRendererTest, SeeThroughThingsCoverOnceAndLeaveMarkersBeforeThemAlone) {
  AddBall(redFlat, {0, 0, 10}, 30);
  Material veil("flat", green.WithAlpha(0.5f)), disc("marker", white);
  disc.SetColor("_Casing", white);
  AddBall(veil, {0, 0, -20}, 20);
  // Half green over red. Were the ball's far side blended too, green would cover twice and leave a
  // quarter of the red.
  ExpectNear(At(36, 32), {0.5f, 0.5f, 0, 1});
  ExpectNear(At(32, 50), blue);

  // Who looks along its forward direction sees a marker's front.
  MarkerRenderer& marker = Add<MarkerRenderer>("marker", {0, 0, -31});
  marker.SetMaterial(&disc);
  EXPECT_EQ(At(32, 32), white);
  // Between the veil's back at -10 and the red ball's front at -5, so half green lies over white.
  marker.object->GetTransform().SetLocalPosition({0, 0, -8});
  ExpectNear(At(32, 32), {0.5f, 1, 0.5f, 1});
  marker.object->GetTransform().SetLocalPosition({0, 0, 30});
  ExpectNear(At(32, 32), {0.5f, 0.5f, 0, 1});
  marker.object->GetTransform().SetLocalPosition({0, 0, -31});
  // Before everything again, but now the camera looks at its back, which isn't drawn here.
  marker.object->GetTransform().SetLocalAngles({0, 180, 0});
  ExpectNear(At(32, 32), {0.5f, 0.5f, 0, 1});
}

TEST_F(SceneRendererTest, MarkersOnTheFarSideShowThroughAFadedThingOrOnTopOfASolidOne) {
  MeshRenderer& thing = AddBall(redFlat, {0, 0, 0}, 30);
  Material disc("marker", white);
  MarkerRenderer& marker = Add<MarkerRenderer>("marker", {0, 0, 15});
  marker.object->GetTransform().SetLocalAngles({0, 180, 0});
  marker.SetMaterial(&disc);
  // The marker's front looks away from the camera; this lets its back be seen at full strength
  // where nothing solid covers it.
  marker.farOpacity = 1;
  EXPECT_EQ(At(32, 32), red);
  thing.opacity = 0.5f;
  ExpectNear(At(32, 32), {1, 0.5f, 0.5f, 1});
  thing.opacity = 1;
  // Wins against depth: the ball is solid again, and its front at z = -15 is nearer than the
  // marker at 15.
  marker.isOnTop = true;
  EXPECT_EQ(At(32, 32), white);
}

TEST_F(SceneRendererTest, TheShadowOnTheFloorIsNotSeenFromBelow) {
  Material oval("shadow", red);
  const auto quad = Mesh::MakeQuad();
  MeshRenderer& floor = AddBall(oval, {0, 0, 0}, 60);
  floor.mesh = quad.get();
  ExpectNear(At(32, 32), red);
  floor.object->GetTransform().SetLocalAngles({180, 0, 0});
  ExpectNear(At(32, 32), blue);
}

TEST_F(SceneRendererTest, SkippedMipmapsBlurATextureThatStillFollowsItsPixels) {
  Texture stripes(2, 2, 4, true);
  stripes.filter = TextureFilter::Point;
  const auto paint = [&](const Color& left, const Color& right) {
    for (const int y : {0, 1}) stripes.SetPixel(0, y, left), stripes.SetPixel(1, y, right);
    stripes.Apply();
  };
  paint(red, green);
  Material material("flat", white);
  material.SetTexture("_MainTex", &stripes);
  const auto quad = Mesh::MakeQuad();
  AddBall(material, {0, 0, 0}, 60).mesh = quad.get();
  ExpectNear(At(10, 32), red);
  // Leaves out the full 2 x 2 level, so the single pixel below it is drawn, the mean of red and
  // green, although the filter is Point. The test asks for a new drawing itself after a change of
  // this setting or of the texture's pixels.
  graphicsSettings.skippedMipmaps = 1;
  RequestSceneDraw();
  ExpectNear(At(10, 32), {0.5f, 0.5f, 0, 1});
  paint(white, black);
  RequestSceneDraw();
  ExpectNear(At(10, 32), {0.5f, 0.5f, 0.5f, 1});
  // The settings are global and would otherwise reach the tests that follow.
  graphicsSettings = {};
}

TEST_F(SceneRendererTest, LinesAreAsWideAsTheySayAndHigherOrdersLieOnTop) {
  Material line("line", white);
  LineRenderer& flat = Add<LineRenderer>("flat", {0, 0, 0});
  flat.points = std::vector<Vec3>{{-20, 0, 0}, {0, 0, 0}, {20, 0, 0}};
  // 6 wide around the middle means 29 to 35: row 34 is on the line and 36 beside it.
  flat.startWidth = flat.endWidth = 6;
  flat.startColor = flat.endColor = red;
  flat.SetMaterial(&line);
  EXPECT_EQ(At(32, 34), red);
  EXPECT_EQ(At(32, 36), blue);
  LineRenderer& upright = Add<LineRenderer>("upright", {0, 0, 10});
  upright.points = std::vector<Vec3>{{0, -20, 0}, {0, 20, 0}};
  upright.startWidth = upright.endWidth = 6;
  upright.startColor = upright.endColor = green;
  upright.SetMaterial(&line);
  EXPECT_EQ(At(32, 32), red) << "nearer";
  upright.sortingOrder = 1;
  EXPECT_EQ(At(32, 32), green);
}

TEST_F(SceneRendererTest, WhatPaintsItselfStandsAmongTheThings) {
  struct Card : ScenePainting {
    int SortingOrder() const override { return 0; }
    int Layer() const override { return 0; }
    Vec3 Center() const override { return {0, 0, depth}; }
    void Paint(Painter& painter, const Mat4& toPixels) override {
      // Ten of the card's units make a centimetre, so the box of 600 x 40 becomes 60 x 4 cm around
      // Center().
      painter.SetPlacement(toPixels * Placement(Center(), Quat(1, 0, 0, 0), Vec3(0.1f)));
      BoxStyle style;
      style.fill = green;
      painter.Box({-300, -20, 600, 40}, style);
    }
    float depth = -40;
  } card;
  AddBall(redFlat, {0, 0, 0}, 30);
  Shown<ScenePainting>::Add(&card);
  for (const bool isOrthographic : {true, false}) {
    camera->isOrthographic = isOrthographic;
    camera->fieldOfView = 40;
    card.depth = -40;
    EXPECT_EQ(At(32, 32), green);
    EXPECT_NE(At(32, 38), green);
    // Now the card cuts through the ball: its middle is hidden and its ends stick out. In
    // perspective, 100 cm away, a centimetre is 0.88 pixels, so the card reaches 26 pixels to the
    // side and the ball 13; pixel 56 is 24 from the middle.
    card.depth = 0;
    EXPECT_EQ(At(32, 32), red);
    EXPECT_EQ(At(56, 32), green);
  }
  // The list holds a pointer to a local object, which has to leave it before the test returns.
  Shown<ScenePainting>::Remove(&card);
}

TEST_F(SceneRendererTest, AThingThatOnlyCastsAShadowDarkensWhatLiesBehindIt) {
  Material skin("skin", white);
  AddBall(skin, {0, 0, 20}, 40);
  Light& lamp = Add<Light>("lamp", {0, 0, -50});  // shines along z
  lamp.intensity = 0.7f;
  const float lit = At(32, 32).r;
  lamp.shadowType = static_cast<int>(ShadowType::Soft);
  EXPECT_NEAR(At(32, 32).r, lit, 0.01f) << "it doesn't stain itself";
  AddBall(skin, {0, 0, -30}, 20).shadowCasting = ShadowCasting::ShadowsOnly;
  const float shaded = At(32, 32).r;
  EXPECT_LT(shaded, lit * 0.95f);
  EXPECT_GT(shaded, lit * 0.85f) << "what lies in it can still be read";
  lamp.shadowType = static_cast<int>(ShadowType::None);
  const float beside = At(32, 48).r;
  // Row 48 is 16 from the middle, on the ball of radius 20 but outside the caster's radius of 10,
  // so shadows may change nothing there.
  lamp.shadowType = static_cast<int>(ShadowType::Soft);
  EXPECT_NEAR(At(32, 48).r, beside, 0.01f);
}

TEST_F(SceneRendererTest, HighlightAndOutlineBelongToOneRendererAlone) {
  Material shared("flat", red);
  MeshRenderer& chosen = AddBall(shared, {-15, 0, 0}, 20);
  MeshRenderer& other = AddBall(shared, {15, 0, 0}, 20);
  // The first call gives the renderer a material of its own and the later ones return the same, so
  // highlight and outline show together while the other ball stays red.
  chosen.OwnMaterial().SetColor("_highlight", green.WithAlpha(0.5f));
  chosen.OwnMaterial().SetColor("_Outline", white);
  chosen.OwnMaterial().SetNumber("_OutlineWidth", 3);
  ExpectNear(At(17, 32), {0.5f, 0.5f, 0, 1});
  ExpectNear(At(17, 43), white);
  EXPECT_EQ(At(47, 32), red);
  shared.SetColor("_Color", white);
  EXPECT_EQ(At(47, 32), white);
  chosen.SetMaterial(&shared);
  EXPECT_EQ(At(17, 32), white);
  EXPECT_EQ(other.GetMaterial(), chosen.GetMaterial());
}

TEST_F(SceneRendererTest, ACameraRendersOnDemandIntoItsTexture) {
  AddBall(redFlat, {0, 0, 0}, 20);
  RenderTexture texture(16, 16, "small");
  camera->SetEnabled(false);
  camera->target = &texture;
  camera->Render();
  EXPECT_EQ(RenderTexture::Active(), nullptr);
  RenderTexture::SetActive(&texture);
  // ReadPixels takes from the active texture and gives read the size of the area, 16 x 16 in place
  // of 1 x 1.
  Texture read(1, 1, 3);
  ReadPixels(read, {0, 0, 16, 16});
  RenderTexture::SetActive(nullptr);
  EXPECT_EQ(read.GetPixel(8, 8), red);
  EXPECT_EQ(read.GetPixel(0, 0), blue);
}

TEST_F(SceneRendererTest, ScreenPositionsLeadBackToTheirPlaceInBothForms) {
  SetSize(200, 100);
  camera->object->GetTransform().SetLocalAngles({20, 30, 0});
  // Covers the pixels 50 to 150 of 200, so its middle is (100, 50); a place to the right and above
  // it must come out beyond both.
  camera->viewport = Rect{0.25f, 0, 0.5f, 1};
  const Vec3 place = camera->object->GetTransform().PointToWorld({5, 7, 60});
  for (const bool isOrthographic : {false, true}) {
    camera->isOrthographic = isOrthographic;
    const Vec3 seen = camera->WorldToScreen(place);
    EXPECT_GT(seen.x, 100);
    EXPECT_GT(seen.y, 50);
    EXPECT_NEAR(seen.z, 60, 0.01f);
    EXPECT_NEAR(camera->WorldToViewport(place).x, (seen.x - 50) / 100, 1e-4f);
    EXPECT_LT(glm::distance(camera->ScreenToWorld(seen), place), 0.05f);
    const Ray ray = camera->RayThrough(seen);
    // With a direction of length 1, this length is the distance of the place from the ray.
    EXPECT_LT(glm::length(glm::cross(place - ray.origin, ray.direction)), 0.05f);
  }
}

TEST(Animator, PlaysItsStatesByNameAndTriggerAndStandsStill) {
  AnimationClip turn, rise;
  turn.name = "turn", turn.loops = true;
  turn.tracks = {{"", AnimationClip::Property::Rotation, {}, {}, {}}};
  // A key holds its time, its value and the slopes before and after it. With 90 degrees a second
  // on both sides the curve is straight, so half a second gives 45.
  turn.tracks[0].y.keys = {{0, 0, 0, 90}, {1, 90, 90, 0}};
  rise.name = "rise", rise.seconds = 2;
  rise.tracks = {{"child", AnimationClip::Property::Position, {}, {}, {}}};
  SceneObject& object = SceneObject::Create("object");
  SceneObject& child = SceneObject::Create("child", &object);
  Animator& animator = object.Add<Animator>();
  animator.states = {{&turn, "play", {}}, {&rise, "", {}}};
  // Runs when the clip has ended: after 1.5 of its 2 seconds the object is still active, and the
  // next second switches it off.
  animator.states[1].atEnd.entries = {{&object, "SetActive", false}};
  world.Step(0.5);
  EXPECT_EQ(animator.PresentState(), "turn");
  EXPECT_NEAR(object.GetTransform().LocalAngles().y, 45, 0.1f);
  animator.speed = 0;
  world.Step(0.25);
  EXPECT_NEAR(object.GetTransform().LocalAngles().y, 45, 0.1f);
  animator.speed = 1;
  animator.Play("rise");
  world.Step(1.5);
  EXPECT_GT(child.GetTransform().LocalPosition().x, 0.5f);
  EXPECT_TRUE(object.IsActive());
  world.Step(1);
  EXPECT_EQ(child.GetTransform().LocalPosition().x, 1);
  EXPECT_FALSE(object.IsActive());
  // No fixture clears the world here, and the animator points to clips that end with this
  // function.
  world.Clear();
}
