#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"

// An alliance level.
struct AllianceConfig {
  std::string id;               // the level's number
  std::int32_t allianceXP = 0;  // XP at which the level ends
  std::int32_t maxMembers = 0;
  std::int32_t numElderspires = 0;    // home trees that the alliance may claim
  std::int32_t elderspireRadius = 0;  // in hexes
  std::int32_t elderspireLevel = 0;
  std::int32_t rallySize = 0;
  std::int32_t garrisonSize = 0;
  std::vector<RedeemerObject> tehlaniRedeemers;
  std::vector<RedeemerObject> kovantRedeemers;

  static void describe(auto& type) {
    Fields<&AllianceConfig::id, &AllianceConfig::allianceXP, &AllianceConfig::maxMembers,
           &AllianceConfig::numElderspires, &AllianceConfig::elderspireRadius, &AllianceConfig::elderspireLevel,
           &AllianceConfig::rallySize, &AllianceConfig::garrisonSize, &AllianceConfig::tehlaniRedeemers,
           &AllianceConfig::kovantRedeemers>(type);
  }
};

// A level of sacred sites.
struct SacredSiteLevelupConfig {
  std::string id;
  std::int32_t totalXP = 0;  // XP at which the level begins
  std::int32_t pointsPerMinute = 0;
  std::int32_t bountyPoints = 0;

  static void describe(auto& type) {
    Fields<&SacredSiteLevelupConfig::id, &SacredSiteLevelupConfig::totalXP, &SacredSiteLevelupConfig::pointsPerMinute,
           &SacredSiteLevelupConfig::bountyPoints>(type);
  }
};

// A sacred site.
struct SSConfig {
  std::string id;
  std::string name;  // text key; empty while the site is closed
  std::vector<RedeemerObject> redeemsTehlani;
  std::vector<RedeemerObject> redeemsKovant;
  std::vector<RedeemerObject> redeemsSeasonTehlani;
  std::vector<RedeemerObject> redeemsSeasonKovant;
  std::int32_t shelvesUnlocked = 0;

  static void describe(auto& type) {
    Fields<&SSConfig::id, &SSConfig::name, &SSConfig::redeemsTehlani, &SSConfig::redeemsKovant,
           &SSConfig::redeemsSeasonTehlani, &SSConfig::redeemsSeasonKovant, &SSConfig::shelvesUnlocked>(type);
  }
};
