#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/fx/rewards/ValueLabelAnimator.h"
#include "engine/anim/Curve.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/sprites/Sprite.h"

// Counts what the player harvests while it flies in: a counter for each good, which goes when no more comes. It hides
// behind the headers of windows.
class CollectionTargetRack : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;

  static CollectionTargetRack* Instance();  // the latest; null without one
  static void CreateInstance(SceneObject& container);

  float TickUpDuration = 0.5f, TickUpDelay = 0.1f, ExpireTime = 2;  // seconds
  engine::Curve BloomCurve;                                // how a counter glows when something lands
  std::vector<engine::Ref<SceneObject>> ResourceWidgets;  // the first is for what the others have no place for

  // So much is counted after so many seconds. The id is that of the good's sprite. Returns where in the world of widgets
  // its counter stands.
  engine::Vector3 QueueDelta(const std::string& id, std::int32_t delta, float delay);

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
    float time;  // when it lands
    std::int32_t delta;
  };
  struct CollectionTotal {
    engine::Ref<toolkit::Widget> widget, bloom;
    engine::Ref<toolkit::Sprite> icon;
    engine::Ref<ValueLabelAnimator> animator;
    std::string id;  // of the good; the first counter has none
    std::int32_t total = 0;
    float expireTime = 0;
    bool active = false;
    std::vector<CollectionDelta> pendingDeltas{};
  };

  CollectionTotal& SlotFor(const std::string& id);
  void Activate(CollectionTotal& slot, const std::string& id);
  void CollectAllPending(CollectionTotal& slot);
  static void Deactivate(CollectionTotal& slot);
  static engine::Routine CollectionSoundVfx();
  void UpdateVisibility();
  void TakePlace();  // on the screen as it is now

  std::vector<CollectionTotal> m_slots;
  bool m_visible = true;
};
