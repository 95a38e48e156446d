#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/world/ActiveRallyData.h"
#include "client/rules/world/RallyUtils.h"

// Actions for the rallies that concern the player's alliance. `eid` is the entity id of the leading army. To start a
// rally, dispatch MarchBuilder::AssembleAndStartRally.

struct SetActiveRallies {  // the complete list of rallies
  std::vector<std::shared_ptr<WorldShared::ActiveRallyData>> activeRallies;
};
struct SetPendingRallies {  // the complete list of gathering rallies
  std::vector<std::shared_ptr<WorldShared::ActiveRallyData>> pendingRallies;
};

// Lets the player choose an army to join the rally, or explains why they cannot send one.
struct RallyJoinClicked {
  std::string rallyLeaderId;
};
// Lets the player choose an army to defend the base or site, or explains why they cannot send one.
struct TryToReinforce {
  std::shared_ptr<WorldShared::EntityData> targetEntity;
};

struct LaunchRally {  // starts the march before the waiting time is over
  std::string eid;
};
struct CancelRally {
  std::string eid;
};
struct RallyGotoClicked {
  HexPos pos;
};
struct ChangeRallyMatchType {
  WorldShared::RallyUtils::MatchType type{};
};

// ---- Screens about one rally

struct ShowPendingRallyDetails {
  std::shared_ptr<const WorldShared::ActiveRallyData> activeRally;
};
struct ShowPendingBaseDefenseRallyDetails {
  std::shared_ptr<const WorldShared::ActiveRallyData> activeRally;
};
struct ShowPendingSSSDefenseRallyDetails {
  std::shared_ptr<const WorldShared::ActiveRallyData> activeRally;
};
struct ShowPendingRallyDetailsHack {};  // opens the details window; dispatched once its stores are filled
struct OpenRallyMemberList {
  std::string groupEID;
};
struct OpenRallyBattleList {
  std::string groupEID;
};
struct TestCombatOutcome {  // adds a fake battle result
  std::string rallyEid;
};
