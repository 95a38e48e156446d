#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/social/Alliance.h"

// What the player enters to found an alliance or to edit their own.
struct AllianceDetails {
  static constexpr const char* kMemberJoinRequirementChaseScorePath = "gamestats.pcs";

  std::int32_t badgeId = 0;
  std::string pubType = "o";  // see AlliancesConfig::pubTypes
  std::string allianceName, allianceTag, allianceMessage;
  std::int32_t minChaseScore = 0;  // renown that a player needs to join
  std::int32_t numFreeEdits = 0;   // remaining free changes of the alliance's name or tag
  bool aveAnyoneKickoff = true;

  AllianceDetails() = default;
  explicit AllianceDetails(const Hux::Zentro::Alliance& alliance);

  bool isPublic() const { return pubType == "o"; }
  void TogglePublic() { pubType = isPublic() ? "p" : "o"; }
  void ToggleKickoff() { aveAnyoneKickoff = !aveAnyoneKickoff; }
  void CycleMinChaseScore();  // raises it by one step; after the maximum, continues with 0
  // Whether the player has changed the name or tag to one that the alliance does not have yet.
  bool IsRenamed(const AllianceDetails& from, const Hux::Zentro::Alliance& now) const {
    return (allianceName != from.allianceName && allianceName != now.name) ||
           (allianceTag != from.allianceTag && allianceTag != now.tag);
  }
  static std::vector<RedeemerObject> RenameCost();  // price of a rename after the free changes
  Hux::Zentro::AllianceCreateData ToAllianceCreateData() const;
};
