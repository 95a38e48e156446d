#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"

// An event in which players score points.
struct ChallengesConfig {
  struct TagInfo {
    std::string tag;
    float scaler = 0;
    std::int32_t subCategories = 0;  // number of subcategories

    static void describe(auto& type) { Fields<&TagInfo::tag, &TagInfo::scaler, &TagInfo::subCategories>(type); }
  };

  std::string id;
  std::string displayType;
  std::string faction;  // "All" for both
  std::string giverId;
  std::string subgiverId;
  std::string keyArtTehlani;
  std::string keyArtKovant;
  std::vector<std::string> spawnConfigs;
  std::vector<std::string> spawnTargets;
  Table<std::vector<std::int32_t>> displayTags;
  std::vector<TagInfo> tags;

  const std::string& GetSpecificGiverId() const { return subgiverId.empty() ? giverId : subgiverId; }
  // Returns the text for the player's faction if there is one, otherwise the text for both.
  std::string GetLocalizedString(std::string_view suffix) const;
  std::string Name() const { return GetLocalizedString("NAME"); }
  std::string Type() const { return GetLocalizedString("TYPE"); }
  std::string Description() const { return GetLocalizedString("DESC"); }
  // Indexes of tags and subcategories start at 0 here, but at 1 in their text keys.
  std::string GetTagName(std::int32_t tagIndex) const;
  std::string GetTagPointLabel(std::int32_t tagIndex) const;
  std::string GetTagDescription(std::int32_t tagIndex) const;
  std::string GetSubCategoryName(std::int32_t tagIndex, std::int32_t subIndex) const;
  std::string GetSubCategoryPoints(std::int32_t tagIndex, std::int32_t subIndex) const;

  static void describe(auto& type) {
    Fields<&ChallengesConfig::id, &ChallengesConfig::displayType, &ChallengesConfig::faction,
           &ChallengesConfig::giverId, &ChallengesConfig::subgiverId, &ChallengesConfig::keyArtTehlani,
           &ChallengesConfig::keyArtKovant, &ChallengesConfig::spawnConfigs, &ChallengesConfig::spawnTargets,
           &ChallengesConfig::displayTags, &ChallengesConfig::tags>(type);
  }
};

struct ChallengesRewardConfig {
  std::string id;
  Table<RedeemerObject> rewards;

  static void describe(auto& type) { Fields<&ChallengesRewardConfig::id, &ChallengesRewardConfig::rewards>(type); }
};
