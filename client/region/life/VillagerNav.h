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

// An inhabitant of the home base, who walks to an assigned job, does it, and waits for the next one. Only villagers
// that were added to the manager get jobs.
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

  // ---- Set in the template
  engine::Ref<engine::Animator> animator;
  // The tools are optional, except for the spear and the basket of the Tehlani.
  Part characterMesh, spearMesh, torchMesh, torchVFX, basketMesh, basketFilledMesh;
  engine::Ref<engine::ParticleSystem> basketUnloadVfx;
  float stride = 2;  // distance covered by one second of the walk animation

  engine::Ref<NavAgent> agent;
  engine::Ref<VillagerJob> occupiedBy;  // the current job, or the one that the villager is walking to
  engine::Bounds sight;                 // in local space; villagers who enter it are dodged
  bool watches = true;                  // true while walking around: dodges others and is dodged by them

  VillagerState villagerState() const { return state_; }
  const std::string& eventType() const { return eventType_; }

  void EnableTorch(bool activate);

  // ---- Called by the manager
  bool IsFree() const { return !occupiedBy && state_ != VillagerState::DoJob; }
  void TakeJob(VillagerJob& job);
  void WakeUp();
  void NoticeVillagers(const std::vector<engine::Ref<VillagerNav>>& villagers);
  void IsStartingEventMove(const engine::Vector3& position, const std::string& eventType);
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
  float timer_ = 0;     // seconds since it was last reset
  float pace_ = 0;      // speed of the walk animation
  float lastWork_ = 0;  // game time at which the villager last did a job
  JobNavController::List jobNavList_;
  JobNavController* jobToDo_ = nullptr;  // an entry of jobNavList_
  std::vector<engine::Ref<VillagerNav>> villagersInSight_;
  engine::Vector3 eventPosition_{0};
  std::string eventType_;
};
