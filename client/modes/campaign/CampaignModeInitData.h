#pragma once

#include <string>

// Input for CampaignMode.
struct CampaignModeInitData {
  std::string nid;  // the node that the player is to see; empty: the next one
};
