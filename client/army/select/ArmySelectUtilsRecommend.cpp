// Which commanders to recommend for a target.

#include <algorithm>
#include <array>
#include <limits>
#include <tuple>

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/LootUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/data/ClientContinentContext.h"

using ArmySelect::CommanderInfo;
using ArmySelect::RecommendationType;
using ArmySelect::TargetInfo;
using ArmySelect::TargetType;
using WorldShared::EntityType;
using WorldShared::HarvestUtils;

namespace {

// These battles have their own rules and ignore a commander's health on the map.
bool IsOffMap(const TargetInfo& target) {
  return target.type == TargetType::Campaign || target.type == TargetType::AvE;
}

CommanderInfo InfoOf(const ClientContinentContext* context, CommanderData& commander, const TargetInfo& target,
                     const ArmySelectUtils::LevelBuffs& globalBuffs) {
  CommanderInfo info;
  info.commanderId = commander.commanderId;
  info.level = commander.level;
  info.isRecovering = ClientCommanderUtils::IsRecovering(commander);
  info.health = IsOffMap(target) ? 1 : ClientCommanderUtils::GetHealth(commander);
  bool isIncapacitated = ClientCommanderUtils::IsIncapacitated(commander);
  const auto* islander = target.type == TargetType::AvE ? AvEUtils::GetActiveParticipant() : nullptr;
  if (islander) {  // on the islands, health and decks are separate
    info.health = AvEUtils::GetCommanderHealth(*islander, info.commanderId);
    isIncapacitated = info.health == 0;
  }
  const bool isBusy = !IsOffMap(target) && context &&
                      ClientCommanderUtils::IsBusy(*context, commander, target.type != TargetType::SetBaseDefense);
  info.isAvailable = target.type == TargetType::Campaign || !(isBusy || isIncapacitated);
  info.canRecover = !IsOffMap(target) && isIncapacitated;
  if (islander) {
    const auto deck = AvEUtils::GetDeck(*islander, info.commanderId);
    info.potentionalPower = ArmySelectUtils::GetLocalArmyPower(commander, deck, target, globalBuffs);
  } else if (const auto* deck = ArmyUtils::GetDeck(commander, 0)) {
    info.potentionalPower = std::max(ArmySelectUtils::GetLocalArmyPower(commander, *deck, target, globalBuffs), 0);
  }
  return info;
}

// Finds the best commander for each reason. Only scores above zero count, except for Speed.
class Contest {
 public:
  void Enter(RecommendationType type, const CommanderInfo& commander, double value) {
    Best& best = bests_[static_cast<std::size_t>(type)];
    if (value <= best.value) return;
    best = {value, commander.commanderId};
  }
  // A commander who wins twice is recommended for the better reason only; the other reason then goes to nobody.
  void Mark(std::vector<CommanderInfo>& commanders) const {
    for (std::size_t i = 0; i < bests_.size(); ++i) {
      const auto winner = std::ranges::find(commanders, bests_[i].commanderId, &CommanderInfo::commanderId);
      if (bests_[i].commanderId.empty() || winner == commanders.end()) continue;
      if (winner->recommendationType == RecommendationType::None) {
        winner->recommendationType = static_cast<RecommendationType>(i);
      }
    }
  }

 private:
  struct Best {
    double value = 0;
    std::string commanderId;
  };
  std::array<Best, 4> bests_{Best{std::numeric_limits<double>::lowest(), {}}};  // scores for Speed are negative
};

}  // namespace

std::vector<CommanderInfo> ArmySelectUtils::SortAndRecommendCommanders(const ClientContinentContext* context,
                                                                       const Commanders& commanders,
                                                                       const TargetInfo& target) {
  const auto faction = LocalPlayerUtils::EntityFaction();
  const bool isHarvest =
      target.obj && (target.type == TargetType::Harvest || target.type == TargetType::StartHarvestRally ||
                     target.type == TargetType::JoinHarvestRally);
  const WorldHarvestableConfig* harvestable =
      isHarvest ? WorldRulesFacade::Instance().GetWorldHarvestableConfig(target.obj->configId) : nullptr;
  const bool canSteal =
      target.entity && (target.entity->type == EntityType::Base || target.entity->type == EntityType::Army);
  const Tags stealTags =
      canSteal ? WorldShared::LootUtils::LootStealTags(target.entity.get(), target.obj.get(), faction) : Tags();

  const LevelBuffs globalBuffs = GetGlobalLevelBuffs();
  Contest contest;
  std::vector<CommanderInfo> infos;
  for (const auto& commander : commanders) {
    const CommanderInfo& info = infos.emplace_back(InfoOf(context, *commander, target, globalBuffs));
    if (!info.isAvailable) continue;
    if (harvestable) {
      const std::string stat =
          CommanderStatID::GetHarvestableSkillID(HarvestUtils::GetHarvestableType(*harvestable, faction));
      const Tags tags = HarvestUtils::GetHarvestTags(commander->commanderId, faction, *harvestable);
      contest.Enter(RecommendationType::Skill, info,
                    ClientCommanderUtils::GetBuffedCommanderStat(*commander, stat, tags).BuffedValue);
      const auto duration = ClientCommanderUtils::CalcHarvestDuration(*target.obj, *commander).BuffedValue;
      contest.Enter(RecommendationType::Speed, info, -static_cast<double>(duration));
      continue;
    }
    contest.Enter(RecommendationType::Power, info, info.potentionalPower);
    if (canSteal) {
      const float steal = ClientCommanderUtils::GetBuffedCommanderLootSteal(*commander, stealTags).BuffedValue;
      contest.Enter(RecommendationType::Loot, info, std::trunc(steal));
    }
  }
  contest.Mark(infos);

  std::ranges::stable_sort(infos, {}, [](const CommanderInfo& info) {
    return std::tuple(!info.isAvailable, info.recommendationType, -info.level, -info.potentionalPower);
  });
  if (target.HasFlagSet(TargetType::World) && LocalPlayerUtils::HasBase()) {
    const auto atGate = std::ranges::find(infos, LocalPlayerUtils::GateCommanderId(), &CommanderInfo::commanderId);
    if (atGate != infos.end()) std::rotate(atGate, atGate + 1, infos.end());
  }
  return infos;
}
