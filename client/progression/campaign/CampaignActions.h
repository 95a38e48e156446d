#pragma once

#include <string>

// What happens in the campaign, for those who explain it.

struct CampaignInitialized {};   // the player is on his way to the campaign's map
struct CampaignCollectAll {};    // he has taken what it brings each day
struct UnlockCampaignObject {};  // the ship at the shore may be boarded from now on

struct CampaignBoxClosed {  // he has read what somebody says about a node
  std::string nodeId;
};
struct CampaignPanComplete {  // the map shows where he is
  std::string nodeId;
};
struct CampaignMarchBuilderOpened {
  std::string cid;  // the node
};
