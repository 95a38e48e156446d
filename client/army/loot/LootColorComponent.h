#pragma once

#include <cstdint>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "engine/scene/SceneObject.h"

// Colors a part of a crate by the rarest item in its loot.
class LootColorComponent : public engine::Component {
 public:
  void SetState(std::int32_t newTier);  // at least 1
  void SetLoot(const std::vector<RedeemerObject>& loot);

  static void describe(auto& type) { Fields<&LootColorComponent::colorGO>(type); }

 private:
  void UpdateColor();

  engine::Ref<engine::SceneObject> colorGO;  // the part to color
  std::int32_t tier = 0;                     // 0: not colored yet
};
