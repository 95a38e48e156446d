#pragma once

#include <cstdint>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "engine/scene/SceneObject.h"

// Colours a part of a crate by how rare the best of its loot is.
class LootColorComponent : public engine::Component {
 public:
  void SetState(std::int32_t newTier);  // from 1 on
  void SetLoot(const std::vector<RedeemerObject>& loot);

  static void describe(auto& type) { Fields<&LootColorComponent::colorGO>(type); }

 private:
  void UpdateColor();

  engine::Ref<engine::SceneObject> colorGO;  // the part
  std::int32_t tier = 0;                     // 0: as its template looks
};
