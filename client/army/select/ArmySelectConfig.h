#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Class.h"
#include "engine/core/Math.h"

// How a tag of units and commanders looks.
struct TagInfo {
  std::string TagId;
  engine::Color BackgroundColor;
  bool showInArmySelect = true;

  static void describe(auto& type) {
    type.field("TagId", &TagInfo::TagId);
    type.field("BackgroundColor", &TagInfo::BackgroundColor);
    type.field("showInArmySelect", &TagInfo::showInArmySelect);
  }
};

// The settings of the screens on which armies are chosen.
class ArmySelectConfig : public engine::Asset {
 public:
  std::vector<TagInfo> TagInfos;

  static const ArmySelectConfig* Instance();                 // null when its file is missing
  static const TagInfo* GetTagInfo(std::string_view tagId);  // null, and a log line, when there is none
  static engine::Color GetTagColor(std::string_view tagId);  // gray when there is none

  static void describe(auto& type) { type.field("TagInfos", &ArmySelectConfig::TagInfos); }
};
