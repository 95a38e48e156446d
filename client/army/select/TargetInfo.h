#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/Table.h"

namespace WorldShared {
struct EntityData;
struct ObjectData;
}  // namespace WorldShared

namespace ArmySelect {

// What an army is to do. A target has one of these; those at the end are sets, for HasFlagSet.
enum class TargetType : std::int32_t {
  Invalid = 0,
  Attack = 1,
  Harvest = 2,
  Encamp = 4,
  StartHarvestRally = 8,
  JoinHarvestRally = 16,
  StartAttackRally = 32,
  JoinAttackRally = 64,
  ViewHarvestRally = 128,
  ViewAttackRally = 256,
  ReinforceBase = 512,
  ClaimControlPoint = 1024,
  ReinforceControlPoint = 2048,
  ClaimSacredSite = 4096,
  ReinforceSacredSite = 8192,
  SetBaseDefense = 16384,
  DonateToCP = 32768,
  Vivu = 65536,
  Campaign = 131072,
  AvE = 262144,
  ViewOnly = 524288,

  World = ~(SetBaseDefense | Vivu | Campaign | AvE),
  FrayScuffleAction = Vivu,
  HarvestAction = Harvest | StartHarvestRally | JoinHarvestRally | ViewHarvestRally,
  AttackOrRallyAction = Attack | StartAttackRally | JoinAttackRally | ViewAttackRally | Campaign | AvE,
};

// What it is chosen for. Everybody who shows the choice holds the same record.
struct TargetInfo {
  TargetType type = TargetType::Invalid;
  HexPos pos;
  std::shared_ptr<WorldShared::EntityData> entity;  // or
  std::shared_ptr<WorldShared::ObjectData> obj;     // of a campaign: its node's id is the `configId`
  std::string cost;
  std::optional<float> health;  // of 1, where it is known
  std::optional<Table<std::int32_t>> additionalBuffs;  // levels that units have more, by filters of units

  bool HasFlagSet(TargetType flag) const {
    return (static_cast<std::int32_t>(type) & static_cast<std::int32_t>(flag)) != 0;
  }
};

// Why somebody is the one to send, the best reason first.
enum class RecommendationType { Speed, Skill, Power, Loot, None, Count };

enum class CommanderSelectMode { Portrait, Grid };

// A commander who may be chosen.
struct CommanderInfo {
  std::string commanderId;
  float health = 0;  // of 1
  bool canRecover = false;
  bool isAvailable = true;
  bool isRecovering = false;
  RecommendationType recommendationType = RecommendationType::None;
  std::int32_t level = 0;
  std::int32_t potentionalPower = 0;  // of the army that he would lead

  bool operator==(const CommanderInfo&) const = default;
};

}  // namespace ArmySelect
