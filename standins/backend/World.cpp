#include "standins/backend/World.h"

#include <algorithm>
#include <cmath>

#include "client/core/data/GzipStream.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/Factions.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/LootUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/DataRoutes.h"
#include "standins/backend/routes/Fights.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::ArmyPowerUtils;
using WorldShared::ContinentUtils;
using WorldShared::EntityAttribute;
using WorldShared::EntityData;
using WorldShared::EntityPosData;
using WorldShared::HexUtils;
using WorldShared::MovementUtils;
using WorldShared::ObjectData;
using WorldShared::SectorData;
using WorldShared::Vec2;

// Names of the parts of the state that hold all differences from the map files. Players' entities are saved with their
// players instead. If an entity or object of the map files has been removed, its record has an empty ID.
constexpr std::string_view kEntity = "entity-", kObject = "object-", kSectors = "sectors";

// All islands use the map in this folder, and are named after the uid of their player.
constexpr std::string_view kIsland = "nue", kIslandPrefix = "nue-";

std::string CidOf(const Json& player) { return std::string(player["world"]["cid"].Text(World::kContinent)); }

// Creates an entity of a computer player on the continent.
EntityData MakeEntity(WorldShared::EntityType type, const ComputerPlayer& computerPlayer, std::string eid, HexPos pos) {
  using WorldShared::EntityFaction;
  const auto faction = Factions::IsKovant(computerPlayer.faction) ? EntityFaction::Kovant : EntityFaction::Tehlani;
  EntityData entity(type, World::kContinent, computerPlayer.uid, std::move(eid), faction, EntityPosData(pos, pos, 0, 0),
                    1);
  entity.playerName = computerPlayer.name;
  entity.ts = 1;
  return entity;
}

// Returns the power that an army of a computer player has in battle.
std::int32_t ArmyPowerOf(Call& call, const ComputerPlayer& owner, const Json& commanderId, std::int32_t commanderLevel,
                         std::int32_t gate) {
  const Json commander = Json::Table({{"commanderId", commanderId},
                                      {"level", commanderLevel},
                                      {"decks", call.Get<ComputerPlayers>().data["decks"][owner.faction]}});
  const Json player = Json::Table({{"account", Json::Table({{"commanders", Json::List({commander})}})}});
  CombatInstanceData::Player side;
  SetUpParticipant(call, side, player, commanderId.Text(), "0");
  return PowerOf(side, gate);
}

// Adds a sacred site and the posts around it.
void AddSite(MapContext& context, const std::string& name, const Json& site, std::int32_t number) {
  using WorldShared::EntityType;
  const auto make = [&](EntityType type, const std::string& eid, HexPos pos) {
    const EntityPosData position(pos, pos, 0, 0);
    const auto entity =
        std::make_shared<EntityData>(type, World::kContinent, 0, eid, WorldShared::EntityFaction::Neutral, position);
    entity->configId = name;
    entity->ssIndex = number;
    entity->ssState = engine::ParseEnum<WorldShared::SacredSiteState>(site["state"].Text()).value();
    entity->ts = 1;
    return entity;
  };
  const auto center = make(EntityType::SacredSite, name, ReadColumnAndRow(site["pos"]));
  context.Add(center);
  const Json& posts = site["posts"];
  for (std::size_t i = 0; i < posts.Size(); ++i) {
    const auto post = make(EntityType::ControlPoint, fmt::format("{}-{}", name, i), ReadColumnAndRow(posts[i]));
    post->ssPos = center->pos;
    EntityAttribute attribute;
    attribute.type = EntityAttribute::SACRED_SITE_CP_INDEX;
    attribute.data = static_cast<double>(i);
    WorldShared::EntityAttributeUtils::AddAttribute(*post, attribute);
    context.Add(post);
  }
}

// Moves the end of a camp far into the future, so that it stays until it is beaten. Older versions saved camps without
// an end, which clients take for an end in the past.
void KeepUntilBeaten(ObjectData& object) {
  if (object.type == WorldShared::ObjectType::Attackable && object.expireTS == 0) {
    object.expireTS = std::int64_t{1} << 50;
  }
}

// Sets the maximum health of a base, which depends on the level of its gate.
void SetMaxHealth(const WorldShared::ContinentContext& context, EntityData& base) {
  if (base.type != WorldShared::EntityType::Base) return;
  const std::int32_t gate =
      WorldShared::EntityAttributeUtils::GetValueAsInt(context, base, EntityAttribute::BASE_GATE_LEVEL);
  for (const auto& [id, row] : RulesFacade::Instance().rules->BuildingConfigs) {
    if (row.BuildingClass != BuildingConfig::GATE || row.Level != gate || row.BaseHealth <= 0) continue;
    return WorldShared::EntityAttributeUtils::UpdateAttribute(base, {std::string(EntityAttribute::BASE_MAX_HEALTH),
                                                                     static_cast<double>(row.BaseHealth),
                                                                     0,
                                                                     WorldShared::StackType::Add,
                                                                     {},
                                                                     std::string(EntityAttribute::SOURCE_BASE)});
  }
}

// Removes defenders of a base who are elsewhere. In older versions, they stayed listed when the base moved.
void RemoveAbsentDefenders(const MapContext& context, EntityData& base) {
  if (base.type != WorldShared::EntityType::Base || !base.groupData) return;
  WorldShared::GroupData& group = *base.groupData;
  const auto removedCount = std::erase_if(group.participants, [&](const WorldShared::ParticipantData& defender) {
    const World::Entity army = context.continent().TryGetEntity(defender.eid);
    return !army || !MovementUtils::IsAtPos(*army, base.pos.next);
  });
  const bool isFighting = group.state == WorldShared::GroupState::Fighting;
  if (removedCount > 0 && group.participants.empty() && !isFighting) base.groupData.reset();
}

// All worlds, each loaded on first use, and again when the rules have changed.
class Worlds : public Service {
 public:
  void Load(Call&) override { loaded_.clear(); }
  World& Find(Call& call, const std::string& cid) {
    if (const auto& rules = call.Get<DataFiles>().rules; rules != rules_) {
      rules_ = rules;
      loaded_.clear();
    }
    World& world = worlds_.try_emplace(cid, cid).first->second;
    if (!loaded_.contains(cid)) world.Load(call);
    loaded_.insert(cid);
    return world;
  }
  void Forget(const std::string& cid) {
    loaded_.erase(cid);
    worlds_.erase(cid);
  }

 private:
  std::shared_ptr<const GameData> rules_;  // the rules when the worlds were loaded
  std::map<std::string, World> worlds_;
  std::set<std::string> loaded_;
};

}  // namespace

// ---- Continent and islands

World& World::Of(Call& call, const Json& player) {
  World& world = call.Get<Worlds>().Find(call, CidOf(player));
  world.context_->SetTime(call.NowMS());
  return world;
}

bool World::IsOnIsland(const Json& player) { return CidOf(player).starts_with(kIslandPrefix); }

bool World::IsNewcomer(const Json& player) { return IsOnIsland(player) || player["user"]["faction"].Text().empty(); }

// Destroys the island only after the current call, which may still use it.
void World::LeaveIsland(Call& call) {
  if (!IsOnIsland(call.player)) return;
  const std::string cid = CidOf(call.player);
  for (const std::string& part : call.state.Names(cid + "-")) call.state[part] = {};
  Json playerWorld = call.player["world"];
  playerWorld.Set("userEntities", Json::List());
  playerWorld.Set("cid", kContinent);
  playerWorld.Set("mapId", Of(call).MapId());
  call.AfterCommit([&worlds = call.Get<Worlds>(), cid] { worlds.Forget(cid); });
}

std::string_view World::MapId() const { return cid_ == kContinent ? "m1" : kIsland; }

std::string World::StatePartName(std::string_view kind, std::string_view id) const {
  const std::string prefix = cid_ == kContinent ? "" : cid_ + "-";
  return fmt::format("{}{}{}", prefix, kind, id);
}

// ---- Loading the map

void World::Load(Call& call) {
  const bool isIsland = cid_ != kContinent;
  const Continent continent = ReadContinent(call.package, isIsland ? kIsland : kContinent);
  properties = continent.data["properties"];
  hexTypes = Hux::CompressText(continent.hexTypes);
  hexTiers = Hux::CompressText(continent.hexTiers);
  context_ = std::make_unique<MapContext>(continent, cid_);
  patrols.clear();
  reservedHexes_.clear();
  AddObjects(continent.data["objects"]);
  if (isIsland) {
    const Json player = call.players.Find(IdOf(std::string_view(cid_).substr(kIslandPrefix.size())));
    AddObjects(continent.data["sides"][player["user"]["faction"].Text()]);
  }
  for (const Json& outpost : continent.data["outposts"].Items()) AddOutpost(outpost);
  std::int32_t number = 0;
  for (const auto& [name, site] : continent.data["sites"].Members()) {
    AddSite(*context_, std::string(name), site, number);
    ++number;
  }
  Json forAlliances = continent.data["forAlliances"].DeepCopy();
  for (const Json& home : forAlliances["homes"].Items()) AddAllianceHome(ReadColumnAndRow(home));
  forAlliances.Remove("homes");
  AddObjects(forAlliances);
  for (const Json& neighbor : continent.data["neighbors"].Items()) {
    const ComputerPlayer* computerPlayer = call.Get<ComputerPlayers>().Find(neighbor["uid"].Integer());
    if (!computerPlayer)
      throw std::runtime_error(fmt::format("unknown uid {} of a neighbor", neighbor["uid"].ToText()));
    AddNeighbor(call, *computerPlayer, neighbor);
  }
  eidsInMapFiles_.clear();
  for (const Entity& entity : context_->continent().GetAllEntities()) eidsInMapFiles_.insert(entity->eid);
  ApplySavedChanges(call);
}

void World::AddObjects(const Json& objects) {
  const WorldRules& rules = *RulesFacade::Instance().worldRules;
  for (const auto& [configId, hexes] : objects.Members()) {
    const WorldHarvestableConfig* harvestable = rules.WorldHarvestables.Find(configId);
    const WorldNPCConfig* camp = rules.WorldNPCs.Find(configId);
    for (const Json& hex : hexes.Items()) {
      const HexPos pos = ReadColumnAndRow(hex);
      const auto type = camp ? WorldShared::ObjectType::Attackable : WorldShared::ObjectType::Harvestable;
      const auto object = std::make_shared<ObjectData>(type, cid_, "O" + pos.ToString(), std::string(configId), pos);
      object->tier = context_->continent().GetTierAt(pos);
      if (harvestable) object->quantity = WorldShared::HarvestUtils::GetInitialQuantity(*harvestable, object->tier);
      // Rallies need space around their target.
      object->radius = harvestable && harvestable->activity == WorldHarvestableActivity::RallyOnly;
      reservedHexes_.emplace_back(pos, object->radius + 1);
      if (camp) {
        KeepUntilBeaten(*object);
        object->commanderId = camp->commanderId;
        object->commanderLv = camp->commanderLv;
        object->armyPower = ArmyPowerUtils::CalculateArmyPower(RulesFacade::Instance().rules, *camp);
        engine::random::Seed(static_cast<std::uint64_t>(pos.GetHashCode()));  // for the same loot after a restart
        object->lootData = WorldShared::LootUtils::GenerateWorldNPCLoot(camp->lootProfileId);
      }
      context_->Add(object);
    }
  }
}

void World::AddAllianceHome(HexPos pos) {
  EntityData home(WorldShared::EntityType::AllianceHome, kContinent, 0, "H" + pos.ToString(),
                  WorldShared::EntityFaction::Neutral, EntityPosData(pos, pos, 0, 0), 1);
  home.ts = 1;
  context_->Add(std::make_shared<EntityData>(home));
}

// Adds a base of the computer with its defenders, which are rows of WorldNPCs. The last one defends the base itself.
void World::AddOutpost(const Json& outpost) {
  const HexPos pos = ReadColumnAndRow(outpost["pos"]);
  reservedHexes_.emplace_back(pos, 2);  // the distance that all bases keep from each other
  const std::string name = "U" + pos.ToString();
  ComputerPlayer raiders;
  raiders.uid = WorldShared::CombatUtils::kNPCUID;
  raiders.name = "ID_OUTPOST";
  raiders.faction = outpost["faction"].Text();
  const auto make = [&](WorldShared::EntityType type, const Json& npc, const std::string& eid) {
    const WorldNPCConfig& row = RulesFacade::Instance().worldRules->WorldNPCs.At(npc.Text());
    EntityData entity = MakeEntity(type, raiders, eid, pos);
    entity.sourceId = npc.Text();
    entity.configId = row.commanderId;
    entity.level = row.commanderLv;
    ArmyPowerUtils::WriteArmyPower(entity, ArmyPowerUtils::CalculateArmyPower(RulesFacade::Instance().rules, row));
    return entity;
  };
  const auto& defenders = outpost["defenders"].Items();
  EntityData base = make(WorldShared::EntityType::Base, defenders.back(), name);
  base.baseId = base.eid;
  EntityAttribute level;
  level.type = EntityAttribute::COMMONS_LEVEL;
  level.data = base.level;
  WorldShared::EntityAttributeUtils::AddAttribute(base, level);
  base.rewardData = engine::ReadRecord<std::vector<WorldShared::RewardData>>(outpost["rewards"]);
  const auto size = static_cast<std::int32_t>(defenders.size()) - 1;
  base.groupData.emplace(WorldShared::GroupState::Ready, 0, size).groupId = name;
  engine::random::Seed(static_cast<std::uint64_t>(pos.GetHashCode()));
  base.lootData = WorldShared::LootUtils::GenerateWorldNPCLoot(
      RulesFacade::Instance().worldRules->WorldNPCs.At(base.sourceId).lootProfileId);
  for (std::int32_t i = 0; i < size; ++i) {
    EntityData army = make(WorldShared::EntityType::Army, defenders[i], fmt::format("{}-{}", name, i));
    army.allianceTag = fmt::format("Bundles/UITextures/{}",
                                   WorldRulesFacade::Instance().GetCommanderConfig(army.configId)->spriteName);
    base.groupData->participants.emplace_back(army.eid, army.uid, 0, WorldShared::ParticipantState::Waiting);
    context_->Add(std::make_shared<EntityData>(army));
  }
  context_->Add(std::make_shared<EntityData>(base));
}

// Adds the base of a computer player, and the armies that patrol from there.
void World::AddNeighbor(Call& call, const ComputerPlayer& computerPlayer, const Json& neighbor) {
  const HexPos home = ReadColumnAndRow(neighbor["pos"]);
  EntityData base =
      MakeEntity(WorldShared::EntityType::Base, computerPlayer, fmt::format("B-{}", computerPlayer.uid), home);
  base.baseId = base.eid;
  base.configId = neighbor["guard"].Text();
  base.level = computerPlayer.commonsLevel;
  const auto add = [&](std::string_view type, double value) {
    EntityAttribute attribute;
    attribute.type = type;
    attribute.data = value;
    attribute.source = EntityAttribute::SOURCE_BASE;
    WorldShared::EntityAttributeUtils::AddAttribute(base, attribute);
  };
  add(EntityAttribute::COMMONS_LEVEL, computerPlayer.commonsLevel);
  add(EntityAttribute::BASE_GATE_LEVEL, neighbor["gate"].Number());
  if (neighbor["shield"].Bool()) add(WorldShared::CombatUtils::METHOD_ATTACK_SHIELD, 1);
  const auto gate = static_cast<std::int32_t>(neighbor["gate"].Integer());
  ArmyPowerUtils::WriteArmyPower(base, ArmyPowerOf(call, computerPlayer, neighbor["guard"], base.level, gate));
  SetMaxHealth(*context_, base);
  context_->Add(std::make_shared<EntityData>(base));
  for (const Json& patrol : neighbor["patrols"].Items()) {
    const HexPos start = ReadColumnAndRow(patrol["way"][0]);
    const std::string eid = fmt::format("A-{}-{}", computerPlayer.uid, patrol["commander"].Text());
    EntityData army = MakeEntity(WorldShared::EntityType::Army, computerPlayer, eid, start);
    army.configId = patrol["commander"].Text();
    army.level = static_cast<std::int32_t>(patrol["level"].Integer(1));
    ArmyPowerUtils::WriteArmyPower(army, ArmyPowerOf(call, computerPlayer, patrol["commander"], army.level, 0));
    context_->Add(std::make_shared<EntityData>(army));
    for (const Json& hex : patrol["way"].Items()) patrols[eid].push_back(ReadColumnAndRow(hex));
  }
}

void World::ApplySavedEntity(const Json& saved, std::string_view eid) {
  const auto entity = engine::ReadRecord<Entity>(saved);
  // Removes a battle that older versions copied with some bases, and that never ends. Only a base with a group is
  // really under attack.
  if (entity->type == WorldShared::EntityType::Base && !entity->groupData) entity->combatId.clear();
  if (const auto old = FindEntity(eid)) {
    // Older versions saved entities without a power, and bases without a guard.
    const std::int32_t power = ArmyPowerUtils::GetHighestArmyPower(*context_, *old);
    if (ArmyPowerUtils::GetHighestArmyPower(*context_, *entity) == 0) ArmyPowerUtils::WriteArmyPower(*entity, power);
    if (entity->configId.empty()) {
      entity->configId = old->configId;
      entity->level = old->level;
    }
    context_->Remove(old);
  } else {
    // Skips an army of an older version, in which the computer player had another commander. A new army patrols
    // instead.
    const std::string armyPrefix = fmt::format("A-{}-", entity->uid);
    const auto isOfSamePlayer = [&](const auto& patrol) { return patrol.first.starts_with(armyPrefix); };
    if (std::ranges::any_of(patrols, isOfSamePlayer)) return;
  }
  if (!entity->eid.empty()) context_->Add(entity);
}

// Skips records that cannot be read, so that the others are still on the map.
void World::ApplySavedChanges(Call& call) {
  const std::string entities = StatePartName(kEntity);
  const std::string objects = StatePartName(kObject);
  const std::string sectors = StatePartName(kSectors);
  for (const std::string& part : call.state.Names(entities)) {
    engine::Guarded(part, [&] { ApplySavedEntity(call.state[part], part.substr(entities.size())); });
  }
  for (const std::string& part : call.state.Names(objects)) {
    engine::Guarded(part, [&] {
      const auto object = engine::ReadRecord<Object>(call.state[part]);
      if (const auto old = FindObject(part.substr(objects.size()))) context_->Remove(old);
      KeepUntilBeaten(*object);
      if (!object->oid.empty()) context_->Add(object);
    });
  }
  for (const Json& player : call.players.All()) {
    if (CidOf(player) != cid_) continue;
    for (const Json& entity : player["world"]["userEntities"].Items()) {
      engine::Guarded(Players::PartNameOf(Uid(player)), [&] { AddPlayerEntity(engine::ReadRecord<Entity>(entity)); });
    }
  }
  for (const Entity& entity : context_->continent().GetAllEntities()) RemoveAbsentDefenders(*context_, *entity);
  changedAt_.clear();
  if (!call.state.Has(sectors)) return;
  for (const auto& [index, moment] : call.state[sectors].Members()) {
    changedAt_[engine::TextToInteger(index).value_or(-1)] = moment.Integer();
  }
}

// Adds an entity of a player. Skips those without a timestamp, which are not on the map yet, and bases without a valid
// position: on the hex of another base (early versions placed all players on the same hex), or next to a sacred site
// (sites were added later).
void World::AddPlayerEntity(const Entity& entity) {
  const auto isBase = [](const EntityData& other) { return other.type == WorldShared::EntityType::Base; };
  const HexPos at = entity->pos.next;
  const bool isFree = !isBase(*entity) || (!context_->continent().AnyEntitiesAt(at, isBase) &&
                                           !WorldShared::WorldUtils::IsAdjacentToSacredSite(*context_, at));
  if (entity->ts <= 0 || !isFree) return;
  SetMaxHealth(*context_, *entity);
  context_->Add(entity);
}

bool World::IsReserved(HexPos pos) const {
  return std::ranges::any_of(reservedHexes_, [&](const auto& reservedHex) {
    return HexUtils::IsWithinRadius(pos, reservedHex.first, reservedHex.second);
  });
}

// ---- Changes

void World::Put(Call& call, EntityData entity) {
  const Entity old = FindEntity(entity.eid);
  entity.ts = std::max(call.NowMS(), old ? old->ts + 1 : 1);
  SetMaxHealth(*context_, entity);
  const Sectors pastSectors = old ? SectorsOf(*old) : Sectors();
  const Json record = engine::WriteRecord(entity);
  if (Json entities = call.players.Find(entity.uid)["world"]["userEntities"]; entities.IsList()) {
    const auto same =
        std::ranges::find(entities.Items(), entity.eid, [](const Json& other) { return other["eid"].Text(); });
    entities.Set(static_cast<std::size_t>(same - entities.Items().begin()), record);
  } else {
    call.state[StatePartName(kEntity, entity.eid)] = record;
  }
  context_->Add(std::make_shared<EntityData>(entity));
  // A client whose clock is behind believes that its army is still on the way, and does not watch the sector of its
  // destination yet.
  if (Sectors* watched = engine::FindByKey(watched_, entity.uid)) watched->insert(SectorIndexAt(entity.pos.next));
  NotifyWatchers(call, SectorsOf(entity), pastSectors);
}

void World::Remove(Call& call, const Entity& entity) {
  if (Json entities = call.players.Find(entity->uid)["world"]["userEntities"]; entities.IsList()) {
    for (std::size_t i = entities.Size(); i-- > 0;) {
      if (entities[i]["eid"].Text() == entity->eid) entities.Remove(i);
    }
  } else {
    call.state[StatePartName(kEntity, entity->eid)] =
        eidsInMapFiles_.contains(entity->eid) ? Json::Table({{"eid", ""}}) : Json();
  }
  context_->Remove(entity);
  NotifyWatchers(call, {}, SectorsOf(*entity));
}

void World::Put(Call& call, const ObjectData& object) {
  const Object old = FindObject(object.oid);
  const auto added = std::make_shared<ObjectData>(object);
  KeepUntilBeaten(*added);
  call.state[StatePartName(kObject, object.oid)] = engine::WriteRecord(*added);
  context_->Add(added);
  NotifyWatchers(call, {SectorIndexAt(object.pos)}, old ? Sectors{SectorIndexAt(old->pos)} : Sectors());
}

void World::Remove(Call& call, const Object& object) {
  call.state[StatePartName(kObject, object->oid)] = Json::Table({{"oid", ""}});
  context_->Remove(object);
  NotifyWatchers(call, {}, {SectorIndexAt(object->pos)});
}

void World::March(Call& call, EntityData entity, HexPos to) {
  if (entity.lootData) {  // clients show a load on the army
    WorldShared::EntityAttributeUtils::UpdateAttribute(
        entity, {std::string(EntityAttribute::LOOT_QUALITY), 1, 0, WorldShared::StackType::Add, {}, {}});
  }
  MovementUtils::MoveTo(*context_, entity, to, MovementUtils::GetSpeed(*context_, entity));
  Put(call, entity);
}

// ---- Sectors and who watches them

std::int32_t World::SectorIndexAt(HexPos pos) const {
  return ContinentUtils::GetSectorIndex(*context_, ContinentUtils::HexToSector(*context_, pos));
}

World::Sectors World::SectorsOf(const EntityData& entity) const {
  constexpr float kStep = 0.5f;  // in hexes
  const Vec2 start = HexUtils::HexToVec2(entity.pos.prev) + Vec2{entity.pos.offsetX, entity.pos.offsetY};
  const Vec2 end = HexUtils::HexToVec2(entity.pos.next);
  const float steps = std::ceil((end - start).Magnitude() / kStep);
  Sectors sectors{SectorIndexAt(entity.pos.next)};
  for (float step = 0; step < steps; ++step) {
    sectors.insert(SectorIndexAt(HexUtils::WorldToHex(Vec2::Lerp(start, end, step / steps))));
  }
  return sectors;
}

SectorData World::Sector(std::int32_t index) const {
  SectorData sector(ContinentUtils::GetSectorPos(*context_, index));
  const std::int64_t* changed = engine::FindByKey(changedAt_, index);
  sector.ts = changed ? *changed : 1;  // more than the 0 that clients send for a sector that they do not have yet
  for (const auto& entity : context_->continent().GetAllEntities()) {
    if (SectorsOf(*entity).contains(index)) sector.entities[entity->eid] = entity;
  }
  for (const auto& object : context_->continent().GetAllObjects()) {
    if (SectorIndexAt(object->pos) == index) sector.objects[object->oid] = object;
  }
  return sector;
}

bool World::IsWatched(const Call& call, const EntityData& entity) const {
  const Sectors sectors = SectorsOf(entity);
  return std::ranges::any_of(watched_, [&](const auto& player) {
    const auto sees = [&](std::int32_t index) { return player.second.contains(index); };
    return call.backend.IsConnected(player.first) && std::ranges::any_of(sectors, sees);
  });
}

// Sends changed sectors to those who watch them. The sectors that now contain the entity come before those that it has
// left, so that clients never lose sight of it.
void World::NotifyWatchers(Call& call, const Sectors& present, const Sectors& past) {
  std::vector<std::int32_t> changedSectors(present.begin(), present.end());
  std::ranges::set_difference(past, present, std::back_inserter(changedSectors));
  Json& moments = call.state[StatePartName(kSectors)];
  for (const std::int32_t index : changedSectors) {
    std::int64_t& moment = changedAt_[index];
    moment = std::max(call.NowMS(), moment + 1);
    moments.Set(std::to_string(index), moment);
  }
  for (const auto& [uid, watched] : watched_) {
    if (!call.backend.IsConnected(uid)) continue;
    std::vector<SectorData> news;
    for (const std::int32_t index : changedSectors) {
      if (watched.contains(index)) news.push_back(Sector(index));
    }
    if (!news.empty()) call.Notify(uid, "sectorsChanged", engine::WriteRecord(news));
  }
}

}  // namespace standins
