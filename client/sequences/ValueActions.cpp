// Actions on numbers, random choices and timers.
#include <algorithm>
#include <numeric>

#include "client/core/runtime/Debug.h"
#include "client/sequences/Component.h"
#include "engine/core/Random.h"
#include "engine/core/Saturate.h"
#include "engine/core/Time.h"

using engine::Ref;
using Hux::Debug;
using Hux::Sequence::ValueType;
using Hux::Sequence::Runtime::Action;
using Hux::Sequence::Runtime::Trigger;
using Hux::Sequence::Runtime::Variable;

// The entries change the variable at once and then activate the action; Finished is invoked from
// Update, not from the entry.
struct SequenceAction_ModifyValue : Action {
  Ref<Variable> Value = Variable::Null();
  float IncDecVal = 1;
  Trigger Finished;

  void Increment() { Add(IncDecVal); }
  void Decrement() { Add(-IncDecVal); }
  void Zero() {
    Value->SetValue(0.0f);
    Activate();
  }
  bool Update() override {
    Finished.Invoke();
    return false;
  }
  static void describe(auto& type) {
    using T = SequenceAction_ModifyValue;
    Menu(type, "Actions/Modify Value");
    Variables<&T::Value>(type, {ValueType::Number});
    Properties<&T::IncDecVal>(type);
    Outputs<&T::Finished>(type);
    Entries<&T::Increment, &T::Decrement, &T::Zero>(type);
  }

 private:
  void Add(float change) {
    // Number throws if the variable doesn't hold a number, and then the variable stays unchanged
    // and the action is not activated.
    Value->SetValue(Value->GetValue().Number() + change);
    Activate();
  }
};
REGISTER_CLASS(SequenceAction_ModifyValue, Action);

// Sets the variable to the index of a random outcome, other than the current one if possible.
struct SequenceAction_NewRandom : Action {
  std::vector<int> PossibleOutcomes;  // only the length of this list matters
  Ref<Variable> Number = Variable::Null();
  Trigger Finished;

  void PickANewOne() {
    // Without outcomes, the variable keeps its value and Finished is not invoked.
    if (PossibleOutcomes.empty()) return;
    // Saturate keeps numbers outside the range of int from overflowing in the conversion.
    const int current = engine::Saturate<int>(Number->GetValue().Number());
    const int count = static_cast<int>(PossibleOutcomes.size());
    // The current number can be excluded only if it is a possible index and there is another one
    // to choose.
    const bool excludesCurrent = current >= 0 && current < count && count > 1;
    // Draws from one index fewer and then skips the current one, so the others stay equally
    // likely. With 4 outcomes and current 1, it draws 0 to 2; 0 stays, 1 becomes 2, and 2 becomes
    // 3.
    int outcome = engine::random::Range(0, excludesCurrent ? count - 1 : count);
    if (excludesCurrent && outcome >= current) ++outcome;
    Number->SetValue(static_cast<float>(outcome));
    Finished.Invoke();
  }
  static void describe(auto& type) {
    using T = SequenceAction_NewRandom;
    Menu(type, "Actions/New Random");
    Properties<&T::PossibleOutcomes>(type);
    Variables<&T::Number>(type, {ValueType::Number});
    Outputs<&T::Finished>(type);
    Entries<&T::PickANewOne>(type);
  }
};
REGISTER_CLASS(SequenceAction_NewRandom, Action);

// Calls a random trigger, weighted by `Probabilities`.
struct SequenceAction_Random : Action {
  // Relative weights, which needn't add up to 100. Each belongs to the trigger at the same index.
  std::vector<int> Probabilities;
  std::vector<Trigger> Triggers;

  void RollTheDice() { Activate(); }
  bool Update() override {
    // The sum starts as a 64-bit number, so that large weights don't overflow an int.
    const float totalWeight = static_cast<float>(std::accumulate(Probabilities.begin(), Probabilities.end(), 0LL));
    const float chosenWeight = engine::random::Value() * totalWeight;
    float cumulativeWeight = 0;
    // If all weights are 0, no trigger is called. Weights beyond the last trigger still count in
    // the total, so they leave a chance that nothing is called.
    for (std::size_t i = 0; i < std::min(Probabilities.size(), Triggers.size()) && totalWeight > 0; ++i) {
      cumulativeWeight += static_cast<float>(Probabilities[i]);
      // With weights 1 and 3 and a random value of 0.5, chosenWeight is 2: it exceeds 1, but not
      // 4, so the second trigger is called.
      if (chosenWeight > cumulativeWeight) continue;
      Triggers[i].Invoke();
      break;
    }
    return false;
  }
  static void describe(auto& type) {
    using T = SequenceAction_Random;
    Menu(type, "Actions/Random");
    Properties<&T::Probabilities>(type);
    Outputs<&T::Triggers>(type, {.Show = false});
    Entries<&T::RollTheDice>(type);
  }
};
REGISTER_CLASS(SequenceAction_Random, Action);

// Invokes Finished directly in the entry, without going through Update.
struct SequenceAction_SetValue : Action {
  int value = 0;
  Ref<Variable> Target = Variable::Null();
  Trigger Finished;

  void Set() {
    Target->SetValue(static_cast<float>(value));
    Finished.Invoke();
  }
  static void describe(auto& type) {
    using T = SequenceAction_SetValue;
    Menu(type, "Actions/Set Value");
    Properties<&T::value>(type);
    Variables<&T::Target>(type, {ValueType::Number});
    Outputs<&T::Finished>(type);
    Entries<&T::Set>(type);
  }
};
REGISTER_CLASS(SequenceAction_SetValue, Action);

struct SequenceAction_SetValueToNumber : Action {
  Ref<Variable> SetThisNumber = Variable::Null();
  Ref<Variable> ToThisNumber = Variable::Null();
  bool clamp = false;
  float minValue = 0, maxValue = 0;
  Trigger Finished;

  void Set() {
    // Throws if the source is not a number, before the target is changed or Finished is invoked.
    const float number = ToThisNumber->GetValue().Number();
    // Also defined if minValue exceeds maxValue, unlike std::clamp: with limits 10 and 5, 7 gives
    // 10 and 12 gives 5.
    const float clampedNumber = number < minValue ? minValue : std::min(number, maxValue);
    SetThisNumber->SetValue(clamp ? clampedNumber : number);
    Finished.Invoke();
  }
  static void describe(auto& type) {
    using T = SequenceAction_SetValueToNumber;
    Menu(type, "Actions/Set Value to Number");
    Variables<&T::SetThisNumber, &T::ToThisNumber>(type, {ValueType::Number});
    Properties<&T::clamp, &T::minValue, &T::maxValue>(type);
    Outputs<&T::Finished>(type);
    Entries<&T::Set>(type);
  }
};
REGISTER_CLASS(SequenceAction_SetValueToNumber, Action);

// Counts down in Update by the time of each frame. Stop and Pause only set flags, which the next
// Update evaluates.
struct SequenceAction_Timer : Action {
  Ref<Variable> Interval = Variable::Null();
  Ref<Variable> RemainingTime = Variable::Null();
  bool OneShot = false;
  Trigger OnTimer;

  void Start() {
    remaining_ = Seconds();
    Continue();
  }
  void Stop() { isRunning_ = false; }
  void Pause() { isPaused_ = true; }
  // Doesn't reset the remaining time, so a timer that was paused or stopped goes on where it left
  // off. It has to activate the action again, because Update returns false once the timer is
  // stopped.
  void Continue() {
    isRunning_ = true;
    isPaused_ = false;
    Activate();
  }
  void Dispose() override { Stop(); }
  bool Update() override {
    // A paused timer returns true to stay active without counting; a stopped one returns false.
    if (!isRunning_ || isPaused_) return isRunning_;
    remaining_ -= engine::time::FrameTime();
    RemainingTime->SetValue(remaining_);
    if (remaining_ > 0) return true;
    OnTimer.Invoke();
    // Reads the interval again, so a change takes effect from the next period. Time beyond the end
    // of a period is not carried over.
    if (!OneShot && isRunning_) remaining_ = Seconds();  // OnTimer may have stopped the timer
    return !OneShot;
  }
  static void describe(auto& type) {
    using T = SequenceAction_Timer;
    Menu(type, "Actions/Timer");
    Variables<&T::Interval, &T::RemainingTime>(type, {ValueType::Number});
    Properties<&T::OneShot>(type);
    Outputs<&T::OnTimer>(type);
    Entries<&T::Start, &T::Stop, &T::Pause, &T::Continue>(type);
  }

 private:
  float Seconds() const {
    const auto interval = Interval->GetValue();
    // An interval that is not a number counts as 0, so the timer fires in each running Update.
    return interval.IfNumber() ? interval.Number() : 0;
  }

  float remaining_ = 0;
  bool isRunning_ = false, isPaused_ = false;
};
REGISTER_CLASS(SequenceAction_Timer, Action);
