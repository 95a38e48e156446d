// The conditions that sequences can have.
#include "client/core/runtime/Debug.h"
#include "client/sequences/BooleanEvaluator.h"
#include "client/sequences/Component.h"
#include "client/sequences/Runtime.h"

using engine::Ref;
using engine::SceneObject;
using Hux::Debug;
using Hux::Sequence::Value;
using Hux::Sequence::ValueType;
using Hux::Sequence::Runtime::Condition;
using Hux::Sequence::Runtime::Trigger;
using Hux::Sequence::Runtime::Variable;

// Calls the trigger of each expression in `Evaluations` that is true. In expressions, the letters A to Z stand for the
// inputs.
struct SequenceCondition_BooleanEvaluation : Condition {
  int Inputs = 0;  // number of inputs that an editor shows
  std::vector<std::string> Evaluations;
  // An input's place in this list picks its letter: index 0 is A, index 1 is B, and so on up to Z
  // at index 25.
  std::vector<Ref<Variable>> Input;
  // Paired with `Evaluations` by index. A true expression that has no trigger at its index does
  // nothing.
  std::vector<Trigger> Triggers;

  // Tests the expressions independently and in order, so one update can call several triggers or
  // none. Empty expressions are skipped. Returning false ends the condition after this single
  // pass.
  bool Update() override {
    for (std::size_t i = 0; i < Evaluations.size(); ++i) {
      const bool isMet =
          !Evaluations[i].empty() && Hux::Sequence::BooleanEvaluator::Evaluate(ReplaceLetters(Evaluations[i]));
      if (isMet && i < Triggers.size()) Triggers[i].Invoke();
    }
    return false;
  }

  static void describe(auto& type) {
    using T = SequenceCondition_BooleanEvaluation;
    Menu(type, "Conditions/Boolean Evaluation");
    Properties<&T::Inputs, &T::Evaluations>(type);
    Variables<&T::Input>(type, {.ExpectedType = ValueType::Number, .Show = false});
    Outputs<&T::Triggers>(type, {.Show = false});
  }

 private:
  // Works character by character and keeps whatever is not a capital letter with an input. With a
  // single input whose text is 5, "A+B" becomes "5+B", because B has no input. A capital inside a
  // longer word is replaced too.
  std::string ReplaceLetters(const std::string& expression) const {
    std::string result;
    for (const char character : expression) {
      // For characters below 'A' the difference is negative and wraps to a huge index: '1' gives
      // -16 before the cast. The letter test and the size test below must both pass before the
      // index is used.
      const std::size_t index = static_cast<std::size_t>(character - 'A');
      const bool isInput = character >= 'A' && character <= 'Z' && index < Input.size();
      // An empty value stands for both cases, no such input and an input without a value, and in
      // both the letter itself stays in the expression.
      const Value value = isInput ? Input[index]->GetValue() : Value();
      result += value.IsEmpty() ? std::string(1, character) : value.Text();
    }
    return result;
  }
};
REGISTER_CLASS(SequenceCondition_BooleanEvaluation, Condition);

// Compares two values as numbers and calls the output of each relation that holds, in the order of
// the checks. With A = 3 and B = 2 these are Check2, Check4 and Check6; with A = B = 2 they are
// Check1, Check4 and Check5.
struct SequenceCondition_Equality : Condition {
  Ref<Variable> A = Variable::Null();
  Ref<Variable> B = Variable::Null();
  // This is what Update returns: true keeps the condition active, so it compares and calls its
  // outputs again on each update; false makes it a single test.
  bool CheckAllTheTime = false;
  Trigger Check1, Check2, Check3, Check4, Check5, Check6;

  bool Update() override {
    const Value first = A->GetValue();
    const Value second = B->GetValue();
    // Without both values no output is called. A condition that checks all the time stays active
    // and tries again on the next update.
    if (first.IsEmpty() || second.IsEmpty()) {
      Debug::Log("Equality test failed, item A or B is null - Parent:", Parent->ObjectName());
      return CheckAllTheTime;
    }
    const float a = first.Number();
    const float b = second.Number();
    // The comparison is exact, with no tolerance, so two results that differ only by float
    // rounding count as different.
    if (a == b) Check1.Invoke();
    if (a > b) Check2.Invoke();
    if (a < b) Check3.Invoke();
    if (a >= b) Check4.Invoke();
    if (a <= b) Check5.Invoke();
    if (a != b) Check6.Invoke();
    return CheckAllTheTime;
  }

  static void describe(auto& type) {
    using T = SequenceCondition_Equality;
    Menu(type, "Conditions/Equality");
    Variables<&T::A, &T::B>(type, {ValueType::Number});
    Properties<&T::CheckAllTheTime>(type);
    // The field names say nothing about the relation, so these labels have to stay in step with
    // the tests in Update.
    Outputs<&T::Check1>(type, {"A == B"});
    Outputs<&T::Check2>(type, {"A > B"});
    Outputs<&T::Check3>(type, {"A < B"});
    Outputs<&T::Check4>(type, {"A >= B"});
    Outputs<&T::Check5>(type, {"A <= B"});
    Outputs<&T::Check6>(type, {"A != B"});
  }
};
REGISTER_CLASS(SequenceCondition_Equality, Condition);

// Compares identity, not names or contents: two copies of the same template are different. If
// either object is missing, neither output is called, so two empty variables do not count as
// equal.
struct SequenceCondition_GameObjectEquality : Condition {
  Ref<Variable> A = Variable::Null();
  Ref<Variable> B = Variable::Null();
  Trigger Check1, Check2;

  bool Update() override {
    const SceneObject* a = A->GetValue().Object();
    const SceneObject* b = B->GetValue().Object();
    if (!a || !b) {
      Debug::Log("Equality test failed, game object A or B is null - Parent:", Parent->ObjectName());
    } else {
      (a == b ? Check1 : Check2).Invoke();
    }
    return false;
  }

  static void describe(auto& type) {
    using T = SequenceCondition_GameObjectEquality;
    Menu(type, "Conditions/Game Object Equality");
    Variables<&T::A, &T::B>(type, {ValueType::Object});
    Outputs<&T::Check1>(type, {"A == B"});
    Outputs<&T::Check2>(type, {"A != B"});
  }
};
REGISTER_CLASS(SequenceCondition_GameObjectEquality, Condition);

struct SequenceCondition_InRange : Condition {
  // The limit is inclusive: objects exactly this far apart are in range.
  float Distance = 0;
  bool OnlyXZ = true;
  Ref<Variable> A = Variable::Null();
  Ref<Variable> B = Variable::Null();
  Trigger InRange, OutOfRange;

  bool Update() override {
    const SceneObject* a = A->GetValue().Object();
    const SceneObject* b = B->GetValue().Object();
    if (!a || !b) {
      // Names only one side: if both are missing, the message says A. Neither output is called in
      // this case.
      Debug::LogError("SequenceCondition_Distance: ", a ? "B" : "A", " is null");
      return false;
    }
    // With A at (0, 10, 0) and B at (3, 0, 4) the full distance is about 11.2. With `OnlyXZ` the
    // height difference is dropped and 5 remains, which is in range for a `Distance` of 5.
    engine::Vector3 offset = a->Position() - b->Position();
    if (OnlyXZ) offset.y = 0;
    (glm::length(offset) <= Distance ? InRange : OutOfRange).Invoke();
    return false;
  }

  static void describe(auto& type) {
    using T = SequenceCondition_InRange;
    Menu(type, "Conditions/In Range");
    Properties<&T::Distance, &T::OnlyXZ>(type);
    Variables<&T::A, &T::B>(type, {ValueType::Object});
    Outputs<&T::InRange, &T::OutOfRange>(type);
  }
};
REGISTER_CLASS(SequenceCondition_InRange, Condition);

// Compares the variable's value, as a string, with the test values, and calls the trigger of the first one that
// matches.
struct SequenceCondition_Switch : Condition {
  // Hides the type of the same name inside this struct, so `Value` in Update means this variable.
  Ref<Variable> Value = Variable::Null();
  std::vector<std::string> TestValues;
  std::vector<Trigger> Triggers;
  Trigger Default;

  bool Update() override {
    // The match is exact, including case, and the first one wins. With the test values "red",
    // "blue", "red", the trigger at index 2 is never called.
    const auto found = std::ranges::find(TestValues, Value->GetValue().Text());
    const auto index = static_cast<std::size_t>(found - TestValues.begin());
    // `Default` is for values that match nothing. A match whose index has no trigger calls nothing
    // at all, not even `Default`.
    if (found == TestValues.end()) {
      Default.Invoke();
    } else if (index < Triggers.size()) {
      Triggers[index].Invoke();
    }
    return false;
  }

  static void describe(auto& type) {
    using T = SequenceCondition_Switch;
    Menu(type, "Conditions/Switch");
    Variables<&T::Value>(type);
    Properties<&T::TestValues>(type);
    Outputs<&T::Triggers>(type, {.Show = false});
    Outputs<&T::Default>(type, {"Default"});
  }
};
REGISTER_CLASS(SequenceCondition_Switch, Condition);
