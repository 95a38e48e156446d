#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"

// Beside the animator of a gatherer: tells when his clip throws what he carries.
class TehlaniGathererAnimationEventHandler : public engine::Component {
 public:
  engine::Ref<engine::Component> Gatherer;
  Hux::Action<engine::Component&> EventThrowObject;

  void AnimationEventThrowObject();
  static void describe(auto& type) {
    type.method("AnimationEventThrowObject", &TehlaniGathererAnimationEventHandler::AnimationEventThrowObject);
  }
};

// Somebody who goes out from the pile of a harvester, gathers, comes home with a bundle and throws it there, again and
// again. What is seen of him follows from a clock alone, so whoever comes to look finds him in the middle of it.
class BaseGatherer : public engine::Component {
 public:
  using SceneObject = engine::Ref<engine::SceneObject>;
  using Vector3 = engine::Vector3;
  enum class GatherAnimationPhase { DelayStart, TravelOut, Gather, TurnBack, TravelBack, Unload, TurnOut };
  enum class GatherAnimationMode { Instant, Quick, Normal };  // Quick: only the end of each trip is seen

  // ---- Of his template: seconds, units of the world and degrees
  float TravelTime = 5, TurnBackTime = 1, TravelHomeTime = 10, UnloadTime = 2, TurnOutTime = 1;
  int MaxTravelFactors = 3;  // long trips lead further, by so many ways at most
  float DistancePerSegment = 5, AngleRange = 40;
  float MinGatherTime = 2;
  float Speed = 1;
  float AnimationSpeedPerDistance = 1, AnimationSpeedPerDistanceTravelBack = 1;
  float EndAnimationWalkOffDuration = 2, EndAnimationWaitIdleDuration = 1;
  SceneObject CharacterPrefab;
  bool InfiniteCycle = false;       // by his own clock, for ever
  bool EnterFromOffScreen = false;  // his first trip is under way when he is first seen

  float LanePos = 0, LaneAngleOffset = 0;  // several go side by side: set before the first harvest

  // So many bundles in `cooldownTime`, which `elapsed` is a part of.
  void InitializeFromHarvestable(int bundlesPerYield, float cooldownTime, float elapsed, float startDelay,
                                 float startOffset);
  void AnimateProgress(float time, GatherAnimationMode mode);
  void PlayEndAnimation();  // he puts down what he carries, and goes

  void Show() { Appear(true); }
  void Hide() { Appear(false); }

  TehlaniGathererAnimationEventHandler* AnimationEventHandler() const { return m_handler.Get(); }
  float UnloadPhaseDuration() const { return UnloadTime; }
  GatherAnimationMode AnimationMode() const { return m_mode; }
  GatherAnimationPhase AnimationPhase() const { return m_phase; }
  engine::SceneObject* StickBundle() const { return m_stickBundle.Get(); }
  engine::SceneObject* ThrowStickTransform() const { return m_throwStickTransform.Get(); }

  static void describe(auto& type) {
    Fields<&BaseGatherer::TravelTime, &BaseGatherer::TurnBackTime, &BaseGatherer::TravelHomeTime,
           &BaseGatherer::UnloadTime, &BaseGatherer::TurnOutTime, &BaseGatherer::MaxTravelFactors,
           &BaseGatherer::DistancePerSegment, &BaseGatherer::AngleRange, &BaseGatherer::MinGatherTime,
           &BaseGatherer::Speed, &BaseGatherer::AnimationSpeedPerDistance,
           &BaseGatherer::AnimationSpeedPerDistanceTravelBack, &BaseGatherer::EndAnimationWalkOffDuration,
           &BaseGatherer::EndAnimationWaitIdleDuration, &BaseGatherer::CharacterPrefab, &BaseGatherer::InfiniteCycle,
           &BaseGatherer::EnterFromOffScreen>(type);
  }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;

 private:
  struct Progress {
    GatherAnimationPhase phase;
    float share;  // of the phase
  };

  SceneObject FindPart(std::string_view name, const char* member) const;
  void OnThrow(engine::Component&);
  void ShowBundle(bool isCarried);

  void PlanTrips();
  int TripAt(float time) const;
  Progress ProgressAt(float time);
  void StartTrip(int trip);
  void LoadAt(float time);
  void ShowAt(float time);
  engine::Routine PlayEndAnimationCor();

  bool FindStep(Vector3& direction) const;
  void MakePath();
  void RenderProgress(const Progress& progress);
  void MoveToPathPos(float place);
  void StandAt(const Vector3& place, bool isGathering);
  void TurnOnce(bool& hasTurned, float heading);

  void Appear(bool isSeen);
  void FadeTo(bool isSeen);
  engine::Routine AppearLater(bool isSeen);

  void Set(engine::AnimatorParameter parameter, float value);
  void Trigger(engine::AnimatorParameter parameter);

  SceneObject m_character, m_stickBundle, m_throwStickTransform;
  engine::Ref<engine::Animator> m_animator;
  engine::Ref<TehlaniGathererAnimationEventHandler> m_handler;

  // ---- Of the harvest
  float m_yieldCooldown = 1, m_startDelay = 0, m_startOffset = 0;
  int m_bundlesPerYield = 1;
  std::array<float, 8> m_starts{};  // of each phase within a trip; the last one is its end
  float m_skipTripTime = 0;
  GatherAnimationMode m_mode = GatherAnimationMode::Normal;
  bool m_initialized = false, m_infiniteCycleActive = false, m_endAnimationPlaying = false;
  float m_infiniteCycleTime = 0;

  // ---- Of the trip
  std::vector<Vector3> PathPoints;  // from home on
  int m_currentTrip = -1;
  GatherAnimationPhase m_phase = GatherAnimationPhase::DelayStart;
  float m_phaseOffset = 0;  // he began what he does so much later, to do all of it
  float m_lastAdjustedTime = 0;
  float m_turnBackAngle = 0, m_turnOutAngle = 0;
  float m_turnFromMovingTime = 0;
  bool m_turnBackStarted = false, m_turnOutStarted = false, m_unloadStarted = false, m_stickThrown = false;

  bool m_visible = true;
  engine::RoutineHandle m_fade;
};
