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
#include "engine/core/Find.h"

using ArmySelect::CommanderInfo;
using ArmySelect::RecommendationType;
using ArmySelect::TargetInfo;
using ArmySelect::TargetType;
using WorldShared::EntityType;
using WorldShared::HarvestUtils;

namespace {

// Whether the battle has its own rules and ignores a commander's health on the map.
bool IsOffMap(const TargetInfo& target) {
  return target.type == TargetType::Campaign || target.type == TargetType::AvE;
}

// Returns the player's record on the islands, which has separate health and decks; null for other targets.
const AvE::InstanceParticipantData* AvEParticipantFor(const TargetInfo& target) {
  return target.type == TargetType::AvE ? AvEUtils::GetActiveParticipant() : nullptr;
}

// Finds the best commander for each reason. Only scores above zero count, except for Speed.
class RecommendationScores {
 public:
  // The first commander with a given score keeps the place, because an equal score does not
  // replace it. `type` is used as an index, so it must be one of the first four enumerators; None
  // is not meant to be passed.
  void Add(RecommendationType type, const CommanderInfo& commander, double score) {
    Best& bestOfType = best_[static_cast<std::size_t>(type)];
    if (score <= bestOfType.score) return;
    bestOfType = {score, commander.commanderId};
  }
  // Marks the best commander for each reason. A commander who is best for several reasons is marked only for the most
  // important one, and nobody for the others.
  void MarkBest(std::vector<CommanderInfo>& commanders) const {
    // The order of the enumerators is the order of importance. If one commander leads in reasons 0
    // and 1, reason 0 marks them, and reason 1 then finds them marked and is dropped instead of
    // going to the runner-up.
    for (std::size_t i = 0; i < best_.size(); ++i) {
      CommanderInfo* winner = engine::Find(commanders, best_[i].commanderId, &CommanderInfo::commanderId);
      // An empty id means that no score was high enough for this reason.
      if (best_[i].commanderId.empty() || !winner) continue;
      if (winner->recommendationType == RecommendationType::None) {
        winner->recommendationType = static_cast<RecommendationType>(i);
      }
    }
  }

 private:
  // Keeps the id and not a pointer, because the list of commanders still grows while scores come
  // in, and growing may move its elements.
  struct Best {
    double score = 0;
    std::string commanderId;
  };
  // Only the first element gets the lowest score; the other three start at 0 through the default.
  // This fits the rule above only while Speed is the first enumerator.
  std::array<Best, 4> best_{Best{std::numeric_limits<double>::lowest(), {}}};  // scores for Speed are negative
};

}  // namespace

// ---- One commander

float ArmySelectUtils::GetCommanderHealth(const TargetInfo& target, CommanderData& commander) {
  if (const auto* participant = AvEParticipantFor(target))
    return AvEUtils::GetCommanderHealth(*participant, commander.commanderId);
  // Campaigns count everyone as fully healthy, and so do the islands while the player has no
  // active record there.
  return IsOffMap(target) ? 1 : ClientCommanderUtils::GetHealth(commander);
}

bool ArmySelectUtils::GetCommamnderIsBusy(const ClientContinentContext* context, const TargetInfo& target,
                                          const CommanderData& commander) {
  // Without a context nobody counts as busy. Off the map, work on the map does not matter.
  return !IsOffMap(target) && context &&
         ClientCommanderUtils::IsBusy(*context, commander, target.type != TargetType::SetBaseDefense);
}

bool ArmySelectUtils::IsIncapacitated(const TargetInfo& target, CommanderData& commander) {
  // On the islands, the health in the participant's record decides. All other targets use the
  // state on the map, even campaigns, so SortAndRecommendCommanders skips this check for them.
  return AvEParticipantFor(target) ? GetCommanderHealth(target, commander) == 0
                                   : ClientCommanderUtils::IsIncapacitated(commander);
}

bool ArmySelectUtils::CanRecoverCommander(const TargetInfo& target, CommanderData& commander) {
  return !IsOffMap(target) && ClientCommanderUtils::IsIncapacitated(commander);
}

// Rates the commander with the deck that fits the target: the one from the islands' record, or
// else the first deck. A missing deck gives 0, and a negative power from the map deck is raised to
// 0.
std::int32_t ArmySelectUtils::GetPotentionalPower(CommanderData& commander, const TargetInfo& target,
                                                  const LevelBuffs& globalBuffs) {
  if (const auto* participant = AvEParticipantFor(target)) {
    return GetLocalArmyPower(commander, AvEUtils::GetDeck(*participant, commander.commanderId), target, globalBuffs);
  }
  const auto* deck = ArmyUtils::GetDeck(commander, 0);
  return deck ? std::max(GetLocalArmyPower(commander, *deck, target, globalBuffs), 0) : 0;
}

// ---- All commanders

std::int32_t ArmySelectUtils::SortByAvailableRecommendationAndLevel(const CommanderInfo& a, const CommanderInfo& b) {
  // Tuples compare from left to right, so each value matters only when all before it are equal.
  // False sorts before true, which puts available commanders first. Level and power are negated to
  // sort downwards: level 3 becomes -3 and comes before -2.
  const auto sortKey = [](const CommanderInfo& info) {
    return std::tuple(!info.isAvailable, info.recommendationType, -info.level, -info.potentionalPower);
  };
  if (sortKey(a) < sortKey(b)) return -1;
  return sortKey(b) < sortKey(a) ? 1 : 0;
}

// Works in three passes: it fills in and scores each commander, marks the best ones, and then
// sorts. Marking must come before sorting, because the recommendation is part of the sort key.
std::vector<CommanderInfo> ArmySelectUtils::SortAndRecommendCommanders(const ClientContinentContext* context,
                                                                       const Commanders& commanders,
                                                                       const TargetInfo& target) {
  const auto faction = LocalPlayerUtils::EntityFaction();
  const bool isHarvest =
      target.obj && (target.type == TargetType::Harvest || target.type == TargetType::StartHarvestRally ||
                     target.type == TargetType::JoinHarvestRally);
  // A non-null `harvestable` implies that `target.obj` is set, which the loop relies on when it
  // calculates the duration. If the rules have no entry for the object, the commanders are scored
  // as for a battle.
  const WorldHarvestableConfig* harvestable =
      isHarvest ? WorldRulesFacade::Instance().GetWorldHarvestableConfig(target.obj->configId) : nullptr;
  const bool canSteal =
      target.entity && (target.entity->type == EntityType::Base || target.entity->type == EntityType::Army);
  const Tags stealTags =
      canSteal ? WorldShared::LootUtils::LootStealTags(target.entity.get(), target.obj.get(), faction) : Tags();

  const LevelBuffs globalBuffs = GetGlobalLevelBuffs();
  RecommendationScores scores;
  std::vector<CommanderInfo> infos;
  for (const auto& commander : commanders) {
    // The reference stays valid only until the next emplace_back, so it must not be kept beyond
    // this pass of the loop.
    CommanderInfo& info = infos.emplace_back();
    info.commanderId = commander->commanderId;
    info.health = GetCommanderHealth(target, *commander);
    info.isAvailable = target.type == TargetType::Campaign ||
                       !(GetCommamnderIsBusy(context, target, *commander) || IsIncapacitated(target, *commander));
    info.canRecover = CanRecoverCommander(target, *commander);
    info.isRecovering = ClientCommanderUtils::IsRecovering(*commander);
    info.level = commander->level;
    info.potentionalPower = GetPotentionalPower(*commander, target, globalBuffs);
    // Unavailable commanders stay in the list with their health and power, but cannot be
    // recommended or take the place of someone who is free.
    if (!info.isAvailable) continue;
    if (harvestable) {
      const std::string stat =
          CommanderStatID::GetHarvestableSkillID(HarvestUtils::GetHarvestableType(*harvestable, faction));
      const Tags tags = HarvestUtils::GetHarvestTags(commander->commanderId, faction, *harvestable);
      scores.Add(RecommendationType::Skill, info,
                 ClientCommanderUtils::GetBuffedCommanderStat(*commander, stat, tags).BuffedValue);
      const auto duration = ClientCommanderUtils::CalcHarvestDuration(*target.obj, *commander).BuffedValue;
      // A shorter duration is better, so it is negated: 300 becomes -300 and beats -400.
      scores.Add(RecommendationType::Speed, info, -static_cast<double>(duration));
      continue;
    }
    scores.Add(RecommendationType::Power, info, info.potentionalPower);
    if (canSteal) {
      const float steal = ClientCommanderUtils::GetBuffedCommanderLootSteal(*commander, stealTags).BuffedValue;
      // Fractions are cut off before comparing. A steal of 0.7 becomes 0 and earns no
      // recommendation, and 12.9 and 12.2 tie, so the earlier commander keeps the place.
      scores.Add(RecommendationType::Loot, info, std::trunc(steal));
    }
  }
  scores.MarkBest(infos);

  // Stable, so commanders with equal keys keep the order in which the caller passed them.
  std::ranges::stable_sort(infos, [](const CommanderInfo& a, const CommanderInfo& b) {
    return SortByAvailableRecommendationAndLevel(a, b) < 0;
  });
  if (target.HasFlagSet(TargetType::World) && LocalPlayerUtils::HasBase()) {
    // Moves the commander at the gate to the very end, behind even the unavailable ones, and keeps
    // the order of the others: a, gate, b, c becomes a, b, c, gate. A recommendation they have
    // earned stays with them.
    const auto atGate = std::ranges::find(infos, LocalPlayerUtils::GateCommanderId(), &CommanderInfo::commanderId);
    if (atGate != infos.end()) std::rotate(atGate, atGate + 1, infos.end());
  }
  return infos;
}
