#pragma once

#include <cstdint>

// What is shown in the bubble over a building, or over something that can be unlocked.
enum class GuitarPickState : std::int32_t {
  Uninitialized,
  None,
  QuestPending,
  QuestFulfilled,
  QuestActive,
  ChallengeNew,
  ChallengeActive,
  ChallengeFulfilled,
  Locked,
  Timer,
  Checked,
  HuntReady,
  BuildingReady,
  Help,
  HarvestableReady,
  RecoveryNeeded,
  RecoveryReady,
  UnitReady,
  RepairNeeded,
  RepairReady,
  CraftReady,
  CampaignCanCollect,
  CampaignIdle,
};
