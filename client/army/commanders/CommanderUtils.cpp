/*
 * Answers questions about the player's commanders by pairing the owned ones with rows of the
 * rules, and starts rank and training upgrades. The row for a step is looked up by the rank or
 * training level that the commander has now. A commander that is not owned counts as rank 0, so
 * unlocking is handled as the first rank-up. One template checks the requirements of both kinds of
 * step; another upgrades at once or opens a popup where the player can buy what is missing.
 * Conditions for the tutorial and quests at the end build on the same lookups.
 */
#include "client/army/commanders/CommanderUtils.h"

#include <algorithm>
#include <limits>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/region/data/BuildingData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/LocalizerFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/RequirementsCard.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

namespace {

const CommanderConfig* RowOf(const CommanderData& commander) {
  return WorldRulesFacade::Instance().GetCommanderConfig(commander.commanderId);
}

// Takes the first cost that is not soft currency for the shards, without checking what kind of
// good it is. Returns null if there is no such cost.
const RedeemerObject* FindShards(const std::vector<RedeemerObject>& costs) {
  return engine::FindIf(costs, [](const RedeemerObject& cost) { return cost.data != RedeemerUtil::SOFT_CURRENCY_ID; });
}

// Checks the requirements of a rank or training step. `required` and `reached` are training levels for a rank, and
// ranks for a training step.
template <class Row>
bool MeetsRequirements(const Row* row, std::int32_t required, std::int32_t reached, bool affordableWithoutHC) {
  // No row means that there is no further step, so a commander at the top cannot be upgraded.
  if (!row) return false;
  // Items must be in stock whatever the flag says: with 30 of 40 shards the answer is false. A
  // lack of soft currency is passed over here and only matters in the last line, if
  // `affordableWithoutHC` is set.
  for (const RedeemerObject& cost : row->costData) {
    if (cost.data != RedeemerUtil::SOFT_CURRENCY_ID && LocalItemUtils::GetItemCount(cost.data) < cost.quantity)
      return false;
  }
  if (!LocalBuildingUtils::HasRequiredBuildingTypeLevel(row->requiredBldgType, row->requiredBldgLevel)) return false;
  return reached >= required && (!affordableWithoutHC || LocalPlayerUtils::CanAffordCost(row->costData));
}

// Calls `upgrade(false)`, or shows what is missing. If the player buys that, calls `upgrade(true)`.
template <class Row>
void UpgradeOrShowDeficit(const Row& row, const Hux::Action<bool>& completed, const Hux::Action<bool>& upgrade) {
  const CraftDeficitPopup::CostButtonDelegate onFind(&CommanderUtils::OnDeficitGoto);
  // The building is checked before the costs, so a player who lacks both is told about the
  // building first. The popup gets no upgrade action in this case, and `completed` receives false
  // without waiting for it.
  if (!LocalBuildingUtils::HasRequiredBuildingTypeLevel(row.requiredBldgType, row.requiredBldgLevel)) {
    CraftDeficitPopup::OpenWithBuildingReqs({}, onFind, {}, row.requiredBldgType, row.requiredBldgLevel);
    return completed(false);
  }
  // With `ignoreBuyable` false, a shortage counts even if it could be bought, so the player is
  // asked before anything is spent on it.
  if (!LocalPlayerUtils::CanApplySpends(row.costData, /*ignoreBuyable=*/false)) {
    // The lambdas hold copies of the actions, because the popup may call them after this function
    // has returned.
    CraftDeficitPopup::Open(
        row.costData, onFind,
        [completed, upgrade] {
          upgrade(true);
          // Reported before the popup closes, so the callback runs while it is still open.
          completed(true);
          CraftDeficitPopup::Close();
        },
        [completed] { completed(false); });
    return;
  }
  // Everything is in stock, so the upgrade is told that no purchase is needed.
  upgrade(false);
  completed(true);
}

}  // namespace

// ---- Lookup

CommanderUtils::Commander CommanderUtils::GetCommanderData(std::string_view commanderId) {
  // Null has two causes: the player does not own the commander, or the hub has no manager. Callers
  // treat both as locked.
  const auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>();
  return commanders ? commanders->GetFirstCommanderWithCommanderId(commanderId) : nullptr;
}

CommanderUtils::Commander CommanderUtils::GetHighestLevelCommander() {
  Commander highest;
  for (const Commander& commander : LocalPlayerUtils::GetCommanders()) {
    // The comparison is strict, so the first of several commanders at the same level wins. Since
    // it starts from 0, a commander at level 0 is not chosen, and the result can be null although
    // the list is not empty.
    if (commander->level > (highest ? highest->level : 0)) highest = commander;
  }
  return highest;
}

// A locked commander fails even if `level` is 0.
bool CommanderUtils::HasCommanderAtLevel(std::string_view commanderId, std::int32_t level) {
  const Commander commander = GetCommanderData(commanderId);
  return commander && commander->level >= level;
}

// Returns 0 if the player owns no commander of the class. Unlike GetCommandersOfType, this
// compares the class id exactly, including case.
std::int32_t CommanderUtils::GetHighestCommanderClassLevel(std::string_view classId) {
  std::int32_t highestLevel = 0;
  for (const Commander& commander : LocalPlayerUtils::GetCommanders()) {
    const CommanderConfig* config = RowOf(*commander);
    if (config && config->classId == classId) highestLevel = std::max(highestLevel, commander->level);
  }
  return highestLevel;
}

std::vector<std::string_view> CommanderUtils::GetCommandersOfType(std::string_view classId) {
  std::vector<std::string_view> ids;
  const std::string lowerClassId = engine::ToLower(classId);
  for (const auto& [id, config] : WorldRulesFacade::Instance().worldRules->Commanders) {
    if (engine::ToLower(config.classId) == lowerClassId) ids.push_back(config.id);
  }
  return ids;
}

bool CommanderUtils::IsCommander(std::string_view id) {
  return WorldRulesFacade::Instance().GetCommanderConfig(id) != nullptr;
}

bool CommanderUtils::CanUseCommander(const CommanderConfig& config) {
  return config.visible && config.faction == LocalPlayerUtils::Faction();
}

// For "shrd_abc" this returns "abc" if the rules have a commander with that id, and otherwise an
// empty view. The result points into the text behind `itemId`, so it must not outlive that text.
std::string_view CommanderUtils::GetShardCommanderId(std::string_view itemId) {
  constexpr std::string_view kShardPrefix = "shrd_";
  if (!itemId.starts_with(kShardPrefix)) return {};
  const std::string_view commander = itemId.substr(kShardPrefix.size());
  return IsCommander(commander) ? commander : std::string_view();
}

std::string CommanderUtils::GetCommanderStory(std::string_view commanderId) {
  return LocalizerFacade::GetString(fmt::format("ID_COMMANDER_STORY_{}", commanderId));
}

std::string CommanderUtils::GetCommanderRarity(const CommanderConfig& config) {
  return StyleGuide::FormatStringWithRarityColor(config.GetRarityString(), config.rarity);
}

float CommanderUtils::GetHealthAsPercentage(const CommanderData& commander) {
  return engine::Clamp01(commander.health);
}

// ---- Unlocking, ranks and training

bool CommanderUtils::CanRankUpCommander(std::string_view commanderId, bool affordableWithoutHC) {
  const Commander commander = GetCommanderData(commanderId);
  // The row of the current rank describes the step that leaves it: rank 3 reads row 3 to reach
  // rank 4, and a locked commander reads row 0, the unlock.
  const CommanderRankConfig* row =
      WorldRulesFacade::Instance().GetCommanderRankConfig(commanderId, commander ? commander->rank : 0);
  // A locked commander has no training to compare, so the requirement is dropped for it: 0 reached
  // against 0 required passes.
  const bool needsTraining = commander && row && row->requiredCmdrTraining > 0;
  return MeetsRequirements(row, needsTraining ? row->requiredCmdrTraining : 0, commander ? commander->trainingLevel : 0,
                           affordableWithoutHC);
}

bool CommanderUtils::CanTrainUpCommander(std::string_view commanderId, bool affordableWithoutHC) {
  const Commander commander = GetCommanderData(commanderId);
  // Training levels start at 1, whereas ranks start at 0. A locked commander is checked against
  // the first training row and without its rank requirement, so a caller that means owned
  // commanders must test ownership itself, as GetCommanderClosestToUpgrade does.
  const CommanderTrainingConfig* row =
      WorldRulesFacade::Instance().GetCommanderTrainingConfig(commanderId, commander ? commander->trainingLevel : 1);
  const bool needsRank = commander && row && row->requiredCmdrRank > 0;
  return MeetsRequirements(row, needsRank ? row->requiredCmdrRank : 0, commander ? commander->rank : 0,
                           affordableWithoutHC);
}

const std::vector<RedeemerObject>* CommanderUtils::GetUnlockCosts(std::string_view commanderId) {
  // The row for rank 0 holds the unlock costs. The result points into that row, and is also null
  // if the rules have no such row.
  const CommanderRankConfig* first =
      IsCommanderUnlocked(commanderId) ? nullptr : WorldRulesFacade::Instance().GetCommanderRankConfig(commanderId, 0);
  return first ? &first->costData : nullptr;
}

const RedeemerObject* CommanderUtils::GetShardCostForUnlock(std::string_view commanderId) {
  const auto* costs = GetUnlockCosts(commanderId);
  return costs ? FindShards(*costs) : nullptr;
}

const RedeemerObject* CommanderUtils::GetShardCostForUpgrade(std::string_view commanderId) {
  const Commander commander = GetCommanderData(commanderId);
  const CommanderRankConfig* row =
      commander ? WorldRulesFacade::Instance().GetCommanderRankConfig(commanderId, commander->rank) : nullptr;
  return row ? FindShards(row->costData) : nullptr;
}

std::string_view CommanderUtils::GetCommanderClosestToUnlock(std::string_view classId) {
  std::string_view closest;
  // Also the upper limit: a commander that lacks 9999 shards or more is not returned.
  std::int64_t smallestDeficit = 9999;
  for (const std::string_view id : GetCommandersOfType(classId)) {
    const auto* costs = GetUnlockCosts(id);
    if (!costs) continue;
    for (const RedeemerObject& cost : *costs) {
      if (!LocalUnitUtils::IsShardReq(cost)) continue;
      // Negative if the player has more than enough. With 30 of 40 shards the deficit is 10, with
      // 45 of 40 it is -5, so the second commander counts as closer. On a tie the earlier one
      // stays.
      const std::int64_t deficit = cost.quantity - LocalItemUtils::GetItemCount(cost.data);
      if (deficit >= smallestDeficit) continue;
      smallestDeficit = deficit;
      closest = id;
    }
  }
  return closest;
}

std::string_view CommanderUtils::GetCommanderClosestToUpgrade(std::string_view classId) {
  std::string_view highest, leastTrained;
  // Starting values that a commander has to beat: one at level 0 cannot become `highest`, and one
  // trained to 99 or beyond cannot become `leastTrained`.
  std::int32_t level = 0, training = 99;
  for (const std::string_view id : GetCommandersOfType(classId)) {
    const Commander commander = GetCommanderData(id);
    if (!commander) continue;
    // The level is compared first, which saves the requirement check for commanders that could not
    // win anyway.
    if (commander->level > level && CanUpgradeCommander(id, /*affordableWithoutHC=*/false)) {
      level = commander->level;
      highest = id;
    }
    if (commander->trainingLevel < training) {
      training = commander->trainingLevel;
      leastTrained = id;
    }
  }
  // An upgrade that is possible now goes before the least trained commander, and a locked
  // commander comes last. Say A has level 20 and training 3 but cannot be upgraded, while B has
  // level 10 and training 5 and can: the result is B. If B could not be upgraded either, it would
  // be A.
  if (!highest.empty()) return highest;
  return leastTrained.empty() ? GetCommanderClosestToUnlock(classId) : leastTrained;
}

void CommanderUtils::RankUp(const std::string& instanceId, const CommanderRankConfig& rank,
                            const Hux::Action<bool>& completed) {
  // The lambda copies the id but refers to the row, so the row must stay alive until the player
  // has answered the popup, not just during this call.
  UpgradeOrShowDeficit(rank, completed, [instanceId, &rank](bool needsBuy) {
    auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>();
    if (commanders) commanders->RankUpCommander(instanceId, &rank, needsBuy, {});
  });
}

void CommanderUtils::TrainUp(const std::string& instanceId, const CommanderTrainingConfig& training,
                             const Hux::Action<bool>& completed) {
  // As in RankUp, `training` is held by reference and must outlive the popup.
  UpgradeOrShowDeficit(training, completed, [instanceId, &training](bool needsBuy) {
    auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>();
    if (commanders) commanders->TrainUpCommander(instanceId, &training, needsBuy, {});
  });
}

void CommanderUtils::OnDeficitGoto(CostButton* button) {
  const std::string item = button->m_gotoItem, type = button->m_gotoType;  // closing the popup destroys the button
  NoxPopup::CloseAllPopups();
  HomeMapController::RegionFindItem(item, type);
}

void CommanderUtils::GetRankAndTrainingRequirements(const CommanderRankConfig* rank,
                                                    const CommanderTrainingConfig* training,
                                                    std::vector<RequirementsCardData>& rankRequirements,
                                                    std::vector<RequirementsCardData>& trainingRequirements) {
  // Generic because the two row types share only the name `costData`. A null row gives an empty
  // list, and the assignments below replace whatever the output vectors held before.
  const auto createCards = [](const auto* row) {
    std::vector<RequirementsCardData> cards;
    if (!row) return cards;
    for (const RedeemerObject& cost : row->costData) {
      cards.push_back(RequirementsCardData::CreateFromItem(cost.data, engine::Saturate<std::int32_t>(cost.quantity)));
    }
    return cards;
  };
  rankRequirements = createCards(rank);
  trainingRequirements = createCards(training);
}

// ---- Conditions for the tutorial and quests

static const NUEStatus commanderListStatus[] = {
    {"CommanderCount",
     [](NUEStatus::Requirement requirement) {
       return std::ssize(LocalPlayerUtils::GetCommanders()) <= requirement.Number();
     }},
    {"CommanderUnlocked",
     [](NUEStatus::Requirement requirement) { return CommanderUtils::IsCommanderUnlocked(requirement.Text()); }},
    {"CommanderUnlockable", [](NUEStatus::Requirement requirement) {
       const std::string id = requirement.Text();
       // Ownership is tested first, so the deficit is only looked up for a commander that still
       // has to be unlocked.
       return !CommanderUtils::IsCommanderUnlocked(id) && ClientCommanderUtils::GetUnlockDeficit(id) == 0;
     }}};
