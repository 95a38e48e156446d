#pragma once

#include <string>

// What the mode of the campaign begins with.
struct CampaignModeInitData {
  std::string nid;  // the node that the player is to see; empty: the next one
};
