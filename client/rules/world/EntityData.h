#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"
#include "client/rules/world/GroupData.h"

// Everything that stands or marches on a continent. Times are in milliseconds on the server's clock.
namespace WorldShared {

enum class EntityType { Base, Army, AllianceHome, SacredSite, ControlPoint, Count };
enum class EntityFaction { Neutral, Tehlani, Kovant };
enum class SacredSiteState { Inactive, Contested, Overtime, Claimed };
enum class StackType { Add, Percent };

// What an army marches to. The comments say what EntityData::moveTargetId contains.
enum class MoveTargetType {
  None,
  Harvestable,  // id of the object's row
  Entity,       // id of the entity
  Encamp,       // "encamp": open ground
  NPC,          // id of the object
};

// What an army does on a hex that it enters.
enum class EntityEnteredHexOutcome {
  None,        // the army stays on the hex
  MoveToHome,  // the army may not stay on the hex
  MoveToOpenHex,
  StartHarvest,
  StartPVPCombat,
  StartPVECombat,
  JoinGroup,
  StartGroupCombat,
  StartGroupHarvest,
  ReinforceBase,
  ReinforceControlPoint,  // or a sacred site
  DonateToControlPoint,
  ArrivedAtBase,
};

// A value that an entity carries, such as its health or a bonus.
struct EntityAttribute {
  // Sources:
  static constexpr std::string_view kTempSourceID = "TEMP";
  static constexpr std::string_view SOURCE_BASE = "base";
  // Types:
  static constexpr std::string_view BASE_GATE_LEVEL = "bglv";
  static constexpr std::string_view BASE_TURRET_HEALTH = "bth";
  static constexpr std::string_view BASE_TURRET_REPAIR_TS = "btrts";
  static constexpr std::string_view BASE_MAX_HEALTH = "bmh";
  static constexpr std::string_view BASE_DAMAGE = "bdmg";
  static constexpr std::string_view BASE_DAMAGE_COOLDOWN = "bdmgcl";
  static constexpr std::string_view BASE_CRITICAL_COOLDOWN = "bcritcl";
  static constexpr std::string_view BASE_BUILDING_HEALTH = "bbh";
  static constexpr std::string_view COMMONS_LEVEL = "clvl";
  static constexpr std::string_view STEALABLE_BASE_RESOURCE_PREFIX = "sbr";
  static constexpr std::string_view COMMANDER_HEALTH = "chlth";
  static constexpr std::string_view COMMANDER_RECOVERY_TS = "crts";
  static constexpr std::string_view SACRED_SITE_XP = "ssxp";
  static constexpr std::string_view SACRED_SITE_CP_INDEX = "sscpi";
  static constexpr std::string_view SACRED_SITE_EVENT_ENDED = "ssee";
  static constexpr std::string_view SACRED_SITE_TRANSITION = "sstran";
  static constexpr std::string_view SACRED_SITE_EXPIRE_TS = "ssexpire";
  static constexpr std::string_view SACRED_SITE_DONATE_BUFF = "sacredSite.donate";
  static constexpr std::string_view SACRED_SITE_CP_BUFF = "sacredSite.cpDefense";
  static constexpr std::string_view LOOT_QUALITY = "lq";
  static constexpr std::string_view DEBUG_FLAGS = "dflags";
  static constexpr std::string_view MARK_BONUS = "bonus.marks";
  static constexpr std::string_view XP_BONUS = "bonus.xp";
  static constexpr std::string_view SC_BONUS = "bonus.sc";
  static constexpr std::string_view TOKEN_BONUS = "bonus.tokens";
  static constexpr std::string_view FREE_DURATION = "free_duration";
  static constexpr std::string_view BOT_ENERGY = "botenergy";
  static constexpr std::string_view BOT_RALLY_CD = "botrallycd";
  static constexpr std::string_view BOT_SESSION_CD = "botsessioncd";
  static constexpr std::string_view EVENT_START_TS = "evstart";
  static constexpr std::string_view TELEPORT_HOME_ASAP = "tpha";
  static std::string StealableBaseResourceStatName(std::string_view itemId);  // such as "sbr.wood"

  std::string type;
  double data = 0;
  std::int64_t expireTS = 0;  // 0: never
  StackType stackType{};
  std::vector<std::string> tags;  // tags that an action must have for the attribute to apply
  std::string source;             // what granted it

  static void describe(auto& type) {
    Fields<&EntityAttribute::type, &EntityAttribute::data, &EntityAttribute::expireTS, &EntityAttribute::stackType,
           &EntityAttribute::tags, &EntityAttribute::source>(type);
  }
};

// The rewards for beating `requirement` defenders of an outpost.
struct RewardData {
  std::int32_t requirement = 0;
  std::vector<RedeemerObject> lootRewards;
  std::vector<RedeemerObject> allianceRewards;

  static void describe(auto& type) {
    type.field("requirement", &RewardData::requirement).tag("req");
    type.field("lootRewards", &RewardData::lootRewards).tag("lr");
    type.field("allianceRewards", &RewardData::allianceRewards).tag("ar");
  }
};

// Where an entity stands, or its march from one hex to another.
struct EntityPosData {
  HexPos prev;  // start of the march; equal to `next` while standing still
  HexPos next;  // where it stands or will arrive; all lookups by hex use this one
  std::int64_t prevTS = 0;
  std::int64_t nextTS = 0;
  float offsetX = 0;  // offset of the march's start from the center of `prev`
  float offsetY = 0;

  EntityPosData() = default;
  EntityPosData(HexPos prev, HexPos next, std::int64_t prevTS, std::int64_t nextTS)
      : prev(prev), next(next), prevTS(prevTS), nextTS(nextTS) {}

  static void describe(auto& type) {
    Fields<&EntityPosData::prev, &EntityPosData::next, &EntityPosData::prevTS, &EntityPosData::nextTS,
           &EntityPosData::offsetX, &EntityPosData::offsetY>(type);
  }
};

// An army's work at a harvestable object.
struct HarvestData {
  std::string harvestableId;    // the object's row
  std::int32_t bonusFlags = 0;  // a bit for each bonus item that it can yield
  std::int32_t initialQuantity = 0;
  std::int32_t initialDuration = 0;  // in milliseconds
  std::int64_t startTS = 0;
  float skill = 0;
  std::int64_t endTS = 0;
  std::int64_t lootTS = 0;
  std::int32_t lootQuantity = 0;
  std::vector<std::int32_t> bonusQuantities;
  std::int32_t tier = 0;

  static void describe(auto& type) {
    type.field("harvestableId", &HarvestData::harvestableId).tag("hid");
    type.field("bonusFlags", &HarvestData::bonusFlags).tag("bf");
    type.field("initialQuantity", &HarvestData::initialQuantity).tag("iq");
    type.field("initialDuration", &HarvestData::initialDuration).tag("ims");
    Fields<&HarvestData::startTS, &HarvestData::skill, &HarvestData::endTS, &HarvestData::lootTS>(type);
    type.field("lootQuantity", &HarvestData::lootQuantity).tag("lq");
    type.field("bonusQuantities", &HarvestData::bonusQuantities).tag("bq");
    type.field("tier", &HarvestData::tier).tag("ti");
  }
};

// Loot by key: a faction ("Tehlani", "Kovant"), RallyUtils::kHiddenLootID or kPerParticipantLootID.
using LootTable = Table<std::vector<RedeemerObject>>;

// A player's base, an army, the home of an alliance, a sacred site or one of the control points around it.
struct EntityData {
  std::string cid;
  std::int64_t aid = 0;  // the owner's alliance; 0: none
  std::int64_t uid = 0;  // the owner
  std::string eid;
  std::string combatId;                  // id of its current battle
  std::string configId;                  // an army's commander, a sacred site's row
  Table<std::int32_t> commanderTalents;  // levels of the commander's talents
  EntityFaction faction{};
  EntityType type{};
  EntityPosData pos;
  std::optional<RedeemerObject> moveCost;  // cost of the current march
  EntityEnteredHexOutcome moveIntent{};    // what it will do on arrival
  std::string moveTargetId;
  std::string rallyLeaderEid;  // leader of the rally that it is marching to join
  MoveTargetType moveTargetType{};
  std::int32_t level = 0;  // for an army: its commander's level
  std::int64_t ts = 0;     // of two records of an entity, the one with the greater `ts` is newer
  bool isSafe = false;     // whether it cannot be attacked
  std::string sourceId;
  std::string armyId;     // number of an army's deck
  std::string baseId;     // the player's base that this entity represents
  std::string profileId;  // the bot that owns it
  std::vector<EntityAttribute> attributes;
  std::string ssItem;                  // item that a caravan delivers
  std::optional<GroupData> groupData;  // the group that it leads or hosts
  std::optional<HarvestData> harvestData;
  SacredSiteState ssState{};
  EntityPosData ssPos;       // position of a control point's sacred site
  std::int32_t ssIndex = 0;  // a sacred site's number, from 0
  std::int64_t expireTS = 0;
  std::string playerName;
  std::string allianceTag;
  std::int32_t allianceBadge = 0;
  std::int32_t allianceLevel = 0;
  std::optional<LootTable> lootData;
  std::vector<IncomingRallyData> incomingRallies;
  std::vector<RewardData> rewardData;

  EntityData() = default;
  EntityData(EntityType type, std::string cid, std::int64_t uid, std::string eid, EntityFaction faction,
             const EntityPosData& pos, std::int32_t level = 0)
      : cid(std::move(cid)), uid(uid), eid(std::move(eid)), faction(faction), type(type), pos(pos), level(level) {}

  static void describe(auto& type) {
    Fields<&EntityData::cid, &EntityData::aid, &EntityData::uid, &EntityData::eid>(type);
    type.field("combatId", &EntityData::combatId).tag("kid");
    type.field("configId", &EntityData::configId).tag("c");
    type.field("commanderTalents", &EntityData::commanderTalents).tag("ct");
    type.field("faction", &EntityData::faction).tag("f");
    type.field("type", &EntityData::type).tag("t");
    Fields<&EntityData::pos>(type);
    type.field("moveCost", &EntityData::moveCost).tag("mc");
    type.field("moveIntent", &EntityData::moveIntent).tag("mi");
    type.field("moveTargetId", &EntityData::moveTargetId).tag("mtid");
    type.field("rallyLeaderEid", &EntityData::rallyLeaderEid).tag("meid");
    type.field("moveTargetType", &EntityData::moveTargetType).tag("mtt");
    type.field("level", &EntityData::level).tag("lvl");
    Fields<&EntityData::ts>(type);
    type.field("isSafe", &EntityData::isSafe).tag("s");
    type.field("sourceId", &EntityData::sourceId).tag("sid");
    type.field("armyId", &EntityData::armyId).tag("a");
    type.field("baseId", &EntityData::baseId).tag("b");
    type.field("profileId", &EntityData::profileId).tag("bot");
    type.field("attributes", &EntityData::attributes).tag("att");
    type.field("ssItem", &EntityData::ssItem).tag("ssi");
    type.field("groupData", &EntityData::groupData).tag("gd");
    type.field("harvestData", &EntityData::harvestData).tag("hd");
    type.field("ssState", &EntityData::ssState).tag("sss");
    type.field("ssPos", &EntityData::ssPos).tag("sps");
    type.field("ssIndex", &EntityData::ssIndex).tag("sin");
    type.field("expireTS", &EntityData::expireTS).tag("ets");
    type.field("playerName", &EntityData::playerName).tag("pn");
    type.field("allianceTag", &EntityData::allianceTag).tag("at");
    type.field("allianceBadge", &EntityData::allianceBadge).tag("ab");
    type.field("allianceLevel", &EntityData::allianceLevel).tag("al");
    type.field("lootData", &EntityData::lootData).tag("ld");
    type.field("incomingRallies", &EntityData::incomingRallies).tag("inc");
    type.field("rewardData", &EntityData::rewardData).tag("rd");
  }
};

}  // namespace WorldShared
