/*
 * Compares the visibility and distance band of each sphere with the state of the last update and
 * reports the differences. Groups register themselves on construction; before a camera draws,
 * UpdateGroupsOf updates the enabled groups that watch it.
 */
#include "engine/render/CullingGroup.h"

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/render/Frustum.h"
#include "engine/scene/SceneObject.h"

namespace engine {

static std::vector<CullingGroup*>& TheGroups() {
  static NeverDestroyed<std::vector<CullingGroup*>> groups;
  return *groups;
}

CullingGroup::CullingGroup() { TheGroups().push_back(this); }
CullingGroup::~CullingGroup() { std::erase(TheGroups(), this); }

void CullingGroup::SetSpheres(std::vector<Sphere> spheres) {
  spheres_ = std::move(spheres);
  // Keeps one state for each sphere, which Update relies on when it uses the same index for both.
  states_.assign(spheres_.size(), {});
}

void CullingGroup::UpdateGroupsOf(const Camera& camera) {
  // The loop uses an index, because a listener that creates a group may make the vector
  // reallocate.
  const auto& groups = TheGroups();
  // Listeners may destroy groups, which delays the next group by a frame.
  for (std::size_t i = 0; i < groups.size(); ++i) {
    if (groups[i]->enabled && groups[i]->camera == &camera) groups[i]->Update(camera);
  }
}

void CullingGroup::Update(const Camera& seeing) {
  const Frustum frustum(seeing);
  const Vector3 from = (reference ? *reference : seeing.Owner()).Position();
  std::vector<Change> changes;
  for (std::size_t i = 0; i < spheres_.size(); ++i) {
    const auto& [position, radius] = spheres_[i];
    const float distance = glm::distance(position, from) - radius;
    // Ends are exclusive: with bands {50, 150}, distance 49 is in band 0, 50 in band 1, and 150 in
    // band 2.
    const auto band = std::ranges::find_if(bands, [&](float end) { return distance < end; }) - bands.begin();
    const State now{frustum.Sees(position, radius), static_cast<int>(band)};
    const State before = std::exchange(states_[i], now);
    if (now.isVisible == before.isVisible && now.band == before.band) continue;
    changes.push_back({static_cast<int>(i), now.isVisible, before.isVisible, now.band, before.band});
  }
  // The states are already stored, so a listener that is added later hears only of later changes.
  if (!onChanged) return;
  const auto listeners = onChanged;  // a listener may destroy this group
  for (const Change& change : changes) Guarded("CullingGroup.onChanged", [&] { listeners(change); });
}

}  // namespace engine
