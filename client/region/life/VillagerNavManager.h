#pragma once

#include <array>
#include <string>
#include <vector>

#include "client/region/life/VillagerJob.h"
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

// Assigns jobs to the villagers of the home base about once per second, and gathers all of them for events.
class VillagerNavManager : public engine::Component {
 public:
  enum class managerState {
    Loading,
    StartWaitTimer,
    Waiting,
    AssignJobs,
    EventPointStart,
    EventPointActive,
    DoNothingState  // final, after a villager's template was incomplete
  };

  static VillagerNavManager* villagerManager() { return instance_.Get(); }  // null outside the home base
  managerState ManagerState() const { return state_; }

  // ---- Jobs
  // Static, because buildings add their jobs before the scene has its manager.
  static void AddJob(VillagerJob& job);
  static void RemoveJob(const VillagerJob& job);  // a villager who is already doing it continues

  // ---- Villagers
  void AddVillager(VillagerNav& villager);  // free villagers get jobs in the order in which they were added
  void RemoveVillager(const VillagerNav& villager) { std::erase(villagers_, &villager); }
  const std::vector<engine::Ref<VillagerNav>>& VillagerList() const { return villagers_; }
  void TryAssignAllJobs();
  void GiveUp() { state_ = managerState::DoNothingState; }

  // ---- Sleeping at night
  void SetSleepingPoint(engine::SceneObject* point) { sleepingPoint_ = point; }
  void AddSleepJobs();
  void WakeVillagersUp();
  void RemoveSleepJobs();

  // ---- Events
  // Gathers all villagers at `position`. "Celebrate" ends after 40 seconds, "Sleep" after 24.
  void EventPointStart(const engine::Vector3& position, const std::string& eventType);
  void EventPointEnd();

 protected:
  void OnCreate() override { instance_ = this; }
  void OnStart() override { state_ = managerState::StartWaitTimer; }
  void OnUpdate() override;

 private:
  void EventPointActive();
  void DetectMeetings();

  static inline engine::Ref<VillagerNavManager> instance_;
  static inline std::vector<engine::Ref<VillagerJob>> jobs_;

  managerState state_ = managerState::Loading;
  float timer_ = 0;  // seconds since it was last reset
  std::vector<engine::Ref<VillagerNav>> villagers_;
  std::string eventType_;
  engine::Ref<engine::SceneObject> sleepingPoint_;
  std::array<engine::Ref<VillagerJob>, 4> sleepJobs_;
};
