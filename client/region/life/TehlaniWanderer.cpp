/*
 * Moves a character between random targets in the coordinates of its parent. Each frame, the
 * routine first leaves a spot that has become occupied, then takes a step, or pauses and picks a
 * new target if it has arrived or the step is blocked. There is no path search: obstacles simply
 * end the walk.
 */
#include "client/region/life/TehlaniWanderer.h"

#include "client/core/runtime/Util.h"
#include "client/region/BuildingStore.h"
#include "client/region/life/NavGround.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

REGISTER_CLASS(TehlaniWanderer, engine::Component);

using engine::Vector3;

static constexpr int kWanderRange = 40;

static Vector3 RandomPosition(int north = kWanderRange) {
  const auto x = static_cast<float>(engine::random::Range(-kWanderRange, kWanderRange));
  return {x, 0, static_cast<float>(engine::random::Range(-kWanderRange, north))};
}

static float RandomSpeed() { return engine::random::Value() > 0.5f ? 2 : 12; }

void TehlaniWanderer::OnCreate() {
  if (!character) return;
  m_actor = Hux::Util::AddChild(&Owner(), character.Get());
  m_moveAnimController.emplace(m_actor->GetInChildren<engine::Animator>(engine::Inactive::Included), true);
}

// Also restarts the routine after a cinematic, which hides the town and so stops the routine.
void TehlaniWanderer::OnEnable() {
  // Wander uses the actor and the animation controller without checks; both exist once m_actor is
  // set.
  if (m_actor && LocalPlayerUtils::HasBase()) StartRoutine(Wander());
}

bool TehlaniWanderer::IsEncroaching(const Vector3& position) const {
  // The square of 8 world units, which spares a square root.
  constexpr float ENCROACH_DIST_SQ = 64;
  const engine::SceneObject* around = Owner().Parent();
  const Vector3 worldPosition = around ? around->ToWorld(position) : position;
  if (!NavGround::Current()->IsFree(worldPosition)) return true;
  const auto& objects = RegionGameObjectStore::Instance();
  for (const auto& building : BuildingStore::Instance().GetState()->buildings) {
    const engine::SceneObject* model = objects.Get(building->entityId);
    // A building without a model gets an offset of 64 on each axis. Its squared length, 3 * 4096 =
    // 12288, is far above the limit, so such a building never counts as near.
    const Vector3 offset = model ? model->Position() - worldPosition : Vector3(ENCROACH_DIST_SQ);
    if (glm::dot(offset, offset) < ENCROACH_DIST_SQ) return true;
  }
  return false;
}

std::optional<Vector3> TehlaniWanderer::FindFreePosition() const {
  constexpr int kTries = 30;
  for (int i = 0; i < kTries; ++i) {
    if (const Vector3 position = RandomPosition(); !IsEncroaching(position)) return position;
  }
  return std::nullopt;
}

void TehlaniWanderer::SetTarget(const Vector3& target) {
  m_targetPos = target;
  if (DebugTargetSpotIndicator) DebugTargetSpotIndicator->SetLocalPosition(target);
}

engine::Routine TehlaniWanderer::Wander() {
  constexpr float kArrivalDistance = 0.2f, kFractionPerFrame = 0.1f, kMaxPauseSeconds = 3;
  constexpr int kFirstNorthLimit = 10;
  // The first target lies at most 10 units north of the parent instead of 40.
  SetTarget(RandomPosition(kFirstNorthLimit));
  float speed = 0;
  float desired = RandomSpeed();
  for (;; co_await engine::NextFrame()) {
    Vector3 position = Owner().LocalPosition();
    if (IsEncroaching(position)) {  // something was built there
      const auto freePosition = FindFreePosition();
      m_actor->SetActive(freePosition.has_value());
      if (!freePosition) {  // the town is full
        const auto fullTown = BuildingStore::Instance().GetState();
        // Waits for a new state of the buildings instead of trying 30 random positions in every
        // frame. Then the loop starts over and checks the position again.
        co_await engine::Until([&fullTown] { return BuildingStore::Instance().GetState() != fullTown; });
        continue;
      }
      Owner().SetLocalPosition(position = *freePosition);
    }
    const Vector3 offset = m_targetPos - position;
    const float distance = glm::length(offset);
    const Vector3 step = engine::MoveTowards(position, m_targetPos, speed * engine::time::FrameTime());
    // The step is tested before it is taken, so the wanderer halts in front of an obstacle.
    if (distance > kArrivalDistance && !IsEncroaching(step)) {
      m_moveAnimController->SetSpeed(speed);
      Owner().SetLocalRotation(engine::LookRotation(offset));
      Owner().SetLocalPosition(step);
      // Closes a tenth of the gap per frame: towards 12, the speed goes 0, 1.2, 2.28 and so on.
      // The next walk starts from 0 again.
      speed += (desired - speed) * kFractionPerFrame;
      continue;
    }
    // Gives up the old target, so that the indicator marks the stopping place during the pause.
    SetTarget(step);
    speed = 0;
    m_moveAnimController->SetSpeed(speed);
    co_await engine::Seconds(engine::random::Range(0.f, kMaxPauseSeconds));
    SetTarget(RandomPosition());
    desired = RandomSpeed();
  }
}
