#pragma once

#include <string>

#include "client/rules/data/CombatInstanceData.h"

struct CampaignConfig;

// The opponent and the battlefield at a node of the campaign.
struct CampaignEnemy {
  static CombatInstanceData::Player PlayerOf(const CampaignConfig& node);
  static std::string MapOf(const CampaignConfig& node);
  static std::string CombatStateOf(const CampaignConfig& node);  // id of a CombatStateConfig row
};
