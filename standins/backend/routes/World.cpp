// Requests about the map on which a player is.

#include "standins/backend/World.h"

#include <algorithm>
#include <array>
#include <map>
#include <ranges>
#include <set>

#include "client/core/data/Dot.h"
#include "client/kernel/HashUtils.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/Factions.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/BaseCommands.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/FindCommands.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatTexts.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerActivity.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/InstanceMates.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Raids.h"
#include "standins/backend/routes/Rallies.h"
#include "standins/backend/routes/Sites.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::ContinentUtils;
using WorldShared::EntityData;
using WorldShared::EntityPosData;
using WorldShared::EntityType;
using WorldShared::EntityUtils;
using WorldShared::MovementUtils;
using WorldShared::ObjectData;
using WorldShared::SectorData;
using WorldShared::WorldUtils;

// ---- Maps

Json PropertiesOf(const World& world) {
  return Json::Table({{"cid", world.Cid()},
                      {"configSet", WorldShared::ContinentFacade::DEFAULT_CONFIG_SET_NAME},
                      {"properties", world.properties}});
}

// Returns the player's own world or the continent, whichever has the requested map; null if neither does.
const World* FindWorldByMap(Call& call) {
  for (const World* world : {&World::Of(call), &World::OfContinent(call)}) {
    if (world->MapId() == call.pathSuffix) return world;
  }
  return nullptr;
}

void SendContinent(Call& call) {
  const World* world = FindWorldByMap(call);
  if (world) {
    call.result = PropertiesOf(*world);
  } else {
    call.Refuse();
  }
}

void ListContinents(Call& call) { call.result = Json::List({PropertiesOf(World::OfContinent(call))}); }

template <engine::Bytes World::*map>
void SendMap(Call& call) {
  if (const World* world = FindWorldByMap(call)) {
    call.file = world->*map;
  } else {
    call.status = 404;
  }
}

// ---- Bases

bool CanPlaceBaseAt(const World& world, const EntityData& base, HexPos pos) {
  return !world.IsReserved(pos) && WorldUtils::CanPlaceBaseAtHex(world.Context(), base, pos) &&
         !WorldUtils::IsAdjacentToSacredSite(world.Context(), pos);
}

void SetBasePosition(Call& call, EntityData base, HexPos hex) {
  base.pos = EntityPosData(hex, hex, 0, 0);
  World::Of(call).Put(call, std::move(base));
}

// Moves a base, and notifies its owner. Allies who defend the base go home. Rallies that gather there, and armies that
// wait there for their rally, move along. A time limit for its fallen gate ends.
void MoveBase(Call& call, EntityData base, HexPos destination) {
  for (const World::Entity& guest : OtherArmiesOf(call, base)) SendHome(call, *guest);
  base.groupData.reset();
  WorldShared::EntityAttributeUtils::RemoveByType(base, WorldShared::EntityAttribute::BASE_CRITICAL_COOLDOWN);
  const World& world = World::Of(call);
  std::vector<World::Entity> waitingArmies;  // searched before the move, because their rally is found through the base
  for (const World::Entity& army : world.Context().continent().GetEntitiesAt(base.pos.next)) {
    const bool isWaiting =
        army->type == EntityType::Army && WorldShared::RallyUtils::GetRallyEntity(world.Context(), *army);
    if (isWaiting) waitingArmies.push_back(army);
  }
  const std::int64_t owner = base.uid;
  const std::string eid = base.eid;
  SetBasePosition(call, std::move(base), destination);
  for (const World::Entity& army : waitingArmies) {
    EntityData movedArmy = *army;
    movedArmy.pos = EntityPosData(destination, destination, army->pos.nextTS, army->pos.nextTS);
    World::Of(call).Put(call, movedArmy);
  }
  call.Push(owner, "WorldManager", "EntityTeleported", engine::WriteRecord(World::Of(call).FindEntity(eid)));
}

// Whether a base can leave the map: its player is away and in no rally or fight, all their armies are idle, and no army
// is on its way to the base. An approaching army would attack whoever gets the position next.
bool CanMakeRoom(Call& call, const World::Entity& base) {
  const WorldShared::ContinentContext& context = World::Of(call).Context();
  const auto isBusy = [&](EntityData& own) {
    return MovementUtils::IsMoving(own) || own.harvestData || context.IsInCombat(own);
  };
  return IsHumanPlayer(base->uid) && base->uid != call.Uid() && !call.backend.IsConnected(base->uid) &&
         base->incomingRallies.empty() && context.continent().GetIncomingEntitiesAt(base->pos.next).empty() &&
         !IsInRally(call, base->uid) && !context.continent().GetEntitiesByUID(base->uid).Find(isBusy);
}

// Repairs the gate and the turrets of a base immediately.
void RemoveDamage(EntityData& base) {
  using WorldShared::EntityAttribute;
  for (const std::string_view type :
       {EntityAttribute::BASE_DAMAGE, EntityAttribute::BASE_DAMAGE_COOLDOWN, EntityAttribute::BASE_CRITICAL_COOLDOWN,
        EntityAttribute::BASE_TURRET_HEALTH, EntityAttribute::BASE_TURRET_REPAIR_TS}) {
    WorldShared::EntityAttributeUtils::RemoveByType(base, type);
  }
}

// Takes the base of the player who has been away the longest off the map. The player keeps it, and `SendWorldData`
// gives it a new position when they are back. Returns false if no base can make room.
bool MakeRoom(Call& call) {
  World& world = World::Of(call);
  std::vector<std::pair<std::int64_t, World::Entity>> bases;  // with the time of the player's last login
  for (const Json& player : call.players.All()) {
    const World::Entity base = EntityUtils::GetHomeBase(world.Context(), Uid(player));
    if (base && CanMakeRoom(call, base)) bases.emplace_back(player["lastLogin"].Integer(), base);
  }
  if (bases.empty()) return false;
  const World::Entity baseToRemove =
      std::ranges::min_element(bases, {}, [](const auto& each) { return each.first; })->second;
  RecallDefenders(call, baseToRemove->uid);  // sends home allies who defend the base
  {
    const ActingFor owner(call, call.players.Find(baseToRemove->uid));
    BringArmiesHome(call);
  }
  EntityData base = *world.FindEntity(baseToRemove->eid);
  world.Remove(call, world.FindEntity(baseToRemove->eid));
  base.ts = 0;  // not on the map
  base.groupData.reset();
  RemoveDamage(base);  // repairs are timed only on the map, so the base returns whole
  const Json owner = call.players.Find(base.uid);
  FindOrAddList(owner["world"], "userEntities").Append(engine::WriteRecord(base));
  // A client that has only lost its connection must sign in again. Otherwise it would continue without a base.
  call.players.EndSession(owner);
  return true;
}

HexPos FindRandomFreeHex(const World& world, const EntityData& base) {
  const auto& continent = world.Context().continent();
  return FindFreeHex(world, base,
                     {engine::random::Range(0, continent.Width()), engine::random::Range(0, continent.Height())});
}

// Takes the cheapest fitting item that the player has; if there is none, buys the cheapest one. The client has already
// subtracted the cost.
bool PayForMove(Call& call, bool isRandom) {
  std::multimap<float, std::string> items;  // by price
  for (const auto& [id, consumable] : WorldRulesFacade::Instance().worldRules->Consumables) {
    const Item* item = WorldRulesFacade::Instance().GetItemConfig(id);
    const bool isForMove = consumable.Contains(isRandom ? "base_move_to_random" : "base_move");
    if (item && isForMove) items.emplace(item->calculatedValue, id);
  }
  return std::ranges::any_of(std::array{false, true}, [&](bool needsBuy) {
    return std::ranges::any_of(items, [&](const auto& item) {
      return PayForItem(call, Json::Table({{"itemId", item.second}, {"needsBuy", needsBuy}}));
    });
  });
}

void TeleportBase(Call& call) {
  World& world = World::Of(call);
  const std::int32_t type = Hux::Dot::Integer("destType", call.data);
  const bool isRandom = type == WorldShared::TeleportBaseCommand::DESTINATION_RANDOM;
  const World::Entity base = OwnBase(call);
  HexPos destination = ReadHexPos(call.data, "posq", "posr");
  if (base && isRandom) destination = FindRandomFreeHex(world, *base);
  const bool canGo =
      base && CanPlaceBaseAt(world, *base, destination) &&
      MovementUtils::CanTeleport(world.Context(), *base, type) == MovementUtils::ValidateTeleportResult::Success &&
      (World::IsOnIsland(call.player) || PayForMove(call, isRandom));  // the tutorial moves the base for free
  call.result = MakeResponse("TeleportBaseResponse", canGo ? "" : "ID_BUILDOPTION_INVALIDLOCATION");
  if (!canGo) return;
  MoveBase(call, *base, destination);
}

}  // namespace

HexPos FindFreeHex(const World& world, const EntityData& base, HexPos from) {
  const auto isFree = [&](HexPos pos) { return CanPlaceBaseAt(world, base, pos); };
  return WorldShared::HexUtils::IterateBFS(from, isFree, nullptr, world.Context().continent().Width());
}

// Sends the player's world data, with lists as JSON strings. If the player's base is not on the map yet, places it at a
// free position, even if the base of a player who is away has to make room. Armies that are not on the map yet set out
// from the base.
void SendWorldData(Call& call) {
  const Json& playerWorld = call.player["world"];
  World& world = World::Of(call);
  StartSiteTimers(call);
  for (const Json& entity : playerWorld["userEntities"].DeepCopy().Items()) {
    if (world.FindEntity(entity["eid"].Text())) continue;
    auto record = engine::ReadRecord<EntityData>(entity);
    UpdateAllianceFields(call, record);
    UpdatePower(call, record);
    HexPos freeHex = FindFreeHex(world, record, record.pos.next);
    while (freeHex == HexPos::Invalid && MakeRoom(call)) freeHex = FindFreeHex(world, record, record.pos.next);
    if (freeHex == HexPos::Invalid) throw std::runtime_error("the continent is full");
    record.cid = world.Cid();
    if (record.type == EntityType::Base) {
      SetBasePosition(call, record, freeHex);
    } else {
      record.pos = OwnBase(call)->pos;
      world.March(call, record, freeHex);
      ScheduleArrival(call, record.eid);
    }
  }
  for (const auto& [name, value] : playerWorld.Members()) {
    call.result.Set(name, value.IsList() ? Json(value.ToText()) : value);
  }
  call.result.Set("activeRallies", ActiveRallies(call).ToText());
  ScheduleRaids(call);
}

void MoveToRandomHex(Call& call, EntityData base) {
  const HexPos destination = FindRandomFreeHex(World::Of(call), base);
  if (destination != HexPos::Invalid) MoveBase(call, std::move(base), destination);
}

// Copies the base of a computer player of the same side, but not its guard, its strength, its shield, its damage or its
// current battle.
World::Entity AddComputerBase(Call& call, const ComputerPlayer& computerPlayer, HexPos near) {
  using WorldShared::EntityAttribute;
  World& world = World::Of(call);
  const auto isOfSameSide = [&](const World::Entity& entity) {
    const ComputerPlayer* other = call.Get<ComputerPlayers>().Find(entity->uid);
    return entity->type == EntityType::Base && other && other->faction == computerPlayer.faction;
  };
  const auto entities = world.Context().continent().GetAllEntities();
  const World::Entity model = engine::FindIf(entities, isOfSameSide);
  if (!model) throw std::runtime_error("no player of this side lives on the continent");
  EntityData base = *model;
  base.uid = computerPlayer.uid;
  base.eid = base.baseId = fmt::format("B-{}", computerPlayer.uid);
  base.playerName = computerPlayer.name;
  base.level = computerPlayer.commonsLevel;
  base.groupData.reset();
  base.combatId.clear();
  base.incomingRallies.clear();
  WorldShared::EntityAttributeUtils::RemoveByType(base, WorldShared::CombatUtils::METHOD_ATTACK_SHIELD);
  RemoveDamage(base);
  EntityAttribute* commons = engine::Find(base.attributes, EntityAttribute::COMMONS_LEVEL, &EntityAttribute::type);
  if (commons) commons->data = computerPlayer.commonsLevel;
  base.configId = FindOrCreatePlayer(call, base.uid)["account"]["commanders"][0]["commanderId"].Text();
  WorldShared::ArmyPowerUtils::WriteArmyPower(base, 0);  // otherwise, UpdatePower would keep the copied one
  UpdatePower(call, base);
  const HexPos freeHex = FindFreeHex(world, base, near);
  if (freeHex == HexPos::Invalid) return nullptr;
  UpdateAllianceFields(call, base);
  SetBasePosition(call, base, freeHex);
  return world.FindEntity(base.eid);
}

namespace {

// ---- Data for clients

// Clients register with each new connection. Computer players rest while nobody is connected, so this also makes them
// go on.
void Register(Call& call) {
  World::Of(call).StopWatching(call.Uid());
  ScheduleRaids(call);
  ScheduleTalk(call);
  const Json alliance = AllianceOf(call, call.Uid());
  if (alliance.IsNull()) return;
  ScheduleMemberActivity(call, alliance);
  for (const AvE::AvEData& run : RunsOf(call, Aid(alliance))) ScheduleMateSteps(call, run);
}

void SendSectors(Call& call) {
  World& world = World::Of(call);
  std::vector<SectorData> changedSectors;
  std::set<std::int32_t> sentIndices;
  for (const Json& request : call.data["sectors"].Items()) {
    const auto index = static_cast<std::int32_t>(request["index"].Integer(-1));
    if (index < 0 || index >= ContinentUtils::GetSectorCount(world.Context())) continue;
    if (request["watch"].Bool()) world.Watch(call.Uid(), index);
    if (!request["fetch"].Bool() || !sentIndices.insert(index).second) continue;
    SectorData sector = world.Sector(index);
    if (sector.ts > request["ts"].Integer()) changedSectors.push_back(std::move(sector));
  }
  call.result = engine::WriteRecord(changedSectors);
  for (const auto& [eid, route] : world.patrols) {
    const World::Entity army = world.FindEntity(eid);
    if (army && !call.state["patrols"].Has(eid)) SchedulePatrol(call, army);
  }
}

// Sends the number of the sector with the player's base, for clients that are not connected to the push socket.
void SendSectorId(Call& call) {
  const World& world = World::Of(call);
  const World::Entity base = OwnBase(call);
  if (!base) return call.Refuse();
  const WorldShared::SectorPos sector = ContinentUtils::HexToSector(world.Context(), base->pos.next);
  call.result = Json::Table({{"id", ContinentUtils::GetSectorIndex(world.Context(), sector)}});
}

void SendSector(Call& call) {
  const World& world = World::Of(call);
  const std::int32_t index = engine::TextToInteger<std::int32_t>(call.pathSuffix).value_or(-1);
  if (index < 0 || index >= ContinentUtils::GetSectorCount(world.Context())) return call.Refuse();
  call.result = engine::WriteRecord(world.Sector(index));
}

template <auto find>
void SendById(Call& call) {
  const World& world = World::Of(call);
  call.result = Json::List();
  for (const Json& id : call.data["ids"].Items()) {
    if (const auto found = (world.*find)(id.Text())) call.result.Append(engine::WriteRecord(found));
  }
}

void SendByType(Call& call) {
  call.result = Json::List();
  for (const auto& entity : World::Of(call).Context().continent().GetAllEntities()) {
    if (std::to_string(static_cast<int>(entity->type)) == call.pathSuffix)
      call.result.Append(engine::WriteRecord(entity));
  }
}

// Sends what the overview of the continent shows: the bases of the player and their alliance, all sacred sites, and the
// alliances' homes.
void SendOverviewEntities(Call& call) {
  using WorldShared::EntityType;
  const World::Entity ownBase = OwnBase(call);
  call.result = Json::List();
  for (const auto& entity : World::Of(call).Context().continent().GetAllEntities()) {
    const bool isFriend =
        ownBase && (entity->uid == ownBase->uid || (ownBase->aid != 0 && entity->aid == ownBase->aid));
    const bool isShown = entity->type == EntityType::AllianceHome || entity->type == EntityType::SacredSite ||
                         (entity->type == EntityType::Base && isFriend);
    if (isShown) call.result.Append(engine::WriteRecord(entity));
  }
}

bool Matches(const ObjectData& object, const WorldShared::FindObjectCommand& wanted) {
  const std::string kind = wanted.configId.value_or("");
  return (kind.empty() || object.configId == kind) && (wanted.level <= 0 || object.commanderLv == wanted.level) &&
         (wanted.armyPower <= 0 || static_cast<float>(object.armyPower) <= wanted.armyPower);
}

// Tries the wanted types in order, and returns the position of the nearest object that matches. If `isFree`, nobody
// may be on their way there.
HexPos FindNearest(const World& world, const EntityData& base, const WorldShared::FindObjectCommand& wanted,
                   bool isFree) {
  constexpr std::size_t kMaxTypes = 2;  // only two exist
  const auto& continent = world.Context().continent();
  for (const WorldShared::ObjectType type : wanted.objectTypes | std::views::take(kMaxTypes)) {
    const auto isMatch = [&](HexPos pos) {
      const World::Object object = continent.GetObjectAt(pos);
      return object && object->type == type && !continent.GetOwnerAt(pos) && Matches(*object, wanted) &&
             (!isFree || continent.GetEntitiesAtOrEnrouteTo(pos).empty()) &&
             (type != WorldShared::ObjectType::Harvestable ||
              WorldShared::HarvestUtils::HasRewardsForFaction(world.Context(), *object, base.faction));
    };
    const HexPos found = WorldShared::HexUtils::IterateBFS(base.pos.next, isMatch, nullptr, continent.Width());
    if (found != HexPos::Invalid) return found;
  }
  return HexPos::Invalid;
}

void FindObject(Call& call) {
  const World& world = World::Of(call);
  const auto request = engine::ReadRecordText<WorldShared::FindObjectCommand>(call.data["cmdData"].Text());
  const World::Entity base = OwnBase(call);
  const WorldShared::FindObjectCommand sameKind{.objectTypes = request.objectTypes, .configId = request.configId};
  const WorldShared::FindObjectCommand any{.objectTypes = request.objectTypes};  // better than none
  HexPos found = HexPos::Invalid;
  for (const auto* command : {&request, &sameKind, &any}) {
    for (const bool isFree : {true, false}) {
      if (base && found == HexPos::Invalid) found = FindNearest(world, *base, *command, isFree);
    }
  }
  call.result = MakeResponse("FindObjectResponse");
  call.result.Set("pos", engine::WriteRecord(found));
}

void SendTargetInfo(Call& call) {
  call.result.Set("stealableResources", engine::WriteRecord(StealableGoods(call, Hux::Dot::Long("uid", call.data))));
}

// ---- Scripts

void ChangeEntity(Call& call, const std::string& eid) {
  World& world = World::Of(call);
  const World::Entity existing = world.FindEntity(eid);
  if (call.data["remove"].Bool()) {
    if (!existing) return call.Refuse("unknown entity " + eid);
    return world.Remove(call, existing);
  }
  constexpr std::int64_t kStrangerUid = 900;
  EntityData entity = existing ? *existing
                               : EntityData(EntityType::Army, world.Cid(), call.data["uid"].Integer(kStrangerUid), eid,
                                            WorldShared::EntityFaction::Kovant, {}, 1);
  if (!existing) {
    const Json& commanders = call.Get<ComputerPlayers>().data["commanders"][Factions::Kovant];
    const auto choice = static_cast<std::uint32_t>(WylCommon::HashUtils::sGenHash(eid).Value());
    entity.configId = commanders[choice % commanders.Size()].Text();
  }
  if (const Json& record = call.data["record"]; record.IsTable())
    engine::RecordReader("the record").Read(record, entity);
  entity.eid = eid;
  if (call.data.Has("at")) {
    const HexPos at = ReadColumnAndRow(call.data["at"]);
    entity.pos = EntityPosData(at, at, 0, 0);
  }
  if (!ContinentUtils::IsValidPos(world.Context(), entity.pos.next))
    return call.Refuse("\"at\" must be a position on the continent");
  if (call.data.Has("to")) {
    world.March(call, entity, ReadColumnAndRow(call.data["to"]));
    ScheduleArrival(call, eid);
  } else {
    world.Put(call, entity);
  }
  call.result = engine::WriteRecord(world.FindEntity(eid));
}

void ChangeObject(Call& call, const std::string& oid) {
  World& world = World::Of(call);
  const World::Object existing = world.FindObject(oid);
  if (call.data["remove"].Bool()) {
    if (!existing) return call.Refuse("unknown object " + oid);
    return world.Remove(call, existing);
  }
  ObjectData object =
      existing ? *existing
               : ObjectData(WorldShared::ObjectType::Harvestable, world.Cid(), oid, "wmh_timber", HexPos::Invalid);
  if (const Json& record = call.data["record"]; record.IsTable())
    engine::RecordReader("the record").Read(record, object);
  object.oid = oid;
  if (call.data.Has("at")) object.pos = ReadColumnAndRow(call.data["at"]);
  if (!ContinentUtils::IsValidPos(world.Context(), object.pos))
    return call.Refuse("\"at\" must be a position on the continent");
  world.Put(call, object);
  call.result = engine::WriteRecord(object);
}

// {"eid": "raider", "at": [31, 29]} puts an army on the map, or moves it.
void ChangeWorld(Call& call) {
  const std::string eid(call.data["eid"].Text());
  const std::string oid(call.data["oid"].Text());
  if (eid.empty() && oid.empty()) return call.Refuse("\"eid\" or \"oid\" is missing");
  try {
    if (eid.empty()) {
      ChangeObject(call, oid);
    } else {
      ChangeEntity(call, eid);
    }
  } catch (const std::runtime_error& error) {  // invalid values
    call.Refuse(error.what());
  }
}

const Routes routes({{"GET /world/data", SendWorldData},
                     {"GET /world/entities/*", SendWorldData},
                     {"GET /world/continent/*", SendContinent},
                     {"GET /world/continents/list", ListContinents},
                     {"GET /world/changeContinent/*",
                      [](Call& call) { call.Refuse("^There is only one continent here."); }},
                     {"GET /world/continent/hexTypes/*", SendMap<&World::hexTypes>},
                     {"GET /world/continent/hexTiers/*", SendMap<&World::hexTiers>},
                     {"GET /world/map/hexTypes/*", SendMap<&World::hexTypes>},
                     {"GET /world/entitiesById/*", SendById<&World::FindEntity>},
                     {"GET /world/entitiesByType/*", SendByType},
                     {"GET /world/objectsById/*", SendById<&World::FindObject>},
                     {"GET /world/entitiesForOverview", SendOverviewEntities},
                     {"GET /world/fetchTargetInfo/*", SendTargetInfo},
                     {"GET /worldMap/requestSectorId", SendSectorId},
                     {"GET /worldMap/sector/*", SendSector},
                     {"POST /world/cmd/FindObjectCommand/*", FindObject},
                     {"POST /world/teleportBase/*", TeleportBase},
                     {"SOCKET portal/register", Register},
                     {"SOCKET portal/sector-request", SendSectors},
                     {"SCRIPT world", ChangeWorld}});

}  // namespace
}  // namespace standins
