#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"

// Sits next to a gatherer's animator. When a clip throws the bundle, hides the bundle and reports the throw.
class TehlaniGathererAnimationEventHandler : public engine::Component {
 public:
  engine::Ref<engine::Component> Gatherer;
  Hux::Action<engine::Component&> EventThrowObject;

  void AnimationEventThrowObject();
  void HideSticks();

  static void describe(auto& type) {
    using Handler = TehlaniGathererAnimationEventHandler;
    type.method("AnimationEventThrowObject", &Handler::AnimationEventThrowObject);
    type.method("HideSticks", &Handler::HideSticks);
  }

 protected:
  void OnCreate() override;

 private:
  engine::Ref<engine::SceneObject> m_stickBundle;  // the joint that holds the bundle
};

// A villager who repeatedly walks out from a harvester's pile, gathers, returns with a bundle and throws it onto the
// pile. The animation depends only on a clock, so a player who arrives sees it already under way.
class BaseGatherer : public engine::Component {
 public:
  using SceneObject = engine::Ref<engine::SceneObject>;
  using Vector3 = engine::Vector3;
  enum class GatherAnimationPhase { DelayStart, TravelOut, Gather, TurnBack, TravelBack, Unload, TurnOut };
  enum class GatherAnimationMode { Instant, Quick, Normal };  // Quick: only the end of each trip is seen

  // ---- Set in the template, in seconds, world units and degrees
  float TravelTime = 5, TurnBackTime = 1, TravelHomeTime = 10, UnloadTime = 2, TurnOutTime = 1;
  int MaxTravelFactors = 3;  // maximum extra distance if there is time, in multiples of the basic distance
  float DistancePerSegment = 5, AngleRange = 40;
  float MinGatherTime = 2;
  float Speed = 1;
  float AnimationSpeedPerDistance = 1, AnimationSpeedPerDistanceTravelBack = 1;
  float EndAnimationWalkOffDuration = 2, EndAnimationWaitIdleDuration = 1;
  SceneObject CharacterPrefab;
  SceneObject WaypointPrefab;       // optional marker on each point of the path
  bool InfiniteCycle = false;       // repeats forever, driven by its own clock
  bool EnterFromOffScreen = false;  // the first trip is already under way when the gatherer appears

  float LanePos = 0, LaneAngleOffset = 0;  // keep several gatherers apart; set before the first harvest

  // Plans `bundlesPerYield` trips within `cooldownTime`, of which `elapsed` seconds have passed.
  void InitializeFromHarvestable(int bundlesPerYield, float cooldownTime, float elapsed, float startDelay,
                                 float startOffset);
  void AnimateProgress(float time, GatherAnimationMode mode);
  void PlayEndAnimation();  // makes the gatherer leave, after unloading if that was next

  void Show() { SetVisible(true); }
  void Hide() { SetVisible(false); }
  void FadeIn() { FadeTo(true); }  // shows it half a second later
  void FadeOut() { FadeTo(false); }

  TehlaniGathererAnimationEventHandler* AnimationEventHandler() const { return m_handler.Get(); }
  float UnloadPhaseDuration() const { return UnloadTime; }
  GatherAnimationMode AnimationMode() const { return m_mode; }
  GatherAnimationPhase AnimationPhase() const { return m_phase; }
  GatherAnimationPhase InitAnimationPhase() const { return m_initPhase; }  // phase in which it joined the harvest
  engine::SceneObject* StickBundle() const { return m_stickBundle.Get(); }
  engine::SceneObject* ThrowStickTransform() const { return m_throwStickTransform.Get(); }

  static void describe(auto& type) {
    Fields<&BaseGatherer::TravelTime, &BaseGatherer::TurnBackTime, &BaseGatherer::TravelHomeTime,
           &BaseGatherer::UnloadTime, &BaseGatherer::TurnOutTime, &BaseGatherer::MaxTravelFactors,
           &BaseGatherer::DistancePerSegment, &BaseGatherer::AngleRange, &BaseGatherer::MinGatherTime,
           &BaseGatherer::Speed, &BaseGatherer::AnimationSpeedPerDistance,
           &BaseGatherer::AnimationSpeedPerDistanceTravelBack, &BaseGatherer::EndAnimationWalkOffDuration,
           &BaseGatherer::EndAnimationWaitIdleDuration, &BaseGatherer::CharacterPrefab, &BaseGatherer::WaypointPrefab,
           &BaseGatherer::InfiniteCycle, &BaseGatherer::EnterFromOffScreen>(type);
  }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;

 private:
  struct Progress {
    GatherAnimationPhase phase;
    float fraction;  // completed part of the phase, from 0 to 1
  };

  SceneObject FindPart(std::string_view name, const char* member) const;
  void OnThrow(engine::Component&);
  void ShowBundle(bool isCarried);

  void PlanTrips();
  int TripAt(float time) const;
  Progress UpdatePhase(float time);
  void StartTrip(int trip);
  void ResumeAt(float time);
  void ShowAt(float time);
  engine::Routine PlayEndAnimationCor();

  void MakePath();
  void MarkPath();
  void RenderProgress(const Progress& progress);
  void MoveToPathPos(float progress);
  void StandAt(const Vector3& position, bool isGathering);
  void TurnOnce(bool& hasTurned, float heading);

  void SetVisible(bool isVisible);
  void FadeTo(bool isVisible);
  engine::Routine SetVisibleLater(bool isVisible);

  void Set(engine::AnimatorParameter parameter, float value);
  void Trigger(engine::AnimatorParameter parameter);

  SceneObject m_character, m_stickBundle, m_throwStickTransform;
  engine::Ref<engine::Animator> m_animator;
  engine::Ref<TehlaniGathererAnimationEventHandler> m_handler;

  // ---- Current harvest
  float m_yieldCooldown = 1, m_startDelay = 0, m_startOffset = 0;
  int m_bundlesPerYield = 1;
  std::array<float, 8> m_phaseStarts{};  // start of each phase within a trip; the last entry is the trip's end
  float m_skipTripTime = 0;
  GatherAnimationMode m_mode = GatherAnimationMode::Normal;
  bool m_initialized = false, m_infiniteCycleActive = false, m_endAnimationPlaying = false;
  float m_infiniteCycleTime = 0;

  // ---- Current trip
  std::vector<Vector3> PathPoints;     // starts at home
  std::vector<SceneObject> Waypoints;  // markers, of which the current path may use only some
  int m_currentTrip = -1;
  GatherAnimationPhase m_phase = GatherAnimationPhase::DelayStart, m_initPhase = GatherAnimationPhase::DelayStart;
  float m_phaseOffset = 0;  // seconds by which the current phase lags behind, so that it plays in full
  float m_lastAdjustedTime = 0;
  float m_turnBackAngle = 0, m_turnOutAngle = 0;
  float m_turnFromMovingTime = 0;
  bool m_turnBackStarted = false, m_turnOutStarted = false, m_unloadStarted = false, m_stickThrown = false;

  bool m_visible = true;
  engine::RoutineHandle m_fade;
};
