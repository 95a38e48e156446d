#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/social/Alliance.h"

// What the player enters to found an alliance, or to change his own.
struct AllianceDetails {
  static constexpr const char* kMemberJoinRequirementChaseScorePath = "gamestats.pcs";

  std::int32_t badgeId = 0;
  std::string pubType = "o";  // see AlliancesConfig::pubTypes
  std::string allianceName, allianceTag, allianceMessage;
  std::int32_t minChaseScore = 0;
  std::int32_t numFreeEdits = 0;  // how often its name or tag may still change for nothing
  bool aveAnyoneKickoff = true;

  AllianceDetails() = default;
  explicit AllianceDetails(const Hux::Zentro::Alliance& alliance);

  bool isPublic() const { return pubType == "o"; }
  void TogglePublic() { pubType = isPublic() ? "p" : "o"; }
  void ToggleKickoff() { aveAnyoneKickoff = !aveAnyoneKickoff; }
  void StepMinChaseScore();  // up to the highest one, then back to none
  bool IsRenamed(const AllianceDetails& from) const {
    return allianceName != from.allianceName || allianceTag != from.allianceTag;
  }
  static std::vector<RedeemerObject> RenameCost();  // once no free one is left
  // `from` has what else the alliance keeps.
  Hux::Zentro::AllianceCreateData ToAllianceCreateData(const Hux::Zentro::Alliance* from = nullptr) const;
};
