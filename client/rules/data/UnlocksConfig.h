#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RequirementsConfig.h"

// Something that a player unlocks once.
struct UnlocksConfig : RequirementsConfig {
  // Parts of unlock ids. Those for rallies are followed by a faction's name.
  static constexpr std::string_view HARVEST_RALLY = "harvestRally";
  static constexpr std::string_view NPC_RALLY = "npcRally";
  static constexpr std::string_view AVE = "AvE";

  std::string id;
  std::string preReqId;  // another unlock that the player needs first; empty: none
  std::vector<RedeemerObject> tehlani_unlockedRedeemers;
  std::vector<RedeemerObject> kovant_unlockedRedeemers;
  std::string title;
  std::string description;
  std::string aspirational;  // for the cards of upcoming unlocks
  std::string aspirationalTitle;
  std::string autoUpgrade;  // id of the building that the unlock upgrades immediately
  std::string spriteName;
  std::string featureKill;  // hidden while this feature is switched off

  std::string GetFullTexturePath() const { return "Bundles/UITextures/" + spriteName; }

  static void describe(auto& type) {
    RequirementsConfig::describe(type);
    Fields<&UnlocksConfig::id, &UnlocksConfig::preReqId, &UnlocksConfig::tehlani_unlockedRedeemers,
           &UnlocksConfig::kovant_unlockedRedeemers, &UnlocksConfig::title, &UnlocksConfig::description,
           &UnlocksConfig::aspirational, &UnlocksConfig::aspirationalTitle, &UnlocksConfig::autoUpgrade,
           &UnlocksConfig::spriteName, &UnlocksConfig::featureKill>(type);
  }
};
