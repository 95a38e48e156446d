#pragma once

#include <string>

#include "client/sequences/Runtime.h"

// Fires when something enters an object, or leaves it in case of SequenceEvent_Leave. The game reports this with
// Hux::Sequence::Component::Activate.
struct SequenceEvent_Enter : Hux::Sequence::Runtime::Event {
  using Variable = Hux::Sequence::Runtime::Variable;
  using Input = engine::Ref<Variable>;

  // Filters: a field without a variable accepts anything.
  Input Source = Variable::Null();  // the object that entered
  Input Target = Variable::Null();  // the object that was entered
  Input SourceOut = Variable::Null();
  Input TargetOut = Variable::Null();

  bool CheckActivate(const engine::Ref<engine::SceneObject>& instigator, const Hux::Sequence::Value& target) override;

  static void describe(auto& type) {
    using Hux::Sequence::Direction, Hux::Sequence::ValueType;
    Menu(type, "Events/Enter");
    Variables<&SequenceEvent_Enter::Source, &SequenceEvent_Enter::Target>(type, {ValueType::Object});
    Variables<&SequenceEvent_Enter::SourceOut, &SequenceEvent_Enter::TargetOut>(type,
                                                                                {ValueType::Object, Direction::Out});
  }
};
struct SequenceEvent_Leave : SequenceEvent_Enter {
  static void describe(auto& type) { Menu(type, "Events/Leave"); }
};

// Fires on the game event called `eventName`. Events from SequenceAction_FireGameEvent have no instigator.
struct SequenceEvent_GameEvent : Hux::Sequence::Runtime::Event {
  std::string eventName;
  engine::Ref<Hux::Sequence::Runtime::Variable> Instigator = Hux::Sequence::Runtime::Variable::Null();

  bool CheckActivate(const engine::Ref<engine::SceneObject>& instigator, const Hux::Sequence::Value& target) override;

  static void describe(auto& type) {
    Menu(type, "Events/Game Event");
    Properties<&SequenceEvent_GameEvent::eventName>(type);
    Variables<&SequenceEvent_GameEvent::Instigator>(type,
                                                    {Hux::Sequence::ValueType::Object, Hux::Sequence::Direction::Out});
  }
};

// Fires when a sequence in the variable `Sequence` starts; without a variable, when the node's own sequence does.
struct SequenceEvent_SequenceStarted : Hux::Sequence::Runtime::Event {
  engine::Ref<Hux::Sequence::Runtime::Variable> Sequence = Hux::Sequence::Runtime::Variable::Null();

  bool CheckActivate(const engine::Ref<engine::SceneObject>& instigator, const Hux::Sequence::Value& target) override;

  static void describe(auto& type) {
    Menu(type, "Events/Sequence Started");
    Variables<&SequenceEvent_SequenceStarted::Sequence>(type, {Hux::Sequence::ValueType::Object});
  }
};
struct SequenceEvent_SequenceKilled : SequenceEvent_SequenceStarted {
  static void describe(auto& type) { Menu(type, "Events/Sequence Killed"); }
};
