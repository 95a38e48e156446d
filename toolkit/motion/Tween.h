#pragma once

#include <cstdint>

#include "engine/anim/Curve.h"
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace toolkit {

// Animates one property of its object from one value to another. The kinds are in Tweens.h:
//
//   auto* fade = AlphaTween::Begin(card, 0.25f, 0);
//   fade->method = Tween::Method::EaseOut;
//   fade->onFinished += engine::Action<>(this, &Card::OnGone);
//
// A tween in a template starts when it is enabled.
class Tween : public engine::Component {
 public:
  enum class Style : std::uint8_t { Once, Loop, PingPong };
  enum class Method : std::uint8_t { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut };

  float duration = 1, delay = 0;  // in seconds
  Style style = Style::Once;
  Method method = Method::Linear;
  engine::Curve curve;          // applied to the result of `method`; without keys it is ignored
  bool ignoreTimeScale = true;  // false: it slows down and stops as the game does
  engine::Action<> onFinished;  // called when the tween has reached an end, and is disabled

  // PlayForward, PlayReverse and Toggle continue from the current position. If that is already the end, the tween
  // finishes immediately.
  void PlayForward() { Play(1); }
  void PlayReverse() { Play(-1); }
  void Toggle() { Play(-direction_); }  // reverses the last direction
  // Returns to the start of the current direction, and waits for the delay again.
  void ResetToBeginning();

  float Factor() const { return factor_; }  // position between the values: 0 at `from`, 1 at `to`
  void SetFactor(float factor) { factor_ = factor; }
  // Sets the property to its value at `factor`, without changing the state of the tween.
  void Sample(float factor);

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&Tween::duration, &Tween::delay, &Tween::style, &Tween::method, &Tween::curve, &Tween::ignoreTimeScale>(
        type);
  }

 protected:
  void OnUpdate() override;
  // `progress` is 0 at `from` and 1 at `to`; some methods and curves go beyond.
  virtual void Apply(float progress) = 0;
  // Starts again with the default settings, except for the duration.
  void Restart(float seconds);

 private:
  void Play(float direction);
  void Advance(float seconds);
  void Finish();

  float factor_ = 0;
  float direction_ = 1;
  float waited_ = 0;
};

// The base of each kind of tween, which defines how to read and set its property.
template <class Kind, class V>
class TweenOf : public Tween {
 public:
  V from{}, to{};

  // Animates the property from its current value to `to`. An object has only one tween of each kind, so the motion,
  // settings and listeners of an earlier one are dropped. If the duration is 0, the value is set immediately, and
  // onFinished is called in the next frame.
  static Kind* Begin(engine::SceneObject& object, float duration, const V& to) {
    Kind* tween = &object.GetOrAdd<Kind>();
    tween->from = tween->Value();
    tween->to = to;
    tween->Restart(duration);
    return tween;
  }

  void Remember(engine::InitialState& initialState) override {
    Tween::Remember(initialState);
    initialState.Keep(from, to);
  }

  static void describe(auto& type) { Fields<&Kind::from, &Kind::to>(type); }
};

}  // namespace toolkit
