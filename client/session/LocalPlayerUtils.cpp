/*
 * Gathers what the client knows about the logged-in player by asking the hub's managers anew on
 * each call. There are three ways of dealing with data that is not there yet. Identity falls back
 * to the last known user, simple queries return zero, null or an empty value, and Record and
 * HomeBase throw std::logic_error. Code that can run before the login should therefore test
 * PlayerData or HasBase before it uses functions built on those two.
 */
#include "client/session/LocalPlayerUtils.h"

#include <fmt/format.h>

#include <stdexcept>

#include "client/army/ArmyUtils.h"
#include "client/army/CommanderManager.h"
#include "client/core/runtime/Time.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/region/BaseManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/rewards/LevelRewardsManager.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/sdk/store/GameEntitlementsManager.h"
#include "client/session/PlayerDataManager.h"
#include "client/social/AllianceUtils.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"

using Hux::Zentro::Hub;

// These fields keep the identity of the last user seen, so that it can still be read when nobody
// is logged in. They are updated only when the matching getter runs while there is a user.
std::string LocalPlayerUtils::lastFaction;
std::string LocalPlayerUtils::lastName;
std::int64_t LocalPlayerUtils::lastUID = 0;
std::int32_t LocalPlayerUtils::lastTimezone = 0;
std::vector<std::pair<std::string_view, std::int64_t>> LocalPlayerUtils::totalItemSpends;

namespace {

// Returns a manager that is a field of the hub, or null if there is no hub or no such manager.
template <class Manager>
Manager* FindManager(Manager* Hub::*member) {
  // The member pointer is applied only after the hub is known to exist, so callers have a single
  // null check for both cases.
  const Hub* hub = Hub::Instance();
  return hub ? hub->*member : nullptr;
}

const Hux::Zentro::User* LocalUser() {
  const auto* login = FindManager(&Hub::LoginManager);
  return login ? login->LocalUser() : nullptr;
}

// Returns null if the home base has no commons, or the rules don't list its building.
std::shared_ptr<BuildingData> FindCommons() {
  return LocalPlayerUtils::HomeBase()->GetBuildingDataByClass(BuildingConfig::COMMONS);
}

// The player's id is part of the key, so that players who share a device have separate records:
// "intro" for player 42 is stored as "intro42".
std::string SeenKey(std::string_view id) { return fmt::format("{}{}", id, LocalPlayerUtils::uid()); }

}  // namespace

// ---- Identity

std::int64_t LocalPlayerUtils::uid() {
  const auto* user = LocalUser();
  // An invalid id doesn't replace the last valid one. The result is 0 until a valid id has been
  // seen.
  if (user && user->Id.Valid()) lastUID = user->Id.Value();
  return lastUID;
}

// The reference is to the cached field, so a later call can change the text behind it. Copy it to
// compare old and new values.
const std::string& LocalPlayerUtils::Faction() {
  if (const auto* user = LocalUser()) lastFaction = user->Faction;
  return lastFaction;
}

const std::string& LocalPlayerUtils::Name() {
  // A player without a name is shown by id.
  if (const auto* user = LocalUser()) lastName = user->HasName() ? user->Name : user->Id.ToString();
  return lastName;
}

std::int32_t LocalPlayerUtils::Timezone() {
  if (const auto* user = LocalUser()) lastTimezone = user->Timezone;
  return lastTimezone;
}

WorldShared::EntityFaction LocalPlayerUtils::EntityFaction() {
  if (IsKovant()) return WorldShared::EntityFaction::Kovant;
  // A player who belongs to neither faction counts as Neutral.
  return IsTehlani() ? WorldShared::EntityFaction::Tehlani : WorldShared::EntityFaction::Neutral;
}

std::int32_t LocalPlayerUtils::Level() {
  const auto* levels = FindManager(&Hub::LevelRewardsManager);
  return levels ? levels->Level : 0;
}

std::string LocalPlayerUtils::cid() {
  const auto* world = Hub::Find<WorldManager>();
  return world ? world->CID : std::string();
}

// ---- Player data

std::shared_ptr<PlayerData> LocalPlayerUtils::PlayerData() {
  const auto* players = PlayerDataManager::Instance();
  return players ? players->Data() : nullptr;
}

// Base of the accessors below, which all throw if the data is not loaded. The reference doesn't
// keep the data alive, so don't hold it longer than the manager holds the data.
PlayerData& LocalPlayerUtils::Record() {
  const auto* players = PlayerDataManager::Instance();
  if (players && players->Data()) return *players->Data();
  throw std::logic_error("The player's data is not loaded yet");
}

const std::string& LocalPlayerUtils::Template() { return Record().t; }
QuestLog& LocalPlayerUtils::QuestLog() { return Record().qLog; }
Table<std::int32_t>& LocalPlayerUtils::InventoryCaps() { return Record().ic; }
Table<UnitData>& LocalPlayerUtils::UnitData() { return Record().ud; }
ConsumableBuffData& LocalPlayerUtils::ActiveConsumableBuffs() { return Record().acb; }
void LocalPlayerUtils::SetActiveConsumableBuffs(ConsumableBuffData buffs) { Record().acb = std::move(buffs); }
std::vector<std::string>& LocalPlayerUtils::SeenBuildings() { return Record().sb; }
std::vector<std::int64_t>& LocalPlayerUtils::ValidTradeTimes() { return Record().vtt; }
std::int32_t LocalPlayerUtils::HighestCommanderLevel() { return Record().hcl; }
const std::string& LocalPlayerUtils::ProfilePictureSprite() { return Record().pp; }
// Yields a path such as "Bundles/UITextures/fox" for the sprite "fox".
std::string LocalPlayerUtils::ProfilePicturePath() { return "Bundles/UITextures/" + ProfilePictureSprite(); }
Table<ChallengeLog>& LocalPlayerUtils::ChallengeLog() { return Record().cLog; }
Table<AchievementLog>& LocalPlayerUtils::OTALog() { return Record().otaLog; }

// ---- Resources and items

std::int32_t LocalPlayerUtils::GetStat(std::string_view stat) {
  const auto* stats = FindManager(&Hub::StatsManager);
  return stats ? stats->GetIntValue(stat) : 0;
}

std::int64_t LocalPlayerUtils::GetResourceAmount(std::string_view type) {
  const auto* resources = FindManager(&Hub::ResourcesManager);
  return resources ? resources->GetAmount(type) : 0;
}

std::int32_t LocalPlayerUtils::GetInventoryCount(std::string_view itemId) {
  const auto* inventory = FindManager(&Hub::InventoryManager);
  return inventory ? inventory->GetCount(itemId) : 0;
}

std::int64_t LocalPlayerUtils::aveAP() {
  const auto local = AvEUtils::GetRelevantLocalData();
  // The participant is passed on even if it is null; only missing AvE data gives 0 here.
  return local.aveData ? AvEUtils::GetAvailableActions(*local.aveData, local.localParticipant.get()) : 0;
}

// Tries the good's id as a gacha token first, and only then as a resource or an inventory item,
// depending on its type. A null good is logged and counts as 0.
std::int32_t LocalPlayerUtils::GetCount(const DisplayableGood* good) {
  if (!good) {
    engine::log::Error("DisplayableGood is null");
    return 0;
  }
  const std::string_view id = good->GetId();
  const auto* tokens = FindManager(&Hub::GachaManager);
  const std::int32_t count = tokens ? tokens->GetTokenCount(id) : 0;
  // Zero tokens doesn't settle the matter, because the id may belong to a resource or an item
  // instead.
  if (count > 0) return count;
  const bool isResource = dynamic_cast<const DisplayableResource*>(good);
  // Resource amounts have 64 bits and the result has 32. A plain cast would turn 3000000000 into
  // -1294967296, hence the explicit conversion.
  return isResource ? engine::Saturate<std::int32_t>(static_cast<double>(GetResourceAmount(id)))
                    : GetInventoryCount(id);
}

// ---- Bases

std::shared_ptr<BaseData> LocalPlayerUtils::HomeBase() {
  // Throws rather than returning null if there is no base manager, because callers use the result
  // without a check.
  if (const auto* bases = Hub::Find<BaseManager>()) return bases->HomeBase();
  throw std::logic_error("Cannot find a base: the hub does not exist yet");
}

// Never throws, which makes it the test to run before HomeBase and the functions that rely on it.
bool LocalPlayerUtils::HasBase() {
  const auto* bases = Hub::Find<BaseManager>();
  return bases && !bases->Bases().empty();
}

// Null if the id is unknown or there is no base manager.
std::shared_ptr<BaseData> LocalPlayerUtils::GetBaseDataById(std::string_view baseId) {
  const auto* bases = Hub::Find<BaseManager>();
  return bases ? bases->GetBase(baseId) : nullptr;
}

std::string LocalPlayerUtils::GateArmyId() { return HomeBase()->gateArmyId; }
std::string LocalPlayerUtils::GateCommanderId() { return HomeBase()->gateCommanderId; }

std::int32_t LocalPlayerUtils::GetCommonsLevel() {
  const auto commons = FindCommons();
  // A home base without commons counts as level 1, not 0.
  return commons ? commons->level : 1;
}

const BuildingConfig* LocalPlayerUtils::GetCommonsConfig() {
  const auto commons = FindCommons();
  return commons ? commons->Config() : nullptr;
}

std::int32_t LocalPlayerUtils::GetStrongholdLevel(const BaseData& base) {
  // Works for any of the player's bases, whereas GetCommonsLevel reads the home base and has its
  // own fallback.
  return LocalBuildingUtils::GetBuildingLevelOfClass(base, BuildingConfig::COMMONS);
}

std::int32_t LocalPlayerUtils::GetStrongholdLevel(std::string_view baseId) {
  if (const auto base = GetBaseDataById(baseId)) return GetStrongholdLevel(*base);
  // An unknown id is an error here, unlike in GetBaseDataById, since no level could stand for a
  // missing base.
  throw std::out_of_range(fmt::format("The player has no base \"{}\"", baseId));
}

std::int32_t LocalPlayerUtils::GetHomeBaseStrongholdLevel() { return GetStrongholdLevel(*HomeBase()); }

std::int32_t LocalPlayerUtils::GetBuildingScore() {
  std::int32_t score = 0;
  for (const auto& building : HomeBase()->buildingData) {
    // Buildings that the rules don't list add nothing to the score.
    if (const BuildingConfig* config = building->Config()) score += config->ChaseScore;
  }
  return score;
}

// ---- Commanders and units

const std::vector<std::shared_ptr<CommanderData>>& LocalPlayerUtils::GetCommanders() {
  // Static, so that the returned reference stays valid when there is no commander manager.
  static const std::vector<std::shared_ptr<CommanderData>> none;
  const auto* commanders = Hub::Find<CommanderManager>();
  return commanders ? commanders->Commanders() : none;
}

// Searches the list one by one, and gives null if no commander has the id.
std::shared_ptr<CommanderData> LocalPlayerUtils::GetCommanderById(std::string_view commanderId) {
  return engine::Find(GetCommanders(), commanderId,
                      [](const auto& commander) -> std::string_view { return commander->commanderId; });
}

std::vector<std::string>* LocalPlayerUtils::GetDeck(std::string_view commanderId, std::string_view armyId) {
  // Army ids are indexes written as text: "2" means index 2. Text that is not a number is logged
  // and leads to null.
  const auto index = engine::TextToInteger<std::int32_t>(armyId);
  if (!index) engine::log::Error("GetArmyById Unable to get index from id");
  const auto commander = GetCommanderById(commanderId);
  // The pointer leads into the deck itself, so changes through it affect the commander's data. It
  // owns nothing.
  return index && commander ? ArmyUtils::GetDeck(*commander, *index) : nullptr;
}

void LocalPlayerUtils::SetArmySlotId(std::string_view commanderId, std::string_view armyId, std::int32_t slotIndex,
                                     const std::string& unitId) {
  const auto index = engine::TextToInteger<std::int32_t>(armyId);
  if (!index) engine::log::Error("SetArmySlotId Unable to get index from id");
  const auto commander = GetCommanderById(commanderId);
  // Without a valid index and a known commander, nothing is changed, and the caller isn't told.
  if (index && commander) ArmyUtils::SetArmySlotId(*commander, *index, slotIndex, unitId);
}

std::vector<std::string> LocalPlayerUtils::GetUnitUnlocks() {
  // Unlocked units are the keys of the player's unit table. They are copied, so the caller can
  // keep the list while the table changes.
  std::vector<std::string> units;
  for (const auto& [id, unit] : UnitData()) units.push_back(id);
  return units;
}

// ---- Content already seen

bool LocalPlayerUtils::HasSeen(std::string_view id) { return engine::preferences::Integer(SeenKey(id)) != 0; }
void LocalPlayerUtils::MarkSeen(std::string_view id) { engine::preferences::SetInteger(SeenKey(id), 1); }

// ---- The world and the alliance

std::int64_t LocalPlayerUtils::GetShieldRemainingTimeMS() {
  const auto context = WorldManager::PrimaryContinentContext();
  // Both the continent's context and the home base's entity can be missing, and then there is no
  // shield to report.
  const auto home = context ? context->GetHomeBaseEntity() : nullptr;
  if (!home) return 0;
  std::int64_t millisecondsLeft = 0;
  // The order matters: the first shield that is on with time left decides, and the next one is not
  // looked at. With 5000 ms on the first and 9000 ms on the second, the result is 5000.
  for (const char* shield : {"attack_shield", "has_nue_shield"}) {
    const bool isOn = WorldShared::EntityAttributeUtils::GetRemainingTime(*context, *home, shield, millisecondsLeft);
    // A shield that is on but has no time left is passed over, so the result is never negative.
    if (isOn && millisecondsLeft > 0) return millisecondsLeft;
  }
  return 0;
}

WorldShared::RallyJoinOutcome LocalPlayerUtils::ShouldAllowJoinGroup(const WorldShared::ContinentContext& context,
                                                                     WorldShared::EntityData& groupEntity) {
  using WorldShared::RallyJoinOutcome;
  // Comes before the general check, so that a player who is already in the group or on the way to
  // it gets this reason rather than another.
  if (WorldShared::RallyUtils::IsUserInvolvedOrEnrouteTo(context, groupEntity, uid())) {
    return RallyJoinOutcome::Failed_UserInvolved;
  }
  const RallyJoinOutcome outcome =
      WorldShared::RallyUtils::CanJoinGroup(context, groupEntity, uid(), AllianceUtils::LocalAID());
  // Joining a base without a group succeeds, because its first defender creates the group.
  const bool isFirst = outcome == RallyJoinOutcome::Failed_NoGroup && groupEntity.type == WorldShared::EntityType::Base;
  // Only a base turns Failed_NoGroup into success. For other entities it stays a failure, and so
  // do all other reasons at a base.
  return isFirst ? RallyJoinOutcome::Success : outcome;
}

bool LocalPlayerUtils::HasFulfilledNewMemberProbationPeriod() {
  // Without an alliance the pointer is null, and the result is false.
  return HasFulfilledNewMemberProbationPeriod(AllianceUtils::GetLocalAlliance().get());
}

// The probation is for players who have changed their alliance.
bool LocalPlayerUtils::HasFulfilledNewMemberProbationPeriod(const Hux::Zentro::Alliance* alliance) {
  // The order of the checks decides: having no alliance fails first, then the exemptions apply,
  // and the join time is looked at last.
  if (!alliance) return false;
  const auto* entitlements = FindManager(&Hub::GameEntitlementsManager);
  // Missing entitlements, or none called "first_ave_joined", exempt the player from the probation.
  if (!entitlements || !entitlements->HasEntitlements("first_ave_joined")) return true;
  const auto* user = LocalUser();
  // Fewer than two alliance ids mean that the player hasn't changed alliance, so there is nothing
  // to wait for.
  if (!user || user->Aids.size() < 2) return true;
  const Hux::Zentro::Alliance::Member& member = alliance->GetLocalMember();
  // Without a member entry there is no join time to judge by, so the period doesn't count as
  // fulfilled.
  if (!member) return false;
  const std::int64_t probation = BalanceDataFacade::Instance().Section(&BalanceData::alliance).NewMemberProbation;
  // Whoever joins within twice the probation after the alliance's creation counts as a founder and
  // needn't wait. With a probation of 100 and a creation time of 1000, joining at 1150 qualifies,
  // but 1200 doesn't.
  const bool isFounder = member->joinTime < alliance->creationTime + 2 * probation;
  // Both comparisons are strict. With the same probation, a member who joined at 1300 is still
  // waiting at 1400 and is done at 1401.
  return isFounder || member->joinTime + probation < Hux::Time::Now();
}
