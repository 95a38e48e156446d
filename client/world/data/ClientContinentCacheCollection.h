#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/OpenHexMap.h"
#include "client/rules/world/SectorData.h"
#include "client/world/data/RefSets.h"

// Everything that the client knows of a continent: what the sectors around the camera and the player's own entities
// brought. Records are shared, not copied: who compares two of them sees whether anything is new. Main thread.
class ClientContinentCacheCollection : public WorldShared::ContinentCacheCollection {
 public:
  ClientContinentCacheCollection(std::shared_ptr<const WorldShared::HexTypeMap> hexTypeMap,
                                 std::shared_ptr<const WorldShared::TierMap> tierMap, std::int32_t continentWidth,
                                 std::int32_t continentHeight);

  EntityRefSet activeEntities;  // by the sectors in view
  ObjectRefSet activeObjects;
  EntityRefSet entityRefs;             // by all sectors that are held
  WorldShared::OpenHexMap openHexMap;  // what rests on the continent blocks the cells that it covers
  const std::int32_t continentWidth;
  const std::int32_t continentHeight;

  // Takes the record, unless it is older than the present one of its entity, or the same. Null says nothing, as below.
  void AddOrUpdate(const std::shared_ptr<WorldShared::EntityData>& entity);
  void Remove(std::string_view entityId);  // from all but the sets of references; nothing happens where it is unknown

  // Takes the record, and puts it in place of what else stands on its cell.
  void AddOrUpdate(const std::shared_ptr<WorldShared::ObjectData>& object);
  // What does not fit on the map throws std::runtime_error and changes nothing.
  void AddObjectToMaps(const std::shared_ptr<WorldShared::ObjectData>& object);
  void RemoveObjectFromMaps(const WorldShared::ObjectData& object);

  // What a sector of the continent lists now, in place of the record before, if there was one. What no sector lists any
  // more is gone, unless it is known to be in another one.
  void Update(const WorldShared::ContinentContext& context, const WorldShared::SectorData* old,
              const WorldShared::SectorData& sector, bool isActive);
  void SetActive(std::int32_t sectorIndex, const WorldShared::SectorData& sector, bool isActive);

  bool IsValidPos(HexPos pos) const {
    return pos.q >= 0 && pos.r >= 0 && pos.q < continentWidth && pos.r < continentHeight;
  }

 private:
  struct Footprint {
    HexPos pos = HexPos::Invalid;  // of what covers nothing
    bool isBase = false;
    bool operator==(const Footprint&) const = default;
  };
  using CoverHexes = void (WorldShared::OpenHexMap::*)(HexPos);
  void UpdateEntities(const WorldShared::ContinentContext& context, const WorldShared::SectorData* old,
                      const WorldShared::SectorData& sector, bool isActive);
  void UpdateObjects(const WorldShared::SectorData* old, const WorldShared::SectorData& sector, bool isActive);
  void LiftObject(const WorldShared::ObjectData& object);
  bool StandsThere(const WorldShared::ObjectData& object) const;  // as far as is known
  static Footprint FootprintOf(const WorldShared::EntityData& entity);
  void Cover(const Footprint& footprint, CoverHexes hex, CoverHexes area);
  void Cover(HexPos pos, std::int32_t radius, CoverHexes hex, CoverHexes area);
};
