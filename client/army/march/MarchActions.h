#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/rules/data/HexPos.h"

// Actions that turn the player's wish for a march into an order.
namespace MarchBuilder {

enum class TargetMode { Portrait, Stats };  // what the target view shows
enum class RewardsMode { Loot, Rewards };

// Lets the player choose a commander, unless something prevents the march.
struct TryToBuildMarch {
  HexPos pos;                           // destination
  HexPos commandPos = HexPos::Invalid;  // hex of the target, if it is not `pos`
  ArmySelect::TargetType moveType = ArmySelect::TargetType::Invalid;
  std::string targetId;
  std::string rallyLeaderEid = {};
  std::shared_ptr<WorldShared::ObjectData> objectData;

  TryToBuildMarch(HexPos pos, HexPos commandPos, ArmySelect::TargetType moveType, std::string targetId,
                  std::string rallyLeaderEid = {})
      : pos(pos),
        commandPos(commandPos),
        moveType(moveType),
        targetId(std::move(targetId)),
        rallyLeaderEid(std::move(rallyLeaderEid)) {}
  TryToBuildMarch(ArmySelect::TargetType moveType, std::string targetId,
                  std::shared_ptr<WorldShared::ObjectData> objectData)
      : pos(HexPos::Invalid), moveType(moveType), targetId(std::move(targetId)), objectData(std::move(objectData)) {}
};

// Opens the march window without checking the target again.
struct ShowMarchBuilder {
  std::shared_ptr<const ArmySelect::TargetInfo> targetInfo;
  std::optional<std::vector<std::string>> commanderIds;  // absent: all that are suitable for the target
  std::vector<std::string> deckIds;
};
struct OpenMarchBuilderWindow {};
struct SetTargetMode {
  TargetMode targetMode = TargetMode::Portrait;
};
struct SetRewardsMode {
  RewardsMode rewardsMode = RewardsMode::Loot;
};
struct SetRallyDuration {
  std::int32_t durationIndex = 0;
};
struct ShowBusyCommanders {
  std::string commanderId;
};
struct SendSelectedArmy {};

// ---- The orders
struct AssembleAndSendArmy {  // the army sets out from the base
  std::string commanderId, armyId;
  HexPos pos;
  bool isJoiningRally = false;
  std::string rallyLeaderEid = {};
};
struct AssembleAndStartRally {
  std::string commanderId, armyId;
  HexPos pos;
  std::int32_t durationIndex = 0;
};
struct AssembleAndStartCampaignBattle {
  std::string commanderId, armyId;
  std::string nid;  // the node of the campaign
};

// ---- Situations in which the tutorial explains how to get more march slots
struct NeedsMarchUnlock {
  std::string slot;  // ID of the unlock that adds the next march slot
};
struct MarchRentalContextual {};

}  // namespace MarchBuilder
