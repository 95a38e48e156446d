#include "client/ui/view/PrefabPool.h"

#include <algorithm>

#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "toolkit/controls/Button.h"

namespace ReactiveViewLayer {

using engine::SceneObject;

engine::SceneObject* PrefabPool::Acquire(const std::string& prefabPath, const engine::Vector3& position,
                                         const Object& parent, bool isUI) {
  SceneObject* home = parent ? parent.Get() : &Owner();
  std::vector<Copy>& available = available_[prefabPath];
  while (!available.empty() && !available.back().object) available.pop_back();  // destroyed with something above it
  if (available.empty()) {
    const SceneObject* source = Hux::Assets::Load<SceneObject>(prefabPath);
    if (!source) {
      engine::log::Error("Couldn't load prefab: {}", prefabPath);
      return nullptr;
    }
    SceneObject* made = source->Instantiate(position, engine::kNoRotation, home);
    used_.push_back(Make(prefabPath, made, isUI));
    return made;
  }
  used_.push_back(std::move(available.back()));
  available.pop_back();
  SceneObject* taken = used_.back().object.Get();
  taken->SetParent(home);
  taken->SetPosition(position);
  Switch(used_.back(), true);
  return taken;
}

PrefabPool::Copy PrefabPool::Make(const std::string& prefabPath, SceneObject* object, bool isUI) {
  Copy copy{.object = object, .prefabPath = prefabPath};
  const auto collect = [object](auto& parts, auto isOn) {
    std::vector<std::remove_reference_t<decltype(*parts.front().part)>*> found;
    object->GetAllInChildren(found, true);
    for (auto* part : found) parts.push_back({part, isOn(*part)});
  };
  for (SceneObject* part : Hux::Util::GetObjects(object)) copy.objects.push_back({part, part->IsActive()});
  collect(copy.buttons, [](const toolkit::Button& button) { return button.IsEnabled(); });
  if (isUI) {
    collect(copy.widgets, [](const toolkit::Widget& widget) { return widget.IsRendering(); });
  } else {
    collect(copy.renderers, [](const engine::Renderer& renderer) { return renderer.IsEnabled(); });
  }
  collect(copy.colliders, [](const engine::Collider& collider) { return collider.IsEnabled(); });
  return copy;
}

void PrefabPool::Switch(const Copy& copy, bool on) {
  for (const auto& [object, wasActive] : copy.objects) {
    if (object && on) object->SetActive(wasActive);
  }
  for (const auto& [button, wasOn] : copy.buttons) {
    if (button && on) button->SetEnabled(wasOn);
  }
  for (const auto& [widget, wasOn] : copy.widgets) {
    if (widget) widget->SetRendering(on && wasOn);
  }
  for (const auto& [renderer, wasOn] : copy.renderers) {
    if (renderer) renderer->SetEnabled(on && wasOn);
  }
  for (const auto& [collider, wasOn] : copy.colliders) {
    if (collider) collider->SetEnabled(on && wasOn);
  }
}

bool PrefabPool::TryToRelease(Object& go) {
  if (!go) return true;
  const auto found = std::ranges::find(used_, go, &Copy::object);
  if (found == used_.end()) return false;
  Copy copy = std::move(*found);
  used_.erase(found);
  go->SetParent(&Owner());
  Switch(copy, false);
  available_[copy.prefabPath].push_back(std::move(copy));
  go = nullptr;
  return true;
}

void PrefabPool::Release(Object& go) {
  if (!TryToRelease(go)) engine::log::Error("GameObject {} isn't from a pool! Can't Release", go->Name());
}

}  // namespace ReactiveViewLayer
