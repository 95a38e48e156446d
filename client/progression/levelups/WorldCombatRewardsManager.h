#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/CombatInstanceData.h"
#include "engine/core/Math.h"

class CollectMotionController;
struct WorldReady;
struct WorldShutdown;

// Shows the results of battles on the map: a toast, and rewards that fly from the army to the HUD. While the player is
// in a battle, the latest result waits for the map. The manager is never destroyed.
class WorldCombatRewardsManager {
 public:
  using Event = std::shared_ptr<const CombatOutcomeEvent>;

  static void Init();                            // call for each session, to listen to its battles
  static WorldCombatRewardsManager* Instance();  // null before Init

  // Returns the outcome of the battle if it is among the last three that were reported; otherwise null.
  static Event GetBufferedEvent(std::string_view battleKnobId);

  // Battles whose rewards the player sees elsewhere. The map skips their rewards, and then removes them from this list.
  static void AddIgnoredCombatResults(const std::string& battleKnobId);
  static bool ShouldShowCombatResults(std::string_view battleKnobId);
  static void RemoveFromIgnoredCombatResults(std::string_view battleKnobId);

  // Makes rewards fly from a position on the map to the HUD.
  static void SpawnCombatDoobers(const engine::Vector3& worldPosition, const CombatDisplayRewards& rewardsData);

 private:
  WorldCombatRewardsManager();

  void OnCombatOutcome(const CombatOutcomeEvent& outcome);
  void HandleWorldReady(const WorldReady&);
  void HandleWorldShutDown(const WorldShutdown&);
  void ShowRewards(const CombatOutcomeEvent& outcome);
  static void ShowToast(const CombatOutcomeEvent& outcome);
  static void OnShardReachedStickyTarget(CollectMotionController* shard);
  static void OnShardReachedFinalTarget(CollectMotionController* shard);

  std::vector<std::string> ignoredCombatResults;
  Event bufferedEvent;  // outcome to show once the map is ready
  bool isWorldReady = false;
  std::array<Event, 3> recentCombatOutcomeEvents;
  std::size_t recentCombatOutcomeEventIndex = 0;  // slot for the next outcome
};
