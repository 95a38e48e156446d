#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "client/rules/world/EntityData.h"

namespace WorldShared {

enum class ObjectType { Harvestable, Attackable };

// Something to harvest, or a target that the computer defends. A hex has one at most.
struct ObjectData {
  std::string cid;
  std::string oid;
  std::string configId;  // id of its row
  ObjectType type{};
  HexPos pos;
  std::int32_t quantity = 0;  // units left to harvest; -1: unlimited
  std::int32_t radius = 0;    // 0: covers its hex and its two southern neighbors; 1: all hexes within two steps
  std::string sourceId;
  std::int64_t aid = 0;
  std::int64_t expireTS = 0;
  std::int64_t refreshTS = 0;
  // Only for targets:
  std::optional<LootTable> lootData;
  std::string commanderId;
  std::int32_t commanderLv = 0;
  std::int32_t armyPower = 0;
  std::int32_t tier = 0;  // also set for harvestable objects

  ObjectData() = default;
  ObjectData(ObjectType type, std::string cid, std::string oid, std::string configId, HexPos pos)
      : cid(std::move(cid)), oid(std::move(oid)), configId(std::move(configId)), type(type), pos(pos) {}

  static void describe(auto& type) {
    Fields<&ObjectData::cid, &ObjectData::oid>(type);
    type.field("configId", &ObjectData::configId).tag("c");
    type.field("type", &ObjectData::type).tag("t");
    Fields<&ObjectData::pos>(type);
    type.field("quantity", &ObjectData::quantity).tag("q");
    type.field("radius", &ObjectData::radius).tag("r");
    type.field("sourceId", &ObjectData::sourceId).tag("s");
    Fields<&ObjectData::aid>(type);
    type.field("expireTS", &ObjectData::expireTS).tag("ets");
    type.field("refreshTS", &ObjectData::refreshTS).tag("rts");
    type.field("lootData", &ObjectData::lootData).tag("ld");
    type.field("commanderId", &ObjectData::commanderId).tag("ci");
    type.field("commanderLv", &ObjectData::commanderLv).tag("cl");
    type.field("armyPower", &ObjectData::armyPower).tag("ap");
    Fields<&ObjectData::tier>(type);
  }
};

}  // namespace WorldShared
