#pragma once

#include <cstdint>

#include "client/world/map/objects/BaseColorComponent.h"

// Colors the flag on a commander's model by the army's owner.
class CommanderColorComponent : public WMColorComponent {
 public:
  engine::Ref<engine::SceneObject> payload;  // what the model carries when it brings loot home

  void SetState(std::int64_t uid, std::int64_t allianceId) { UpdateColor(GetColorState(uid, allianceId)); }

  static void describe(auto& type) { Fields<&CommanderColorComponent::payload>(type); }
};
