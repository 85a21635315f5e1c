/*
 * Builds small binary glTF files in memory and checks how ModelBundle turns them into templates,
 * or refuses them with InvalidData. FileOf wraps JSON and data into the container, and Model fills
 * it with a fixed scene in which one piece of the JSON can be exchanged. The name passed to
 * FromBytes has to come back in the error.
 */
#include "engine/render/model_bundle.h"

#include <cstring>
#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "engine/render/colliders.h"
#include "engine/render/renderers.h"
#include "engine/scene/world.h"

namespace {

// Copies the bytes in the machine's own order, which has to be little-endian, as the format
// demands.
std::string Word(uint32_t value) { return {reinterpret_cast<const char*>(&value), 4}; }
std::string Floats(std::initializer_list<float> values) {
  return {reinterpret_cast<const char*>(values.begin()), values.size() * 4};
}

std::string FileOf(std::string json, const std::string& data) {
  // Spaces fill the JSON up to a multiple of four, 10 bytes to 12, before its size is counted. The
  // data is not filled up, so callers pass a multiple of four. The 28 below are 12 bytes of header
  // and 8 for each of two chunks.
  json.resize((json.size() + 3) / 4 * 4, ' ');
  return Word(0x46546C67) + Word(2) + Word(static_cast<uint32_t>(28 + json.size() + data.size())) +
         Word(static_cast<uint32_t>(json.size())) + Word(0x4E4F534A) + json +
         Word(static_cast<uint32_t>(data.size())) + Word(0x004E4942) + data;
}

// One triangle that faces the viewer in front of a model, with its corners at the model's left, as
// a body with a collider; and a turned point on it.
std::string Model(const std::string& former = "", const std::string& changed = "") {
  std::string json =
      R"({"asset":{"version":"2.0"},"nodes":[{"name":"body","mesh":0},{"name":"body_collider","mesh":0},
      {"name":"point","translation":[0.5,1,0.25],"rotation":[0,0.70710678,0,0.70710678]}],
      "meshes":[{"primitives":[{"attributes":{"POSITION":0,"NORMAL":1},"indices":2}]}],
      "accessors":[{"bufferView":0,"count":3,"componentType":5126,"type":"VEC3"},
      {"bufferView":0,"byteOffset":36,"count":3,"componentType":5126,"type":"VEC3"},
      {"bufferView":1,"count":3,"componentType":5123,"type":"SCALAR"}],
      "bufferViews":[{"buffer":0,"byteLength":72},{"buffer":0,"byteOffset":72,"byteLength":6}],
      "buffers":[{"byteLength":80}]})";
  // Only the first occurrence is exchanged. Two empty strings change nothing, and a text that does
  // not occur makes replace throw.
  json.replace(json.find(former), former.size(), changed);
  std::string data = Floats({1, 0, 1, 2, 0, 1, 1, 1, 1}) + Floats({0, 0, 1, 0, 0, 1, 0, 0, 1});
  // The last zero fills the 6 bytes of indices up to 8, which makes 80 bytes of data in all.
  const uint16_t triangle[] = {0, 1, 2, 0};
  data.append(reinterpret_cast<const char*>(triangle), sizeof triangle);
  return FileOf(json, data);
}

}  // namespace

TEST(ModelBundle, TurnsModelsIntoTheScenesAxes) {
  const auto bundle = ModelBundle::FromBytes(Model(), "model");
  EXPECT_EQ(ModelBundle::All(), std::vector{bundle.get()});
  EXPECT_EQ(bundle->Templates(), (std::vector<std::string>{"body", "point"}));
  EXPECT_EQ(bundle->FindTemplate("other"), nullptr);

  // The model's front looks towards -z here, and its left stays at +x.
  SceneObject& body = SceneObject::Copy(*bundle->FindTemplate("body"));
  const Bounds bounds = body.Get<MeshRenderer>()->WorldBounds();
  // Metres become centimetres and z changes its sign: the corner (1, 0, 1) lands at (100, 0,
  // -100).
  EXPECT_EQ(bounds.low, Vec3(100, 0, -100));
  EXPECT_EQ(bounds.high, Vec3(200, 100, -100));
  const Vec3 before(120, 20, -150);
  // Mirroring one axis reverses the way a triangle faces, so this side is hit only if the order of
  // its corners is reversed too.
  EXPECT_TRUE(CastRay({before, {0, 0, 1}})) << "from the front";
  EXPECT_FALSE(CastRay({before + Vec3(0, 0, 100), {0, 0, -1}})) << "from behind";

  // What looked to the model's left still does.
  const Transform& point = bundle->FindTemplate("point")->GetTransform();
  EXPECT_EQ(point.LocalPosition(), Vec3(50, 100, -25));
  // The file's quarter turn about y takes its front, +z, to +x. Here the front is -z, so that is
  // what must end up there.
  EXPECT_NEAR((point.LocalRotation() * Vec3(0, 0, -1)).x, 1, 1e-5f);

  bundle->Unload();
  EXPECT_FALSE(CastRay({before, {0, 0, 1}})) << "copies are empty now";
  EXPECT_TRUE(ModelBundle::All().empty());
  world.Clear();
}

// Whatever is cut off or altered is either refused or still a sound model.
TEST(ModelBundle, RefusesDamagedFilesWithTheirName) {
  const std::string model = Model();
  // Only InvalidData counts as a refusal; another exception gets out and fails the test.
  const auto read = [](const std::string& bytes) {
    try {
      ModelBundle::FromBytes(bytes, "damaged.glb");
      return true;
    } catch (const InvalidData& failure) {
      EXPECT_NE(std::string(failure.what()).find("damaged.glb"), std::string::npos);
      return false;
    }
  };
  EXPECT_TRUE(read(model));
  for (size_t size = 0; size < model.size(); ++size) EXPECT_FALSE(read(model.substr(0, size)));
  int refused = 0;
  for (size_t i = 0; i < model.size(); ++i) {
    for (const char change : {'9', '-', '\xff'}) {
      std::string altered = model;
      altered[i] = change;
      refused += !read(altered);
    }
  }
  EXPECT_GT(refused, 1000);
  world.Clear();
}

TEST(ModelBundle, RefusesWhatWouldOverflow) {
  const std::string deep = std::string(200'000, '[') + std::string(200'000, ']');
  EXPECT_THROW(ModelBundle::FromBytes(Model("\"2.0\"", deep), "deep"), InvalidData);
  // 3e38 still fits a float, but no longer once it is multiplied by 100 for centimetres.
  EXPECT_THROW(ModelBundle::FromBytes(Model("0.25", "3e38"), "far"), InvalidData);
}

// Small enough in itself, but a mesh names the same lists again and again.
TEST(ModelBundle, RefusesWhatWouldTakeTooMuchMemory) {
  const auto withParts = [](int count) {
    const std::string part = R"({"attributes":{"POSITION":0},"indices":1})";
    std::string parts = part;
    for (int i = 1; i < count; ++i) parts += "," + part;
    std::string json = R"({"asset":{"version":"2.0"},"nodes":[{"name":"body","mesh":0}],
        "meshes":[{"primitives":[)" +
                       parts + R"(]}],
        "accessors":[{"bufferView":0,"count":3,"componentType":5126,"type":"VEC3"},
        {"bufferView":0,"count":300000,"componentType":5121,"type":"SCALAR"}],
        "bufferViews":[{"buffer":0,"byteLength":300000}],"buffers":[{"byteLength":300000}]})";
    return FileOf(json, std::string(300'000, 0));
  };
  EXPECT_NO_THROW(ModelBundle::FromBytes(withParts(1), "small"));
  // A hundred parts share one list of 300000 indices, which would make 30 million from a file of
  // about 300 kilobytes.
  EXPECT_THROW(ModelBundle::FromBytes(withParts(100), "large"), InvalidData);
}
