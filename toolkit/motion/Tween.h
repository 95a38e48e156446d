#pragma once

#include <cstdint>

#include "engine/anim/Curve.h"
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace toolkit {

// Moves one property of its object from one value to another. The kinds are in Tweens.h:
//
//   auto* fade = AlphaTween::Begin(card, 0.25f, 0);
//   fade->method = Tween::Method::EaseOut;
//   fade->onFinished += engine::Action<>(this, &Card::OnGone);
//
// One that stands in a template starts when it is switched on.
class Tween : public engine::Component {
 public:
  enum class Style : std::uint8_t { Once, Loop, PingPong };
  enum class Method : std::uint8_t { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut };

  float duration = 1, delay = 0;  // in seconds
  Style style = Style::Once;
  Method method = Method::Linear;
  engine::Curve curve;          // over what the method gives; without keys that is taken as it is
  bool ignoreTimeScale = true;  // false: it slows down and stops as the game does
  engine::Action<> onFinished;  // it has come to an end of its way, and is switched off

  // It goes on from where it is. At the end already, it has finished at once.
  void PlayForward() { Play(1); }
  void PlayReverse() { Play(-1); }
  void Toggle() { Play(-direction_); }  // the other way than last time
  // Back to where the last direction starts, there to wait for its delay again.
  void ResetToBeginning();

  float Factor() const { return factor_; }  // how much of the way is behind it, 0 to 1
  void SetFactor(float factor) { factor_ = factor; }
  // Gives the property the value it has at `factor`, whatever the tween is at.
  void Sample(float factor);

  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) {
    Fields<&Tween::duration, &Tween::delay, &Tween::style, &Tween::method, &Tween::curve,
           &Tween::ignoreTimeScale>(type);
  }

 protected:
  void OnUpdate() override;
  // `progress` is 0 at `from` and 1 at `to`; some methods and curves go beyond.
  virtual void Apply(float progress) = 0;
  // As if it were new, but for the duration.
  void Restart(float seconds);

 private:
  void Play(float direction);
  void Advance(float seconds);
  void Finish();

  float factor_ = 0;
  float direction_ = 1;
  float waited_ = 0;
};

// A kind of tween. It says how the property is read and set.
template <class Kind, class V>
class TweenOf : public Tween {
 public:
  V from{}, to{};

  // From the value that the property has now. An object has one tween of each kind: what it was at, what it was set to
  // and who waited for its end are forgotten. Without a duration the value is there at once, and the end is told in the
  // next frame.
  static Kind* Begin(engine::SceneObject& object, float duration, const V& to) {
    Kind* tween = &object.GetOrAdd<Kind>();
    tween->from = tween->Value();
    tween->to = to;
    tween->Restart(duration);
    return tween;
  }

  void Remember(engine::MadeState& made) override {
    Tween::Remember(made);
    made.Keep(from, to);
  }

  static void describe(auto& type) { Fields<&Kind::from, &Kind::to>(type); }
};

}  // namespace toolkit
