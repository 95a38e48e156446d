#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/fx/rewards/ValueLabelAnimator.h"
#include "engine/anim/Curve.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/sprites/Sprite.h"

// Shows a counter for each harvested good while its icons fly in. A counter disappears when no more arrive. The rack is
// hidden while a window header is shown.
class CollectionTargetRack : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;

  static CollectionTargetRack* Instance();  // the latest rack, or null
  static void CreateInstance(SceneObject& container);

  float TickUpDuration = 0.5f, TickUpDelay = 0.1f, ExpireTime = 2;  // seconds
  engine::Curve BloomCurve;                                         // glow of a counter when goods arrive
  std::vector<engine::Ref<SceneObject>> ResourceWidgets;  // counters; the first takes goods when no other is free

  // Adds `delta` to the good's counter after `delay` seconds. `id` is the good's sprite. Returns the counter's position
  // in the UI's world space.
  engine::Vector3 QueueDelta(const std::string& id, std::int32_t delta, float delay);

  void Show();
  void Hide();
  void UpdateVisibility();

  static void describe(auto& type) {
    Fields<&CollectionTargetRack::TickUpDuration, &CollectionTargetRack::TickUpDelay, &CollectionTargetRack::ExpireTime,
           &CollectionTargetRack::BloomCurve, &CollectionTargetRack::ResourceWidgets>(type);
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  struct CollectionDelta {
    float time;  // game time at which it arrives
    std::int32_t delta;
  };
  struct CollectionTotal {
    engine::Ref<toolkit::Widget> widget, bloom;
    engine::Ref<toolkit::Sprite> icon;
    engine::Ref<ValueLabelAnimator> animator;
    std::string id;  // id of the good; empty for the first counter
    std::int32_t total = 0;
    float expireTime = 0;
    bool active = false;
    std::vector<CollectionDelta> pendingDeltas{};
  };

  CollectionTotal& ChooseSlot(const std::string& id);
  void Activate(CollectionTotal& slot, const std::string& id);
  void CollectAllPending(CollectionTotal& slot);
  static void Deactivate(CollectionTotal& slot);
  static engine::Routine CollectionSoundVfx();
  void UpdatePosition();  // positions the rack for the current screen size

  std::vector<CollectionTotal> m_slots;
  bool m_visible = true;
};
