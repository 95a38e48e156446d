#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <vector>

#include "client/sequences/NodeType.h"
#include "client/sequences/Value.h"
#include "engine/core/Class.h"

namespace Hux::Sequence {
class Component;
}

// The nodes of running sequences. Their types derive from Action, Condition, Event or Variable, are declared outside of
// namespaces, and are found by their names: see NodeType.h.
namespace Hux::Sequence::Runtime {

class Node : public engine::Object {
 public:
  Component* Parent = nullptr;
  int Id = 0;

  virtual void Init() {}     // called after the node's properties are set, before its links are bound
  virtual void Dispose() {}  // called when the sequence ends
  virtual void OnInputChanged() {}
  virtual void GlobalValueChanged() {}
};

// An error, and the node that raised it.
struct Exception : std::logic_error {
  Exception(const std::string& message, Node& node) : std::logic_error(message), node(&node) {}
  Node* node;
};

// An output: calls the entries of other nodes immediately, in the order of the links.
class Trigger {
 public:
  void Invoke() const;
  bool IsValid() const { return !entries_.empty(); }
  void Bind(Node& node, const engine::Method& entry);

  static void describe(auto&) {}  // lets nodes describe their triggers as fields; nothing is stored

 private:
  struct Entry {
    const engine::Method* method;
    void* self;
  };
  std::vector<Entry> entries_;
};

class Variable : public Node {
 public:
  static constexpr const char* ValueLinkName = "Value";
  static Variable* Null();  // value of variable fields without a link

  bool IsNull() const { return Id == 0; }
  virtual Value GetValue() const { return {}; }
  virtual void SetValue(const Value& /*value*/) {}

  void ValueChanged();  // notifies the nodes that read it
  void GlobalValueChanged() override { ValueChanged(); }
  void AddReader(Node& node) { readers_.push_back(&node); }

 private:
  std::vector<Node*> readers_;  // a node appears once for each of its links
};

class Operation : public Node {
 public:
  std::string PrintMessage;

  bool IsActive() const { return state_ != State::Idle; }
  // Starts to call Update in every frame, until it returns false. Returns false if the operation is already active.
  bool Activate();
  virtual bool Update() { return false; }  // returns whether to continue in the next frame

  static void describe(auto& type) { Properties<&Operation::PrintMessage>(type); }

 private:
  friend Component;
  enum class State : std::uint8_t { Idle, Active, Done } state_ = State::Idle;
};

class Action : public Operation {};

class Condition : public Operation {
 public:
  bool AutoCheck = true;  // checks at the start, and whenever a variable that it reads changes

  void Check() { Activate(); }
  void Init() override;
  void OnInputChanged() override;

  static void describe(auto& type) {
    Properties<&Condition::AutoCheck>(type);
    Entries<&Condition::Check>(type);
  }
};

// A node that fires on events of its type. Component::Activate reports an event to all running sequences.
class Event : public Operation {
 public:
  int Priority = 0;              // higher priorities are notified first
  bool AllowPropagation = true;  // false: once this node has accepted an event, the nodes after it are not notified
  Trigger Out;

  virtual bool CheckActivate(const Ref<SceneObject>& /*instigator*/, const Value& /*target*/) { return true; }
  void Init() override;
  void Dispose() override;
  bool Update() override;

  static const std::vector<Event*>& OfType(const std::type_info& type);

  static void describe(auto& type) {
    Properties<&Event::Priority, &Event::AllowPropagation>(type);
    Outputs<&Event::Out>(type);
  }
};

}  // namespace Hux::Sequence::Runtime
