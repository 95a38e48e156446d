#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RequirementsConfig.h"

// Something that a player unlocks once.
struct UnlocksConfig : RequirementsConfig {
  // Parts of unlock ids. For rallies, a faction's name follows.
  static constexpr std::string_view HARVEST_RALLY = "harvestRally";
  static constexpr std::string_view NPC_RALLY = "npcRally";
  static constexpr std::string_view AVE = "AvE";

  std::string id;
  std::string preReqId;  // another unlock that the player needs first; empty: none
  std::vector<RedeemerObject> tehlani_unlockedRedeemers;
  std::vector<RedeemerObject> kovant_unlockedRedeemers;
  std::string title;
  std::string description;
  std::string aspirational;  // description on cards of upcoming unlocks
  std::string aspirationalTitle;
  std::string autoUpgrade;  // id of the building that the unlock upgrades immediately
  std::string spriteName;
  std::string featureKill;  // the unlock is hidden while this feature is switched off; empty: never

  std::string GetFullTexturePath() const { return "Bundles/UITextures/" + spriteName; }

  static void describe(auto& type) {
    RequirementsConfig::describe(type);
    Fields<&UnlocksConfig::id, &UnlocksConfig::preReqId, &UnlocksConfig::tehlani_unlockedRedeemers,
           &UnlocksConfig::kovant_unlockedRedeemers, &UnlocksConfig::title, &UnlocksConfig::description,
           &UnlocksConfig::aspirational, &UnlocksConfig::aspirationalTitle, &UnlocksConfig::autoUpgrade,
           &UnlocksConfig::spriteName, &UnlocksConfig::featureKill>(type);
  }
};
