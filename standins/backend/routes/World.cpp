// The continent on which everybody plays.

#include <algorithm>
#include <set>

#include "client/rules/data/RulesHelper.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "engine/core/Class.h"
#include "standins/backend/Continent.h"
#include "standins/backend/ReplyForm.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Refreshed.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::ContinentUtils;
using WorldShared::EntityAttribute;
using WorldShared::EntityData;
using WorldShared::EntityPosData;
using WorldShared::ObjectData;
using WorldShared::SectorData;

const std::string kContinent = "c1";
constexpr std::string_view kMap = "m1";

// A new player's base has no time yet.
bool IsSettled(const Json& entity) { return entity["ts"].Integer() > 0; }

// What is drawn, and what players have there. Theirs is kept with them.
class World : public Service {
 public:
  void Load(Call& call) override;

  Json properties;
  engine::Bytes hexTypes, hexTiers;
  std::unique_ptr<Ground> ground;
  std::map<std::int64_t, std::set<std::int32_t>> watched;  // the sectors that each player looks at

  SectorData Sector(std::int32_t index) const;

 private:
  void AddObjects(Call& call, const Json& objects);
  void AddNeighbor(std::int64_t uid, const Json& neighbor);
};

void World::Load(Call& call) {
  const Continent drawn = ReadContinent(call.package, kContinent);
  properties = drawn.data["properties"];
  hexTypes = Pack(engine::AsBytes(drawn.hexTypes));
  hexTiers = Pack(engine::AsBytes(drawn.hexTiers));
  ground = std::make_unique<Ground>(drawn, kContinent);
  AddObjects(call, drawn.data["objects"]);
  std::int64_t uid = 0;  // below those of players
  for (const Json& neighbor : drawn.data["neighbors"].Items()) AddNeighbor(++uid, neighbor);
  for (const Json& player : call.players.All()) {
    for (const Json& entity : player["world"]["userEntities"].Items()) {
      if (IsSettled(entity)) ground->Add(engine::ReadRecord<std::shared_ptr<EntityData>>(entity));
    }
  }
}

void World::AddObjects(Call& call, const Json& objects) {
  WorldRules rules;
  const DataFiles::Files& files = call.Get<DataFiles>().Of("world");
  for (const char* name : {"WorldHarvestables.json", "WorldNPCs.json"}) {
    RulesHelper::PopulateTable(rules, files.at(name), name);
  }
  for (const auto& [configId, places] : objects.Members()) {
    const WorldHarvestableConfig* harvestable = rules.WorldHarvestables.Find(configId);
    const WorldNPCConfig* camp = rules.WorldNPCs.Find(configId);
    for (const Json& place : places.Items()) {
      const HexPos pos = ReadPlace(place);
      const auto type = camp ? WorldShared::ObjectType::Attackable : WorldShared::ObjectType::Harvestable;
      const auto object =
          std::make_shared<ObjectData>(type, kContinent, "O" + pos.ToString(), std::string(configId), pos);
      object->tier = ground->continent().GetTierAt(pos);
      if (harvestable && !harvestable->quantityPerTier.empty()) {
        const std::size_t last = harvestable->quantityPerTier.size() - 1;
        object->quantity = harvestable->quantityPerTier[std::min<std::size_t>(std::max(object->tier - 1, 0), last)];
      }
      if (camp) {
        object->commanderId = camp->commanderId;
        object->commanderLv = camp->commanderLv;
      }
      ground->Add(object);
    }
  }
}

void World::AddNeighbor(std::int64_t uid, const Json& neighbor) {
  const HexPos pos = ReadPlace(neighbor["pos"]);
  const bool isKovant = neighbor["faction"].Text() == "Kovant";
  const std::string name(neighbor["name"].Text());
  const auto base =
      std::make_shared<EntityData>(WorldShared::EntityType::Base, kContinent, uid, "B-" + name,
                                   isKovant ? WorldShared::EntityFaction::Kovant : WorldShared::EntityFaction::Tehlani,
                                   EntityPosData(pos, pos, 0, 0), 1);
  base->baseId = base->eid;
  base->playerName = name;
  base->ts = 1;
  const auto add = [&](std::string_view type, double value) {
    EntityAttribute attribute;
    attribute.type = type;
    attribute.data = value;
    attribute.source = EntityAttribute::SOURCE_BASE;
    WorldShared::EntityAttributeUtils::AddAttribute(*base, attribute);
  };
  add(EntityAttribute::COMMONS_LEVEL, neighbor["commons"].Number());
  add(EntityAttribute::BASE_GATE_LEVEL, neighbor["gate"].Number());
  if (neighbor["shield"].Bool()) add(WorldShared::CombatUtils::METHOD_ATTACK_SHIELD, 1);
  ground->Add(base);
}

// As old as the latest of what is there, and never 0, which is what clients say who have nothing of it.
SectorData World::Sector(std::int32_t index) const {
  SectorData sector(ContinentUtils::GetSectorPos(*ground, index));
  sector.ts = 1;
  for (const auto& entity : ground->continent().GetAllEntities()) {
    if (ContinentUtils::HexToSector(*ground, entity->pos.next) != sector.pos) continue;
    sector.entities[entity->eid] = entity;
    sector.ts = std::max(sector.ts, entity->ts);
  }
  for (const auto& object : ground->continent().GetAllObjects()) {
    if (ContinentUtils::HexToSector(*ground, object->pos) == sector.pos) sector.objects[object->oid] = object;
  }
  return sector;
}

void ShowContinent(Call& call) {
  if (call.rest != kMap) return call.Refuse("ID_ZENTRO_ERROR_UNKNOWN");
  call.result = Json::Table({{"cid", kContinent},
                             {"configSet", WorldShared::ContinentFacade::DEFAULT_CONFIG_SET_NAME},
                             {"properties", call.Get<World>().properties}});
}

template <engine::Bytes World::*map>
void SendMap(Call& call) {
  if (call.rest == kMap) {
    call.file = call.Get<World>().*map;
  } else {
    call.status = 404;
  }
}

// A new player's base comes to the nearest free place, and those who look there see it.
void Settle(Call& call, Json base) {
  World& world = call.Get<World>();
  const auto entity = engine::ReadRecord<std::shared_ptr<EntityData>>(base);
  const auto isFree = [&](HexPos pos) {
    return WorldShared::WorldUtils::CanPlaceBaseAtHex(*world.ground, *entity, pos);
  };
  const HexPos home =
      WorldShared::HexUtils::IterateBFS(entity->pos.next, isFree, nullptr, world.ground->continent().Width());
  if (home == HexPos::Invalid) throw std::runtime_error("the continent is full");
  entity->pos = EntityPosData(home, home, 0, 0);
  entity->ts = call.NowMS();
  base.Set("pos", engine::WriteRecord(entity->pos));
  base.Set("ts", entity->ts);
  world.ground->Add(entity);

  const WorldShared::ContinentContext& ground = *world.ground;
  const int index = ContinentUtils::GetSectorIndex(ground, ContinentUtils::HexToSector(ground, home));
  for (const auto& [uid, sectors] : world.watched) {
    if (sectors.contains(index))
      call.Tell(uid, "sectorsChanged", engine::WriteRecord(std::vector{world.Sector(index)}));
  }
}

// What the player has there; lists travel as text.
void ShowPlace(Call& call) {
  const Json& place = call.player["world"];
  for (const Json& entity : place["userEntities"].Items()) {
    if (!IsSettled(entity)) Settle(call, entity);
  }
  for (const auto& [name, value] : place.Members()) {
    call.result.Set(name, value.IsList() ? Json(value.ToText()) : value);
  }
}

void Register(Call& call) { call.Get<World>().watched.erase(Uid(call.player)); }

void SendSectors(Call& call) {
  World& world = call.Get<World>();
  std::vector<SectorData> changed;
  for (const Json& wanted : call.data["sectors"].Items()) {
    const auto index = static_cast<std::int32_t>(wanted["index"].Integer(-1));
    if (index < 0 || index >= ContinentUtils::GetSectorCount(*world.ground)) continue;
    if (wanted["watch"].Bool()) world.watched[Uid(call.player)].insert(index);
    if (!wanted["fetch"].Bool()) continue;
    SectorData sector = world.Sector(index);
    if (sector.ts > wanted["ts"].Integer()) changed.push_back(std::move(sector));
  }
  call.result = engine::WriteRecord(changed);
}

const Routes routes({{"GET /world/data", ShowPlace},
                     {"GET /world/entities/*", ShowPlace},
                     {"GET /world/continent/*", ShowContinent},
                     {"GET /world/continent/hexTypes/*", SendMap<&World::hexTypes>},
                     {"GET /world/continent/hexTiers/*", SendMap<&World::hexTiers>},
                     {"GET /world/map/hexTypes/*", SendMap<&World::hexTypes>},
                     {"SOCKET portal/register", Register},
                     {"SOCKET portal/sector-request", SendSectors}});

}  // namespace
}  // namespace standins
