/*
 * Plays the animations and shows the tools for each kind of villager job. A job runs through
 * StartMoveAnimation, StopMoveAnimation, SetUpJob and then DoingJob until that returns false. Most
 * kinds last a fixed time, which TimedNav measures while its subclasses only switch their
 * animation on and off in SetWorking; sleeping instead ends through WakeUp and the animator. All
 * controllers of a villager change the same animator and meshes, so each has to cope with what the
 * previous job left behind.
 */
#include "client/region/life/JobNavController.h"

#include <optional>
#include <utility>

#include "client/region/life/VillagerNav.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Time.h"

using engine::AnimatorParameter;

static const AnimatorParameter kWalk = "Walk", kWalkWithBasket = "WalkWithBasket", kIdleWithBasket = "IdleWithBasket";

JobNavController::JobNavController(VillagerNav& villager)
    : villager(villager), isTehlani(LocalPlayerUtils::IsTehlani()) {}

void JobNavController::ShowTool(const engine::Ref<engine::SceneObject>& tool, bool isShown) const {
  if (isTehlani && tool) tool->SetActive(isShown);
}

// Also clears the basket flags and hides the basket, because UnloadNav leaves the villager idling
// with it after the job.
void JobNavController::StartMoveAnimation() {
  villager.animator->SetBool(kIdleWithBasket, /*value=*/false);
  villager.animator->SetBool(kWalkWithBasket, /*value=*/false);  // still set if the target of a delivery disappeared
  villager.animator->SetBool(kWalk, /*value=*/true);
  ShowTool(villager.basketMesh, /*isShown=*/false);
}

void JobNavController::StopMoveAnimation() { villager.animator->SetBool(kWalk, /*value=*/false); }

namespace {

// Calls SetWorking(true) once at the start and SetWorking(false) once when the time is up.
// SetUpJob has to come before DoingJob, since it sets the time from which the seconds count.
class TimedNav : public JobNavController {
 public:
  TimedNav(VillagerNav& villager, float seconds) : JobNavController(villager), seconds_(seconds) {}

  void SetUpJob() override {
    // Uses game time, not a sum of frame times, so DoingJob may be called any number of times per
    // frame.
    start_ = engine::time::Game();
    SetWorking(true);
  }
  bool DoingJob() override {
    if (SecondsWorked() <= seconds_) return true;
    SetWorking(false);
    return false;
  }

 protected:
  virtual void SetWorking(bool isWorking) = 0;
  float SecondsWorked() const { return engine::time::Game() - start_; }

 private:
  const float seconds_;
  float start_ = 0;
};

class WalkNav : public TimedNav {
 public:
  explicit WalkNav(VillagerNav& villager) : TimedNav(villager, 6) {}

 protected:
  void SetWorking(bool isWorking) override {
    // The villager stands still for the 6 seconds, because StopMoveAnimation has cleared this
    // flag, and returns to the walk animation when they are over.
    if (!isWorking) villager.animator->SetBool(kWalk, /*value=*/true);
  }
};

class GatherNav : public TimedNav {
 public:
  explicit GatherNav(VillagerNav& villager) : TimedNav(villager, 6) {}

 protected:
  void SetWorking(bool isWorking) override { villager.animator->SetBool("Gather", isWorking); }
};

class FirePitNav : public TimedNav {
 public:
  explicit FirePitNav(VillagerNav& villager) : TimedNav(villager, 4) {}
  void StartMoveAnimation() override {
    JobNavController::StartMoveAnimation();
    // Shown after the base call and kept in hand on arrival; it disappears only when the poking
    // ends.
    ShowTool(villager.spearMesh, /*isShown=*/true);
  }

 protected:
  void SetWorking(bool isWorking) override {
    villager.animator->SetBool("Poke Fire", isWorking);
    if (!isWorking) ShowTool(villager.spearMesh, /*isShown=*/false);
  }
};

class UnloadNav : public TimedNav {
 public:
  explicit UnloadNav(VillagerNav& villager) : TimedNav(villager, 3) {}
  // Does not call the base version, which would clear the basket animation and hide the basket.
  void StartMoveAnimation() override {
    villager.animator->SetBool(kWalkWithBasket, /*value=*/true);
    ShowTool(villager.basketMesh, /*isShown=*/true);
    ShowTool(villager.basketFilledMesh, /*isShown=*/true);
  }
  void StopMoveAnimation() override {
    villager.animator->SetBool(kWalkWithBasket, /*value=*/false);
    villager.animator->SetBool(kIdleWithBasket, /*value=*/true);
  }
  bool DoingJob() override {
    constexpr float kSecondsUntilEmpty = 2;
    // The job takes 3 seconds, so the basket is seen empty for the last one. Hiding the contents
    // again in each of those frames changes nothing.
    if (SecondsWorked() > kSecondsUntilEmpty) ShowTool(villager.basketFilledMesh, /*isShown=*/false);
    return TimedNav::DoingJob();
  }

 protected:
  void SetWorking(bool isWorking) override {
    villager.animator->SetBool("Unload", isWorking);
    if (isWorking && isTehlani && villager.basketUnloadVfx) villager.basketUnloadVfx->Play();
  }
};

// Sleeps until `WakeUp` is called.
class SleepNav : public JobNavController {
 public:
  using JobNavController::JobNavController;
  void StartMoveAnimation() override {
    JobNavController::StartMoveAnimation();
    villager.watches = false;
  }
  void SetUpJob() override {
    constexpr int kLowestPriority = 99;
    villager.animator->SetBool("Sleep", /*value=*/true);
    villager.animator->SetTrigger("LayDown");
    // Keeps the old priority for WakeUp. Lower numbers have the right of way, so 99 ranks the
    // sleeper behind agents with the usual 50.
    originalPriority_ = std::exchange(villager.agent->avoidancePriority, kLowestPriority);
  }
  // WakeUp does not end the job at once: it goes on until the animator is back in its idle state,
  // so the villager gets up before doing anything else.
  bool DoingJob() override { return villager.animator->State() != VillagerNav::kIdleState; }
  void WakeUp() override {
    villager.animator->SetBool("Sleep", /*value=*/false);
    // If the villager was not asleep, nothing is stored and the current priority stays. The
    // exchange empties the store, so a second call is harmless.
    villager.agent->avoidancePriority =
        std::exchange(originalPriority_, {}).value_or(villager.agent->avoidancePriority);
  }

 private:
  std::optional<int> originalPriority_;  // set while asleep
};

}  // namespace

JobNavController::List JobNavController::All(VillagerNav& villager) {
  List controllers;
  controllers["Walk"] = std::make_unique<WalkNav>(villager);
  controllers["Unload"] = std::make_unique<UnloadNav>(villager);
  controllers["Gather"] = std::make_unique<GatherNav>(villager);
  controllers["FirePit"] = std::make_unique<FirePitNav>(villager);
  controllers["Sleep"] = std::make_unique<SleepNav>(villager);
  return controllers;
}
