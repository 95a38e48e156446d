/*
 * Takes the loaded scenes and their objects through each frame. Many requests are only queued:
 * scenes to load or unload, destructions, messages and components waiting for their start each
 * have a list, and RunFrame works these off at fixed points. A component moves from the starting
 * list to the listener lists once OnStart has run. Destroyed objects stay in a list of their own
 * until FreeDestroyedObjects, since other lists and running loops may still hold raw pointers to
 * them.
 */
#include "engine/scene/World.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/ScopedTimer.h"
#include "engine/core/Time.h"
#include "engine/core/TypeName.h"
#include "engine/scene/ComponentList.h"
#include "engine/scene/FrameHook.h"
#include "engine/scene/TreeCopy.h"

namespace engine {
namespace {

World* theWorld = nullptr;

void CollectTree(SceneObject& object, Inactive inactive, std::vector<SceneObject*>& found) {
  if (inactive == Inactive::Excluded && !object.IsActiveInHierarchy()) return;
  found.push_back(&object);
  for (const auto& child : object.Children()) CollectTree(*child, inactive, found);
}

// Whether the ancestors of `object` have the names in `path`, the last of which is the parent's.
bool IsBelowPath(const SceneObject& object, std::string_view path) {
  const SceneObject* at = object.Parent();
  while (at) {
    const std::size_t slash = path.rfind('/');
    // Without a slash, rfind returns npos, and npos + 1 wraps to 0, so the whole remaining path is
    // compared.
    if (at->Name() != path.substr(slash + 1)) return false;
    if (slash == std::string_view::npos) return true;
    // For "/A/B", Find passes "/A": once the parent A matches, the rest is empty, and an A without
    // a parent then ends the loop with success.
    path = path.substr(0, slash);
    at = at->Parent();
  }
  return path.empty();  // "/A" is an A at the top
}

// Visits each item and keeps those for which `visit` returns true. Items added during a visit wait for the next pass.
template <class Item, class Visit>
void VisitAndKeep(std::vector<Item>& items, Visit&& visit) {
  const std::size_t count = items.size();
  std::size_t keptCount = 0;
  for (std::size_t i = 0; i < count; ++i) {
    // Moved out first, because a visit may add to `items` and reallocate it, which would
    // invalidate a reference.
    Item item = std::move(items[i]);
    if (visit(item)) items[keptCount++] = std::move(item);
  }
  // Closes the gap between kept and added items: if 3 of 5 are kept and the visits add 2, this
  // erases positions 3 and 4, and 5 items remain. So a visit must not remove items or start
  // another pass over the same list.
  items.erase(items.begin() + keptCount, items.begin() + count);
}

}  // namespace

World::World() {
  if (theWorld) throw std::logic_error("a World already exists");
  theWorld = this;
  active_ = &AddScene("");
}

World::~World() {
  for (const SceneObject* object : AllObjects(Inactive::Included)) {
    ComponentList components;
    components.Add(*object);
    components.ForEach([](Component& component) {
      if (component.created_) component.SendNotice(&Component::OnQuit);
    });
  }
  for (int round = 0; round < 5; ++round) {  // destroying objects may create new ones
    isClosed_ = round >= 3;                  // from here on, new objects stay inactive, and so create no more
    // In reverse order, because AllObjects begins with the kept objects, which must end last.
    const std::vector<SceneObject*> objects = AllObjects(Inactive::Included);
    for (auto object = objects.rbegin(); object != objects.rend(); ++object) {
      if ((*object)->IsAlive() && !(*object)->Parent()) (*object)->CarryOutDestruction();
    }
  }
  EndScene(templates_);
  FreeDestroyedObjects();
  theWorld = nullptr;
}

World& World::Instance() {
  if (!theWorld) throw std::logic_error("no World exists");
  return *theWorld;
}

// Relies on CarryOutDestruction to take the object out of `roots_`, or the loop would not end.
// Roots added meanwhile are destroyed as well.
void World::EndScene(Scene& scene) {
  while (!scene.roots_.empty()) scene.roots_.back()->CarryOutDestruction();
}

Scene& World::AddScene(std::string name) {
  // Held by pointer, so that `active_` and the objects' `scene_` stay valid when `scenes_` grows.
  Scene& scene = *scenes_.emplace_back(std::make_unique<Scene>());
  scene.buildIndex_ = IndexOf(buildScenes, name);
  scene.name_ = std::move(name);
  return scene;
}

Scene* World::LoadedScene(std::string_view name) const {
  return FindIf(scenes_, [name](const auto& scene) { return scene->name_ == name; });
}

std::shared_ptr<World::Loading> World::LoadScene(std::string_view name, Mode mode) {
  SceneObject* source = findScene ? findScene(name) : nullptr;
  if (!source) {
    log::Error("scene {} not found", name);
    return nullptr;
  }
  return pending_.emplace_back(source, std::string(name), mode, std::make_shared<Loading>()).loading;
}

void World::ActivateScenes() {
  VisitAndKeep(pending_, [this](const PendingScene& pending) {
    if (!pending.loading->allowActivation) return true;
    // Guarded keeps an exception from leaving, so a failed load is marked as done too, and nobody
    // waits for it forever.
    Guarded("loading the scene " + pending.name, [&] { Activate(pending); });
    pending.loading->isDone = true;
    return false;
  });
}

void World::Activate(const PendingScene& pending) {
  const ScopedTimer timer(Job::Scene, [&] { return pending.name; });
  const auto copy = TreeCopy::Create(*pending.source);
  if (!copy->components_.empty()) log::Error("the scene {} loses the components of its root object", pending.name);
  std::vector<std::unique_ptr<Scene>> replaced;
  // Taken out before the new scene is added, so that the old ones can no longer be found while
  // they end. `replaced` keeps them alive until the listeners have seen them.
  if (pending.mode == Mode::Single) replaced.swap(scenes_);
  Scene& scene = AddScene(pending.name);
  if (pending.mode == Mode::Single) {
    active_ = &scene;  // set early: destroying the other scenes may create new objects
    for (const auto& other : replaced) EndScene(*other);
    for (const auto& other : replaced) engine::NotifyAll("World.onSceneUnloaded", onSceneUnloaded, *other);
    time::RestartSceneTime();
  }

  ComponentList components;  // all objects exist and are active before the first component is notified
  for (auto& root : copy->children_) {
    root->parent_ = nullptr;
    root->scene_ = &scene;
    if (root->active_) root->MarkActivity(/*active=*/true, components);
    scene.roots_.push_back(std::move(root));
  }
  // The loop has left null pointers behind; they must be gone before `copy` is destroyed.
  copy->children_.clear();
  components.ForEach([](Component& component) { component.UpdateActivity(); });
  engine::NotifyAll("World.onSceneLoaded", onSceneLoaded, scene, pending.mode);
}

std::shared_ptr<Operation> World::UnloadScene(std::string_view name) {
  if (!IsLoaded(name)) {
    log::Error("the scene {} is not loaded", name);
    return nullptr;
  }
  return unloading_.emplace_back(name, std::make_shared<Loading>()).second;
}

void World::UnloadScenes() {
  // Takes the whole list first, so requests made by the code that runs here wait for the next
  // call. A scene asked for twice is gone the second time, and that request just becomes done.
  for (const auto& [name, unloading] : std::exchange(unloading_, {})) {
    const auto found = std::ranges::find(scenes_, LoadedScene(name), &std::unique_ptr<Scene>::get);
    if (found != scenes_.end()) {
      const auto scene = std::move(*found);
      scenes_.erase(found);
      // Chosen before EndScene, so that objects created during the destruction get a scene that
      // remains. `active_` must not be left pointing to the ended one.
      if (scene.get() == active_) active_ = scenes_.empty() ? &AddScene("") : scenes_.front().get();
      EndScene(*scene);
      engine::NotifyAll("World.onSceneUnloaded", onSceneUnloaded, *scene);
    }
    unloading->isDone = true;
  }
}

// ---- Finding

SceneObject* World::Find(std::string_view path) const {
  const std::size_t slash = path.rfind('/');
  const std::string_view name = path.substr(slash + 1);
  for (SceneObject* object = names_.First(name); object; object = NameIndex::Next(*object)) {
    if (!object->IsActiveInHierarchy()) continue;
    if (slash == std::string_view::npos || IsBelowPath(*object, path.substr(0, slash))) return object;
  }
  return nullptr;
}

std::vector<SceneObject*> World::AllObjects(Inactive inactive) const {
  std::vector<SceneObject*> found;
  const auto collect = [&](const Scene& scene) {
    for (const auto& root : scene.Roots()) CollectTree(*root, inactive, found);
  };
  collect(kept_);
  for (const auto& scene : scenes_) collect(*scene);
  return found;
}

// ---- Messages

void World::SendToAll(std::string_view method, const Value& argument) {
  for (SceneObject* object : AllObjects()) {  // destroyed objects are still valid memory until the end of the frame
    if (object->IsActiveInHierarchy()) object->Send(method, argument);
  }
}

void World::PostMessage(std::string object, std::string method, std::string argument) {
  std::lock_guard lock(postMutex_);
  posted_.push_back({std::move(object), std::move(method), std::move(argument)});
}

void World::DeliverMessages() {
  std::vector<Message> messages;
  {
    // Held only for the swap, so that a handler can call PostMessage without a deadlock; its
    // message waits for the next delivery.
    std::lock_guard lock(postMutex_);
    messages.swap(posted_);
  }
  for (const auto& [name, method, argument] : messages) {
    SceneObject* object = Find(name);
    if (!object || !object->Send(method, argument))
      log::Warning("no component handles the message {} to {}", method, name);
  }
}

// ---- Notifications

void World::ScheduleNotifications(Component& component) {
  if (!component.started_) {
    // The flag prevents a second entry when a component is disabled and enabled again before its
    // start.
    if (!std::exchange(component.awaitsStart_, true)) starting_.push_back(&component);
    return;
  }
  for (std::size_t i = 0; i < kFrameNotices; ++i) {
    const std::uint8_t bit = Component::NoticeBit(static_cast<FrameNotice>(i));
    if ((component.unusedNotices_ | component.listed_) & bit) continue;
    component.listed_ |= bit;
    listeners_[i].push_back(&component);
  }
}

void World::Update() {
  FrameHook::RunAll(FrameHook::When::AfterInput);
  // Comes before the starts, so the enabled components of a new scene get OnStart and OnUpdate in
  // this very frame.
  ActivateScenes();
  VisitAndKeep(starting_, [this](Component* component) {
    component->awaitsStart_ = false;
    if (!component->on_) return false;  // ScheduleNotifications adds it again when it is enabled
    // Set before OnStart, so that a component which disables and enables itself in there goes to
    // the listener lists, not back to `starting_`.
    component->started_ = true;
    {
      const ScopedTimer timer(Job::Start, [&] { return TypeName(typeid(*component)); });
      component->SendNotice(&Component::OnStart);
    }
    if (component->on_) ScheduleNotifications(*component);
    return false;
  });
  NotifyListeners(FrameNotice::Update);
}

void World::RunFrame() {
  time::BeginFrame();
  DeliverMessages();
  // Runs before Update, so a component that starts in this frame gets its first OnPhysicsStep in
  // the next one.
  if (isPhysicsAutomatic) PhysicsStep();
  Update();
  ResumeRoutines();
  LateUpdate();
  CarryOutDestructions();
  FrameHook::RunAll(FrameHook::When::BeforeDrawing);
  EndFrame();
}

void World::NotifyListeners(FrameNotice notice) {
  static constexpr void (Component::*kNotices[kFrameNotices])() = {&Component::OnPhysicsStep, &Component::OnUpdate,
                                                                   &Component::OnLateUpdate};
  const std::uint8_t bit = Component::NoticeBit(notice);
  VisitAndKeep(listeners_[static_cast<std::size_t>(notice)], [=](Component* component) {
    if (component->on_) component->SendNotice(kNotices[static_cast<std::size_t>(notice)]);
    if (component->on_ && !(component->unusedNotices_ & bit)) return true;
    // Must be cleared when the component leaves the list, or ScheduleNotifications would never add
    // it again.
    component->listed_ &= ~bit;
    return false;
  });
  if (notice == FrameNotice::PhysicsStep) FrameHook::RunAll(FrameHook::When::PhysicsStep);
}

void World::NotifyAll(const std::function<void(Component&)>& notify) {
  for (const SceneObject* object : AllObjects()) {
    ComponentList components;
    components.Add(*object);
    components.ForEach(notify);
  }
}

void World::Pause(bool paused) {
  NotifyAll([paused](Component& component) { component.SendNotice(&Component::OnPause, paused); });
}

void World::Focus(bool focused) {
  NotifyAll([focused](Component& component) { component.SendNotice(&Component::OnFocus, focused); });
}

// ---- Destroying

void Destroy(const Ref<Object>& object, float delaySeconds) {
  // With a game time of 2 and a delay of 0.5, this is due at 2.5: CarryOutDestructions keeps it at
  // 2.4 and carries it out from 2.5 on. Asking twice adds two entries, which does no harm.
  if (object) World::Instance().pendingDestructions_.push_back({object, time::Game() + delaySeconds});
}

void DestroyNow(const Ref<Object>& object) {
  if (object) object->CarryOutDestruction();
}

void World::CarryOutDestructions() {
  VisitAndKeep(pendingDestructions_, [](const PendingDestruction& pending) {
    if (pending.due > time::Game()) return true;
    DestroyNow(pending.object);
    return false;
  });
  UnloadScenes();
  FreeDestroyedObjects();
}

void World::FreeAtEndOfFrame(std::unique_ptr<Object> object) {
  if (theWorld) theWorld->destroyedObjects_.push_back(std::move(object));
}

void World::FreeDestroyedObjects() {
  const auto isDestroyed = [](const Component* component) { return !component->IsAlive(); };
  while (!destroyedObjects_.empty()) {  // a destructor may destroy more objects
    // These lists hold raw pointers, and IsAlive can only be asked while the memory exists.
    // Repeated each round for what the last destructors destroyed.
    std::erase_if(starting_, isDestroyed);
    for (auto& listeners : listeners_) std::erase_if(listeners, isDestroyed);
    // Emptied before the destructors run, at the end of this block, so that they add to a fresh
    // list instead of the one being cleared.
    const auto freed = std::exchange(destroyedObjects_, {});
  }
}

}  // namespace engine
