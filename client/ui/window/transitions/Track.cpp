/*
 * Works out when a track begins and what its property is worth at a given time, and writes that to
 * the target. Update moves the timer and then branches by Type: values are interpolated and
 * applied, particle systems played, stopped or simulated, and events sent. Reset belongs before a
 * play, because it captures the value from which To and By start. Start times are resolved through
 * the chain of triggers on each use, so a change to a trigger takes effect at once.
 */
#include "client/ui/window/transitions/Track.h"

#include <algorithm>

#include "client/core/runtime/Debug.h"
#include "client/ui/window/transitions/Transition.h"
#include "toolkit/core/Panel.h"
#include "toolkit/sprites/Sprite.h"

namespace Hux {

using engine::Color;
using engine::Vector3;
using engine::Vector4;
using toolkit::Area;
using toolkit::Sprite;
using toolkit::Widget;
using Track = UITransition::Track;

// ---- Timing

Track* Track::TriggerTrack() const {
  // A trigger that names a missing transition or track counts as none.
  if (!TriggerUITransition || TriggerTransitionID == -1 || TriggerTrackID == -1) return nullptr;
  Transition* transition = TriggerUITransition->GetTransitionFromID(TriggerTransitionID);
  return transition ? transition->GetTrackWithID(TriggerTrackID) : nullptr;
}

// Limits the search, because faulty templates can contain cycles of triggers. No sensible chain is longer.
static constexpr int kMaxTriggers = 100;

// Stores the trigger first and then walks the chain from it. If the third track waits for the
// second and the second for the first, making the first wait for the third leads back to the
// first, and the trigger is cleared again.
void Track::SetTriggerTrack(UITransition* uiTransition, int transitionID, int trackID) {
  TriggerUITransition = uiTransition;
  TriggerTransitionID = transitionID;
  TriggerTrackID = trackID;
  const Track* trigger = TriggerTrack();
  for (int i = 0; trigger && i < kMaxTriggers; ++i, trigger = trigger->TriggerTrack()) {
    // Compares addresses, so this must be called on the track inside its transition's Tracks, not
    // on a copy.
    if (trigger != this) continue;
    Debug::LogWarning("Setting this trigger track creates an infinite loop!");
    return SetTriggerTrack(nullptr, -1, -1);
  }
}

// Adds up the chain. A StartTime of 0.2 after the end of a track with StartTime 1 and Duration 2
// gives 0.2 + 1 + 2 = 3.2; with TriggerMode START it gives 1.2. The mode of the waiting track
// counts, not that of its trigger.
float Track::ActualStartTime() const {
  float time = StartTime;
  const Track* track = this;
  for (int i = 0; i < kMaxTriggers; ++i) {
    const Track* trigger = track->TriggerTrack();
    if (!trigger) break;
    time += trigger->StartTime;
    if (track->TriggerMode == TriggerType::END) time += trigger->Duration;
    track = trigger;
  }
  return time;
}

void Track::Update(float time, bool simulateToTime) {
  InternalTimer = simulateToTime ? time : InternalTimer + time;
  // A completed track ignores ordinary updates but still follows a jump, which must show the right
  // value for any time.
  if (Complete && !simulateToTime) return;
  if (!Target) {
    // Also covers a target destroyed during play: the transition can still end and call back.
    Complete = true;
    return;
  }
  // A jump may come before the first Reset.
  if (!hasParts_) FindParts();
  switch (Type) {
    case TYPE::PARTICLE: return UpdateParticles(simulateToTime);
    case TYPE::EVENT: return UpdateEvent(simulateToTime);
    default: return UpdateValue();
  }
}

void Track::Reset() {
  InternalTimer = 0;
  Complete = false;
  if (!Target) return;
  FindParts();
  // Needs FindParts first, because Current reads the first component found. Where several widgets
  // change, the value of that one stands for them all.
  if (AnimMode != AnimationMode::FromTo) captured_ = Current();
  if (Type == TYPE::PARTICLE) UpdateParticles(/*simulate=*/true);
}

// ---- Values

void Track::UpdateValue() {
  const float elapsed = InternalTimer - ActualStartTime();
  // A waiting track leaves the property alone, so an earlier track on the same property stays in
  // control until then.
  if (elapsed < 0) return;
  // A track isn't complete exactly at its end, so that a jump there still leads to the callback.
  if (InternalTimer > EndTime()) Complete = true;
  // A linear move from 10 to 20 that starts at 0.2 and lasts 1 has a progress of 0.5 at time 0.7,
  // which gives 15. The clamp also makes a jump past the end land on the end value.
  const float progress = engine::Clamp01(engine::Ease(EasingType, elapsed, 0, 1, Duration));
  Apply(glm::mix(Start(), End(), progress));
}

Track::Value Track::ValueForType(const Vector3& vector, float number, const Color& color) const {
  switch (Type) {
    case TYPE::ALPHA:
    case TYPE::SPRITE_FILL: return Value(number);
    case TYPE::COLOR: return {color.r, color.g, color.b, color.a};
    default: return {vector, 0};
  }
}

Track::Value Track::Start() const {
  return AnimMode == AnimationMode::FromTo ? ValueForType(StartVector3, StartFloat, StartColor) : captured_;
}

Track::Value Track::End() const {
  const Value endValue = ValueForType(EndVector3, EndFloat, EndColor);
  const bool isFade = Type == TYPE::ALPHA || Type == TYPE::COLOR;
  // For By, a captured 3 and an end value of 4 end at 7, so halfway is 5.
  return AnimMode == AnimationMode::By && !isFade ? captured_ + endValue : endValue;
}

Track::Value Track::Current() const {
  const Area* area = areas_.empty() ? nullptr : areas_.front().Get();
  const auto* widget = dynamic_cast<const Widget*>(area);
  switch (Type) {
    case TYPE::POSITION: return {Target->LocalPosition(), 0};
    case TYPE::ROTATION: return {engine::ToEuler(Target->LocalRotation()), 0};
    case TYPE::SCALE: return {Target->LocalScale(), 0};
    case TYPE::ALPHA: return area ? Value(area->Alpha()) : captured_;
    case TYPE::WIDGET_SIZE: return widget ? Value(widget->Width(), widget->Height(), 0, 0) : captured_;
    case TYPE::COLOR: return widget ? ValueForType({}, 0, widget->GetColor()) : captured_;
    case TYPE::SPRITE_FILL: return widget ? Value(dynamic_cast<const Sprite*>(widget)->FillAmount()) : captured_;
    default: return captured_;
  }
}

void Track::Apply(const Value& value) {
  switch (Type) {
    case TYPE::POSITION: return Target->SetLocalPosition(Vector3(value));
    case TYPE::ROTATION: return Target->SetLocalRotation(engine::FromEuler(Vector3(value)));
    case TYPE::SCALE: return Target->SetLocalScale(Vector3(value));
    default: break;
  }
  // Parts can be destroyed during play; a null reference is passed over by the tests below.
  for (const auto& area : areas_) {
    if (Type == TYPE::ALPHA && area) area->SetAlpha(value.x);
    auto* widget = dynamic_cast<Widget*>(area.Get());
    if (Type == TYPE::WIDGET_SIZE && widget) widget->SetDimensions(int(value.x), int(value.y));
    if (Type == TYPE::COLOR && widget) widget->SetColor({value.x, value.y, value.z, value.w});
    // The cast relies on FindParts having collected sprites, so a track whose Type changes needs a
    // Reset before its next update.
    if (Type == TYPE::SPRITE_FILL && widget) dynamic_cast<Sprite*>(widget)->SetFillAmount(value.x);
  }
}

// Finds the target's component of type T. With `includeChildren`, finds all components of type T on and below the
// target.
template <class T, class Part>
static void Find(std::vector<engine::Ref<Part>>& parts, const engine::SceneObject& target, bool includeChildren,
                 engine::Inactive inactive = engine::Inactive::Excluded) {
  std::vector<T*> found;
  if (includeChildren) {
    target.GetAllInChildren(found, inactive);
  } else if (T* component = target.Get<T>()) {
    found.push_back(component);
  }
  parts.assign(found.begin(), found.end());
}

void Track::FindParts() {
  // Set even if nothing is found, so a target without fitting components isn't searched again on
  // every update.
  hasParts_ = true;
  switch (Type) {
    case TYPE::ALPHA:
    case TYPE::COLOR:
      if (AlphaType == AlphaTrackType::PANEL) return Find<toolkit::Panel>(areas_, *Target, /*includeChildren=*/false);
      if (AlphaType == AlphaTrackType::WIDGET) return Find<Widget>(areas_, *Target, /*includeChildren=*/false);
      Find<Widget>(areas_, *Target, /*includeChildren=*/true, engine::Inactive::Included);
      // The search includes the target, whose own widget must not change here.
      std::erase(areas_, engine::Ref<Area>(Target->Get<Widget>()));
      return;
    case TYPE::WIDGET_SIZE: return Find<Widget>(areas_, *Target, /*includeChildren=*/false);
    case TYPE::SPRITE_FILL: return Find<Sprite>(areas_, *Target, SpriteFillType == SpriteFillTrackType::CHILDREN);
    case TYPE::PARTICLE:
      return Find<engine::ParticleSystem>(particleSystems_, *Target,
                                          ParticleTrackType == ParticleType::TARGET_AND_CHILDREN);
    default: return;
  }
}

// ---- Particles and events

void Track::UpdateParticles(bool simulate) {
  const float start = ActualStartTime();
  const float elapsed = InternalTimer - start;
  const auto forEachSystem = [this](auto&& act) {
    for (const auto& system : particleSystems_) {
      if (system) act(*system);
    }
  };
  if (simulate) {
    const bool isOver = elapsed > Duration && Duration > StartTime;
    // A jump simulates the systems without playing them, so the next ordinary update has to be
    // free to play them.
    arePlaying_ = false;
    return forEachSystem(
        [&](engine::ParticleSystem& system) { system.Simulate(isOver ? 0 : std::max(elapsed, 0.0f)); });
  }
  const bool hasEnd = Duration > start;  // otherwise nothing stops the particles
  // With a start of 0 and a Duration of 0.3, the systems play at the first update after 0 and stop
  // once 0.3 has passed. With a start of 0.5 there is no end: they are played once and the track
  // completes at that moment.
  if (arePlaying_ && elapsed > Duration) {
    forEachSystem([](engine::ParticleSystem& system) { system.Stop(); });
    arePlaying_ = false;
    Complete = true;
  } else if (!arePlaying_ && (hasEnd ? elapsed > 0 : elapsed >= 0)) {
    forEachSystem([](engine::ParticleSystem& system) { system.Play(); });
    arePlaying_ = hasEnd;
    Complete = !hasEnd;
  }
}

void Track::UpdateEvent(bool simulate) {
  const float elapsed = InternalTimer - ActualStartTime();
  if (simulate) {
    // A jump to exactly the event's time leaves it pending, and the next ordinary update sends it.
    Complete = elapsed > 0;  // events that a jump skips are never sent
  } else if (elapsed >= 0) {
    // Set before sending: if the receiver replays the transition, Reset clears the flag, and it
    // must stay cleared.
    Complete = true;
    if (!BoolValue) Target->Send(Function);
  }
}

}  // namespace Hux
