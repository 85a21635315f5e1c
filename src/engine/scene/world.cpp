/*
 * Takes scene objects and their components through their lives: they enter with created and
 * enabled hooks, are stepped once a frame, and leave with disabled and destroyed hooks. The passes
 * of a frame share stepped_, a list in class order that ForgetOrder marks as stale and FindOrder
 * builds anew before the next pass. Passes walk a copy of that list, so hooks may change the scene
 * under them. Component hooks go through Run, which keeps one failure from stopping the rest.
 * Marked objects are destroyed after the late hooks and again after the end-of-frame waits, not in
 * the middle of a pass.
 */
#include "engine/scene/world.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/core/redraw.h"

World world;

namespace {

using Components = std::vector<std::shared_ptr<Component>>;

// Gives "Canvas/Title#Label: " for a Label on that object, and just "Label: " for a component
// without an object.
std::string PlaceOf(const Component& component) {
  return (component.object ? component.object->Path() + "#" : "") + component.Class().name + ": ";
}

// Finds the field by address: a reference belongs to a field if it lies from the field's start up
// to, but not including, start + type->size. So elements stored inside the field itself are found
// too, while a reference outside all visited fields gives "". std::less is used since plain <
// promises no order between pointers into unrelated objects.
std::string FieldOf(const void* reference) {
  for (Component* component : world.GetAll<Component>()) {
    for (const auto& [name, field, type] :
         FieldsOf([&](FieldVisitor& visit) { component->VisitFields(visit); })) {
      const auto* begin = static_cast<const char*>(field);
      if (!std::less<>()(reference, begin) && std::less<>()(reference, begin + type->size)) {
        return PlaceOf(*component) + name + ": ";
      }
    }
  }
  return "";
}

// Stable, so that components of equal order keep the order in which the tree was walked.
void Sort(Components& components) {
  std::ranges::stable_sort(components, {}, [](const auto& each) { return each->Class().order; });
}

}  // namespace

World::World() { MissingReference::fieldOf = FieldOf; }

void World::Run(Component& component, const std::function<void()>& hook) {
  try {
    hook();
  } catch (const std::exception& error) {
    // A message made with FieldOf may begin with this same place already; then it isn't put in
    // front a second time.
    const std::string place = PlaceOf(component), message = error.what();
    Log::Error("unhandled failure in " + (message.starts_with(place) ? "" : place) + message);
  }
}

void World::Enter(const std::vector<std::shared_ptr<SceneObject>>& subtrees) {
  Components components;
  for (const auto& subtree : subtrees) {
    // The components of all subtrees are gathered before the first hook runs, so class order holds
    // across the subtrees and not just within each.
    subtree->VisitBelow(true, [&](const SceneObject& node) {
      const_cast<SceneObject&>(node).inWorld_ = true;
      components.insert(components.end(), node.components_.begin(), node.components_.end());
    });
  }
  Enter(std::move(components));
  RequestDraw();
}

void World::Enter(const std::shared_ptr<Component>& component) { Enter(Components{component}); }

// Two passes: when the first enabled hook runs, the created hooks of the whole batch are done, so
// components may rely on each other there.
void World::Enter(Components components) {
  Sort(components);
  for (const auto& component : components) {
    // An earlier created hook may have destroyed this component or brought it in by a nested
    // Enter. The flag is set before the hook for the same reason: it must not run twice.
    if (component->created_ || !component->IsAlive()) continue;
    component->created_ = true;
    Run(*component, [&] { component->OnCreate(); });
  }
  for (const auto& component : components) {
    Run(*component, [&] { component->UpdateRunning(); });
  }
}

void World::UpdateRunning(SceneObject& subtree) {
  Components components;
  subtree.VisitBelow(true, [&](const SceneObject& node) {
    components.insert(components.end(), node.components_.begin(), node.components_.end());
  });
  Sort(components);
  for (const auto& component : components) {
    Run(*component, [&] { component->UpdateRunning(); });
    if (component->routines_) ForgetOrder();  // inactive ones aren't stepped
    // Only an inactive object ends the routines. Those of a component that is merely disabled go
    // on, and FindOrder lists it for their sake.
    if (component->object && !component->object->IsActive()) component->StopAllRoutines();
  }
}

void World::Leave(SceneObject& subtree) {
  Components components;
  std::vector<SceneObject*> objects;
  subtree.VisitBelow(true, [&](const SceneObject& node) {
    objects.push_back(const_cast<SceneObject*>(&node));
    components.insert(components.end(), node.components_.begin(), node.components_.end());
  });
  Leave(std::move(components));
  // Objects die after the hooks of all their components, which can therefore still use them.
  for (SceneObject* object : objects) object->MarkDead();
}

// Three passes: everything is disabled before anything is destroyed, and nothing is marked dead
// before the last destroyed hook, so these hooks still find their neighbours alive.
void World::Leave(Components components) {
  Sort(components);
  for (const auto& component : components) {
    if (component->running_) {
      // With enabled_ off, UpdateRunning takes the component out of running and its disabled hook
      // gets its turn.
      component->enabled_ = false;
      Run(*component, [&] { component->UpdateRunning(); });
    }
    component->StopAllRoutines();
  }
  for (const auto& component : components) {
    // Only what had its created hook gets the destroyed one. The flag falls before the call, so a
    // nested Leave can't run it again.
    if (std::exchange(component->created_, false)) Run(*component, [&] { component->OnDestroy(); });
  }
  for (const auto& component : components) component->MarkDead();
  ForgetOrder();
  RequestDraw();
}

void World::FindOrder() {
  orderIsKnown_ = true;
  stepped_.clear();
  for (const auto& root : roots_) {
    root->VisitBelow(false, [&](const SceneObject& node) {
      for (const auto& component : node.components_) {
        const ClassInfo& info = component->Class();
        // A frame hook counts only while the component runs; routines count regardless of that.
        // Inactive objects aren't visited at all.
        const bool hasHook = component->running_ && (info.hasFrame || info.hasLateFrame);
        if (hasHook || component->routines_) stepped_.push_back(component);
      }
    });
  }
  Sort(stepped_);
}

void World::StartNew() {
  // Taken out first: what is added during these hooks waits for the next Step, and until then
  // started_ keeps it from the frame hooks.
  auto starting = std::exchange(toStart_, {});
  Sort(starting);
  for (const auto& component : starting) {
    if (component->started_ || !component->running_) continue;  // it comes again when enabled
    component->started_ = true;
    Run(*component, [&] { component->OnStart(); });
  }
}

// The clock moves first, so that all hooks of the frame see the same new time. Each pass tests
// running_ and the like again at its turn, since an earlier hook may have changed them; the copied
// list holds shared pointers, so a component destroyed meanwhile is still there to be asked.
void World::Step(double seconds) {
  now.Advance(seconds);
  StartNew();
  if (!orderIsKnown_) FindOrder();
  for (const auto steps = stepped_; const auto& component : steps) {
    if (component->running_ && component->started_ && component->Class().hasFrame) {
      Run(*component, [&] { component->OnFrame(); });
    }
  }
  // If a frame hook made the order stale, the routines are stepped from a fresh list, still in
  // this frame.
  if (!orderIsKnown_) FindOrder();
  for (const auto steps = stepped_; const auto& component : steps) {
    if (component->routines_) Run(*component, [&] { component->routines_->Step(); });
  }
  frames.Step(seconds);
  if (!orderIsKnown_) FindOrder();
  for (const auto steps = stepped_; const auto& component : steps) {
    if (component->running_ && component->started_ && component->Class().hasLateFrame) {
      Run(*component, [&] { component->OnLateFrame(); });
    }
  }
  DestroyMarked();
  if (!orderIsKnown_) FindOrder();  // somebody may wait for the end of this frame since just now
}

// Waits may mark objects or change the order, hence the destruction at the end. The result also
// counts tasks that waited in frames, not just routines.
bool World::StepEndOfFrame() {
  bool any = frames.StepEndOfFrame();
  if (!orderIsKnown_) FindOrder();
  for (const auto steps = stepped_; const auto& component : steps) {
    if (!component->routines_ || !component->routines_->HasEndOfFrameWaits()) continue;
    any = true;
    Run(*component, [&] { component->routines_->Step(true); });
  }
  DestroyMarked();
  return any;
}

// Being const, this reads stepped_ as it is; the FindOrder at the end of Step is what makes the
// answer right.
bool World::WaitsForEndOfFrame() const {
  return frames.HasEndOfFrameWaits() || std::ranges::any_of(stepped_, [](const auto& component) {
           return component->routines_ && component->routines_->HasEndOfFrameWaits();
         });
}

void World::DestroyMarked() {
  // An entry stays while its object lives and its time is ahead: one due at 5.0 stays at 4.9 and
  // goes at 5.0. Entries whose object is gone are dropped. This comes before the loop below, so
  // that what falls due now still goes in this call.
  std::erase_if(toDestroyLater_, [&](const auto& later) {
    if (later.second && later.first > now.game) return false;
    if (later.second) later.second->Destroy();
    return true;
  });
  // Destroyed hooks may mark further objects. They land in the emptied list, not in the one being
  // walked, and the loop goes round until none are left.
  while (!toDestroy_.empty()) {
    for (const auto& object : std::exchange(toDestroy_, {})) object->DestroyNow();
  }
}

SceneObject* World::Find(const std::string& path) const {
  const size_t slash = path.find('/');
  for (const auto& root : roots_) {
    // For "Canvas/Panel/Title" the root must be called "Canvas" and is asked for "Panel/Title".
    // Roots may share a name: if one has no such child, the next is tried.
    if (root->name != path.substr(0, slash)) continue;
    if (slash == std::string::npos) return root.get();
    if (SceneObject* found = root->FindChild(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

std::vector<SceneObject*> World::FindAllWithTag(const std::string& tag) const {
  std::vector<SceneObject*> found;
  for (const auto& root : roots_) {
    // Kept roots and all below them are left out; inactive objects are included.
    if (root->isKept_) continue;
    root->VisitBelow(true, [&](const SceneObject& node) {
      if (node.tag == tag) found.push_back(const_cast<SceneObject*>(&node));
    });
  }
  return found;
}

void World::Replace(const std::vector<std::shared_ptr<SceneObject>>& roots,
                    const std::function<void()>& between) {
  // Walks a copy, since destroying a root may change roots_.
  for (const auto former = roots_; const auto& root : former) {
    if (!root->isKept_) root->DestroyNow();
  }
  // Also ends what the old scene's hooks have just marked, before between runs.
  DestroyMarked();
  between();
  // The new roots are listed before their hooks run, so that Find and GetAll already see them
  // there.
  roots_.insert(roots_.end(), roots.begin(), roots.end());
  Enter(roots);
}

void World::Clear() {
  // Destruction comes first because its hooks may still fill the lists that are emptied below.
  for (const auto all = roots_; const auto& root : all) root->DestroyNow();
  toDestroy_.clear();
  toDestroyLater_.clear();
  toStart_.clear();
  stepped_.clear();
  frames.Clear();
  now = {};
}
