#pragma once

#include <cstdint>
#include <string>
#include <utility>

// The player's progress with one kind of unit.
struct UnitData {
  std::string id;
  std::int32_t upgradeLevel = 1;  // rank + trainingLevel
  std::int32_t rank = 0;
  std::int32_t trainingLevel = 0;
  std::int64_t ts = 0;  // end of the running upgrade, in milliseconds; 0: none

  UnitData() = default;
  explicit UnitData(std::string id) : id(std::move(id)) {}

  static void describe(auto& type) {
    Fields<&UnitData::id, &UnitData::upgradeLevel, &UnitData::rank, &UnitData::trainingLevel, &UnitData::ts>(type);
  }
};
