#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/OpenHexMap.h"
#include "client/rules/world/SectorData.h"
#include "client/world/data/RefSets.h"

// Everything that the client knows about a continent, from the sectors around the camera and from the player's own
// entities. Records are shared, not copied, so comparing two pointers shows whether anything has changed. Main thread
// only.
class ClientContinentCacheCollection : public WorldShared::ContinentCacheCollection {
 public:
  ClientContinentCacheCollection(std::shared_ptr<const WorldShared::HexTypeMap> hexTypeMap,
                                 std::shared_ptr<const WorldShared::TierMap> tierMap, std::int32_t continentWidth,
                                 std::int32_t continentHeight);

  EntityRefSet activeEntities;  // entities in the sectors in view
  ObjectRefSet activeObjects;
  EntityRefSet entityRefs;             // entities in all loaded sectors
  WorldShared::OpenHexMap openHexMap;  // resting entities and objects block the cells that they cover
  const std::int32_t continentWidth;
  const std::int32_t continentHeight;

  // Stores the record, unless the known record of its entity is at least as new. Ignores null.
  void AddOrUpdate(const std::shared_ptr<WorldShared::EntityData>& entity);
  void Remove(std::string_view entityId);  // leaves the reference sets unchanged; ignores unknown ids

  // Stores the record, which replaces any other object on its cell. Ignores null.
  void AddOrUpdate(const std::shared_ptr<WorldShared::ObjectData>& object);
  // Throws std::runtime_error and changes nothing if the object doesn't fit the map, for example because its cell is
  // taken.
  void AddObjectToMaps(const std::shared_ptr<WorldShared::ObjectData>& object);
  // Throws std::runtime_error and changes nothing if the object isn't on the map.
  void RemoveObjectFromMaps(const WorldShared::ObjectData& object);

  // Replaces what the sector listed before; `oldSector` is null for a new sector. Entities and objects that are no
  // longer in any sector are removed, unless they are known to be in another one.
  void Update(const WorldShared::ContinentContext& context, const WorldShared::SectorData* oldSector,
              const WorldShared::SectorData& sector, bool isActive);
  void SetActive(std::int32_t sectorIndex, const WorldShared::SectorData& sector, bool isActive);

  bool IsValidPos(HexPos pos) const {
    return pos.q >= 0 && pos.r >= 0 && pos.q < continentWidth && pos.r < continentHeight;
  }

 private:
  struct Footprint {
    HexPos pos = HexPos::Invalid;  // Invalid: covers nothing
    bool isBase = false;
    bool operator==(const Footprint&) const = default;
  };
  using CoverHexes = void (WorldShared::OpenHexMap::*)(HexPos);
  void UpdateEntities(const WorldShared::ContinentContext& context, const WorldShared::SectorData* oldSector,
                      const WorldShared::SectorData& sector, bool isActive);
  void UpdateObjects(const WorldShared::SectorData* oldSector, const WorldShared::SectorData& sector, bool isActive);
  void RemoveFromMapsIfCurrent(const WorldShared::ObjectData& object);
  // Whether the known record of the object has the same position.
  bool IsAtKnownPosition(const WorldShared::ObjectData& object) const;
  static Footprint FootprintOf(const WorldShared::EntityData& entity);
  void Cover(const Footprint& footprint, CoverHexes coverHex, CoverHexes coverArea);
  void Cover(HexPos pos, std::int32_t radius, CoverHexes coverHex, CoverHexes coverArea);
};
