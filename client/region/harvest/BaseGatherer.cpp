/*
 * Animates a character that walks from a building to a gathering place and back with a bundle, in
 * step with the harvest. InitializeFromHarvestable must come first: it divides the cooldown into
 * trips, plans their phases and resumes at the elapsed time. After that, each shown moment goes
 * through ShowAt, which picks the trip, finds the phase with UpdatePhase and poses the character
 * in RenderProgress. The time comes from the caller through AnimateProgress, from OnUpdate in an
 * infinite cycle, or from the routine of the end animation, which locks AnimateProgress out while
 * it runs.
 */
#include "client/region/harvest/BaseGatherer.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

#include "client/core/runtime/Util.h"
#include "engine/core/Enum.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

REGISTER_CLASS(BaseGatherer, engine::Component);
REGISTER_CLASS(TehlaniGathererAnimationEventHandler, engine::Component);

using engine::Vector3;
using Phase = BaseGatherer::GatherAnimationPhase;

static const engine::AnimatorParameter kMove = "Move", kGather = "Gather", kUnload = "Unload", kTurn = "Turn",
                                       kMoveBlend = "MoveBlend", kMoveSpeed = "MoveSpeed";
static constexpr Vector3 kUpwards{0, 1, 0};

static std::size_t Index(Phase phase) { return static_cast<std::size_t>(phase); }
static Vector3 RotateAroundUp(float degrees, const Vector3& direction) {
  return engine::AngleAxis(degrees, kUpwards) * direction;
}
// The angle around the up axis, in degrees: 0 along z and 90 along x, which is what AngleAxis in
// TurnOnce expects.
static float Heading(const Vector3& direction) { return glm::degrees(std::atan2(direction.x, direction.z)); }

void TehlaniGathererAnimationEventHandler::OnCreate() {
  // Without this joint the throw is still reported; there is just nothing to hide.
  m_stickBundle = Hux::Util::GetObjectBreadthFirstExactMatch(&Owner(), "model:joint_bundleA");
  if (m_stickBundle) return;
  engine::log::Warning(
      "m_stickBundle is null in TehlaniGathererAnimationEventHandler. Could not find 'model:joint_bundleA' which is "
      "required for the animation to work.");
}

void TehlaniGathererAnimationEventHandler::HideSticks() {
  if (m_stickBundle) m_stickBundle->SetActive(false);
}

void TehlaniGathererAnimationEventHandler::AnimationEventThrowObject() {
  HideSticks();
  // BaseGatherer::OnThrow listens here and keeps its own bundle hidden for the rest of the trip.
  if (Gatherer) engine::NotifyAll("TehlaniGathererAnimationEventHandler.EventThrowObject", EventThrowObject, *Gatherer);
}

// ---- Character setup

void BaseGatherer::OnCreate() {
  m_character = Hux::Util::AddChild(&Owner(), CharacterPrefab);
  // Without a character the other members stay null. Timing goes on as usual, and RenderProgress
  // then draws nothing.
  if (!m_character) return;
  m_character->SetLocalScale(CharacterPrefab->LocalScale());
  // Inactive objects are searched too, because the character may be hidden at this point.
  m_animator = m_character->GetInChildren<engine::Animator>(engine::Inactive::Included);
  Set(kMoveBlend, 1);
  m_stickBundle = FindPart("model:obj_Stick_Bundle_01_lod2", "m_stickBundle");
  m_throwStickTransform = FindPart("model:joint_bundleA", "m_throwStickTransform");
  if (m_animator) {
    // The handler is added to the animator's own object, which can be a child of the character,
    // and gets a pointer back to this gatherer.
    m_handler = m_animator->Owner().Add<TehlaniGathererAnimationEventHandler>();
    m_handler->Gatherer = this;
    m_handler->EventThrowObject += {this, &BaseGatherer::OnThrow};
  }
  ShowBundle(false);
}

// Ends the fade and the final animation, because hiding the building has stopped their routines.
void BaseGatherer::OnEnable() {
  // A fade records its target in m_visible at once but switches the character later, so this
  // applies the switch that was still due.
  SetVisible(m_visible);
  m_endAnimationPlaying = false;
}

// Needs m_character, so call it only after the character exists. `member` just names the field in
// the warning. The result may be null, which ShowBundle allows for.
BaseGatherer::SceneObject BaseGatherer::FindPart(std::string_view name, const char* member) const {
  engine::SceneObject* part = Hux::Util::GetObjectBreadthFirstExactMatch(m_character, name);
  if (!part) {
    engine::log::Warning("{} is null in BaseGatherer. Could not find '{}' which is required for the animation to work.",
                         member, name);
  }
  return part;
}

void BaseGatherer::OnThrow(engine::Component&) {
  // Remembered until the next trip starts; otherwise the unloading phase would show the bundle
  // again in the next frame.
  m_stickThrown = true;
  ShowBundle(false);
}

void BaseGatherer::ShowBundle(bool isCarried) {
  if (m_stickBundle) m_stickBundle->SetActive(isCarried);
}

void BaseGatherer::Set(engine::AnimatorParameter parameter, float value) {
  if (m_animator) m_animator->SetFloat(parameter, value);
}

void BaseGatherer::Trigger(engine::AnimatorParameter parameter) {
  if (m_animator) m_animator->SetTrigger(parameter);
}

// ---- Trips

void BaseGatherer::InitializeFromHarvestable(int bundlesPerYield, float cooldownTime, float elapsed, float startDelay,
                                             float startOffset) {
  // An infinite cycle is set up only once. Later calls just switch it on again and ignore their
  // arguments, so a walk in progress does not jump.
  if (InfiniteCycle && m_initialized) {
    m_infiniteCycleActive = true;
    return;
  }
  m_initialized = true;
  // Also ends a running end animation. That routine can then no longer clear its flag, so it is
  // cleared here; otherwise AnimateProgress would stay locked.
  StopAllRoutines();
  m_endAnimationPlaying = false;
  m_startDelay = startDelay;
  m_startOffset = startOffset;
  m_yieldCooldown = cooldownTime;
  // At least one bundle, because the cooldown is divided by this number.
  m_bundlesPerYield = std::max(bundlesPerYield, 1);
  Show();
  // The plan has to exist before ResumeAt, which reads the phase starts to find the phase and to
  // lay out the path.
  PlanTrips();
  ResumeAt(elapsed);
  m_infiniteCycleTime = elapsed;
  m_infiniteCycleActive = InfiniteCycle;
}

// Fits one trip into its share of the cooldown. Take 2 seconds for each way and 1 second each for
// the shortest gathering, both turns and the unloading: a trip then needs at least 8 seconds. If
// only 6 are available, the trip is still planned with 8, and Quick mode leaves out the first 2.
void BaseGatherer::PlanTrips() {
  const float roundTrip = TravelTime + TravelHomeTime, turnAndUnloadTime = TurnBackTime + UnloadTime + TurnOutTime;
  const float tripTime = m_yieldCooldown / static_cast<float>(m_bundlesPerYield),
              minTripTime = roundTrip + MinGatherTime + turnAndUnloadTime;
  m_mode = tripTime < minTripTime ? GatherAnimationMode::Quick : GatherAnimationMode::Normal;
  m_skipTripTime = std::max(minTripTime - tripTime, 0.0f);
  const float gatherTime = std::max(tripTime, minTripTime) - roundTrip - turnAndUnloadTime;
  // Spare time goes into longer walks, in whole multiples of the round trip, and the rest into
  // gathering. With the times above and a trip of 20 seconds, 13 are left to gather; that makes 3
  // extra round trips, so each way takes 8 seconds and gathering 1, if MaxTravelFactors allows it.
  const float travelFactors = std::min(std::trunc(gatherTime / roundTrip), static_cast<float>(MaxTravelFactors));
  // Each entry is the length of the phase before it, so the running sum holds every phase's start,
  // and its last entry is the end of the trip. The example gives 0, 0, 8, 9, 10, 18, 19, 20. The
  // delay has no length here, because UpdatePhase handles it apart from the trips.
  const float phaseDurations[] = {0,
                                  0,
                                  TravelTime * (1 + travelFactors),
                                  gatherTime - roundTrip * travelFactors,
                                  TurnBackTime,
                                  TravelHomeTime * (1 + travelFactors),
                                  UnloadTime,
                                  TurnOutTime};
  std::partial_sum(std::begin(phaseDurations), std::end(phaseDurations), m_phaseStarts.begin());
}

int BaseGatherer::TripAt(float time) const {
  constexpr float kMaxFraction = 0.9999f;
  if (time < m_startDelay) return 0;
  const float fraction = (time - m_startDelay + m_startOffset) / m_yieldCooldown;
  // The clamp keeps the last trip current once the cooldown is over: with 10 bundles the result
  // stops at 9. An infinite cycle has no last trip, so its number keeps growing.
  return static_cast<int>((InfiniteCycle ? fraction : std::clamp(fraction, 0.0f, kMaxFraction)) *
                          static_cast<float>(m_bundlesPerYield));
}

// Finds the phase and how far it has come, from 0 to 1. It also stores the phase and sets the
// walking speed, but only when the phase changes.
BaseGatherer::Progress BaseGatherer::UpdatePhase(float time) {
  Progress progress{Phase::DelayStart, 0};
  if (time < m_startDelay) {
    progress.fraction = time / m_startDelay;
  } else {
    float timeInTrip = time - m_startDelay + m_startOffset;
    if (m_mode == GatherAnimationMode::Quick) {
      const float tripDuration = m_yieldCooldown / static_cast<float>(m_bundlesPerYield);
      // Squeezes nothing, but cuts the start: with 2 of 8 seconds skipped, a trip of 6 seconds
      // begins at second 2, and after 3 seconds it shows second 5.
      timeInTrip = std::lerp(m_skipTripTime, m_phaseStarts.back(), std::fmod(timeInTrip, tripDuration) / tripDuration);
    } else {
      timeInTrip = std::fmod(timeInTrip, m_phaseStarts.back());
    }
    // Searches backwards for the last phase that has already begun. With the starts 0, 0, 8, 9,
    // 10, 18, 19, 20, a time of 9.5 lies halfway through the turn back, which runs from 9 to 10.
    std::size_t phase = Index(Phase::TurnOut);
    while (phase > Index(Phase::TravelOut) && timeInTrip < m_phaseStarts[phase]) --phase;
    const float duration = m_phaseStarts[phase + 1] - m_phaseStarts[phase];
    // A phase without length counts as finished, which avoids a division by zero.
    progress = {static_cast<Phase>(phase), duration > 0 ? (timeInTrip - m_phaseStarts[phase]) / duration : 1};
    if (progress.phase == Phase::Unload) progress.fraction = std::min(progress.fraction, 1.0f);
  }
  if (progress.phase != m_phase) {
    m_phase = progress.phase;
    if (m_phase == Phase::TravelOut) Set(kMoveSpeed, AnimationSpeedPerDistance);
    if (m_phase == Phase::TravelBack) Set(kMoveSpeed, AnimationSpeedPerDistanceTravelBack);
  }
  return progress;
}

// Resets what may happen only once per trip, and lays a new path. Clearing the offset makes the
// time catch up with the harvest again.
void BaseGatherer::StartTrip(int trip) {
  m_currentTrip = trip;
  m_turnBackStarted = m_turnOutStarted = m_unloadStarted = m_stickThrown = false;
  m_phaseOffset = 0;
  MakePath();
}

// Resumes at `time`, but shows a turn or the unloading from its beginning.
void BaseGatherer::ResumeAt(float time) {
  const int trip = TripAt(time);
  engine::log::Info("InitPhaseState trip: {}", trip);
  StartTrip(trip);
  // Has to follow StartTrip, which clears the offset that is set below.
  const auto [phase, fraction] = UpdatePhase(time);
  m_initPhase = phase;
  // The walk home, which normally brings the bundle into view, was not shown in this case.
  if (phase == Phase::Unload) ShowBundle(true);
  if (phase == Phase::TurnOut || phase == Phase::Unload || phase == Phase::TurnBack) {
    const float offset = fraction * (m_phaseStarts[Index(phase) + 1] - m_phaseStarts[Index(phase)]);
    engine::log::Info("Loaded into {} phase. offset: {}", engine::EnumName(phase), offset);
    // ShowAt takes this off every time it gets. Loading 0.4 seconds into the unloading therefore
    // shows it from the start, and the gatherer stays 0.4 seconds late until the next trip begins.
    // Quick mode has no time to lag behind.
    if (m_mode != GatherAnimationMode::Quick) m_phaseOffset = offset;
  }
  // Set here in any case, because UpdatePhase skips it when the phase equals the one stored
  // before.
  Set(kMoveSpeed, phase == Phase::TravelBack ? AnimationSpeedPerDistanceTravelBack : AnimationSpeedPerDistance);
}

void BaseGatherer::AnimateProgress(float time, GatherAnimationMode mode) {
  // An infinite cycle runs on its own clock, and the end animation must not be disturbed by the
  // harvest's time.
  if (InfiniteCycle || m_endAnimationPlaying) return;
  m_mode = mode;
  ShowAt(time);
}

void BaseGatherer::ShowAt(float time) {
  m_lastAdjustedTime = time - m_phaseOffset;
  // During the delay no trip has begun, so the path made earlier is kept.
  if (m_lastAdjustedTime >= m_startDelay) {
    const int trip = TripAt(m_lastAdjustedTime);
    if (trip != m_currentTrip) {
      if (m_phaseOffset != 0) engine::log::Info("m_phaseOffset was reset to zero");
      StartTrip(trip);
    }
  }
  RenderProgress(UpdatePhase(m_lastAdjustedTime));
}

void BaseGatherer::OnUpdate() {
  if (!InfiniteCycle || !m_initialized) return;
  // After it is switched off, the cycle goes on until the gatherer is at the gathering place, so
  // that it never vanishes halfway. The phase then stays at Gather, and the clock waits at zero
  // for the next start.
  if (m_infiniteCycleActive || m_phase != Phase::Gather) {
    m_infiniteCycleTime += engine::time::FrameTime();
    ShowAt(m_infiniteCycleTime);
  } else {
    m_infiniteCycleTime = 0;  // the gatherer stays where it gathers, out of sight
  }
}

// ---- The end of a harvest

void BaseGatherer::PlayEndAnimation() {
  if (InfiniteCycle) {
    m_infiniteCycleActive = false;
  } else if (!m_endAnimationPlaying) {
    m_endAnimationPlaying = true;
    StartRoutine(PlayEndAnimationCor());
  }
}

engine::Routine BaseGatherer::PlayEndAnimationCor() {
  // Uses the time as shown, including the lag from m_phaseOffset, so a late gatherer has more left
  // to do.
  const float remainingTime = m_yieldCooldown - m_lastAdjustedTime;
  engine::log::Info("PlayEndAnimationCor started");
  engine::log::Info("remainingTime: {}", remainingTime);
  // With more than the unloading left, the last trip cannot end soon enough to be worth watching.
  // With an UnloadTime of 2, a harvest 5 seconds early just fades out.
  if (remainingTime > UnloadTime) {
    engine::log::Info("remainingTime > UnloadPhaseDuration [ {} ] so we're just going to fade out", UnloadTime);
    FadeOut();
    co_await engine::NextFrame();
    m_endAnimationPlaying = false;
    co_return;
  }
  engine::log::Info("remainingTime <= UnloadPhaseDuration [ {} ] so let's continue the final animation cycle",
                    UnloadTime);
  co_await engine::EndOfFrame();
  // m_lastAdjustedTime already contains the offset; leaving it in place would subtract it twice
  // and make the gatherer jump back.
  m_phaseOffset = 0;
  float time = m_lastAdjustedTime;
  // Quick mode skips the rest of the trip and goes straight to the pause.
  while (m_mode == GatherAnimationMode::Normal && time < m_yieldCooldown) {
    time = std::min(time + engine::time::FrameTime(), m_yieldCooldown);
    ShowAt(time);
    co_await engine::NextFrame();
  }
  co_await engine::Seconds(EndAnimationWaitIdleDuration);
  // Quick mode would cut off the start of the trip, which is the very part shown next. The next
  // call of AnimateProgress sets the mode again.
  m_mode = GatherAnimationMode::Normal;
  // Time starts over at zero to show the gatherer leaving. With a duration of 3 seconds, the fade
  // begins after 1.5, and the character is gone about half a second later.
  for (float secondsWalked = 0; secondsWalked < EndAnimationWalkOffDuration;) {
    secondsWalked += engine::time::FrameTime();
    ShowAt(secondsWalked);
    if (secondsWalked > EndAnimationWalkOffDuration / 2) FadeOut();
    co_await engine::NextFrame();
  }
  engine::log::Info("PlayEndAnimationCor ended");
  m_endAnimationPlaying = false;
}

// ---- Path

void BaseGatherer::MakePath() {
  const float walkTime = m_phaseStarts[Index(Phase::Gather)];
  // At least one segment, because the angles below need two points. A walk of 8 seconds at speed 1
  // with segments of 0.5 gives 16 segments and 17 points.
  const int segmentCount = std::max(1, static_cast<int>(walkTime * Speed / DistancePerSegment));
  Vector3 direction = RotateAroundUp(LaneAngleOffset, Owner().Forward());
  PathPoints = {Owner().Position() + RotateAroundUp(90, direction) * LanePos};
  while (static_cast<int>(PathPoints.size()) <= segmentCount) {
    const float fraction = static_cast<float>(PathPoints.size() - 1) / static_cast<float>(segmentCount);
    PathPoints.push_back(PathPoints.back() + direction * DistancePerSegment);
    // The bends start at zero and grow towards the far end, so the path leaves the building
    // straight and in its lane.
    direction = RotateAroundUp(engine::random::Range(-AngleRange, AngleRange) * fraction, direction);
  }
  // The directions in which the gatherer arrives at the far end and back at the building. Both
  // turns start from these and go on for 180 degrees.
  m_turnBackAngle = Heading(PathPoints.back() - PathPoints[PathPoints.size() - 2]);
  m_turnOutAngle = Heading(PathPoints[0] - PathPoints[1]);
  if (WaypointPrefab) MarkPath();
}

void BaseGatherer::MarkPath() {
  while (Waypoints.size() < PathPoints.size()) Waypoints.emplace_back(Hux::Util::AddChild(&Owner(), WaypointPrefab));
  // Markers are kept when a path gets shorter; the spare ones are only switched off.
  for (std::size_t i = 0; i < Waypoints.size(); ++i) {
    if (!Waypoints[i]) continue;
    Waypoints[i]->SetActive(i < PathPoints.size());
    if (i < PathPoints.size()) Waypoints[i]->SetPosition(PathPoints[i]);
  }
}

// `progress` goes from 0 to 1: the first half leads out, the second half back.
void BaseGatherer::MoveToPathPos(float progress) {
  constexpr float kMaxPathFraction = 0.9999f;
  constexpr float kSecondsAfterTurn = 0.2f;  // for this long, the character keeps the heading of its turn
  // Staying just below 1 keeps the point after `from` inside the path: with 5 points the position
  // ends at 3.9996, between points 3 and 4.
  const float distanceFraction = kMaxPathFraction * (progress < 0.5f ? 2 * progress : 2 - 2 * progress);
  const float pathPosition = distanceFraction * static_cast<float>(PathPoints.size() - 1);
  const auto from = static_cast<std::size_t>(pathPosition);
  const Vector3 oldPosition = m_character->Position();
  const Vector3 position = glm::mix(PathPoints[from], PathPoints[from + 1], pathPosition - static_cast<float>(from));
  m_character->SetPosition(position);
  if (m_turnFromMovingTime > kSecondsAfterTurn) {
    // The character looks where it moves. Without movement there is no direction to look in, so it
    // keeps its rotation.
    if (position != oldPosition) m_character->SetRotation(engine::LookRotation(position - oldPosition));
  } else {
    m_turnFromMovingTime += engine::time::FrameTime();
  }
  Set(kMove, /*value=*/true);
  Set(kGather, /*value=*/false);
}

void BaseGatherer::StandAt(const Vector3& position, bool isGathering) {
  m_character->SetPosition(position);
  Set(kMove, /*value=*/false);
  Set(kGather, isGathering);
}

void BaseGatherer::TurnOnce(bool& hasTurned, float heading) {
  // Fires the trigger only in the first frame of a turn, while the rotation is set in each one.
  // StartTrip makes the next turn possible.
  if (!std::exchange(hasTurned, true)) Trigger(kTurn);
  m_character->SetRotation(engine::AngleAxis(heading, kUpwards));
}

// Shows the gatherer at this point of the trip, or hides it while it waits, gathers and turns back.
void BaseGatherer::RenderProgress(const Progress& progress) {
  if (!m_character) return;
  const float fraction = progress.fraction;
  switch (progress.phase) {
    case Phase::DelayStart: Hide(); break;
    case Phase::TravelOut: MoveToPathPos(fraction * 0.5f); break;
    case Phase::Gather:
      // Asked for in every frame; FadeTo ignores repeated requests, so the delay is not restarted.
      FadeOut();
      StandAt(PathPoints.back(), /*isGathering=*/true);
      break;
    case Phase::TurnBack: {
      constexpr float kTurnStart = 0.35f, kTurnLength = 0.2f;
      Hide();
      StandAt(PathPoints.back(), /*isGathering=*/false);
      // Makes the walk that follows keep the heading of this turn for a moment before it looks
      // along its path.
      m_turnFromMovingTime = 0;
      if (fraction > kTurnStart && fraction < kTurnStart + kTurnLength) {
        // Turns within a fifth of the phase: at a fraction of 0.45, half of it is done, which is
        // 90 degrees.
        TurnOnce(m_turnBackStarted, m_turnBackAngle - 180 * (fraction - kTurnStart) / kTurnLength);
      }
      break;
    }
    case Phase::TravelBack:
      FadeIn();
      ShowBundle(true);
      // Starts just past the middle, on the half that leads back, and ends at 1, the first point
      // of the path.
      MoveToPathPos(0.501f + fraction * 0.499f);
      break;
    case Phase::Unload:
      // Once the bundle is thrown it has to stay hidden, although this runs in every frame.
      if (fraction > 0.5f && !m_stickThrown) ShowBundle(true);
      StandAt(PathPoints.front(), /*isGathering=*/false);
      m_character->SetRotation(engine::AngleAxis(m_turnOutAngle, kUpwards));
      if (!std::exchange(m_unloadStarted, true)) Trigger(kUnload);
      break;
    case Phase::TurnOut: {
      constexpr float kTurnLength = 0.6f;
      StandAt(PathPoints.front(), /*isGathering=*/false);
      m_turnFromMovingTime = 0;
      // At a fraction of 0.3 the turn is halfway, at 90 degrees. For the rest of the phase the
      // character keeps its heading.
      if (fraction <= kTurnLength) TurnOnce(m_turnOutStarted, m_turnOutAngle - 180 * fraction / kTurnLength);
      break;
    }
  }
}

// ---- Visibility

void BaseGatherer::SetVisible(bool isVisible) {
  // A switch that is still pending would otherwise undo this one up to half a second later.
  StopRoutine(m_fade);
  m_visible = isVisible;
  if (m_character) m_character->SetActive(isVisible);
}

void BaseGatherer::FadeTo(bool isVisible) {
  // m_visible holds the state that is wanted, not the one on screen. Repeated calls therefore
  // leave a pending switch alone, and a call for the opposite state replaces it.
  if (m_visible == isVisible) return;
  StopRoutine(m_fade);
  m_visible = isVisible;
  m_fade = StartRoutine(SetVisibleLater(isVisible));
}

engine::Routine BaseGatherer::SetVisibleLater(bool isVisible) {
  // The character is not blended: it stays as it is for half a second and then switches at once.
  co_await engine::Seconds(0.5f);
  if (m_character) m_character->SetActive(isVisible);
}
