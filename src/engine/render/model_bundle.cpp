/*
 * Turns the bytes of a binary glTF file into object trees that can be copied into the scene.
 * FromBytes lets a Reader split the file into its JSON description and its data, find the root
 * nodes and build each tree downwards from them. Meshes, materials and textures are made when a
 * node first needs them, remembered by their index and owned by the bundle. A failure on the way
 * surfaces as InvalidData, and only a bundle that was read to its end enters the list behind All.
 * Unload takes it out again and ends everything it owned.
 */
#include "engine/render/model_bundle.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <glm/geometric.hpp>
#include <nlohmann/json.hpp>

#include "engine/core/errors.h"
#include "engine/core/json_text.h"
#include "engine/render/colliders.h"
#include "engine/render/renderers.h"
#include "engine/scene/scene_object.h"
#include "engine/system/files.h"

namespace {

// These pointers own nothing. Unload, which the destructor calls too, removes a bundle before its
// pointer can dangle.
std::vector<ModelBundle*>& Loaded() {
  static std::vector<ModelBundle*> bundles;
  return bundles;
}

void Require(bool isSound, const char* complaint) {
  if (!isSound) throw InvalidData(complaint);
}

// Flipping z turns right-handed axes into left-handed ones. It is a mirror, so the order of
// triangle corners and the sense of rotations have to change with it.
Vec3 FromModel(Vec3 place) { return {place.x, place.y, -place.z}; }

// From metres to the scene's centimetres.
Vec3 PlaceFromModel(Vec3 place) {
  const Vec3 scaled = FromModel(place * 100.f);
  // Testing the squared length also rejects places that are finite themselves but overflow a float
  // once squared, such as 1e20.
  Require(std::isfinite(glm::dot(scaled, scaled)), "a place lies too far away");
  return scaled;
}

// What one bundle may take of memory. A small file can name the same data again and again.
constexpr size_t mostBytes = 256 << 20;

enum ComponentType {
  Int8 = 5120,
  UInt8 = 5121,
  Int16 = 5122,
  UInt16 = 5123,
  UInt32 = 5125,
  Float = 5126
};

// Doubles as the check of a component type: ReadNumbers calls it first, so an unknown type never
// gets as far as NumberAt.
size_t SizeOf(int type) {
  switch (type) {
    case Int8:
    case UInt8:
      return 1;
    case Int16:
    case UInt16:
      return 2;
    case UInt32:
    case Float:
      return 4;
    default:
      throw InvalidData("unknown kind of number");
  }
}

double NumberAt(const char* data, int type) {
  // The argument only selects the type to read. Copying the bytes works at any address, aligned or
  // not, and a double holds each of these types exactly.
  const auto read = [data](auto value) {
    std::memcpy(&value, data, sizeof value);
    return static_cast<double>(value);
  };
  switch (type) {
    case Int8:
      return read(int8_t{});
    case UInt8:
      return read(uint8_t{});
    case Int16:
      return read(int16_t{});
    case UInt16:
      return read(uint16_t{});
    case UInt32:
      return read(uint32_t{});
    default:
      return read(float{});
  }
}

double LargestOf(int type) {
  switch (type) {
    case Int8:
      return 127;
    case UInt8:
      return 255;
    case Int16:
      return 32767;
    case UInt16:
      return 65535;
    // Dividing by 1 leaves 32-bit and floating numbers as they are.
    default:
      return 1;
  }
}

template <class T>
T Number(const Json& data, const char* key, T otherwise) {
  // Only a missing key gives the fallback; a value of the wrong kind throws.
  const auto found = data.find(key);
  if (found == data.end()) return otherwise;
  // For unsigned types a negative number is refused, or -1 would turn into a huge offset.
  const bool isRight = std::is_unsigned_v<T> ? found->is_number_unsigned() : found->is_number();
  Require(isRight, "a number is missing");
  return found->template get<T>();
}
// Unlike Number, this has no fallback: the key has to be there.
size_t Index(const Json& data, const char* key) {
  const auto found = data.find(key);
  Require(found != data.end() && found->is_number_unsigned(), "an index is missing");
  return found->get<size_t>();
}
// The result refers into the document and lives as long as that does.
const Json& Item(const Json& document, const char* list, size_t index) {
  const auto found = document.find(list);
  Require(found != document.end() && found->is_array() && index < found->size(),
          "an index leads nowhere");
  return (*found)[index];
}
template <size_t count>
std::array<float, count> Floats(const Json& node, const char* key,
                                std::array<float, count> otherwise) {
  // The fallback is a copy, which the values from the file overwrite one by one.
  const auto found = node.find(key);
  if (found == node.end()) return otherwise;
  Require(found->is_array() && found->size() == count, "a placement has a wrong size");
  for (size_t i = 0; i < count; ++i) {
    Require((*found)[i].is_number(), "a placement is no number");
    otherwise[i] = (*found)[i].template get<float>();
    // Checked after the conversion, because 1e300 is a fine number in JSON but doesn't fit a
    // float.
    Require(std::isfinite(otherwise[i]), "a placement is no number");
  }
  return otherwise;
}

}  // namespace

// Reads one file. Every offset and index in it is checked before it is used.
class ModelBundle::Reader {
 public:
  // Keeps references to both, and data_ later points into the bytes, so they have to outlive the
  // reader.
  Reader(ModelBundle& bundle, const std::string& bytes) : bundle_(bundle), bytes_(bytes) {}

  void Read() {
    // The size comes first, because Word reads without checking.
    Require(bytes_.size() >= 12 && Word(0) == 0x46546C67 && Word(4) == 2, "no binary glTF 2");
    // After the 12 bytes of the header, each part has 8 bytes for its size and kind, then its
    // content. A first part of 100 bytes puts the next one at 120. The loop's condition keeps the
    // subtraction below from going under zero.
    for (size_t at = 12; at + 8 <= bytes_.size();) {
      const size_t size = Word(at);
      Require(size <= bytes_.size() - at - 8, "a part is cut off");
      const std::string_view part(bytes_.data() + at + 8, size);
      // Only the first description and the first data that aren't empty count; other parts are
      // skipped.
      if (Word(at + 4) == 0x4E4F534A && document_.is_null()) {
        document_ = ParseJson(part);
      } else if (Word(at + 4) == 0x004E4942 && data_.empty()) {
        data_ = part;
      }
      at += 8 + size;
    }
    Require(document_.is_object(), "its description can't be read");
    const auto nodes = document_.find("nodes");
    // A file without nodes gives a bundle without templates.
    if (nodes == document_.end()) return;
    Require(nodes->is_array(), "its nodes are no list");
    FindRoots(*nodes);
    for (const size_t root : roots_) {
      // A companion gets no template of its own; AddMesh fetches its mesh through the node it
      // belongs to.
      if (IsCompanion(*nodes, root)) continue;
      bundle_.templates_.push_back(MakeNode(*nodes, root));
    }
  }

 private:
  uint32_t Word(size_t at) const {
    uint32_t word = 0;
    std::memcpy(&word, bytes_.data() + at, sizeof word);
    return word;
  }

  // Every node has one parent at most, so that nothing contains itself.
  void FindRoots(const Json& nodes) {
    std::vector<bool> hasParent(nodes.size());
    for (const Json& node : nodes) {
      Require(node.is_object(), "a node is none");
      for (const Json& child : node.value("children", Json::array())) {
        // Anything but an unsigned number becomes an index just past the end, which the next line
        // refuses.
        const size_t index = child.is_number_unsigned() ? child.get<size_t>() : nodes.size();
        // A child named twice fails here, whether by one parent or by two. Two nodes that name
        // each other pass, but neither becomes a root, so MakeNode never reaches them.
        Require(index < nodes.size() && !hasParent[index], "its nodes are no tree");
        hasParent[index] = true;
      }
    }
    for (size_t i = 0; i < nodes.size(); ++i) {
      if (!hasParent[i]) roots_.push_back(i);
      const auto name = nodes[i].find("name");
      // If several nodes share a name, emplace keeps the first.
      if (name != nodes[i].end() && name->is_string()) byName_.emplace(name->get<std::string>(), i);
    }
  }

  // The mesh of a node's companion, as "coarse" for "body_coarse".
  std::optional<size_t> Companion(const Json& nodes, const std::string& name, const char* kind) {
    const auto found = byName_.find(name + "_" + kind);
    // Without the test for an empty name, a node called "_coarse" would serve every nameless node.
    // A companion without a mesh counts as none.
    if (name.empty() || found == byName_.end() || !nodes[found->second].contains("mesh")) return {};
    return Index(nodes[found->second], "mesh");
  }
  // The ending alone isn't enough: "tree_coarse" is a companion only if there is a "tree", and
  // otherwise a model in its own right.
  bool IsCompanion(const Json& nodes, size_t index) const {
    const std::string name = NameOf(nodes[index]);
    for (const std::string ending : {"_coarse", "_collider"}) {
      if (name.ends_with(ending) && byName_.contains(name.substr(0, name.size() - ending.size()))) {
        return true;
      }
    }
    return false;
  }
  static std::string NameOf(const Json& node) {
    const auto name = node.find("name");
    return name != node.end() && name->is_string() ? name->get<std::string>() : "";
  }

  // Makes a node with all its descendants. FindRoots has to run first, since the children's
  // indices are used here unchecked.
  std::shared_ptr<SceneObject> MakeNode(const Json& nodes, size_t index, int depth = 0) {
    // Limits the recursion, so that a long chain of nodes can't use up the stack.
    Require(depth < 100, "its nodes are too deep");
    const Json& node = nodes[index];
    const auto object = SceneObject::Make(NameOf(node), false);
    const auto place = Floats<3>(node, "translation", {0, 0, 0});
    const auto turn = Floats<4>(node, "rotation", {0, 0, 0, 1});
    const auto scale = Floats<3>(node, "scale", {1, 1, 1});
    // Refused rather than ignored, as the defaults above would silently put the node in a wrong
    // place.
    Require(!node.contains("matrix"), "placements by matrix aren't supported");
    Transform& transform = object->GetTransform();
    transform.SetLocalPosition(PlaceFromModel({place[0], place[1], place[2]}));
    // The file has x, y, z, w, while the constructor takes w first. Mirroring z reverses turns
    // about x and y and keeps those about z.
    const Quat rotation(turn[3], -turn[0], -turn[1], turn[2]);  // seen in a mirror
    // A rotation of zero length has no direction and can't be normalized, so the transform keeps
    // the one it has.
    if (glm::length(rotation) > 0) transform.SetLocalRotation(glm::normalize(rotation));
    transform.SetLocalScale({scale[0], scale[1], scale[2]});
    if (node.contains("mesh")) {
      AddMesh(*object, nodes, Index(node, "mesh"));
    }
    if (const auto extras = node.find("extras"); extras != node.end() && extras->is_object()) {
      object->Add<ModelExtras>().json = extras->dump();
    }
    for (const Json& child : node.value("children", Json::array())) {
      object->Attach(MakeNode(nodes, child.get<size_t>(), depth + 1));
    }
    return object;
  }

  // A missing "primitives" makes at() throw a JSON exception, which FromBytes reports as a damaged
  // model.
  const Json& PrimitivesOf(size_t mesh) const {
    const Json& primitives = Item(document_, "meshes", mesh).at("primitives");
    Require(primitives.is_array() && !primitives.empty(), "a mesh is empty");
    return primitives;
  }

  void AddMesh(SceneObject& object, const Json& nodes, size_t index) {
    const Json& first = PrimitivesOf(index).front();
    // The first primitive decides for the whole mesh: mode 3 is a line strip, 4 triangles and the
    // default. ReadMesh and AddLine refuse a mixture. The material is the first one's as well.
    const int mode = Number(first, "mode", 4);
    if (mode == 3) return AddLine(object, PrimitivesOf(index));
    MeshRenderer& renderer = object.Add<MeshRenderer>();
    renderer.SetMaterial(&MaterialOf(first));
    Mesh& mesh = MeshAt(index);
    renderer.mesh = &mesh;
    // With a coarse companion the two swap places: the coarse mesh becomes the ordinary one, and
    // the node's own becomes the fine one.
    if (const auto coarse = Companion(nodes, object.name, "coarse")) {
      renderer.fineMesh = &mesh;
      renderer.mesh = &MeshAt(*coarse);
    }
    if (const auto simple = Companion(nodes, object.name, "collider")) {
      Mesh& touched = MeshAt(*simple);
      renderer.shadowMesh = &touched;
      object.Add<MeshCollider>().mesh = &touched;
    }
  }

  // A view of one list in data_, copying nothing. At doesn't check its arguments: the item has to
  // be below count and the part below width.
  struct Numbers {
    const char* data;
    size_t count, width, stride, size;
    int type;
    bool isShare;  // whole numbers that stand for 0 to 1
    float At(size_t item, size_t part) const {
      const double number = NumberAt(data + item * stride + part * size, type);
      // A normalized UInt8 of 128 becomes 128 / 255, about 0.502.
      const auto value = static_cast<float>(isShare ? number / LargestOf(type) : number);
      Require(std::isfinite(value), "a number is none");
      return value;
    }
    Vec3 VectorAt(size_t item) const { return {At(item, 0), At(item, 1), At(item, 2)}; }
  };
  // Checks a whole list once, so that its items can then be read without further checks. "least"
  // is how many numbers each item must have.
  Numbers ReadNumbers(size_t index, size_t least) {
    const Json& accessor = Item(document_, "accessors", index);
    Require(!accessor.contains("sparse"), "sparse lists aren't supported");
    const Json& view = Item(document_, "bufferViews", Index(accessor, "bufferView"));
    // A missing "buffer" counts as 1 and fails too: only the data inside this file can be read.
    Require(Number(view, "buffer", 1) == 0, "its data lie elsewhere");
    Numbers numbers{};
    numbers.type = Number(accessor, "componentType", 0);
    numbers.isShare = accessor.value("normalized", false);
    numbers.size = SizeOf(numbers.type);
    numbers.count = Index(accessor, "count");
    const std::string shape = accessor.value("type", "");
    // Any other shape, VEC4 among them, is taken as four wide.
    numbers.width = shape == "SCALAR" ? 1 : shape == "VEC2" ? 2 : shape == "VEC3" ? 3 : 4;
    Require(numbers.width >= least, "a list has too few numbers");
    const size_t item = numbers.width * numbers.size;
    // Without a stride the items lie back to back: 12 bytes apart for three floats.
    numbers.stride = Number<size_t>(view, "byteStride", item);
    const auto viewOffset = Number<size_t>(view, "byteOffset", 0);
    const auto offset = Number<size_t>(accessor, "byteOffset", 0);
    const size_t length = Index(view, "byteLength");
    // Each subtraction follows the comparison that keeps it from going below zero; adding the
    // offsets instead could overflow. The stride is at least one item, so the division below is
    // never by zero.
    Require(viewOffset <= data_.size() && length <= data_.size() - viewOffset && offset <= length &&
                numbers.stride >= item && numbers.stride <= 1024,
            "a list lies outside its data");
    const size_t room = length - offset;
    // The last item needs only its own bytes, not a whole stride. With 44 bytes of room, items of
    // 12 and a stride of 16, (44 - 12) / 16 = 2 lets three items in.
    Require(
        numbers.count == 0 || (room >= item && numbers.count - 1 <= (room - item) / numbers.stride),
        "a list is longer than its data");
    // Charged at each reading, even of the same list, and with at least three floats an item: 1000
    // single numbers cost 12000 bytes.
    Spend(numbers.count * std::max<size_t>(numbers.width, 3) * sizeof(float));
    numbers.data = data_.data() + viewOffset + offset;
    return numbers;
  }
  // A missing attribute gives nothing, while a damaged one throws. A count of 0 sets no minimum,
  // as for positions, whose own count then binds the other attributes.
  std::optional<Numbers> Attribute(const Json& primitive, const char* name, size_t least,
                                   size_t count) {
    const auto attributes = primitive.find("attributes");
    Require(attributes != primitive.end() && attributes->is_object(), "a mesh has no corners");
    if (!attributes->contains(name)) return std::nullopt;
    const Numbers numbers = ReadNumbers(Index(*attributes, name), least);
    Require(count == 0 || numbers.count >= count, "a mesh lacks values for some corners");
    return numbers;
  }

  // Nodes that name the same mesh share one, and it is read and charged only once.
  Mesh& MeshAt(size_t index) {
    const auto known = meshes_.find(index);
    if (known != meshes_.end()) return *known->second;
    return *(meshes_[index] = &ReadMesh(PrimitivesOf(index)));
  }
  // Joins all primitives into one mesh. Their corners are appended one after the other, so each
  // one's indices are shifted by the corners before it.
  Mesh& ReadMesh(const Json& primitives) {
    std::vector<Mesh::Corner> corners;
    std::vector<uint32_t> triangles;
    std::vector<Vec2> texturePlaces;
    for (const Json& primitive : primitives) {
      Require(primitive.is_object() && Number(primitive, "mode", 4) == 4, "a mesh isn't solid");
      const auto positions = Attribute(primitive, "POSITION", 3, 0);
      Require(positions.has_value(), "a mesh has no corners");
      const size_t count = positions->count;
      const auto normals = Attribute(primitive, "NORMAL", 3, count);
      const auto light = Attribute(primitive, "COLOR_0", 1, count);
      const auto skin = Attribute(primitive, "COLOR_1", 3, count);
      const auto places = Attribute(primitive, "TEXCOORD_0", 2, count);
      const auto start = static_cast<uint32_t>(corners.size());
      const auto byte = [](float value) {
        return static_cast<uint8_t>(std::lround(std::clamp(value, 0.f, 1.f) * 255));
      };
      for (size_t i = 0; i < count; ++i) {
        Mesh::Corner corner;
        corner.position = PlaceFromModel(positions->VectorAt(i));
        // Attributes that are missing leave the corner's defaults: a normal of 0, and 255 for
        // light and colour.
        if (normals) corner.normal = PackNormal(FromModel(normals->VectorAt(i)));
        if (light) corner.skin[3] = byte(light->At(i, 0));
        for (size_t k = 0; skin && k < 3; ++k) corner.skin[k] = byte(skin->At(i, k));
        corners.push_back(corner);
        // Flipped, since glTF counts texture places from the top of the picture.
        if (places) texturePlaces.emplace_back(places->At(i, 0), 1 - places->At(i, 1));
      }
      if (!primitive.contains("indices")) {
        for (uint32_t i = 0; i + 2 < count; i += 3) {
          // The second and third corner trade places, because the mirrored z would otherwise turn
          // the triangle inside out. One or two corners left over at the end make no triangle.
          triangles.insert(triangles.end(), {start + i, start + i + 2, start + i + 1});
        }
        continue;
      }
      const Numbers indices = ReadNumbers(Index(primitive, "indices"), 1);
      Require(indices.type == UInt8 || indices.type == UInt16 || indices.type == UInt32,
              "triangles need whole numbers");
      const auto cornerAt = [&](size_t i) {
        const double index = NumberAt(indices.data + i * indices.stride, indices.type);
        // Compared with this primitive's own corners before the shift, so it can't reach into
        // another's. With 100 corners before it and 50 of its own, 49 becomes 149 and 50 throws.
        Require(index < static_cast<double>(count), "a triangle has a corner too many");
        return start + static_cast<uint32_t>(index);
      };
      triangles.reserve(triangles.size() + indices.count);
      for (size_t i = 0; i + 2 < indices.count; i += 3) {
        triangles.insert(triangles.end(), {cornerAt(i), cornerAt(i + 2), cornerAt(i + 1)});
      }
    }
    auto mesh = std::make_shared<Mesh>(std::move(corners), std::move(triangles));
    // If only some primitives have texture places, the list is too short to match the corners, and
    // the mesh goes without.
    if (texturePlaces.size() == mesh->Corners().size()) {
      mesh->texturePlaces = std::move(texturePlaces);
    }
    return Keep(std::move(mesh));
  }

  // Joins the strips into one renderer. Unlike meshes, lines aren't remembered, so each node gets
  // its own points.
  void AddLine(SceneObject& object, const Json& primitives) {
    std::vector<Vec3> points, directions;
    std::vector<int> pieces;
    for (const Json& primitive : primitives) {
      Require(primitive.is_object() && Number(primitive, "mode", 4) == 3, "a line is none");
      const auto positions = Attribute(primitive, "POSITION", 3, 0);
      Require(positions.has_value(), "a line has no points");
      const auto normals = Attribute(primitive, "NORMAL", 3, positions->count);
      // Notes where each strip after the first begins, so that no segment has to join two: strips
      // of 4, 3 and 2 points give 4 and 7.
      if (!points.empty()) pieces.push_back(static_cast<int>(points.size()));
      for (size_t i = 0; i < positions->count; ++i) {
        points.push_back(PlaceFromModel(positions->VectorAt(i)));
        // A zero stands in for a missing normal, which keeps both lists equally long.
        directions.push_back(normals ? FromModel(normals->VectorAt(i)) : Vec3(0));
      }
    }
    LineRenderer& line = object.Add<LineRenderer>();
    line.points = std::move(points);
    line.normals = std::move(directions);
    line.pieces = std::move(pieces);
  }

  Material& MaterialOf(const Json& primitive) {
    // SIZE_MAX is the key for primitives without a material; they share one white one.
    const size_t index = primitive.contains("material") ? Index(primitive, "material") : SIZE_MAX;
    if (const auto known = materials_.find(index); known != materials_.end()) return *known->second;
    auto material = std::make_shared<Material>("skin", white);
    if (index != SIZE_MAX) {
      const Json& description = Item(document_, "materials", index);
      material->name = NameOf(description);
      const Json surface = description.value("pbrMetallicRoughness", Json::object());
      const auto c = Floats<4>(surface, "baseColorFactor", {1, 1, 1, 1});
      // Brings linear light to the curve of display colours: 0.5 becomes about 0.73. The clamp
      // comes first, as a negative number to this power is no number. Alpha isn't light and stays
      // as it is.
      const auto written = [](float light) {
        return std::pow(std::clamp(light, 0.f, 1.f), 1 / 2.2f);
      };
      material->SetColor("_Color", Color{written(c[0]), written(c[1]), written(c[2]), c[3]});
      if (surface.contains("baseColorTexture")) {
        const size_t texture = Index(surface["baseColorTexture"], "index");
        material->SetTexture("_MainTex", ReadTexture(Item(document_, "textures", texture)));
      }
    }
    return *(materials_[index] = &Keep(std::move(material)));
  }

  Texture* ReadTexture(const Json& description) {
    // Remembered by picture and not by texture, so that textures with the same source are decoded
    // once.
    const size_t index = Index(description, "source");
    if (const auto known = textures_.find(index); known != textures_.end()) return known->second;
    const Json& image = Item(document_, "images", index);
    const Json& view = Item(document_, "bufferViews", Index(image, "bufferView"));
    const auto offset = Number<size_t>(view, "byteOffset", 0);
    const size_t length = Index(view, "byteLength");
    Require(offset <= data_.size() && length <= data_.size() - offset, "a picture is cut off");
    auto texture = std::make_shared<Texture>(1, 1, 4, true);
    // Calling an empty function would throw an exception that FromBytes doesn't turn into
    // InvalidData.
    Require(static_cast<bool>(decodeModelPicture), "nobody reads its pictures");
    decodeModelPicture(data_.substr(offset, length), *texture);
    texture->wrap = TextureWrap::Repeat;
    // The size of a picture is known only after decoding, so it is charged afterwards.
    Spend(texture->Pixels().size());
    return textures_[index] = &Keep(std::move(texture));
  }

  // One sum for all lists and pictures of the file, so many small ones reach the limit as surely
  // as one large one.
  void Spend(size_t bytes) {
    spent_ += bytes;
    Require(spent_ <= mostBytes, "it is too large");
  }

  // Hands ownership to the bundle. The reference stays good when assets_ grows, since only the
  // shared pointers move; the reader's maps rely on that.
  template <class T>
  T& Keep(std::shared_ptr<T> asset) {
    bundle_.assets_.push_back(asset);
    return *asset;
  }

  ModelBundle& bundle_;
  const std::string& bytes_;
  std::string_view data_;
  Json document_;
  std::vector<size_t> roots_;
  std::unordered_map<std::string, size_t> byName_;
  std::unordered_map<size_t, Material*> materials_;
  std::unordered_map<size_t, Mesh*> meshes_;
  std::unordered_map<size_t, Texture*> textures_;
  size_t spent_ = 0;
};

std::shared_ptr<ModelBundle> ModelBundle::FromBytes(const std::string& bytes,
                                                    const std::string& name) {
  // The constructor is private, which make_shared can't reach.
  std::shared_ptr<ModelBundle> bundle(new ModelBundle);
  bundle->name_ = name;
  try {
    // If this throws, the bundle is destroyed with all it had gathered so far, and it was never
    // listed.
    Reader(*bundle, bytes).Read();
  } catch (const Json::exception& failure) {
    throw InvalidData("the model " + name + " is damaged: " + failure.what());
  } catch (const InvalidData& failure) {
    throw InvalidData("the model " + name + " is damaged: " + failure.what());
  }
  Loaded().push_back(bundle.get());
  return bundle;
}

std::shared_ptr<ModelBundle> ModelBundle::Load(const std::string& file) {
  // Without a slash, find_last_of gives npos, and adding 1 wraps to 0, so the whole string is the
  // name. "models/hand.glb" becomes "hand.glb".
  return FromBytes(Files::ReadBytes(file), file.substr(file.find_last_of('/') + 1));
}

const std::vector<ModelBundle*>& ModelBundle::All() { return Loaded(); }

ModelBundle::~ModelBundle() { Unload(); }

// Can run twice, as when the destructor follows an explicit call: the second time the lists are
// empty and only another drawing is requested.
void ModelBundle::Unload() {
  std::erase(Loaded(), this);
  // Marked while the lists still lead to them; clearing only lets go of the bundle's own share.
  for (const auto& root : templates_) root->MarkDead();
  for (const auto& asset : assets_) asset->MarkDead();
  templates_.clear();
  assets_.clear();
  RequestSceneDraw();
}

std::vector<std::string> ModelBundle::Templates() const {
  std::vector<std::string> names;
  for (const auto& root : templates_) names.push_back(root->name);
  return names;
}

// If names repeat, the first root wins. The bundle keeps ownership, so the pointer mustn't be used
// after Unload.
SceneObject* ModelBundle::FindTemplate(const std::string& name) {
  for (const auto& root : templates_) {
    if (root->name == name) return root.get();
  }
  return nullptr;
}
