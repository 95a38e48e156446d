#pragma once

#include <cstdint>
#include <string>
#include <vector>

// A stored deck record. The decks that armies march with are in CommanderData.
struct ArmyData {
  struct UnitInfo {
    std::string Id;  // empty if the slot is empty

    static void describe(auto& type) { Fields<&UnitInfo::Id>(type); }
  };

  std::vector<UnitInfo> unitInfos;  // one for each slot
  std::int64_t uid = 0;             // user id of the owner
  std::string _id;
  std::int32_t index = 0;  // position among the commander's decks
  std::string deckName;
  bool isDefault = false;
  std::int32_t _ts = 0;

  static void describe(auto& type) {
    Fields<&ArmyData::unitInfos, &ArmyData::uid, &ArmyData::_id, &ArmyData::index, &ArmyData::deckName,
           &ArmyData::isDefault, &ArmyData::_ts>(type);
  }
};
