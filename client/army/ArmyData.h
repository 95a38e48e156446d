#pragma once

#include <cstdint>
#include <string>
#include <vector>

// A deck as a record of its own. The decks that armies march with are those of CommanderData.
struct ArmyData {
  struct UnitInfo {
    std::string Id;  // empty when nobody is in the slot

    static void describe(auto& type) { Fields<&UnitInfo::Id>(type); }
  };

  std::vector<UnitInfo> unitInfos;  // one for each slot
  std::int64_t uid = 0;             // whose it is
  std::string _id;
  std::int32_t index = 0;  // among those of its commander
  std::string deckName;
  bool isDefault = false;
  std::int32_t _ts = 0;

  static void describe(auto& type) {
    Fields<&ArmyData::unitInfos, &ArmyData::uid, &ArmyData::_id, &ArmyData::index, &ArmyData::deckName,
           &ArmyData::isDefault, &ArmyData::_ts>(type);
  }
};
