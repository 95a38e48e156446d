#pragma once

#include <string>

// Input for CampaignMode.
struct CampaignModeInitData {
  std::string nid;  // the node to point out; empty: none
};
