#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// Something that the backend counts of players.
struct StatObject {
  std::string Id;
  std::string DataType;         // "integer", "float", "string" or "json"
  std::string FeatureKill;      // the feature that it belongs to; "" for none
  std::int32_t UIPriority = 0;  // its place in lists
  bool AllianceSort = false;    // the members of an alliance can be sorted by it

  static void describe(auto& type) {
    type.field("sid", &StatObject::Id);
    type.field("dataType", &StatObject::DataType);
    type.field("featureKill", &StatObject::FeatureKill);
    type.field("ui_priority", &StatObject::UIPriority);
    type.field("allianceSort", &StatObject::AllianceSort);
  }
};

using StatObjectDict = std::map<std::string, StatObject, std::less<>>;

}  // namespace Hux::Zentro
