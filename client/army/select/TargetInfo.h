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

// What an army is to do at its target. The combined types at the end are only for `HasFlagSet`.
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

// The target for which a commander and a deck are chosen. All views of the choice share one record.
struct TargetInfo {
  TargetType type = TargetType::Invalid;
  HexPos pos;
  std::shared_ptr<WorldShared::EntityData> entity;  // or null
  std::shared_ptr<WorldShared::ObjectData> obj;     // or null; in campaigns, `configId` is the node's id
  std::string cost;
  std::optional<float> health;                         // from 0 to 1, if known
  std::optional<Table<std::int32_t>> additionalBuffs;  // extra levels by unit filter

  bool HasFlagSet(TargetType flag) const {
    return (static_cast<std::int32_t>(type) & static_cast<std::int32_t>(flag)) != 0;
  }
};

// Why a commander is recommended, the best reason first.
enum class RecommendationType { Speed, Skill, Power, Loot, None, Count };

enum class CommanderSelectMode { Portrait, Grid };

// A commander who may be chosen.
struct CommanderInfo {
  std::string commanderId;
  float health = 0;  // from 0 to 1
  bool canRecover = false;
  bool isAvailable = true;
  bool isRecovering = false;
  RecommendationType recommendationType = RecommendationType::None;
  std::int32_t level = 0;
  std::int32_t potentionalPower = 0;  // power of the army that this commander would lead

  bool operator==(const CommanderInfo&) const = default;
};

}  // namespace ArmySelect
