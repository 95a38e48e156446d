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
struct InstanceParticipantData;
struct NodeData;
}  // namespace AvE

// What screens and rules ask about the mode that the members of an alliance play together.
struct AvEUtils {
  struct RelevantLocalData {
    std::shared_ptr<AvE::AvEData> aveData;  // the run on the screen, or the next one to end; null without one
    std::shared_ptr<AvE::AvEParticipantData> participant;
  };
  static RelevantLocalData GetRelevantLocalData() { return {}; }
  static bool IsModeActive();             // whether the player looks at a map
  static std::string ActiveInstanceId();  // of that map
  static std::int32_t GetAvailableActions(const AvE::AvEData*, const AvE::AvEParticipantData*) { return 0; }

  static const AvE::InstanceParticipantData* GetParticipant(const AvE::InstanceData& instance, std::int64_t uid);
  static bool IsLocalPlayerParticipating(const AvE::InstanceData& instance);
  static std::string GetInstanceIdWithLocalParticipant(const AvE::AvEData& run);  // empty: he is in no squad
  static const AvE::NodeData* FindStartNode(const AvE::InstanceData& instance);   // null without one

  // Whether something has happened there that the player has not seen, and since when.
  static bool ShouldShowReplay(const AvE::InstanceData& /*instance*/) { return false; }
  static std::int32_t GetLastObservedTS(const AvE::InstanceData& instance);

  // The player's units in a run; without one, as they are elsewhere.
  static bool DoesLocalPlayerHaveUnitUnlocked(const AvE::InstanceData* instance, std::string_view unitId);
  static std::int32_t GetLocalPlayerBaseUnitLevel(const AvE::InstanceData* instance, std::string_view unitId);
  static std::int32_t GetLocalPlayerBuff(const AvE::InstanceData* instance, std::string_view unitId);  // levels more

  // The middle of a cell of an island, whose map is larger than that of the continent.
  static engine::Vector3 HexToWorld(HexPos hex) { return HexGrid::HexToWorld(hex) * 5.f; }
};
