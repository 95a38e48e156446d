/*
 * Picks objects from two containers of the home base, at random or by distance, and reports which
 * object a tap on the screen hits. Initialize collects the huts once, so it has to run again when
 * huts are added or removed; the other searches read the containers afresh. A tap goes from screen
 * position to ray to hit, and is then logged.
 */
#include "client/region/life/GroundObjectManager.h"

#include "client/world/camera/CameraTargetGuide.h"
#include "client/world/render/SceneHelper.h"
#include "engine/core/Random.h"

REGISTER_CLASS(GroundObjectManager, engine::Component);

using engine::SceneObject;

static SceneObject* AnyChild(const engine::Ref<SceneObject>& container) {
  if (!container || container->Children().empty()) return nullptr;
  // The count is one past the last index, so this relies on Range leaving out its upper limit.
  return container->Child(
      static_cast<std::size_t>(engine::random::Range(0, static_cast<int>(container->ChildCount()))));
}

void GroundObjectManager::Initialize() {
  m_huts.clear();
  if (!Container) return;
  for (const auto& child : Container->Children()) {
    if (child->Get<CameraTargetGuide>()) m_huts.emplace_back(child.get());
  }
}

SceneObject* GroundObjectManager::GetRandomObject() const { return AnyChild(Container); }
SceneObject* GroundObjectManager::GetRandomFollowObject() const { return AnyChild(FollowTargetContainer); }

SceneObject* GroundObjectManager::GetFurthestObject(const engine::Vector3& from) const {
  SceneObject* furthest = nullptr;
  // An object exactly at `from` has the distance 0 and is not chosen; of several equally far ones
  // the first wins.
  float longest = 0;
  for (const auto& child : Container ? Container->Children() : std::span<const std::unique_ptr<SceneObject>>()) {
    const float length = glm::distance(child->Position(), from);
    if (length > longest) {
      furthest = child.get();
      longest = length;
    }
  }
  return furthest;
}

SceneObject* GroundObjectManager::GetRandomHut(const SceneObject* excluded) const {
  if (m_huts.empty()) return nullptr;
  const std::size_t count = m_huts.size();
  const auto index = static_cast<std::size_t>(engine::random::Range(0, static_cast<int>(count)));
  // If the excluded hut is drawn, the next one takes its place, and the first follows the last:
  // with 3 huts, index 2 becomes 0. A single hut gives (0 + 1) % 1 = 0, which is itself.
  return m_huts[m_huts[index].Get() == excluded ? (index + 1) % count : index].Get();
}

std::optional<engine::RayHit> GroundObjectManager::CheckRayCollisionWithGameObject(engine::Vector2 screenPos) const {
  const engine::Camera* camera = SceneHelper::FindKingCamera();
  auto hit = camera ? engine::CastRay(camera->ScreenToRay(screenPos)) : std::nullopt;
  if (hit) {
    HandleObjectTapped(hit->collider->Owner());
  } else {
    engine::log::Info("No object hit");
  }
  return hit;
}

void GroundObjectManager::HandleObjectTapped(const SceneObject& object) const {
  engine::log::Info("Hit obj: {}", object.Name());
  if (Container && object.Parent() == Container.Get()) {
    engine::log::Info("Tapped Child Index: {}", object.SiblingIndex());
  }
}
