/*
 * Builds the small world that the tests and the benchmark run on: a square continent with uniform
 * terrain, plus entities and objects to put into its caches. The caches are created first and
 * handed to the context, which owns them from then on. The functions are inline because several
 * source files include this header.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "client/world/data/ClientContinentContext.h"

// For tests: an empty continent of plains, as the client knows it.
inline std::shared_ptr<ClientContinentContext> ClientContinentForTest(std::int32_t size = 16,
                                                                      std::int32_t sectorSize = 4,
                                                                      bool isInstancedMap = false) {
  WorldShared::HexGrid<std::int32_t> plains(size, size);
  WorldShared::HexGrid<std::int32_t> tiers(size, size);
  for (std::int32_t r = 0; r < size; ++r) {
    // The grid stores plain integers, hence the cast of the enum value.
    std::fill_n(plains.Row(r), size, static_cast<std::int32_t>(WorldShared::eHexType::Plains));
    std::fill_n(tiers.Row(r), size, 1);
  }
  WorldShared::ContinentData data;
  data.properties.width = data.properties.height = size;
  // The default sizes give 16 / 4 = 4 sectors along each side.
  data.properties.sectorWidth = data.properties.sectorHeight = sectorSize;
  data.properties.isInstancedMap = isInstancedMap;
  return std::make_shared<ClientContinentContext>(
      "c1", data,
      std::make_unique<ClientContinentCacheCollection>(std::make_shared<WorldShared::HexTypeMap>(std::move(plains)),
                                                       std::make_shared<WorldShared::TierMap>(std::move(tiers)), size,
                                                       size));
}

// Creates an entity that rests at `pos`. Of two records of an entity, the one with the greater `ts` is newer.
inline std::shared_ptr<WorldShared::EntityData> EntityForTest(WorldShared::EntityType type, std::string eid, HexPos pos,
                                                              std::int64_t uid, std::int64_t ts = 1) {
  // The same hex is passed as the previous and the next position, which is what makes the entity
  // rest. To get a marching one, change pos.prev afterwards.
  auto entity =
      std::make_shared<WorldShared::EntityData>(type, "c1", uid, std::move(eid), WorldShared::EntityFaction::Tehlani,
                                                WorldShared::EntityPosData(pos, pos, 0, 0), 1);
  entity->ts = ts;
  return entity;
}

// Creates an object centered at `pos`. With a radius of 0 it blocks just that cell.
inline std::shared_ptr<WorldShared::ObjectData> ObjectForTest(WorldShared::ObjectType type, std::string oid, HexPos pos,
                                                              std::int32_t radius = 0) {
  auto object = std::make_shared<WorldShared::ObjectData>(type, "c1", std::move(oid), "row", pos);
  object->radius = radius;
  return object;
}
