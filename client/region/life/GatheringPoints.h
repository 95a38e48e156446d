#pragma once

#include <string>

#include "client/world/render/VerdanceClock.h"

// Where some of the villagers lie down when night has come, and get up again later.
class VillagerSleepingPoint : public engine::Component {
 public:
  bool SlumberParty = false;  // set to true: all villagers go to sleep in the next frame

  static void describe(auto& type) { Fields<&VillagerSleepingPoint::SlumberParty>(type); }

 protected:
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  enum class sleepState { Waiting, StartSleep, Sleeping, EndSleep };

  void TriggerSleep() { state_ = sleepState::StartSleep; }

  engine::Ref<VerdanceClock> clock_;
  sleepState state_ = sleepState::Waiting;
  float timer_ = 0;  // seconds since it was last reset
};

// Where the Tehlani come together to welcome a new commander.
class VillagerPartyPoint : public engine::Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void CommanderUnlockedHandler(const std::string&);
};
