#pragma once

#include "engine/scene/Component.h"

class VillagerNav;

// Marks a place of the home base where a villager finds something to do.
class VillagerJob : public engine::Component {
 public:
  enum class jobType { IdleHere = 1, WalkToHere, UnloadHere, PokeFirePit, GatherHere, SleepHere };

  engine::Ref<VillagerNav> OccupiedBy;  // who has it
  jobType JobType = jobType::IdleHere;
  bool AddOnStart = false;  // else somebody has to tell the manager of it

  // Tells it of the first job on this object, or that this is none any more.
  void CheckIfAddJob(bool shouldAdd);

  static void describe(auto& type) { Fields<&VillagerJob::JobType, &VillagerJob::AddOnStart>(type); }

 protected:
  void OnStart() override {
    if (AddOnStart) CheckIfAddJob(true);
  }
};
