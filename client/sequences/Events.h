#pragma once

#include <string>

#include "client/sequences/Runtime.h"

// Something has entered or left an object. Reported by calls of Hux::Sequence::Component::Activate.
struct SequenceEvent_Enter : Hux::Sequence::Runtime::Event {
  using Variable = Hux::Sequence::Runtime::Variable;
  using Input = engine::Ref<Variable>;

  // Without a variable, anything matches.
  Input Source = Variable::Null();  // who entered
  Input Target = Variable::Null();  // what they entered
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

// A named event of the game. SequenceAction_FireGameEvent raises it, without an instigator.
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

// The node's own sequence has started, or one of those in `Sequence` if that is linked.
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
