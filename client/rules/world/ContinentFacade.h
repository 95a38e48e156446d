#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <ranges>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/world/Clock.h"
#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/ContinentData.h"
#include "client/rules/world/EntityMap.h"
#include "client/rules/world/HexMaps.h"
#include "client/rules/world/Spawners.h"

namespace WorldShared {

// All known data of a continent. Whoever owns this object keeps it up to date. Derived classes may add more data.
class ContinentCacheCollection {
 public:
  ContinentCacheCollection(std::shared_ptr<const HexTypeMap> hexTypeMap, std::shared_ptr<const TierMap> tierMap,
                           std::shared_ptr<const SpawnTargetMap> spawnTargetMap, std::unique_ptr<EntityMap> entityMap,
                           std::unique_ptr<ObjectMap> objectMap);
  virtual ~ContinentCacheCollection() = default;

  EntityLookup entityLookup;
  const std::unique_ptr<EntityMap> entityMap;
  ObjectLookup objectLookup;
  const std::unique_ptr<ObjectMap> objectMap;
  const std::shared_ptr<const HexTypeMap> hexTypeMap;
  const std::shared_ptr<const TierMap> tierMap;
  const std::shared_ptr<const SpawnTargetMap> spawnTargetMap;  // used only by the server
};

struct ContinentFacadeData {
  std::string cid;
  std::string configSet;
  ContinentProperties properties;
};

// Lookups on a continent, for rules and screens. An entity occupies only the hex `pos.next` of its record, even if it
// is drawn larger. It stands there if `pos.prev` is the same hex; otherwise it is still marching there. Use this class
// only on the thread that owns the continent.
class ContinentFacade {
 public:
  static constexpr std::string_view DEFAULT_CONFIG_SET_NAME = "default";
  static constexpr std::int64_t kOneYearInMS = 31'536'000'000;

  // `context` and `caches` must outlive the facade, which is usually a member of the context.
  ContinentFacade(const ContinentContext& context, std::string cid, const ContinentData& continentData,
                  const ContinentCacheCollection& caches);

  const std::string& CID() const { return continentData.cid; }
  std::string_view ConfigSet() const;
  std::int32_t Width() const { return continentData.properties.width; }
  std::int32_t Height() const { return continentData.properties.height; }
  std::int32_t SectorWidth() const { return continentData.properties.sectorWidth; }
  std::int32_t SectorHeight() const { return continentData.properties.sectorHeight; }
  bool IsInstancedMap() const { return continentData.properties.isInstancedMap; }
  const std::string& OverviewPrefab() const { return continentData.properties.overviewPrefab; }
  int SacredSiteCount() const { return static_cast<int>(continentData.properties.sacredSites.size()); }
  const SacredSiteProperties* GetSacredSiteInfo(int siteIndex) const;  // null if there is none
  const HexTypeMap& GetHexTypeMap() const { return *caches.hexTypeMap; }
  eBiome GetBiomeAt(HexPos hexPos) const { return caches.hexTypeMap->GetBiomeAt(hexPos); }
  std::int32_t GetTierAt(HexPos hexPos) const { return caches.tierMap->GetAt(hexPos); }

  std::shared_ptr<ObjectData> TryGetObjectData(std::string_view objectId) const;  // null if there is none
  std::shared_ptr<ObjectData> GetObjectData(std::string_view objectId) const;     // throws ObjectNotFoundException
  std::shared_ptr<ObjectData> GetObjectAt(HexPos hexPos) const { return caches.objectMap->Get(hexPos); }
  const ObjectLookup& GetAllObjects() const { return caches.objectLookup; }

  std::shared_ptr<EntityData> TryGetEntity(std::string_view entityId) const;   // null if there is none
  std::shared_ptr<EntityData> GetEntityData(std::string_view entityId) const;  // throws EntityNotFoundException
  const EntityLookup& GetAllEntities() const { return caches.entityLookup; }
  const EntityList& GetEntitiesByUID(std::int64_t uid) const { return caches.entityLookup.GetByUID(uid); }
  void GetEntitiesByUID(std::int64_t uid, std::vector<std::shared_ptr<EntityData>>& entityList) const;
  const EntityList& GetEntitiesByAID(std::int64_t aid) const { return caches.entityLookup.GetByAID(aid); }
  EntityList GetEntityByType(std::int64_t uid, EntityType entityType) const;
  std::shared_ptr<EntityData> GetEntityByCommanderId(std::int64_t uid, std::string_view commanderId) const;

  // Returns the entities of a hex, in the order in which they were added to it. The map must not change during
  // iteration.
  std::span<const std::shared_ptr<EntityData>> GetEntitiesAtOrEnrouteTo(HexPos hexPos) const {
    return caches.entityMap->Get(hexPos);
  }
  auto GetEntitiesAt(HexPos hexPos) const { return std::views::filter(GetEntitiesAtOrEnrouteTo(hexPos), IsStanding()); }
  auto GetIncomingEntitiesAt(HexPos hexPos) const {
    return std::views::filter(GetEntitiesAtOrEnrouteTo(hexPos), std::not_fn(IsStanding()));
  }
  // Counts the entities that stand on the hex and match, up to `max`; 0: no limit.
  std::int32_t CountEntitiesAt(HexPos hexPos, std::int32_t max,
                               const std::function<bool(EntityData&)>& predicate = nullptr) const;
  bool AnyEntitiesAt(HexPos hexPos, const std::function<bool(EntityData&)>& predicate = nullptr) const {
    return CountEntitiesAt(hexPos, 1, predicate) > 0;
  }

  // Returns the owner of the hex. Bases and sites come first, then standing armies, then marching ones; among equals,
  // the earliest. Null if nobody has arrived yet.
  std::shared_ptr<EntityData> GetOwnerAt(HexPos hexPos) const;
  std::shared_ptr<EntityData> GetRallyAt(HexPos) const { return nullptr; }  // always null, because rallies own no hex
  static std::int64_t GetEntityArrivalTime(const EntityData& entity);  // ranks entities for GetOwnerAt, lowest first
  bool IsHexOwner(const EntityData& entityData) const;
  // Compares entities for a selection list: bases come first, then the earliest arrivals. Negative if `e1` comes first.
  static int SortEntitiesForSelection(const EntityData& e1, const EntityData& e2);

  const ContinentContext& context;
  const ContinentCacheCollection& caches;
  const ContinentFacadeData continentData;

 private:
  struct IsStanding {
    bool operator()(const std::shared_ptr<EntityData>& entity) const { return entity->pos.prev == entity->pos.next; }
  };
};

}  // namespace WorldShared
