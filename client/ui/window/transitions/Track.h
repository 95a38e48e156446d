#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/ui/window/transitions/UITransition.h"
#include "engine/anim/Easing.h"
#include "engine/render/ParticleSystem.h"
#include "toolkit/core/Area.h"

namespace Hux {

// Changes one property of one object in the course of a transition, plays its particles, or sends it a message.
class UITransition::Track {
 public:
  enum class TYPE : std::uint8_t { POSITION, ROTATION, SCALE, ALPHA, PARTICLE, WIDGET_SIZE, COLOR, EVENT, SPRITE_FILL };
  enum class TriggerType : std::uint8_t { START, END };
  enum class AlphaTrackType : std::uint8_t { PANEL, WIDGET, CHILDREN };
  enum class ParticleType : std::uint8_t { TARGET, TARGET_AND_CHILDREN };
  enum class SpriteFillTrackType : std::uint8_t { SPRITE, CHILDREN };
  // To and By start from the value that the property has when the transition is played. To ends at the end value; By
  // adds it. For alphas and colors, By is the same as To.
  enum class AnimationMode : std::uint8_t { By, To, FromTo };

  int id = -1;  // referenced by the TriggerTrackID of other tracks
  std::string Name;
  TYPE Type = TYPE::POSITION;
  engine::Ref<engine::SceneObject> Target;  // null: the track completes immediately
  // What a track for alpha or color changes: the target's panel, its widget, or all widgets below it.
  AlphaTrackType AlphaType = AlphaTrackType::PANEL;
  ParticleType ParticleTrackType = ParticleType::TARGET;
  SpriteFillTrackType SpriteFillType = SpriteFillTrackType::SPRITE;
  std::string Function;    // the message that an event sends
  bool BoolValue = false;  // true: the event sends nothing

  // ---- Timing
  float StartTime = 0;  // seconds from the start of the transition, or from the start or end of the trigger track
  float Duration = 0;   // seconds
  engine::Ref<UITransition> TriggerUITransition;
  int TriggerTransitionID = -1, TriggerTrackID = -1;
  TriggerType TriggerMode = TriggerType::END;

  // ---- Values
  AnimationMode AnimMode = AnimationMode::FromTo;
  engine::Easing EasingType = engine::Easing::Linear;  // values never overshoot the end value
  engine::Vector3 StartVector3{0}, EndVector3{0};      // for positions, rotations in degrees, scales and sizes
  float StartFloat = 0, EndFloat = 0;                  // for alphas and fills
  engine::Color StartColor{0, 0, 0, 0}, EndColor{0, 0, 0, 0};

  bool Complete = false;
  float InternalTimer = 0;

  Track* TriggerTrack() const;  // null if the track starts by itself
  // Rejects a trigger that itself waits for this track. The track then has no trigger.
  void SetTriggerTrack(UITransition* uiTransition, int transitionID, int trackID);
  float ActualStartTime() const;
  float EndTime() const { return ActualStartTime() + Duration; }

  void Update(float time, bool simulateToTime);  // advances by `time`, or jumps to it without sending events
  void Reset();                                  // called before each play

  static void describe(auto& type) {
    Fields<&Track::id, &Track::Name, &Track::Type, &Track::Target, &Track::AlphaType, &Track::ParticleTrackType,
           &Track::SpriteFillType, &Track::Function, &Track::BoolValue, &Track::StartTime, &Track::Duration,
           &Track::TriggerUITransition, &Track::TriggerTransitionID, &Track::TriggerTrackID, &Track::TriggerMode,
           &Track::AnimMode, &Track::EasingType, &Track::StartVector3, &Track::EndVector3, &Track::StartFloat,
           &Track::EndFloat, &Track::StartColor, &Track::EndColor>(type);
  }

 private:
  using Value = engine::Vector4;  // the value of any property; shorter ones use the first components

  Value ValueForType(const engine::Vector3& vector, float number, const engine::Color& color) const;
  Value Start() const;
  Value End() const;
  Value Current() const;
  void Apply(const Value& value);

  void UpdateValue();
  void UpdateParticles(bool simulate);
  void UpdateEvent(bool simulate);
  void FindParts();

  Value captured_{0};                              // value of the property when the track was reset
  std::vector<engine::Ref<toolkit::Area>> areas_;  // the target's panels or widgets that change
  std::vector<engine::Ref<engine::ParticleSystem>> particleSystems_;
  bool hasParts_ = false;
  bool arePlaying_ = false;
};

}  // namespace Hux
