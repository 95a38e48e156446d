#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// What becomes of the home base's scene, for the stores of all families.

struct RegionInitialized {  // it is being set up
  std::string baseId;
};
struct RegionManagerInit {};  // its camera has arrived
struct RegionShutdown {};     // it goes
struct RegionOfferPopupClosed {};

// The player has tapped something in it that is no building. Each kind has a class of its own.
struct RegionObjectClicked {
  engine::Ref<engine::SceneObject> RegionObject;
  std::string fromMode;
};
struct PerchObjectClicked : RegionObjectClicked {};
struct ChallengeGiverClicked : RegionObjectClicked {};
struct QuestGiverClicked : RegionObjectClicked {};
struct CampaignClicked : RegionObjectClicked {};

struct UnlockObjectTapped {  // the lock over something in it
  std::string unlockId;
};
