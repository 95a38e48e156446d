#pragma once

struct CampaignInitialized {};  // the player is on his way to the campaign's map
