// The player's commanders: ranks, training, talents, recovery and decks.

#include "standins/backend/routes/Commanders.h"

#include <algorithm>
#include <cmath>

#include "client/core/data/Dot.h"
#include "client/rules/army/CommanderRules.h"
#include "client/rules/army/DeckRules.h"
#include "client/rules/army/RecoveryRules.h"
#include "client/rules/army/TalentRules.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/goods/BuffRules.h"
#include "client/rules/region/BuildingRules.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Cheats.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Quests.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr double kMinHealth = 0.3;  // after a defeat

// Commands name a commander by the id in the rules. The rank, training and decks belong to the
// player's own record, whose "_id" RequestedCommander uses instead.
Json CommanderOf(const Call& call, const Json& command) { return FindCommander(call, command["commanderId"].Text()); }

// Pushes a copy, so that later changes to the commander in the same call do not alter the message.
void PushCommander(Call& call, const Json& commander) { call.Push("CommanderManager", "update", commander.DeepCopy()); }

// ---- Ranks, training and unlocking

void UpdateLevel(Call& call, Json commander) {
  // The level is not a value of its own but the sum of both tracks: rank 2 with training level 1
  // makes level 3. So this must run after every change to either track.
  const std::int64_t level = commander["rank"].Integer() + commander["trainingLevel"].Integer();
  commander.Set("level", level);
  Json player = FindOrAddTable(call.player, "account.playerData");
  // The highest level only rises. If a cheat lowers a commander, the old record stays and nothing
  // is pushed.
  if (level > player["hcl"].Integer()) {
    player.Set("hcl", level);
    call.Push("PlayerDataManager", "updateHighestCommanderLevel", Json::Table({{"level", level}}));
  }
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commander["commanderId"].Text());
  if (config) UpdateClassLevelQuests(call, config->classId);
  UpdateGuardOnMap(call);
}

// Returns the commander that the request names; null if the player does not have them.
Json RequestedCommander(const Call& call) {
  // Compares with the id of the player's own record, not with the id in the rules.
  const Json* found = engine::Find(call.player["account"]["commanders"].Items(), call.data["iid"],
                                   [](const Json& each) { return each["_id"]; });
  return found ? *found : Json();
}

// Raises the rank or the training level by one, for the price in this row of the rules.
void PayAndRaise(Call& call, Json commander, const char* track, const auto& row) {
  // Pay comes last, since it takes the goods: if the building is missing, the condition ends
  // before anything is spent.
  if (!BuildingRules::HasBuilding(row.requiredBldgType, row.requiredBldgLevel, Facts(call)) ||
      !Pay(call, row.costData, Dot::Bool("buyThrough", call.data))) {
    return call.Refuse();
  }
  commander.Set(track, Dot::Integer(track, commander) + 1);
  // Needs the raised track from the line above, because it adds up rank and training level again.
  UpdateLevel(call, commander);
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commander["commanderId"].Text());
  if (config) CountForQuests(call, call.Uid(), "CommanderClass", {config->classId});
  // The changed commander goes back as the answer to the request, so no separate push of the
  // commander is made here.
  call.result = commander.DeepCopy();
}

void RankUp(Call& call) {
  const Json commander = RequestedCommander(call);
  const std::int32_t rank = Dot::Integer("rank", commander);
  const std::int32_t training = Dot::Integer("trainingLevel", commander);
  // The row of the current rank holds the price and the conditions of the next step: going from
  // rank 1 to 2 reads row 1. Without such a row the commander cannot rise further.
  const auto* row = WorldRulesFacade::Instance().GetCommanderRankConfig(commander["commanderId"].Text(), rank);
  if (!row || training < row->requiredCmdrTraining) return call.Refuse();
  PayAndRaise(call, commander, "rank", *row);
}

// The mirror image of RankUp. A rank can require training and training can require a rank, so a
// player may have to raise the two in turns.
void TrainUp(Call& call) {
  const Json commander = RequestedCommander(call);
  const std::int32_t rank = Dot::Integer("rank", commander);
  const std::int32_t training = Dot::Integer("trainingLevel", commander);
  const auto* row = WorldRulesFacade::Instance().GetCommanderTrainingConfig(commander["commanderId"].Text(), training);
  if (!row || rank < row->requiredCmdrRank) return call.Refuse();
  PayAndRaise(call, commander, "trainingLevel", *row);
}

// Unlocks a commander, who starts with the decks of the player's first commander, and so can lead an army immediately.
void Unlock(Call& call) {
  const std::string id = Dot::String("commanderId", call.data);
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(id);
  // The row for rank 0 holds the price of unlocking, as later rows hold the price of the next
  // rank.
  const CommanderRankConfig* price = WorldRulesFacade::Instance().GetCommanderRankConfig(id, 0);
  // Refuses commanders that are hidden, of another faction or already owned. As in PayAndRaise,
  // the payment is the last condition, so a refused request costs nothing.
  if (!config || !config->visible || config->faction != call.player["user"]["faction"].Text() || !price ||
      !FindCommander(call, id).IsNull() ||
      !BuildingRules::HasBuilding(price->requiredBldgType, price->requiredBldgLevel, Facts(call)) ||
      !Pay(call, price->costData, Dot::Bool("buyThrough", call.data))) {
    return call.Refuse();
  }
  Json commanders = call.player["account"]["commanders"];
  CommanderData commander;
  // Unique without a counter, because a player can unlock each commander only once.
  commander._id = fmt::format("c{}-{}", call.Uid(), id);
  commander.uid = call.Uid();
  commander.commanderId = id;
  commander.level = commander.rank = 1;  // the price covers the first rank
  Json record = engine::WriteRecord(commander);
  // Without a deep copy, both commanders would share the same decks, and a new card for one would
  // appear with the other.
  record.Set("decks", commanders[0]["decks"].DeepCopy());
  commanders.Append(record);
  UpdateClassLevelQuests(call, config->classId);
  PushCommander(call, record);
}

void UpgradeTalent(Call& call, const Json& command) {
  const Json commander = CommanderOf(call, command);
  if (commander.IsNull()) return call.Refuse();
  const auto data = engine::ReadRecord<CommanderData>(commander);
  const std::string talentId = Dot::String("talentId", command);
  // This rank can be above 0 although "talentRanks" has no entry, since some talents start with a
  // rank. That is why the new rank below is computed from it and not from the stored table.
  const std::int32_t rank = CommanderRules::GetTalentRank(data, talentId);
  // An empty error text means that the upgrade is allowed. The costs are those in the row of the
  // current rank, and are paid only after this check.
  if (!TalentRules::GetUpgradeError(data, talentId, rank).empty() ||
      !Pay(call, CommanderRules::GetTalentConfig(talentId, rank)->costs, Dot::Bool("buyMissingIngredients", command))) {
    return call.Refuse();
  }
  FindOrAddTable(commander, "talentRanks").Set(talentId, rank + 1);
  PushCommander(call, commander);
  UpdateGuardOnMap(call);
}

// ---- For developers

void CheatTalent(Call& call, const Json& command) {
  const Json commander = CommanderOf(call, command);
  if (commander.IsNull()) return call.Refuse();
  // Sets the rank without a price or the checks of UpgradeTalent. A negative rank becomes 0.
  FindOrAddTable(commander, "talentRanks")
      .Set(Dot::String("talentId", command), std::max(Dot::Integer("rank", command), 0));
  PushCommander(call, commander);
}

// With isRank, sets the rank and leaves the training as it is, so the total level can end above
// the number given. Otherwise the number is the total level: rank 3 and level 10 give training
// level 7, while level 2 lowers the rank to 2 and the training to 0.
template <bool isRank>
void CheatLevel(Call& call) {
  Json commander = CommanderOf(call, call.data);
  const std::int64_t level = Dot::Integer("level", call.data);
  // Checks the setting itself, because this handler is listed as a plain route and does not pass
  // through AsDeveloper.
  if (!call.backend.Settings().allowsCheats || commander.IsNull() || level < 0) return call.Refuse();
  const std::int64_t rank = isRank ? level : std::min(commander["rank"].Integer(), level);
  commander.Set("rank", rank);
  if (!isRank) commander.Set("trainingLevel", level - rank);
  UpdateLevel(call, commander);
  // Comes after UpdateLevel, so that the message contains the new level.
  PushCommander(call, commander);
}

// ---- Health

void Heal(Call& call, Json commander) {
  // Slot 0 means no slot, so this also frees the place for another commander. An end of 0 tells
  // EndRecovery and the other commands that no recovery is running.
  for (const char* part : {"recoverySlot", "recoverySeconds", "recoveryEndTS"}) commander.Set(part, 0);
  commander.Set("buildingHealth", Json::Table());
  // Health is a share of full health, so 1 is completely healed.
  commander.Set("health", 1);
  PushCommander(call, commander);
}

// Events are not cancelled when a recovery is sped up or finished early, so the stored end
// decides. An old event finds either 0 or, if the commander has been wounded and is recovering
// again, an end that is still ahead.
void EndRecovery(Call& call) {
  const Json commander = CommanderOf(call, call.data);
  const std::int64_t end = commander["recoveryEndTS"].Integer();
  if (end > 0 && end <= call.NowMS()) Heal(call, commander);  // otherwise the event is outdated, after a speed-up
}

// Used for the start and again for each speed-up. Every use adds an event, and only one that finds
// its end reached will heal.
void ScheduleRecoveryEnd(Call& call, Json commander, std::int64_t end) {
  commander.Set("recoveryEndTS", end);
  PushCommander(call, commander);
  call.AtMS(end, EndRecovery, Json::Table({{"commanderId", commander["commanderId"]}}));
}

std::int32_t CountRecoverySlots(Call& call) {
  return BuffRules::GetBuffAmount(Facts(call), "bld_recovery_unlock", 1, call.NowMS());
}

// Slots are numbered from 1. With three slots, 1 to 3 are valid, and each is taken as long as a
// commander's record names it.
bool IsRecoverySlotFree(Call& call, std::int32_t slot) {
  return slot > 0 && slot <= CountRecoverySlots(call) &&
         std::ranges::none_of(call.player["account"]["commanders"].Items(),
                              [&](const Json& each) { return each["recoverySlot"].Integer() == slot; });
}

void StartRecovery(Call& call, const Json& command) {
  Json commander = CommanderOf(call, command);
  const std::int32_t slot = Dot::Integer("recoverySlot", command);
  const auto health = static_cast<float>(commander["health"].Number());
  // A recovery needs a wounded commander who is at home, is not recovering yet and gets a free
  // slot.
  if (commander.IsNull() || health >= 1 || commander["recoveryEndTS"].Integer() > 0 ||
      !IsRecoverySlotFree(call, slot) || ArmyLedBy(call, commander["commanderId"].Text())) {
    return call.Refuse();
  }
  const std::int32_t seconds = RecoveryRules::RecoverySeconds(
      commander["commanderId"].Text(), Dot::Integer("level", commander), health, Facts(call), call.NowMS());
  // Slot and duration must be set first, because ScheduleRecoveryEnd already pushes the commander.
  commander.Set("recoverySlot", slot);
  commander.Set("recoverySeconds", seconds);
  // The seconds are widened before the multiplication: as 32-bit milliseconds they would overflow
  // after about 24.8 days.
  ScheduleRecoveryEnd(call, commander, call.NowMS() + std::int64_t{seconds} * 1000);
  call.Push("CommanderManager", "start-recovery", commander.DeepCopy());
}

void UseItemOnRecovering(Call& call, const Json& command) {
  const Json commander = CommanderOf(call, command);
  const auto* item = WorldRulesFacade::Instance().GetConsumableConfigData(Dot::String("itemId", command));
  const std::int64_t end = commander["recoveryEndTS"].Integer();
  // The item must be one that speeds up recoveries. It is paid for last, so an unsuitable item or
  // a commander who is not recovering costs nothing.
  if (end == 0 || !item || !item->Contains("boost_resupply_speed") || !PayForItem(call, command)) {
    return call.Refuse();
  }
  // An item for one minute moves the end forward by 60,000 ms. If only 40 seconds were left, the
  // new end has passed, the commander is healed at once and the other 20 seconds are lost.
  const std::int64_t newEnd = end - item->SkippedMS();
  if (newEnd <= call.NowMS()) {
    Heal(call, commander);
  } else {
    ScheduleRecoveryEnd(call, commander, newEnd);
  }
}

void FinishRecovery(Call& call, const Json& command) {
  const Json commander = CommanderOf(call, command);
  if (commander["recoveryEndTS"].Integer() == 0) return call.Refuse();
  // The price is worked out from the commander's record at the time of the command. The cost that
  // the client sent is passed on next to it, not used in its place.
  const std::int32_t price = RecoveryRules::PriceToFinish(engine::ReadRecord<CommanderData>(commander), Facts(call),
                                                          CommandTimeMS(call, command));
  if (!PayHardCurrency(call, price, Dot::Long("hcCost", command))) return call.Refuse();
  Heal(call, commander);
}

// Heals a commander immediately. The less health is left, the more items this takes.
void HealByItems(Call& call, const Json& command) {
  const Json commander = CommanderOf(call, command);
  const auto health = static_cast<float>(commander["health"].Number());
  // A running recovery is no obstacle: Heal ends it and frees its slot.
  if (commander.IsNull() || health >= 1) return call.Refuse();
  const auto& options = RulesFacade::Instance().GetCommanderHealingConfigOptions(Dot::Integer("level", commander),
                                                                                 call.player["user"]["faction"].Text());
  // A missing index becomes -1, and any negative one turns into a huge unsigned number, so the
  // single comparison below refuses both.
  const auto index = static_cast<std::size_t>(Dot::Integer("optionIndex", command, -1));
  if (index >= options.size()) return call.Refuse();
  const RedeemerObject& fullCost = options[index];
  // Rounded up, so that even a slight wound costs something: with a full cost of 10 and health
  // 0.25, 7.5 becomes 8 items.
  const auto quantity = engine::Saturate<std::int32_t>(std::ceil((1 - health) * static_cast<float>(fullCost.quantity)));
  if (!Pay(call, {fullCost.WithQuantity(quantity)}, Dot::Bool("buyMissingItems", command))) return call.Refuse();
  Heal(call, commander);
}

// ---- Decks

void ReplaceSlotContent(Call& call, const Json& command) {
  const Json commander = CommanderOf(call, command);
  // The army's id is the index of a deck, written as text: "0" is the first deck. Other text gives
  // no index and is refused.
  const auto index = engine::TextToInteger<std::size_t>(Dot::String("armyId", command));
  const std::int32_t slot = Dot::Integer("slotIndex", command, -1);
  const std::string unitId = Dot::String("unitId", command);
  // The deck of a commander who leads an army must not change, and "ud" has to contain the unit.
  if (commander.IsNull() || !index || ArmyLedBy(call, commander["commanderId"].Text()) ||
      !call.player["account"]["playerData"]["ud"].Has(unitId)) {
    return call.Refuse();
  }
  Json deck = commander["decks"][*index];
  const auto units = engine::ReadRecord<CommanderData::Deck>(deck);
  // Must accept the slot before it is cast to an unsigned index below, as a missing slot arrives
  // here as -1.
  if (DeckRules::CanReplaceSlot(units, slot, unitId) != DeckRules::TransferResult::Success) {
    return call.Refuse();
  }
  deck.Set(static_cast<std::size_t>(slot), unitId);
  // The deck is part of the commander's record, so the message already contains the new card.
  PushCommander(call, commander);
  UpdateGuardOnMap(call);
}

// Plain requests read their input from call.data and are listed directly, while world commands
// take it as a second argument through DoCommand. EndRecovery is the handler that
// ScheduleRecoveryEnd passes on for later.
const Routes routes(
    {{"GET /commanders/rankUp", RankUp},
     {"GET /commanders/trainUp", TrainUp},
     {"GET /commanders/unlock", Unlock},
     {"GET /commanders/debug_cheatLevel", CheatLevel<false>},
     {"GET /commanders/debug_cheatRank", CheatLevel<true>},
     {"POST /world/zindleCommand/Commander/Debug_SetCommanderTalent", DoCommand<AsDeveloper<CheatTalent>>},
     {"EVENT commander-has-recovered", EndRecovery},
     {"POST /world/zindleCommand/Army/ReplaceSlotContent", DoCommand<ReplaceSlotContent>},
     {"POST /world/zindleCommand/Commander/StartRecovery", DoCommand<StartRecovery>},
     {"POST /world/zindleCommand/Commander/FinishRecovery", DoCommand<FinishRecovery>},
     {"POST /world/zindleCommand/Commander/UseItemOnRecoveringCommander", DoCommand<UseItemOnRecovering>},
     {"POST /world/zindleCommand/Commander/HealCommander", DoCommand<HealByItems>},
     {"POST /world/zindleCommand/Commander/UpgradeCommanderTalent", DoCommand<UpgradeTalent>}});

}  // namespace

// The result shares its data with the player's record, so a value set in it changes the account
// itself. Callers rely on this and never write the commander back.
Json FindCommander(const Call& call, std::string_view commanderId) {
  for (const Json& commander : call.player["account"]["commanders"].Items()) {
    if (commander["commanderId"].Text() == commanderId) return commander;
  }
  return {};
}

void SetHealthAfterFight(Call& call, std::string_view commanderId, double health) {
  Json commander = FindCommander(call, commanderId);
  // A fight can only lower the health, so an equal or higher value changes nothing and sends no
  // push.
  if (commander.IsNull() || CountRecoverySlots(call) == 0 || health >= commander["health"].Number()) return;
  // The floor is applied first, then the present health as a ceiling. From 0.4, a defeat with 0
  // leads to 0.3; from 0.2 it stays at 0.2, so that losing never heals.
  commander.Set("health", std::min(commander["health"].Number(), std::max(health, kMinHealth)));
  PushCommander(call, commander);
}

void AddToTutorialDeck(Call& call, std::string_view unitId) {
  if (!World::IsOnIsland(call.player)) return;
  const Json commander = call.player["account"]["commanders"][0];
  Json deck = commander["decks"][0];
  const auto& cards = deck.Items();
  const auto count = [&](const Json& card) { return std::ranges::count(cards, card); };
  // Among units that are equally frequent, the first in the deck wins, and the iterator points to
  // its first card.
  const auto card = std::ranges::max_element(cards, {}, count);
  // The test for an empty deck must come first, as there is no card to count then. A highest count
  // of 1 means that all cards differ.
  if (card == cards.end() || count(*card) < 2) return;
  deck.Set(static_cast<std::size_t>(card - cards.begin()), unitId);
  PushCommander(call, commander);
}

}  // namespace standins
