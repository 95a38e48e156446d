/*
 * Hands jobs to free villagers in a repeating cycle of waiting and assigning, and suspends that
 * cycle while an event gathers everyone. OnUpdate drives the state machine, and its one timer
 * measures both the pause between rounds and the length of an event, so it is reset whenever
 * either begins. The job list is static and shared by all instances, while the villagers, the
 * current event and the sleep jobs belong to one manager.
 */
#include "client/region/life/VillagerNavManager.h"

#include "client/region/life/VillagerNav.h"
#include "engine/core/Find.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

REGISTER_CLASS(VillagerJob, engine::Component);
REGISTER_CLASS(VillagerNavManager, engine::Component);

void VillagerJob::CheckIfAddJob(bool shouldAdd) {
  auto* job = Owner().Get<VillagerJob>();
  if (shouldAdd) {
    VillagerNavManager::AddJob(*job);
  } else {
    VillagerNavManager::RemoveJob(*job);
  }
}

// ---- Jobs

void VillagerNavManager::AddJob(VillagerJob& job) {
  if (!engine::Contains(jobs_, &job)) jobs_.emplace_back(&job);
}

void VillagerNavManager::RemoveJob(const VillagerJob& job) { std::erase(jobs_, &job); }

void VillagerNavManager::AddVillager(VillagerNav& villager) {
  if (!engine::Contains(villagers_, &villager)) villagers_.emplace_back(&villager);
}

// Shuffles the jobs by swapping each entry with one from its own position onward, then offers
// every vacant, enabled job to the first free villager. Empty references are dropped first,
// because the loops below use the entries unchecked.
void VillagerNavManager::TryAssignAllJobs() {
  std::erase_if(jobs_, [](const auto& job) { return !job; });
  const int count = static_cast<int>(jobs_.size());
  for (int i = 0; i < count; ++i) std::swap(jobs_[i], jobs_[engine::random::Range(i, count)]);
  for (const auto& job : jobs_) {
    if (job->OccupiedBy || !job->IsActiveAndEnabled()) continue;
    auto* freeVillager =
        engine::FindIf(villagers_, [](const auto& villager) { return villager && villager->IsFree(); });
    // Nobody is free any more, so the remaining jobs wait for a later round, which has a new
    // random order.
    if (!freeVillager) break;
    freeVillager->TakeJob(*job);
  }
  state_ = managerState::StartWaitTimer;
}

// ---- Sleeping at night

void VillagerNavManager::AddSleepJobs() {
  if (!sleepingPoint_) return;
  RemoveSleepJobs();  // the jobs of the night before
  for (auto& job : sleepJobs_) {
    job = sleepingPoint_->Add<VillagerJob>();
    job->JobType = VillagerJob::jobType::SleepHere;
    AddJob(*job);
  }
}

// Reads the job type through occupiedBy, so the sleep jobs must still exist: call this before
// RemoveSleepJobs. Villagers still on their way to bed count as well.
void VillagerNavManager::WakeVillagersUp() {
  for (const auto& villager : villagers_) {
    if (villager && villager->occupiedBy && villager->occupiedBy->JobType == VillagerJob::jobType::SleepHere) {
      villager->WakeUp();
    }
  }
}

void VillagerNavManager::RemoveSleepJobs() {
  for (auto& job : sleepJobs_) {
    if (job) RemoveJob(*job);
    engine::Destroy(job);
    job = nullptr;
  }
}

// ---- Events

void VillagerNavManager::EventPointStart(const engine::Vector3& position, const std::string& eventType) {
  if (state_ == managerState::DoNothingState) return;
  eventType_ = eventType;
  // Vacates every job, so that all of them can be assigned again once the event is over.
  for (const auto& job : jobs_) {
    if (job) job->OccupiedBy = nullptr;
  }
  for (const auto& villager : villagers_) {
    if (villager) villager->IsStartingEventMove(position, eventType);
  }
  timer_ = 0;
  state_ = managerState::EventPointActive;
}

// A "Sleep" event has two steps: after 20 seconds the villagers get up, and after 24 the event
// ends, which leaves 4 seconds for rising. Types other than these two last until EventPointEnd is
// called from elsewhere.
void VillagerNavManager::EventPointActive() {
  constexpr float kCelebrationSeconds = 40, kSecondsUntilWakeUp = 20, kSleepEventSeconds = 24;
  if (eventType_ == "Celebrate" && timer_ > kCelebrationSeconds) return EventPointEnd();
  if (eventType_ != "Sleep" || timer_ <= kSecondsUntilWakeUp) return;
  for (const auto& villager : villagers_) {
    if (villager && villager->animator) villager->animator->SetBool("Sleep", /*value=*/false);  // they get up
  }
  if (timer_ > kSleepEventSeconds) EventPointEnd();
}

void VillagerNavManager::EventPointEnd() {
  state_ = managerState::StartWaitTimer;
  for (const auto& villager : villagers_) {
    if (villager) villager->EndEvent(eventType_);
  }
}

// ---- Frames

void VillagerNavManager::OnUpdate() {
  constexpr float kWaitSeconds = 1;
  timer_ += engine::time::FrameTime();
  DetectMeetings();
  switch (state_) {
    case managerState::StartWaitTimer:
      timer_ = 0;
      state_ = managerState::Waiting;
      break;
    case managerState::Waiting:
      if (timer_ > kWaitSeconds) state_ = managerState::AssignJobs;
      break;
    case managerState::AssignJobs: TryAssignAllJobs(); break;
    case managerState::EventPointActive: EventPointActive(); break;
    default: break;
  }
}

void VillagerNavManager::DetectMeetings() {
  // The list passed on includes the villager itself and may contain empty references.
  for (const auto& villager : villagers_) {
    if (villager) villager->NoticeVillagers(villagers_);
  }
}
