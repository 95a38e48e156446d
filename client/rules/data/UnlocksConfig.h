#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RequirementsConfig.h"

// Something that a player unlocks once.
struct UnlocksConfig : RequirementsConfig {
  // Found in the ids of unlocks. A faction's name follows those of rallies.
  static constexpr std::string_view HARVEST_RALLY = "harvestRally";
  static constexpr std::string_view NPC_RALLY = "npcRally";
  static constexpr std::string_view AVE = "AvE";

  std::string id;
  std::string preReqId;  // an unlock that comes first
  std::vector<RedeemerObject> tehlani_unlockedRedeemers;
  std::vector<RedeemerObject> kovant_unlockedRedeemers;
  std::string title;
  std::string description;
  std::string aspirational;  // on the cards of what comes next
  std::string aspirationalTitle;
  std::string autoUpgrade;  // the building that is upgraded at once
  std::string spriteName;
  std::string featureKill;  // the feature that must be switched on for it to be seen

  std::string GetFullTexturePath() const { return "Bundles/UITextures/" + spriteName; }

  static void describe(auto& type) {
    RequirementsConfig::describe(type);
    type.field("id", &UnlocksConfig::id);
    type.field("preReqId", &UnlocksConfig::preReqId);
    type.field("tehlani_unlockedRedeemers", &UnlocksConfig::tehlani_unlockedRedeemers);
    type.field("kovant_unlockedRedeemers", &UnlocksConfig::kovant_unlockedRedeemers);
    type.field("title", &UnlocksConfig::title);
    type.field("description", &UnlocksConfig::description);
    type.field("aspirational", &UnlocksConfig::aspirational);
    type.field("aspirationalTitle", &UnlocksConfig::aspirationalTitle);
    type.field("autoUpgrade", &UnlocksConfig::autoUpgrade);
    type.field("spriteName", &UnlocksConfig::spriteName);
    type.field("featureKill", &UnlocksConfig::featureKill);
  }
};
