/*
 * Hands out copies of templates and takes them back, so that a template is instantiated only when
 * no unused copy is left. Acquire moves a copy from `available_` to `used_`, and TryToRelease
 * moves it back. When a reusable copy is made, RememberParts records the state of its objects and
 * components; Restore puts that state back both on release and before the next use. A copy made
 * below an inactive object is not recorded, and is destroyed on release.
 */
#include "client/ui/view/PrefabPool.h"

#include <algorithm>
#include <ranges>

#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"
#include "toolkit/core/Widget.h"
#include "toolkit/input/Touch.h"

namespace ReactiveViewLayer {

using engine::SceneObject;

engine::SceneObject* PrefabPool::Acquire(const std::string& prefabPath, const engine::Vector3& position,
                                         const Object& parent, bool isUI) {
  SceneObject* parentObject = parent ? parent.Get() : &Owner();
  std::vector<Copy>& available = available_[prefabPath];
  // Skips copies that were destroyed together with an object above them.
  while (!available.empty() && !available.back().object) available.pop_back();
  if (available.empty()) {
    const SceneObject* source = Hux::Assets::Load<SceneObject>(prefabPath);
    if (!source) {
      engine::log::Error("Couldn't load prefab: {}", prefabPath);
      return nullptr;
    }
    SceneObject* instance = source->Instantiate(position, engine::kNoRotation, parentObject);
    Copy copy{
        .object = instance, .prefabPath = prefabPath, .isUI = isUI, .isReusable = parentObject->IsActiveInHierarchy()};
    if (copy.isReusable) RememberParts(copy);
    used_.emplace(instance->InstanceId(), std::move(copy));
    return instance;
  }
  Copy copy = std::move(available.back());
  available.pop_back();
  SceneObject* instance = copy.object.Get();
  instance->SetParent(parentObject);
  instance->SetPosition(position);
  // Leaves the position of the copy itself alone, because RememberParts doesn't record it. Also
  // undoes what DisableParts did on release.
  Restore(copy);
  used_.emplace(instance->InstanceId(), std::move(copy));
  return instance;
}

// Must run before the copy is handed out, because everything it finds counts as part of the
// template.
void PrefabPool::RememberParts(Copy& copy) {
  const std::vector<SceneObject*> objects = Hux::Util::GetObjects(copy.object);
  for (SceneObject* object : std::views::reverse(objects)) {
    copy.highestId = std::max(copy.highestId, object->InstanceId());
    engine::InitialState& state = copy.parts.emplace_back(object).initialState;
    state.Add([object, isActive = object->IsActive(), layer = object->Layer()] {
      object->SetActive(isActive);
      object->SetLayer(layer);
    });
    // Acquire places the copy itself, so only the objects below it get their transform back.
    if (object != copy.object.Get()) {
      state.Add([object, position = object->LocalPosition(), rotation = object->LocalRotation(),
                 scale = object->LocalScale()] {
        object->SetLocalPosition(position);
        object->SetLocalRotation(rotation);
        object->SetLocalScale(scale);
      });
    }
    std::vector<engine::Component*> components;
    object->AppendAll(components);
    for (engine::Component* component : components) {
      Part& part = copy.parts.emplace_back(component);
      component->Remember(part.initialState);
      // DisableParts reports only missing parts that have a kind: widgets in UI copies, renderers
      // in others, and colliders in both.
      if (copy.isUI && dynamic_cast<toolkit::Widget*>(component)) part.kind = "widget";
      if (!copy.isUI && dynamic_cast<engine::Renderer*>(component)) part.kind = "mr";
      if (dynamic_cast<engine::Collider*>(component)) part.kind = "collider";
      copy.highestId = std::max(copy.highestId, component->InstanceId());
    }
  }
}

void PrefabPool::Restore(const Copy& copy) {
  for (const Part& part : copy.parts) {
    if (part.object) part.initialState.Restore();
  }
}

// A null reference counts as released. If the object is not in `used_`, nothing is changed, not
// even `go`.
bool PrefabPool::TryToRelease(Object& go) {
  if (!go) return true;
  const auto found = used_.find(go->InstanceId());
  if (found == used_.end()) return false;
  Copy copy = std::move(found->second);
  used_.erase(found);
  if (!copy.isReusable) {
    go->SetActive(false);
    Hux::Util::Destroy(go);
    go = nullptr;
    return true;
  }
  toolkit::DetachFromTouches(*go);
  DestroyAddedParts(copy);
  // Removes listeners, too. Acquire resets the copy again, because tweens and the like run on in the pool.
  Restore(copy);
  go->SetParent(&Owner());
  // Must come after Restore, which would show the widgets and enable the colliders again.
  DisableParts(copy);
  available_[copy.prefabPath].push_back(std::move(copy));
  go = nullptr;
  return true;
}

// Destroys what users have added to the template's objects: listeners, updaters, tweens, pictures.
void PrefabPool::DestroyAddedParts(const Copy& copy) {
  std::vector<engine::Ref<engine::Object>> added;  // destroying one may destroy others
  const auto addNew = [&](const auto& each) {
    // If the copy has id 100 and its highest recorded id is 120, a child with id 135 was added
    // later and goes, while 110 belongs to the template.
    const int id = each->InstanceId();
    if (id < copy.object->InstanceId() || id > copy.highestId) added.emplace_back(each.get());
  };
  for (const Part& part : copy.parts) {
    // Components have nothing below them to check, and destroyed objects give null here.
    const auto* object = dynamic_cast<const SceneObject*>(part.object.Get());
    if (!object) continue;
    std::ranges::for_each(object->Components(), addNew);
    std::ranges::for_each(object->Children(), addNew);
  }
  for (const auto& each : added) engine::DestroyNow(each);
}

void PrefabPool::DisableParts(const Copy& copy) {
  for (const Part& part : copy.parts) {
    engine::Object* object = part.object.Get();
    // No error, because views may destroy parts on purpose.
    if (!object && part.kind) engine::log::Warning("Pool Release {} == null", part.kind);
    if (auto* collider = dynamic_cast<engine::Collider*>(object)) collider->SetEnabled(false);
    // Hides widgets even if `isUI` is false, because models may have labels.
    if (auto* widget = dynamic_cast<toolkit::Widget*>(object)) widget->SetRendering(false);
    if (auto* renderer = copy.isUI ? nullptr : dynamic_cast<engine::Renderer*>(object)) renderer->SetEnabled(false);
  }
}

void PrefabPool::Release(Object& go) {
  // `go` can't be null in the error message, because TryToRelease returns true for null.
  if (!TryToRelease(go)) engine::log::Error("GameObject {} isn't from a pool! Can't Release", go->Name());
}

}  // namespace ReactiveViewLayer
