#pragma once

#include "engine/scene/Component.h"

// What a sacred site looks like. It always looks the same yet.
class SacredSiteControllerBase : public engine::Component {
 public:
  // Known to the rules of the tutorial.
  enum class VisualState {
    Init = 0,
    Empty = 1,
    Tehlani_JumpHarvest = 2,
    Tehlani_InitHarvest = 3,
    Tehlani_PreHarvest = 4,
    Tehlani_Harvest = 5,
    Tehlani_PostHarvest = 6,
    Tehlani_Inactive = 7,
    Tehlani_JumpFight = 8,
    Tehlani_InitFight = 9,
    Tehlani_PreFight = 10,
    Tehlani_Fight = 11,
    Tehlani_PostFight = 12,
    Tehlani_InitializeDestruction = 13,
    Tehlani_PreAssault = 14,
    Tehlani_AssaultFire = 15,
    Tehlani_PreDestruction = 16,
    Tehlani_Destruction = 17,
    Tehlani_InitializeConstruction = 18,
    Tehlani_PreConstruction = 19,
    Tehlani_Construction = 20,
    Kovant_JumpHarvest = 21,
    Kovant_InitHarvest = 22,
    Kovant_PreHarvest = 23,
    Kovant_Harvest = 24,
    Kovant_PostHarvest = 25,
    Kovant_Inactive = 26,
    Kovant_JumpFight = 27,
    Kovant_InitFight = 28,
    Kovant_PreFight = 29,
    Kovant_Fight = 30,
    Kovant_PostFight = 31,
    Kovant_InitializeDestruction = 32,
    Kovant_PreDestruction = 33,
    Kovant_Destruction = 34,
    Kovant_InitializeConstruction = 35,
    Kovant_PreConstruction = 36,
    Kovant_Construction = 37,
  };

  void SetState(VisualState /*state*/) {}
};
