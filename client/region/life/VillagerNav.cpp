/*
 * Moves a villager through a state machine that OnUpdate advances by one step per frame: idle,
 * wait, walk to a job, turn towards it, work and idle again. TakeJob starts this path from
 * outside, NoticeVillagers can interrupt it with a short dodge, and IsStartingEventMove replaces
 * it with an event until EndEvent. A job and its villager point at each other through OccupiedBy
 * and occupiedBy, and after work the job is freed only when the idle time is over. The timed
 * states share timer_, which is reset before each of them.
 */
#include "client/region/life/VillagerNav.h"

#include <array>

#include "client/region/life/VillagerNavManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Find.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Frustum.h"

REGISTER_CLASS(VillagerNav, engine::Component);

using engine::Vector3;

static void Show(const VillagerNav::Part& part, bool isShown) {
  if (part) part->SetActive(isShown);
}

// ---- Setup

void VillagerNav::OnCreate() {
  constexpr float kStoppingDistance = 4;
  Show(torchVFX, /*isShown=*/false);
  agent = Owner().Get<NavAgent>();
  if (agent) agent->stoppingDistance = kStoppingDistance;
  // Only Tehlani villagers need these two; for others a missing spear or basket is no reason to
  // give up.
  if (LocalPlayerUtils::IsTehlani()) {
    if (!spearMesh) return GiveUp("spear");
    if (!basketMesh) return GiveUp("basket");
    Show(spearMesh, /*isShown=*/false);
    Show(basketMesh, /*isShown=*/false);
  }
  if (!animator) return GiveUp("animator");
  if (!agent) return GiveUp("agent");
  jobNavList_ = JobNavController::All(*this);
  lastWork_ = engine::time::Game();
}

// This is final: OnUpdate, IsStartingEventMove and EndEvent do nothing in this state, and with
// watches off NoticeVillagers cannot change it.
void VillagerNav::GiveUp(std::string_view missing) {
  engine::log::Error("Missing {} for villagers", missing);
  state_ = VillagerState::DoNothingState;
  watches = false;
  if (auto* manager = VillagerNavManager::villagerManager()) manager->GiveUp();
}

void VillagerNav::EnableTorch(bool activate) {
  Show(torchMesh, activate);
  Show(torchVFX, activate);
}

// ---- Jobs

static std::string_view JobControllerName(VillagerJob::jobType type) {
  using enum VillagerJob::jobType;
  switch (type) {
    case WalkToHere: return "Walk";
    case UnloadHere: return "Unload";
    case PokeFirePit: return "FirePit";
    case GatherHere: return "Gather";
    case SleepHere: return "Sleep";
    default: return {};
  }
}

// Sets both sides of the link but does not release an earlier job, so the villager should hold
// none, as in WaitingForNextJob.
void VillagerNav::TakeJob(VillagerJob& job) {
  job.OccupiedBy = this;
  occupiedBy = &job;
  state_ = VillagerState::CalculateDestination;
}

void VillagerNav::WakeUp() {
  if (jobToDo_) jobToDo_->WakeUp();
}

void VillagerNav::CalculateDestination() {
  constexpr float kSpeed = 8, kPatientSeconds = 90;
  agent->speed = kSpeed;
  agent->ResetPath();
  if (!occupiedBy) return;
  const std::string_view routine = JobControllerName(occupiedBy->JobType);
  // A job for idling has no routine of its own: the villager keeps the last one, or gets Walk if
  // this is the first job.
  if (!routine.empty() || !jobToDo_) jobToDo_ = jobNavList_.find(routine.empty() ? "Walk" : routine)->second.get();
  jobToDo_->StartMoveAnimation();
  // Patience counts from the last work and not from this call, so repeated attempts do not renew
  // it.
  agent->isPatient = engine::time::Game() - lastWork_ < kPatientSeconds;
  agent->SetDestination(occupiedBy->Owner().Position());
  state_ = VillagerState::Moving;
}

void VillagerNav::Move() {
  if (!occupiedBy) return;
  if (agent->IsStuck()) return TryAnotherJob();
  if (agent->HasArrived()) state_ = VillagerState::RotateTowardsJobTimer;
}

// Without a camera nothing is seen. The radius makes a villager count as seen when only part of
// him is in view.
static bool IsSeen(const Vector3& position) {
  constexpr float kRadius = 4;
  const auto* camera = engine::Camera::Main();
  return camera && engine::Frustum(*camera).Sees(position, kRadius);
}

// A villager who is enclosed, or has not reached a job for a long time, is moved to the job directly, but only while
// neither place is visible.
void VillagerNav::TryAnotherJob() {
  constexpr float kMaxSecondsWithoutWork = 45;
  // An invalid path counts at once, any other obstacle only after 45 seconds. Until then the
  // villager just idles and gives the job back.
  const bool isStuck =
      agent->Status() == NavAgent::PathStatus::Invalid || engine::time::Game() - lastWork_ > kMaxSecondsWithoutWork;
  jobToDo_->StopMoveAnimation();
  agent->ResetPath();
  agent->speed = 0;
  state_ = VillagerState::StartIdleTimer;
  const Vector3 position = Owner().Position();
  if (!isStuck || IsSeen(position)) return;
  agent->TeleportNear(occupiedBy->Owner().Position());
  // The landing place is known only after the teleport, so a visible one is undone.
  if (IsSeen(Owner().Position())) Owner().SetPosition(position);
}

void VillagerNav::RotateTowardsJob() {
  // Together these allow a turn of about 82 degrees, so the time may run out before a villager who
  // came from the side or passed the job faces it.
  constexpr float kTurnSpeed = 68.75f;  // degrees per second
  constexpr float kTurnSeconds = 1.2f;
  if (!occupiedBy) return;
  Vector3 direction = occupiedBy->Owner().Position() - Owner().Position();
  direction.y = 0;
  if (direction != Vector3(0)) {
    Owner().SetRotation(engine::RotateTowards(Owner().Rotation(), engine::LookRotation(direction),
                                              kTurnSpeed * engine::time::FrameTime()));
  }
  if (timer_ > kTurnSeconds) state_ = VillagerState::SetUpJob;
}

// ---- Meeting others

// Each villager who comes into sight is noticed once.
void VillagerNav::NoticeVillagers(const std::vector<engine::Ref<VillagerNav>>& villagers) {
  // The list is replaced even while not watching, so villagers who are still nearby count as new
  // once watching resumes.
  const std::vector<engine::Ref<VillagerNav>> alreadySeen = std::exchange(villagersInSight_, {});
  if (!watches) return;
  const Vector3 from = sight.Min();
  const Vector3 to = sight.Max();
  for (const auto& other : villagers) {
    if (!other || other == this || !other->watches) continue;
    const Vector3 position = Owner().ToLocal(other->Owner().Position());
    if (glm::any(glm::lessThan(position, from)) || glm::any(glm::greaterThan(position, to))) continue;
    villagersInSight_.push_back(other);
    if (!engine::Contains(alreadySeen, other)) state_ = VillagerState::NoticeCollision;
  }
}

void VillagerNav::NoticeCollision() {
  constexpr float kRight = 10, kAhead = 18;
  // Villagers who face each other both keep to their own right and so pass. Facing along z from
  // the origin, the goal is (10, 0, 18), about 20.6 units away; 1.4 seconds at speed 8 cover about
  // 11, so the dodge ends on the way.
  agent->SetDestination(Owner().Position() + kRight * Owner().Right() + kAhead * Owner().Forward());
  timer_ = 0;
  state_ = VillagerState::DodgeCollision;
  if (animator->State() == kWalkState) animator->SetTrigger("Salute");
}

// ---- Events

void VillagerNav::ResetAllAnimations() {
  // A trigger left over from a sleep job could lay the villager down during the event.
  animator->ResetTrigger("LayDown");
  for (const char* parameter : {"Celebrate", "Gather", "Poke Fire", "WalkWithBasket", "IdleWithBasket", "Unload"}) {
    animator->SetBool(parameter, /*value=*/false);
  }
  animator->SetBool("Sleep", /*value=*/true);  // villagers who lie down stay down until the event is over
}

void VillagerNav::IsStartingEventMove(const Vector3& position, const std::string& eventType) {
  constexpr float kWalkSpeed = 10, kRunSpeed = 20;
  if (state_ == VillagerState::DoNothingState) return;
  agent->speed = eventType == "Celebrate" ? kRunSpeed : kWalkSpeed;
  WakeUp();
  ResetAllAnimations();
  animator->SetBool("Walk", /*value=*/true);
  // Clears only this side of the link; whoever starts the event must free the job.
  occupiedBy = nullptr;
  eventPosition_ = position;
  agent->isPatient = false;
  agent->SetDestination(position);
  eventType_ = eventType;
  watches = false;
  if (LocalPlayerUtils::IsTehlani()) {
    Show(spearMesh, /*isShown=*/false);
    Show(basketMesh, /*isShown=*/false);
  }
  state_ = VillagerState::CheckPathIsValid;
}

void VillagerNav::StartEvent() {
  animator->SetBool("Walk", /*value=*/false);
  agent->ResetPath();
  agent->speed = 0;
  if (eventType_ == "Celebrate") animator->SetBool("Celebrate", /*value=*/true);
  // Sleep has been true since ResetAllAnimations, so the villager stays down until EndEvent clears
  // it.
  if (eventType_ == "Sleep") animator->SetTrigger("LayDown");
  state_ = VillagerState::EventActive;
}

void VillagerNav::EndEvent(std::string_view eventType) {
  if (state_ == VillagerState::DoNothingState) return;
  // The event type is also the name of the animator parameter to clear, as with Celebrate and
  // Sleep.
  animator->SetBool(eventType, /*value=*/false);
  state_ = VillagerState::StartIdleTimer;
  watches = true;
}

// ---- Frames

void VillagerNav::OnUpdate() {
  using enum VillagerState;
  constexpr float kIdleSeconds = 1, kDodgeSeconds = 1.4f, kNearEvent = 15;
  if (state_ == DoNothingState) return;
  timer_ += engine::time::FrameTime();
  if (const float pace = agent->Velocity() / stride; engine::SetIfChanged(pace_, pace)) {
    animator->SetFloat("MoveSpeed", pace);
  }
  switch (state_) {
    case StartIdleTimer:
      timer_ = 0;
      state_ = Idling;
      break;
    case Idling:
      if (timer_ > kIdleSeconds) state_ = StartWaitForNextJob;
      break;
    case StartWaitForNextJob:
      if (occupiedBy) occupiedBy->OccupiedBy = nullptr;
      occupiedBy = nullptr;
      watches = true;
      state_ = WaitingForNextJob;
      break;
    case CalculateDestination: this->CalculateDestination(); break;
    case Moving: Move(); break;
    case RotateTowardsJobTimer:
      agent->speed = 0;
      jobToDo_->StopMoveAnimation();
      timer_ = 0;
      // No dodge may interrupt the turn or the work; watching resumes in StartWaitForNextJob.
      watches = false;
      state_ = RotateTowardsJob;
      break;
    case RotateTowardsJob: this->RotateTowardsJob(); break;
    case SetUpJob:
      jobToDo_->SetUpJob();
      state_ = DoJob;
      break;
    case DoJob:
      // Renewed in each frame of work, so patience and the limit of 45 seconds run from the end of
      // the last job.
      lastWork_ = engine::time::Game();
      if (!occupiedBy) jobToDo_->WakeUp();  // the place of the job no longer exists
      if (!jobToDo_->DoingJob()) state_ = StartIdleTimer;
      break;
    case NoticeCollision: this->NoticeCollision(); break;
    case DodgeCollision:
      // The dodge replaced the destination, so the way to the job, which is still held, is planned
      // anew.
      if (timer_ > kDodgeSeconds) state_ = CalculateDestination;
      break;
    case CheckPathIsValid:
      if (agent->PathPending()) break;
      if (agent->Status() == NavAgent::PathStatus::Complete) {
        state_ = EventPointMoving;
      } else {
        agent->SetDestination(eventPosition_);
      }
      break;
    case EventPointMoving:
      if (agent->RemainingDistance() < kNearEvent) {
        state_ = StartEvent;
      } else if (agent->IsStuck()) {
        agent->SetDestination(eventPosition_);
      }
      break;
    case StartEvent: this->StartEvent(); break;
    default: break;
  }
}
