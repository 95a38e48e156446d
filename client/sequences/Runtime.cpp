#include "client/sequences/Runtime.h"

#include <algorithm>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

#include "client/core/runtime/Debug.h"
#include "client/sequences/Component.h"
#include "engine/core/NeverDestroyed.h"

namespace Hux::Sequence::Runtime {

REGISTER_CLASS(Node, engine::NoBase);
REGISTER_CLASS(Variable, Node);
REGISTER_CLASS(Operation, Node);
REGISTER_CLASS(Action, Operation);
REGISTER_CLASS(Condition, Operation);
REGISTER_CLASS(Event, Operation);

// Throws if triggers seem to call each other in a cycle, because this would never end. The exception ends the whole
// chain; returning would end only one of its branches, because each call may lead to several others.
void Trigger::Invoke() const {
  constexpr int kMaxDepth = 100;
  static int depth = 0;
  if (depth == kMaxDepth) throw std::runtime_error("triggers call each other in a circle");
  struct Step {
    Step() { ++depth; }
    ~Step() { --depth; }
  } const step;
  for (const Entry& entry : entries_) entry.method->operator()(entry.self);
}

void Trigger::Bind(Node& node, const engine::Method& entry) {
  entries_.push_back({&entry, engine::Class::Of(node)->Self(&node)});
}

Variable* Variable::Null() {
  static engine::NeverDestroyed<Variable> null;
  return &*null;
}

void Variable::ValueChanged() {
  for (Node* reader : readers_) reader->OnInputChanged();
}

bool Operation::Activate() {
  if (IsActive()) return false;
  Debug::LogIf(!PrintMessage.empty(), "OnActivate: ", PrintMessage);
  state_ = State::Active;
  Parent->AddToUpdate(*this);
  return true;
}

void Condition::Init() {
  if (AutoCheck) Activate();
}

void Condition::OnInputChanged() {
  if (AutoCheck) Activate();
}

// The event nodes of one type in all running sequences: highest priority first, then in order of creation.
static std::vector<Event*>& EventsOfType(const std::type_info& type) {
  static std::unordered_map<std::type_index, std::vector<Event*>> events;
  return events[type];
}

const std::vector<Event*>& Event::OfType(const std::type_info& type) { return EventsOfType(type); }

void Event::Init() {
  std::vector<Event*>& events = EventsOfType(typeid(*this));
  events.insert(std::ranges::upper_bound(events, Priority, std::greater(), &Event::Priority), this);
}

void Event::Dispose() { std::erase(EventsOfType(typeid(*this)), this); }

bool Event::Update() {
  Out.Invoke();
  return false;
}

}  // namespace Hux::Sequence::Runtime
