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
  // By: from the value it has when played, by so much; alphas and colors go as with To. To: from that value to the end.
  enum class AnimationMode : std::uint8_t { By, To, FromTo };

  int id = -1;  // by which the triggers of other tracks refer to it
  std::string Name;
  TYPE Type = TYPE::POSITION;
  engine::Ref<engine::SceneObject> Target;           // without one it is over at once
  AlphaTrackType AlphaType = AlphaTrackType::PANEL;  // what of the target changes its alpha or color
  ParticleType ParticleTrackType = ParticleType::TARGET;
  SpriteFillTrackType SpriteFillType = SpriteFillTrackType::SPRITE;
  std::string Function;    // the message of an event
  bool BoolValue = false;  // an event that sends nothing

  // ---- When: so many seconds after the transition has started, or after another track has started or ended
  float StartTime = 0, Duration = 0;
  engine::Ref<UITransition> TriggerUITransition;
  int TriggerTransitionID = -1, TriggerTrackID = -1;
  TriggerType TriggerMode = TriggerType::END;

  // ---- From where to where: a vector for places, angles in degrees, scales and sizes; a number for alphas and fills
  AnimationMode AnimMode = AnimationMode::FromTo;
  engine::Easing EasingType = engine::Easing::Linear;  // one that swings over stops at the end
  engine::Vector3 StartVector3{0}, EndVector3{0};
  float StartFloat = 0, EndFloat = 0;
  engine::Color StartColor{0, 0, 0, 0}, EndColor{0, 0, 0, 0};

  bool Complete = false;
  float InternalTimer = 0;

  Track* TriggerTrack() const;  // null when it starts by itself
  // A trigger that waits for this track itself is refused; there is none then.
  void SetTriggerTrack(UITransition* uiTransition, int transitionID, int trackID);
  float ActualStartTime() const;
  float EndTime() const { return ActualStartTime() + Duration; }

  void Update(float time, bool simulateToTime);  // moves it on by a time, or to it; nothing is sent then
  void Reset();                                  // before each play

  static void describe(auto& type) {
    Fields<&Track::id, &Track::Name, &Track::Type, &Track::Target, &Track::AlphaType, &Track::ParticleTrackType,
           &Track::SpriteFillType, &Track::Function, &Track::BoolValue, &Track::StartTime, &Track::Duration,
           &Track::TriggerUITransition, &Track::TriggerTransitionID, &Track::TriggerTrackID,
           &Track::TriggerMode, &Track::AnimMode, &Track::EasingType, &Track::StartVector3, &Track::EndVector3,
           &Track::StartFloat, &Track::EndFloat, &Track::StartColor, &Track::EndColor>(type);
  }

 private:
  using Value = engine::Vector4;  // of any property; those that need fewer numbers take the first ones

  Value Authored(const engine::Vector3& vector, float number, const engine::Color& color) const;
  Value Start() const;
  Value End() const;
  Value Current() const;
  void Apply(const Value& value);

  void UpdateValue();
  void UpdateParticles(bool simulate);
  void UpdateEvent(bool simulate);
  void FindParts();

  Value captured_{0};                              // the property when the track was reset
  std::vector<engine::Ref<toolkit::Area>> areas_;  // of the target, that change
  std::vector<engine::Ref<engine::ParticleSystem>> players_;
  bool hasParts_ = false;
  bool arePlaying_ = false;
};

}  // namespace Hux
