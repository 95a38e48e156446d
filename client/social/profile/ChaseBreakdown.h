/*
 * Declares a component that ties five score labels to child paths and fills them from a user
 * profile.
 */
#pragma once

#include "engine/scene/Component.h"
#include "toolkit/text/Label.h"

namespace Hux::Zentro {
struct UserProfile;
}

// Shows which parts a player's chase score consists of.
class ChaseBreakdown : public engine::Component {
 public:
  void SetUserProfile(const Hux::Zentro::UserProfile* profile);  // makes the breakdown visible; null changes nothing

  // SetUserProfile dereferences all five references without a check, so the paths given here must
  // match labels in the component's hierarchy.
  static void describe(auto& type) {
    type.field("breakdownChaseScore", &ChaseBreakdown::breakdownChaseScore).ref("ChaseScoreValue");
    type.field("buildingScore", &ChaseBreakdown::buildingScore).ref("Building/BuildingScore");
    type.field("playerLevelScore", &ChaseBreakdown::playerLevelScore).ref("PlayerLevel/PlayerScore");
    type.field("heroScore", &ChaseBreakdown::heroScore).ref("Hero/HeroesScore");
    type.field("troopScore", &ChaseBreakdown::troopScore).ref("Troop/TroopsScore");
  }

 private:
  engine::Ref<toolkit::Label> breakdownChaseScore, buildingScore, playerLevelScore, heroScore, troopScore;
};
