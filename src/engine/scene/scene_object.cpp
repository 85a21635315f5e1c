/*
 * Builds, copies, moves and removes the nodes of the scene tree. Parents own children through
 * shared pointers and children point back with a raw parent_; roots are owned by world.roots_. A
 * tree is first put together outside the world by Make, Attach and CopyTree, where Add only
 * creates components. Place then links it in and, if its parent is in the world or it has none,
 * hands it to World::Enter. Changes of order or parentage also make the world forget its order and
 * tell the parents involved.
 */
#include "engine/scene/scene_object.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/redraw.h"
#include "engine/scene/addresses.h"
#include "engine/scene/world.h"

// The transform is added first, so components_[0] is the transform of a node built here; CopyTree
// relies on that. The node is not in the world yet, so this Add neither completes fields nor
// enters the component.
std::shared_ptr<SceneObject> SceneObject::Make(const std::string& name, bool isRect) {
  auto object = std::make_shared<SceneObject>();
  object->name = name;
  object->Add(isRect ? ClassOf<RectTransform>() : ClassOf<Transform>());
  object->transform_ = static_cast<Transform*>(object->components_.front().get());
  object->rect_ = dynamic_cast<RectTransform*>(object->transform_);
  return object;
}

SceneObject& SceneObject::Create(const std::string& name, SceneObject* parent) {
  const auto object = Make(name, parent && parent->rect_);
  object->Place(parent);
  return *object;
}
SceneObject& SceneObject::CreateRect(const std::string& name, SceneObject* parent) {
  const auto object = Make(name, true);
  object->Place(parent);
  return *object;
}

// Works in two passes. CopyTree first makes all nodes and components and notes each pair in twins;
// only then are fields copied, because a field may refer to a node or component that comes later
// in the tree. Place comes last, so that the copy enters the world with its fields filled.
SceneObject& SceneObject::Copy(SceneObject& original, SceneObject* parent,
                               bool keepWorldPlacement) {
  Twins twins;
  const auto copy = original.CopyTree(twins);
  original.VisitBelow(true, [&](const SceneObject& node) {
    for (const auto& component : node.components_) {
      auto& twin = *dynamic_cast<Component*>(twins.at(component.get()));
      CopyFields(FieldsOf([&](FieldVisitor& visit) { twin.VisitFields(visit); }),
                 FieldsOf([&](FieldVisitor& visit) { component->VisitFields(visit); }), twins);
    }
  });
  copy->Place(parent, keepWorldPlacement ? original.transform_ : nullptr);
  return *copy;
}

// Copies the structure and the node's own settings, but no component fields. Children are joined
// with Attach rather than Place, so nothing enters the world halfway through.
std::shared_ptr<SceneObject> SceneObject::CopyTree(Twins& twins) const {
  const auto copy = Make(name, rect_);
  copy->tag = tag;
  copy->layer = layer;
  copy->active_ = active_;
  twins[this] = copy.get();
  for (size_t i = 0; i < components_.size(); ++i) {
    // Make has already given the copy its transform, so index 0 is paired with that one; adding it
    // again would give the node two.
    Component& twin = i == 0 ? *copy->components_[0] : copy->Add(*components_[i]->class_);
    twins[components_[i].get()] = &twin;
  }
  for (const auto& child : children_) copy->Attach(child->CopyTree(twins));
  return copy;
}

// The order matters: the parent link must stand before SetToWorld, which computes local values
// from the parent, and the placement must be set before Enter lets the world see the node.
void SceneObject::Place(SceneObject* parent, const Transform* placeInWorld) {
  const auto self = std::static_pointer_cast<SceneObject>(shared_from_this());
  if (parent) {
    parent->Attach(self);
  } else {
    world.roots_.push_back(self);
  }
  if (placeInWorld) transform_->SetToWorld(placeInWorld->ToWorld(), placeInWorld->Rotation());
  if (!parent || parent->inWorld_) world.Enter({self});
  if (parent) parent->TellChildrenChanged();
}

void SceneObject::Attach(std::shared_ptr<SceneObject> child) {
  child->parent_ = this;
  child->transform_->Changed();
  children_.push_back(std::move(child));
}

// One inactive node switches off all below it. A template is inactive here even if each of its
// nodes is set active, since inWorld_ is false.
bool SceneObject::IsActive() const {
  for (auto* node = this; node; node = node->parent_) {
    if (!node->active_) return false;
  }
  return inWorld_;
}

void SceneObject::SetActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  if (inWorld_) world.UpdateRunning(*this);
  if (parent_) parent_->TellChildrenChanged();
  RequestDraw();
}

// Takes one step and leaves the rest to the child. Only the first child with a matching name is
// followed: with two children called "Panel", "Panel/Title" is looked for in the first alone.
SceneObject* SceneObject::FindChild(const std::string& path) const {
  const size_t slash = path.find('/');
  const std::string first = path.substr(0, slash);
  for (const auto& child : children_) {
    if (child->name == first) {
      return slash == std::string::npos ? child.get() : child->FindChild(path.substr(slash + 1));
    }
  }
  return nullptr;
}

SceneObject& SceneObject::Child(const std::string& path) const {
  if (SceneObject* child = FindChild(path)) return *child;
  throw MissingReference("there is no object " + Path() + "/" + path);
}

std::vector<std::shared_ptr<SceneObject>>& SceneObject::Siblings() const {
  return parent_ ? parent_->children_ : world.roots_;
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPlacement) {
  // A parent that lies below this node, or is this node, would close a ring, and walks up through
  // parent_ would not end.
  if (parent == parent_ || (parent && parent->IsBelow(*this))) return;
  const auto self = std::static_pointer_cast<SceneObject>(shared_from_this());
  // Both are read under the old parent; after the move they would already give the new place.
  const Mat4 placement = transform_->ToWorld();
  const Quat rotation = transform_->Rotation();
  // Siblings() chooses its list by parent_, so the erasing has to come before parent_ is cleared.
  // self keeps the node alive while no list owns it.
  std::erase(Siblings(), self);
  SceneObject* const former = std::exchange(parent_, nullptr);
  if (parent) {
    parent->Attach(self);
  } else {
    world.roots_.push_back(self);
    transform_->Changed();
  }
  if (keepWorldPlacement) transform_->SetToWorld(placement, rotation);
  const bool wasInWorld = inWorld_;
  if (!wasInWorld && (!parent || parent->inWorld_)) world.Enter({self});
  if (wasInWorld) world.UpdateRunning(*this);
  world.ForgetOrder();
  if (former) former->TellChildrenChanged();
  if (parent) parent->TellChildrenChanged();
}

int SceneObject::SiblingIndex() const {
  const auto& siblings = Siblings();
  const auto place = std::ranges::find(siblings, this, &std::shared_ptr<SceneObject>::get);
  return static_cast<int>(place - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  auto& siblings = Siblings();
  const int now = SiblingIndex();
  // An index out of range goes to the nearest end: with 4 siblings, -3 becomes 0 and 9 becomes 3.
  const int next = std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  if (now == next) return;
  const auto from = siblings.begin() + now, to = siblings.begin() + next;
  // Moves one entry and keeps the order of the others. In A B C D, moving 0 to 2 gives B C A D,
  // and moving 2 to 0 gives C A B D.
  if (now < next) {
    std::rotate(from, from + 1, to + 1);
  } else {
    std::rotate(to, from, from + 1);
  }
  world.ForgetOrder();
  RequestDraw();
  if (parent_) parent_->TellChildrenChanged();
}
// The size is one past the last index, and the clamp brings it back.
void SceneObject::MakeLast() { SetSiblingIndex(static_cast<int>(Siblings().size())); }

bool SceneObject::IsBelow(const SceneObject& other) const {
  for (auto* node = this; node; node = node->parent_) {
    if (node == &other) return true;
  }
  return false;
}

std::string SceneObject::Path() const { return parent_ ? parent_->Path() + "/" + name : name; }

void SceneObject::TellChildrenChanged() {
  if (!inWorld_) return;
  // Goes through a copy of the list, as a hook may add or remove components; the copied pointers
  // also keep a removed one alive until the loop ends.
  for (const auto components = components_; const auto& component : components) {
    if (!component->IsActiveAndEnabled()) continue;
    World::Run(*component, [&] { component->OnChildrenChanged(); });
  }
}

// Without inactive ones, an inactive node hides its whole subtree. Only active_ from here down is
// looked at, so a caller that cares about the nodes above must check them itself.
void SceneObject::VisitBelow(bool withInactive,
                             const std::function<void(const SceneObject&)>& visit) const {
  if (!withInactive && !active_) return;
  visit(*this);
  for (const auto& child : children_) child->VisitBelow(withInactive, visit);
}

Component& SceneObject::Add(const ClassInfo& info) {
  const auto component = std::static_pointer_cast<Component>(info.Create());
  component->object = this;
  component->class_ = &info;
  components_.push_back(component);
  if (inWorld_) {
    // In the world, fields are completed before Enter, so that the component is entered with them
    // ready.
    const Addresses addresses(*this);
    for (const auto& field :
         FieldsOf([&](FieldVisitor& visit) { component->VisitFields(visit); })) {
      field.type->complete(field.field, addresses);
    }
    world.Enter(component);
  }
  return *component;
}

void SceneObject::Remove(Component& component) {
  const auto place = std::ranges::find(components_, &component, &std::shared_ptr<Component>::get);
  if (place == components_.end()) return;
  // Holds the component through Leave and the erasing. The list is searched again by value
  // afterwards, because place would be invalid if the list changed in between.
  const auto removed = *place;
  world.Leave({removed});
  std::erase(components_, removed);
}

void SceneObject::Destroy() {
  world.toDestroy_.push_back(std::static_pointer_cast<SceneObject>(shared_from_this()));
}
void SceneObject::DestroyAfter(float seconds) {
  world.toDestroyLater_.emplace_back(now.game + seconds, this);
}
void SceneObject::DestroyNow() {
  if (!IsAlive()) return;
  // Leaving and erasing may drop the last other owner, so this reference keeps the node valid to
  // the end. A second call returns above, once the object is no longer alive.
  const auto self = std::static_pointer_cast<SceneObject>(shared_from_this());
  SceneObject* const parent = parent_;
  world.Leave(*this);
  auto& siblings = Siblings();
  std::erase(siblings, self);
  parent_ = nullptr;
  if (parent && parent->IsAlive()) parent->TellChildrenChanged();
}

void SceneObject::KeepAcrossSceneLoads() { isKept_ = true; }
