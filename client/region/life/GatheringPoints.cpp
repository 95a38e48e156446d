/*
 * Lets villagers gather at two kinds of places, one for the night and one for celebrating an
 * unlocked commander. Both subscribe to an event in OnStart, unsubscribe in OnDestroy and leave
 * the villagers to VillagerNavManager. Nightfall only sets a state; OnUpdate then goes on from
 * adding the sleep jobs to waking the villagers and removing the jobs.
 */
#include "client/region/life/GatheringPoints.h"

#include "client/army/CommanderManager.h"
#include "client/region/life/VillagerNavManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Time.h"

REGISTER_CLASS(VillagerSleepingPoint, engine::Component);
REGISTER_CLASS(VillagerPartyPoint, engine::Component);

// ---- Sleeping at night

void VillagerSleepingPoint::OnStart() {
  clock_ = VerdanceClock::Instance();
  if (clock_) clock_->NightHasStarted += {this, &VillagerSleepingPoint::TriggerSleep};
  if (auto* manager = VillagerNavManager::villagerManager()) manager->SetSleepingPoint(&Owner());
}

void VillagerSleepingPoint::OnDestroy() {
  if (clock_) clock_->NightHasStarted -= {this, &VillagerSleepingPoint::TriggerSleep};
}

void VillagerSleepingPoint::OnUpdate() {
  constexpr float kSleepSeconds = 400, kGetUpSeconds = 8;
  auto* manager = VillagerNavManager::villagerManager();
  // Without a manager neither timer nor state advances, so a night that has begun waits for one.
  if (!manager) return;
  timer_ += engine::time::FrameTime();
  // Clears the request while reading it, so that setting the field once starts one event instead
  // of one per frame.
  if (std::exchange(SlumberParty, false)) manager->EventPointStart(Owner().Position(), "Sleep");
  switch (state_) {
    case sleepState::StartSleep:
      manager->AddSleepJobs();
      timer_ = 0;
      state_ = sleepState::Sleeping;
      break;
    case sleepState::Sleeping:
      if (timer_ <= kSleepSeconds) break;
      // The jobs outlast this call by 8 seconds, so they are removed about 408 seconds after they
      // were added.
      manager->WakeVillagersUp();
      timer_ = 0;
      state_ = sleepState::EndSleep;
      break;
    case sleepState::EndSleep:
      if (timer_ <= kGetUpSeconds) break;
      manager->RemoveSleepJobs();
      state_ = sleepState::Waiting;
      break;
    default: break;
  }
}

// ---- Celebrations

void VillagerPartyPoint::OnStart() {
  // For other players this stays null, so they never subscribe.
  auto* commanders = LocalPlayerUtils::IsTehlani() ? Hux::Zentro::Hub::Find<CommanderManager>() : nullptr;
  if (commanders) commanders->OnCommanderUnlocked += {this, &VillagerPartyPoint::CommanderUnlockedHandler};
}

void VillagerPartyPoint::OnDestroy() {
  auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>();
  if (commanders) commanders->OnCommanderUnlocked -= {this, &VillagerPartyPoint::CommanderUnlockedHandler};
}

void VillagerPartyPoint::CommanderUnlockedHandler(const std::string&) {
  if (auto* manager = VillagerNavManager::villagerManager()) manager->EventPointStart(Owner().Position(), "Celebrate");
}
