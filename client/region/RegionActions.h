#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// Actions about the home base's scene, for the stores of all families.

struct RegionInitialized {  // the scene is about to be set up; RegionManagerInit follows
  std::string baseId;
};
struct RegionManagerInit {};       // the scene is set up, and the camera has arrived
struct RegionShutdown {};          // the scene is closing
struct RegionOfferPopupClosed {};  // the player has closed an offer that opened in the town

// The player has tapped an object that is not a building. Each kind has its own subclass.
struct RegionObjectClicked {
  engine::Ref<engine::SceneObject> RegionObject;
  std::string fromMode;  // the game mode in which it was tapped
};
struct PerchObjectClicked : RegionObjectClicked {};
struct ChallengeGiverClicked : RegionObjectClicked {};
struct QuestGiverClicked : RegionObjectClicked {};
struct CampaignClicked : RegionObjectClicked {};

struct UnlockObjectTapped {  // a tap on the lock above a locked object
  std::string unlockId;
};
