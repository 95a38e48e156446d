#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/world/ActiveRallyData.h"
#include "client/rules/world/RallyUtils.h"

// What becomes of the rallies that concern the player's alliance, and what he does with them. An `eid` is that of the
// army that leads one. To start one, MarchBuilder::AssembleAndStartRally sends an army out.

struct SetActiveRallies {  // these are all that there are
  std::vector<std::shared_ptr<WorldShared::ActiveRallyData>> activeRallies;
};
struct SetPendingRallies {  // these are all that gather
  std::vector<std::shared_ptr<WorldShared::ActiveRallyData>> pendingRallies;
};

// These two let the player choose an army, or tell him why he cannot send one.
struct RallyJoinClicked {
  std::string rallyLeaderId;
};
struct TryToReinforce {
  std::shared_ptr<WorldShared::EntityData> targetEntity;
};

struct LaunchRally {  // before its time is up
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

// ---- Screens about one of them

struct ShowPendingRallyDetails {
  std::shared_ptr<const WorldShared::ActiveRallyData> activeRally;
};
struct ShowPendingBaseDefenseRallyDetails {
  std::shared_ptr<const WorldShared::ActiveRallyData> activeRally;
};
struct ShowPendingSSSDefenseRallyDetails {
  std::shared_ptr<const WorldShared::ActiveRallyData> activeRally;
};
struct ShowPendingRallyDetailsHack {};  // once the stores of the march know the target
struct OpenRallyMemberList {
  std::string groupEID;
};
struct OpenRallyBattleList {
  std::string groupEID;
};
struct TestCombatOutcome {  // as if it had fought
  std::string rallyEid;
};
