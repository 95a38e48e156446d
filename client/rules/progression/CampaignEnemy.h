#pragma once

#include <string>

#include "client/rules/data/CombatInstanceData.h"

struct CampaignConfig;

// The opponent and the battlefield at a node of the campaign.
struct CampaignEnemy {
  static CombatInstanceData::Player MakePlayer(const CampaignConfig& node);
  static std::string MapName(const CampaignConfig& node);
  static std::string CombatStateConfigId(const CampaignConfig& node);  // id of a CombatStateConfig row
};
