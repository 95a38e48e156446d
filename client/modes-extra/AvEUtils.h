#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/world/data/HexGrid.h"

namespace AvE {
struct AvEData;
struct AvEParticipantData;
struct InstanceData;
}  // namespace AvE

// What screens and rules ask about the mode that the members of an alliance play together.
struct AvEUtils {
  struct RelevantLocalData {
    std::shared_ptr<AvE::AvEData> aveData;  // the run on the screen, or the next one to end; null without one
    std::shared_ptr<AvE::AvEParticipantData> participant;
  };
  static RelevantLocalData GetRelevantLocalData() { return {}; }
  static bool IsModeActive() { return false; }          // whether the player looks at a run
  static std::string ActiveInstanceId() { return {}; }  // of that run
  static std::int32_t GetAvailableActions(const AvE::AvEData*, const AvE::AvEParticipantData*) { return 0; }

  // The player's units in a run; without one, as they are elsewhere.
  static bool DoesLocalPlayerHaveUnitUnlocked(const AvE::InstanceData* instance, std::string_view unitId);
  static std::int32_t GetLocalPlayerBaseUnitLevel(const AvE::InstanceData* instance, std::string_view unitId);
  static std::int32_t GetLocalPlayerBuff(const AvE::InstanceData* instance, std::string_view unitId);  // levels more

  // The middle of a cell of an island, whose map is larger than that of the continent.
  static engine::Vector3 HexToWorld(HexPos hex) { return HexGrid::HexToWorld(hex) * 5.f; }
};
