#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/CombatInstanceData.h"
#include "engine/core/Math.h"

class CollectMotionController;
struct WorldReady;
struct WorldShutdown;

// Shows on the map what battles have brought: a message, and rewards that fly from the army to where they are counted.
// While the player is in a battle the latest outcome waits for the map. It lives as long as the program.
class WorldCombatRewardsManager {
 public:
  using Event = std::shared_ptr<const CombatOutcomeEvent>;

  static void Init();  // it hears of the battles of the hub that there is now
  static WorldCombatRewardsManager* Instance();  // null before that

  // One of the last three; null when it is none of them.
  static Event GetBufferedEvent(std::string_view battleKnobId);

  // Battles whose rewards the player sees elsewhere: the next time, nothing of them flies here.
  static void AddIgnoredCombatResults(const std::string& battleKnobId);
  static bool ShouldShowCombatResults(std::string_view battleKnobId);
  static void RemoveFromIgnoredCombatResults(std::string_view battleKnobId);

  // Lets rewards burst from a place on the map.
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
  Event bufferedEvent;  // waits for the map
  bool isWorldReady = false;
  std::array<Event, 3> recentCombatOutcomeEvents;
  std::size_t recentCombatOutcomeEventIndex = 0;  // where the next one goes
};
