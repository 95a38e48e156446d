#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/region/life/JobNavController.h"
#include "client/region/life/NavAgent.h"
#include "client/region/life/VillagerJob.h"
#include "engine/anim/Animator.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

// Somebody who lives in the home base: goes to the job that he is given, does it, and waits for the next one. Only
// those whom the manager knows get any.
class VillagerNav : public engine::Component {
 public:
  using Part = engine::Ref<engine::SceneObject>;
  static constexpr std::string_view kIdleState = "chr_tl_villager_Idle_01_anm",
                                    kWalkState = "chr_tl_villager_Walk_01_anm";
  enum class VillagerState {
    StartIdleTimer,
    Idling,
    StartWaitForNextJob,
    WaitingForNextJob,
    CalculateDestination,
    Moving,
    RotateTowardsJobTimer,
    RotateTowardsJob,
    SetUpJob,
    DoJob,
    NoticeCollision,
    DodgeCollision,
    StartingEventMove,
    CheckPathIsValid,
    EventPointMoving,
    StartEvent,
    EventActive,
    DoNothingState
  };

  // ---- Of his template. What he carries may be left out, but for the spear and the basket of the Tehlani.
  engine::Ref<engine::Animator> animator;
  Part characterMesh, spearMesh, torchMesh, torchVFX, basketMesh, basketFilledMesh;
  engine::Ref<engine::ParticleSystem> basketUnloadVfx;
  float stride = 2;  // how far a second of his walk takes him

  engine::Ref<NavAgent> agent;
  engine::Ref<VillagerJob> occupiedBy;  // what he does, or is on the way to
  engine::Bounds sight;                 // in his own space: whoever comes there is dodged
  bool watches = true;                  // while he walks about

  VillagerState villagerState() const { return state_; }
  const std::string& eventType() const { return eventType_; }

  void EnableTorch(bool activate);

  // ---- For the manager
  bool IsFree() const { return !occupiedBy && state_ != VillagerState::DoJob; }
  void TakeJob(VillagerJob& job);
  void WakeUp();
  void LookOut(const std::vector<engine::Ref<VillagerNav>>& villagers);
  void IsStartingEventMove(const engine::Vector3& place, const std::string& eventType);
  void EndEvent(std::string_view eventType);

  static void describe(auto& type) {
    Fields<&VillagerNav::animator, &VillagerNav::characterMesh, &VillagerNav::spearMesh, &VillagerNav::torchMesh,
           &VillagerNav::torchVFX, &VillagerNav::basketMesh, &VillagerNav::basketFilledMesh,
           &VillagerNav::basketUnloadVfx, &VillagerNav::stride>(type);
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  void GiveUp(std::string_view missing);
  void ResetAllAnimations();
  void CalculateDestination();
  void Move();
  void TryAnotherJob();
  void RotateTowardsJob();
  void NoticeCollision();
  void StartEvent();

  VillagerState state_ = VillagerState::StartIdleTimer;
  float timer_ = 0;     // seconds since somebody began to count
  float pace_ = 0;      // of his legs
  float lastWork_ = 0;  // when he last had something to do, in game time
  JobNavController::List jobNavList_;
  JobNavController* jobToDo_ = nullptr;         // one of them
  std::vector<engine::Ref<VillagerNav>> near_;  // whom he sees
  engine::Vector3 eventPlace_{0};
  std::string eventType_;
};
