/*
 * Runs the harvests of armies on the world map, from arrival at an object to the way home. The
 * state of a harvest lives in the army's `harvestData`: BeginHarvest fills it and schedules
 * EndHarvest for its end, and BoostHarvest changes it and schedules again. StopHarvest settles a
 * harvest, complete or not: it loads the goods, rewards the owners, and reduces or removes the
 * object. Removed objects wait as records in scheduled calls until RestoreObject puts them back.
 */
#include "standins/backend/routes/Harvests.h"

#include <algorithm>
#include <utility>

#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/goods/WorldBuffs.h"
#include "client/rules/progression/NUEData.h"
#include "client/rules/progression/TutorialRules.h"
#include "client/rules/world/HarvestBoosts.h"
#include "client/rules/world/HarvestMarks.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Enum.h"
#include "engine/core/Saturate.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Events.h"
#include "standins/backend/routes/Facts.h"
#include "standins/backend/routes/Logs.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Quests.h"
#include "standins/backend/routes/Rallies.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::EntityData;
using WorldShared::HarvestBoosts;
using WorldShared::HarvestUtils;
using WorldShared::RallyUtils;
using Goods = std::vector<RedeemerObject>;

constexpr double kHarvestRetryDelaySeconds = 5;  // until an army that is under attack tries again to leave

// Puts an object back on the map, with its full quantity. Waits while there is a fight or a base at its position.
void RestoreObject(Call& call) {
  // Returning here ends the matter for good, because no further call is scheduled: an object tied
  // to a completed module stays away.
  const std::string_view module = call.data["unlessDone"].Text();
  // Only a call with a module is sure to have a player.
  if (!module.empty() && HasCompletedModule(call.player, module)) return;
  World& world = World::Of(call);
  auto object = engine::ReadRecord<WorldShared::ObjectData>(call.data["object"]);
  const auto& continent = world.Context().continent();
  const bool isGone = object.cid != world.Cid();  // the object's island no longer exists
  // The object is also dropped if it is already back, or if another object has taken its position.
  if (isGone || world.FindObject(object.oid) || continent.GetObjectAt(object.pos)) return;
  if (!TryToFreeHex(call, object.pos)) {
    call.Later(kCampReturnSeconds, RestoreObject, call.data);
    return;
  }
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object.configId);
  // The record has the quantity from the time of removal, so it is filled up again here. Without a
  // config, the recorded quantity stays.
  if (config) object.quantity = HarvestUtils::GetInitialQuantity(*config, object.tier);
  world.Put(call, object);
}

// Returns how much an army has taken from the object at its position, without its commander's bonus.
std::int32_t QuantityTakenFrom(const World::Object& object, const WorldShared::ContinentContext& context,
                               const EntityData& army) {
  const std::int32_t gathered = HarvestUtils::GetQuantityCollected(context, army);
  const std::int32_t initialQuantity = army.harvestData->initialQuantity;
  // Without an excess over the object's quantity there is no bonus to take out. This also covers
  // objects that are gone.
  if (!object || initialQuantity <= object->quantity) return gathered;
  // Scales the bonus away. If an object of 100 gives 120 with the bonus, an army that has gathered
  // 60 has taken 60 * 100 / 120 = 50. The product is computed in 64 bits, since it may not fit
  // into 32.
  return static_cast<std::int32_t>(std::int64_t{gathered} * object->quantity / initialQuantity);
}

// Returns how many kinds of bonus loot the army finds: better objects have more, but the commander must be able to
// gather it.
std::size_t CountBonuses(const WorldShared::ContinentContext& context, const WorldShared::ObjectData& object,
                         const EntityData& army) {
  // With four kinds available and a commander who can gather up to tier 3, the army finds min(4, 3
  // - 1) = 2 kinds. A commander limited to tier 1 finds none.
  return std::min(HarvestUtils::GetAvailableBonusLoot(context, object, army.faction).size(),
                  static_cast<std::size_t>(HarvestUtils::MaxHarvestTierForCommander(army) - 1));
}

// Gives the player the marks for a harvest and, if it has emptied an object where only rallies can gather, the rewards
// for alliances. Adds the harvest to the log.
void RewardHarvest(Call& call, const EntityData& army, const WorldShared::HarvestData& harvest,
                   const WorldShared::ObjectData& object, std::int32_t taken, Goods gathered) {
  const Json owner = call.players.Find(army.uid);
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object.configId);
  // Without an owner, a config or goods, the harvest earns no marks, counts for nothing and isn't
  // logged.
  if (owner.IsNull() || !config || gathered.empty()) return;
  Goods marks;
  // `object` still has its quantity from before this harvest, because StopHarvest reduces or
  // removes it only after the rewards.
  if (config->activity == WorldHarvestableActivity::RallyOnly && taken >= object.quantity) {
    marks = config->factionData.At(engine::EnumName(army.faction)).allianceRallyRewards;
  }
  {
    // A harvest often ends in a scheduled call, or belongs to another member of the rally, so the
    // buffs and the gift must refer to the army's owner instead of the player of the call.
    const ActingFor acting(call, owner);
    const float buff = WorldBuffs::GetMultiplier(Facts(call), WorldShared::EntityAttribute::MARK_BONUS,
                                                 HarvestUtils::GetHarvestTags({}, army.faction, *config), call.NowMS());
    WorldShared::HarvestMarks::Add(World::Of(call).Context().continent(), *config, object.tier, taken, army.faction,
                                   buff, marks);
    marks = RedeemerObject::Flatten(marks);
    Give(call, marks);
  }
  // A quest can ask for this very object, its type, any harvest, or one of the gathered goods, so
  // the harvest is reported under all these names.
  std::vector<std::string> names{object.configId, HarvestUtils::GetHarvestableType(*config, army.faction) + "Any",
                                 "HarvestAny"};
  std::int64_t count = 0;
  for (const RedeemerObject& good : gathered) {
    names.push_back(good.data);
    count += good.quantity;
  }
  CountForQuests(call, army.uid, "WMHarvest", std::move(names));
  CountForEventsAndGoals(call, army.uid, "harvest", count);
  // The marks join the goods only after the counting, so they appear in the log but don't raise
  // `count`. `gathered` is a copy, so the other armies of a rally don't get these marks.
  gathered.insert(gathered.end(), marks.begin(), marks.end());
  // The duration stops at the end of the harvest, even if a fight delayed this call: with a start
  // at 1000, an end at 61000 and a call at 66000, it is 60000 ms.
  AddToLog(call, army.uid,
           Json::Table({{"type", "harvest"},
                        {"hexPos", engine::WriteRecord(object.pos)},
                        {"rewards", engine::WriteRecord(gathered)},
                        {"harvestData",
                         Json::Table({{"commanderId", army.configId},
                                      {"commanderLevel", army.level},
                                      {"harvestableId", object.configId},
                                      {"tier", object.tier},
                                      {"rally", config->activity == WorldHarvestableActivity::RallyOnly},
                                      {"duration", std::min(call.NowMS(), harvest.endTS) - harvest.startTS}})}}));
}

// Loads the gathered goods onto an army, and rewards its owner. `object` is null if it no longer exists.
void LoadHarvest(Call& call, EntityData& army, const WorldShared::HarvestData& harvest, const World::Object& object,
                 std::int32_t taken, const Goods& gathered) {
  AddLoot(army, gathered);
  // An army keeps its goods even if the object has vanished, but then gets no marks and no log
  // entry.
  if (object) RewardHarvest(call, army, harvest, *object, taken, gathered);
}

// Gives experience to the alliance whose rally has completed a harvest.
void GiveXPForHarvest(Call& call, const EntityData& leader, std::int32_t tier) {
  const auto& gains = BalanceDataFacade::Instance().Section(&BalanceData::world_harvesting).allianceXPPerRallyMember;
  const Json alliance = FindAlliance(call, leader.aid);
  if (alliance.IsNull() || gains.empty()) return;
  const auto lastIndex = static_cast<std::int32_t>(gains.size()) - 1;
  // Tiers start at 1, and those beyond the table use its last entry: with three entries, tier 5
  // reads index 2.
  const auto xpPerMember = gains[std::clamp(tier - 1, 0, lastIndex)];
  AddAllianceXP(call, alliance, xpPerMember * std::ssize(leader.groupData->participants));
}

// A boost schedules this event once more, so it can come for an army that is gone or whose harvest
// isn't complete. It does nothing then.
void EndHarvest(Call& call) {
  const World::Entity army = World::Of(call).FindEntity(call.data["eid"].Text());
  if (!army || !HarvestUtils::IsHarvestComplete(World::Of(call).Context(), *army)) return;
  if (World::Of(call).Context().IsInCombat(*army)) {
    call.Later(kHarvestRetryDelaySeconds, EndHarvest, call.data);
    return;
  }
  // StopHarvest changes this copy without storing it in the world; the copy then goes on to
  // SendHome.
  EntityData idleArmy = *army;
  StopHarvest(call, idleArmy);
  SendHome(call, idleArmy);
}

const Routes routes({{"EVENT army-has-harvested", EndHarvest}, {"EVENT object-returns", RestoreObject}});

}  // namespace

// The army's next position must hold a harvestable object.
void BeginHarvest(Call& call, EntityData army) {
  World& world = World::Of(call);
  const World::Object object = world.Context().continent().GetObjectAt(army.pos.next);
  const auto& config = WorldRulesFacade::Instance().worldRules->WorldHarvestables.At(object->configId);
  WorldShared::HarvestData& harvest = army.harvestData.emplace();
  harvest.harvestableId = object->configId;
  harvest.tier = object->tier;
  // This can exceed what the object holds, because it includes the army's bonus. QuantityTakenFrom
  // takes the bonus out again.
  harvest.initialQuantity = HarvestUtils::GetInitialQuantityIncludingBonus(
      *object, HarvestUtils::GetHarvestQuantityBonus(world.Context(), army, config));
  harvest.skill = static_cast<float>(HarvestUtils::GetHarvestSkill(world.Context(), army, config));
  const std::size_t bonuses = CountBonuses(world.Context(), *object, army);
  harvest.bonusQuantities.resize(bonuses);
  // Sets one bit for each bonus: three bonuses give (1 << 3) - 1 = 7, and none gives 0.
  harvest.bonusFlags = (1 << bonuses) - 1;
  // A duration is kept as 32-bit milliseconds, which end at nearly 25 days.
  harvest.initialDuration = engine::Saturate<std::int32_t>(
      static_cast<double>(HarvestUtils::GetHarvestDurationMS(world.Context(), *object, army)));
  harvest.startTS = call.NowMS();
  harvest.endTS = harvest.startTS + harvest.initialDuration;
  world.Put(call, army);
  // The event carries only the army's id, so that EndHarvest sees the army as it is then,
  // including later boosts.
  call.AtMS(harvest.endTS, EndHarvest, Json::Table({{"eid", army.eid}}));
}

// The army must be harvesting. Depending on the item, either the end moves closer or the skill
// rises, while the start stays the same.
void BoostHarvest(Call& call, EntityData army, const ConsumableConfigData& item) {
  WorldShared::HarvestData& harvest = *army.harvestData;
  if (HarvestBoosts::IsForSpeed(World::Of(call).Context(), army, item)) {
    // The end never moves into the past: an item that skips 300 seconds of the remaining 60 ends
    // the harvest now.
    harvest.endTS = std::max(call.NowMS(), harvest.endTS - item.SkippedMS());
  } else {
    harvest.skill += item.dataValue;
  }
  World::Of(call).Put(call, army);
  call.AtMS(harvest.endTS, EndHarvest, Json::Table({{"eid", army.eid}}));
}

// Also serves harvests that are cut short. The caller must store `army` or send it on, whereas the
// other armies of a rally are stored here.
void StopHarvest(Call& call, EntityData& army) {
  World& world = World::Of(call);
  // In a rally, each army gets all of these goods.
  const Goods gatheredGoods = HarvestUtils::CalcLootRedeems(world.Context(), army);
  const World::Object object = world.Context().continent().GetObjectAt(army.pos.next);
  const std::int32_t takenQuantity = QuantityTakenFrom(object, world.Context(), army);
  const bool isComplete = HarvestUtils::IsHarvestComplete(world.Context(), army);
  // The goods, the taken quantity and the completeness are all worked out from the army's harvest
  // data, so they must be computed before this line clears it.
  const WorldShared::HarvestData harvest = *std::exchange(army.harvestData, std::nullopt);
  LoadHarvest(call, army, harvest, object, takenQuantity, gatheredGoods);
  for (const World::Entity& other : OtherArmiesOf(call, army)) {
    EntityData loadedArmy = *other;
    LoadHarvest(call, loadedArmy, harvest, object, takenQuantity, gatheredGoods);
    world.Put(call, loadedArmy);
  }
  if (!object) return;
  // The alliance gets its experience once for each rally, not for each army, and only if the
  // harvest was completed.
  if (isComplete && RallyUtils::HasGroup(army)) GiveXPForHarvest(call, army, object->tier);
  // An early stop after taking 30 of 100 leaves 70 on the map. A complete harvest removes the
  // object in any case.
  if (!isComplete && takenQuantity < object->quantity) {
    WorldShared::ObjectData remainingObject = *object;
    remainingObject.quantity -= takenQuantity;
    return world.Put(call, remainingObject);
  }
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
  RemoveTemporarily(call, object, config ? config->refreshTime : kCampReturnSeconds);
}

// Lets one army leave while its rally goes on. The army gets what the rally has gathered so far,
// but the object keeps its quantity and the rally its harvest data: StopHarvest later subtracts
// the whole amount once.
void LeaveHarvest(Call& call, const EntityData& rally, EntityData army) {
  const WorldShared::ContinentContext& context = World::Of(call).Context();
  const World::Object object = context.continent().GetObjectAt(rally.pos.next);
  LoadHarvest(call, army, *rally.harvestData, object, QuantityTakenFrom(object, context, rally),
              HarvestUtils::CalcLootRedeems(context, rally));
  SendHome(call, army);
}

bool HasCompletedModule(const Json& player, std::string_view module) {
  return TutorialRules::IsModuleCompleted(engine::ReadRecord<NUEData>(player["account"]["nueData"], "nueData"), module);
}

void RemoveTemporarily(Call& call, const World::Object& object, double secondsUntilReturn,
                       std::string_view unlessDone) {
  // The record must be written before the object leaves the world, as it is all that RestoreObject
  // gets. An empty `unlessDone` sets no condition for the return.
  const Json record = engine::WriteRecord(*object);
  World::Of(call).Remove(call, object);
  call.Later(secondsUntilReturn, RestoreObject, Json::Table({{"object", record}, {"unlessDone", unlessDone}}));
}

}  // namespace standins
