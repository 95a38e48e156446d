#pragma once

#include "engine/scene/Component.h"

class VillagerNav;

// Marks a place of the home base where a villager finds something to do.
class VillagerJob : public engine::Component {
 public:
  enum class jobType { IdleHere = 1, WalkToHere, UnloadHere, PokeFirePit, GatherHere, SleepHere };

  engine::Ref<VillagerNav> OccupiedBy;  // the villager who has the job; null: free
  jobType JobType = jobType::IdleHere;
  bool AddOnStart = false;  // false: somebody else must add it to the manager

  // Adds the first job on this object to the manager, or removes it.
  void CheckIfAddJob(bool shouldAdd);

  static void describe(auto& type) { Fields<&VillagerJob::JobType, &VillagerJob::AddOnStart>(type); }

 protected:
  void OnStart() override {
    if (AddOnStart) CheckIfAddJob(true);
  }
};
