#pragma once

#include <string>

// Actions that tell the tutorial and the town what happens in the campaign.

struct CampaignInitialized {};   // the campaign's map is about to open
struct CampaignCollectAll {};    // the player has collected the daily rewards
struct UnlockCampaignObject {};  // the ship that leads to the campaign must now look unlocked

struct CampaignBoxClosed {  // the player has closed a character's text about a node
  std::string nodeId;
};
struct CampaignPanComplete {  // the map has moved to the player's node
  std::string nodeId;
};
struct CampaignMarchBuilderOpened {
  std::string cid;  // the node
};
