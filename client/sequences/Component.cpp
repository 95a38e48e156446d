/*
 * Keeps a graph of nodes and links in stored form and runs it. Editing changes the stored lists,
 * and StartSequence makes runtime nodes from them, binds the links and fires the started event.
 * From then on, triggers call methods of other nodes, while operations that take time register
 * with AddToUpdate and are updated every frame. Ended nodes first move to `_ended` and are
 * destroyed at the start of the next update, because their code may still be running.
 */
#include "client/sequences/Component.h"

#include <algorithm>

#include "client/core/runtime/Debug.h"
#include "client/sequences/Events.h"
#include "client/sequences/Utils.h"
#include "engine/core/Find.h"
#include "engine/scene/World.h"

REGISTER_CLASS(Hux::Sequence::Component, engine::Component);
REGISTER_CLASS(Sequence, Hux::Sequence::Component);

namespace Hux::Sequence {

using Serialization::Link;

// ---- The stored graph

Serialization::Node& Component::AddNode(Serialization::Node node) {
  // Replaces any id the caller has set, so that ids stay unique within the graph.
  node.id = NextId++;
  return Nodes.emplace_back(std::move(node));
}

// Returns a copy, so later changes to it don't reach `Nodes`. An id is used up even if the node is
// not added.
Serialization::Node Component::AddNode(const engine::Class& type, bool addToNodes) {
  Serialization::Node node = Utils::CreateSerializationNode(type, NextId++);
  if (addToNodes) Nodes.push_back(node);
  return node;
}

const Serialization::Node* Component::FindById(int id) const {
  return engine::Find(Nodes, id, &Serialization::Node::id);
}

void Component::RemoveNode(int nodeId) {
  const auto found = std::ranges::find(Nodes, nodeId, &Serialization::Node::id);
  if (found == Nodes.end()) return;
  Nodes.erase(found);
  // Links to a missing node would otherwise make BindLink log an error at the next start.
  std::erase_if(Links, [&](const Link& link) { return link.inId == nodeId || link.outId == nodeId; });
}

const Link* Component::FindLink(int outId, const std::string& outName, int inId, const std::string& inName) const {
  return engine::Find(Links, Link{outId, outName, inId, inName});
}

// Returns null if the same link already exists. The ids and names are not checked here; the
// overload that takes nodes does that, and returns null for an invalid link too. The result points
// into `Links`, so don't hold it while the list changes.
const Link* Component::AddLink(int outId, std::string outName, int inId, std::string inName) {
  if (FindLink(outId, outName, inId, inName)) return nullptr;
  return &Links.emplace_back(Link{outId, std::move(outName), inId, std::move(inName)});
}

const Link* Component::AddLink(const Serialization::Node& outNode, std::string outName,
                               const Serialization::Node& inNode, std::string inName) {
  const bool isValid = Utils::ValidateLink(outNode, outName, inNode, inName) == Utils::ValidateLinkResult::Ok;
  return isValid ? AddLink(outNode.id, std::move(outName), inNode.id, std::move(inName)) : nullptr;
}

void Component::RmvLink(const Link& link) {
  const auto found = std::ranges::find(Links, link);
  if (found != Links.end()) Links.erase(found);
}

void Component::Clear() {
  Nodes.clear();
  Links.clear();
  // Ids start again from 1, which can't clash because no stored node is left.
  NextId = 1;
}

// ---- Running

void Component::StartSequence() {
  if (_dontDestroyOnLoad) Owner().KeepAcrossScenes();
  // Nodes that already exist are used again, so edits to the stored graph have no effect until
  // EndNodes has run.
  if (_nodes.empty()) MakeNodes();
  for (const auto& node : _nodes) {
    // Done for all variables before the started event, which may set off nodes that read them.
    if (auto* variable = dynamic_cast<Runtime::Variable*>(node.get())) VariableChanged(*variable);
  }
  Activate(&Owner(), &Owner(), typeid(SequenceEvent_SequenceStarted));
}

void Component::MakeNodes() {
  for (const Serialization::Node& stored : Nodes) {
    std::unique_ptr<Runtime::Node> node = Utils::CreateRuntimeNode(stored, *this);
    // A node that can't be made is left out and the rest still run. Its links are then reported by
    // BindLink.
    if (!node) continue;
    _allNodes[stored.id] = node.get();
    _nodes.push_back(std::move(node));
  }
  // Needs a second pass, because a link may lead to a node that is stored later in the list.
  for (const Link& link : Links) BindLink(link);
}

// Returns the member of that name, or null if there is none of type T.
template <class T>
static T* FindMember(Runtime::Node& node, std::string_view name) {
  const engine::Class& type = *engine::Class::Of(node);
  const engine::Field* field = type.FindField(name);
  // The type has to match exactly, so a list of T is not found when T itself is asked for.
  // BindLink therefore looks for both.
  return field && field->type->Type() == typeid(T) ? static_cast<T*>(field->Member(type.Self(&node))) : nullptr;
}

// Returns the list item at `index`, growing the list as needed. A negative index appends an item.
template <class T>
static T& FindOrAddItem(std::vector<T>& list, int index, const T& empty) {
  // With two items in the list, index 4 grows it to five and fills the gap with `empty`, while
  // index -1 adds a third item.
  const std::size_t itemIndex = index < 0 ? list.size() : static_cast<std::size_t>(index);
  if (list.size() <= itemIndex) list.resize(itemIndex + 1, empty);
  return list[itemIndex];
}

// Binds one of two kinds of link. If the out node is a variable and the link leaves from its
// value, the in node's member is set to refer to that variable. In all other cases, a trigger of
// the out node is bound to an entry method of the in node. A link that doesn't fit is logged and
// skipped, so the others still work.
void Component::BindLink(const Link& link) {
  Runtime::Node* inNode = GetNode(link.inId);
  Runtime::Node* outNode = GetNode(link.outId);
  if (!inNode) return Debug::LogError("Invalid Link: inNode is null ", link.inId, " ", ObjectName());
  if (!outNode) return Debug::LogError("Invalid Link: outNode is null ", link.outId, " ", ObjectName());
  if (auto* variable = dynamic_cast<Runtime::Variable*>(outNode);
      variable && (link.outName.empty() || link.outName == Runtime::Variable::ValueLinkName)) {
    using Input = Ref<Runtime::Variable>;
    const auto [name, index] = Utils::ParseField(link.inName);
    Input* input = FindMember<Input>(*inNode, name);
    if (auto* list = FindMember<std::vector<Input>>(*inNode, name))
      input = &FindOrAddItem<Input>(*list, index, Runtime::Variable::Null());
    if (!input) return Debug::LogWarning("Failed to find variable link: ", link.inName);
    *input = variable;
    // Tells the variable who reads it, in addition to the reference that the reader holds.
    variable->AddReader(*inNode);
    return;
  }
  const auto [name, index] = Utils::ParseField(link.outName);
  auto* output = FindMember<Runtime::Trigger>(*outNode, name);
  if (auto* list = FindMember<std::vector<Runtime::Trigger>>(*outNode, name)) output = &FindOrAddItem(*list, index, {});
  if (!output) return Debug::LogWarning("Failed to find link: ", link.outName);
  const engine::Class& type = *engine::Class::Of(*inNode);
  const engine::Method* entry = Utils::GetEntryAttribute(type, link.inName);
  if (!entry) return Debug::LogError("Failed to get methodInfo for function ", link.inName, " on type ", type.Name());
  output->Bind(*inNode, *entry);
}

// Ends all nodes, and marks operations as done, so that a chain of triggers that is still running can't start them.
void Component::EndNodes() {
  for (const auto& node : _nodes) {
    node->Dispose();
    if (auto* operation = dynamic_cast<Runtime::Operation*>(node.get()))
      operation->state_ = Runtime::Operation::State::Done;
  }
  // Adds to `_ended` instead of replacing it, since nodes that ended earlier in the same frame may
  // still be in use.
  std::ranges::move(_nodes, std::back_inserter(_ended));
  _nodes.clear();
  // These two hold plain pointers into `_nodes`, so they must be emptied along with it.
  _allNodes.clear();
  _activeOperations.clear();
}

void Component::KillSequence() {
  // The flag is set before the event goes out, so a node that reacts by killing the sequence again
  // does nothing. The sequence ends later, in OnUpdate, which gives operations started by the
  // event one update.
  if (std::exchange(_kill, true)) return;
  Activate(&Owner(), &Owner(), typeid(SequenceEvent_SequenceKilled));
}

void Component::DestroyMe() { engine::Destroy(&Owner()); }

void Component::AddToUpdate(Runtime::Operation& operation) {
  // An operation is listed once at most, or it would be updated twice in a frame.
  if (!engine::Find(_activeOperations, &operation)) _activeOperations.push_back(&operation);
}

Runtime::Node* Component::GetNode(int id) const { return engine::FindByKey(_allNodes, id); }

// Offers the event to all event nodes of that type, and CheckActivate decides which ones react. If
// the check throws, the node is skipped. The first node that reacts without AllowPropagation keeps
// the event from the rest.
void Component::Activate(const Ref<SceneObject>& instigator, const Value& target, const std::type_info& eventType) {
  for (Runtime::Event* event : Runtime::Event::OfType(eventType)) {
    bool accepts = false;
    engine::Guarded([&] { return event->Parent->ObjectName(); },
                    [&] { accepts = event->CheckActivate(instigator, target); });
    if (!accepts) continue;
    event->Activate();
    if (!event->AllowPropagation) return;
  }
}

// Operations activated during the loop are updated in the same frame. An operation that throws is done.
void Component::OnUpdate() {
  _ended.clear();
  bool isAnyDone = false;
  // Goes by index because an update can add operations, which may move the list's storage, or
  // empty the list through EndNodes.
  for (std::size_t i = 0; i < _activeOperations.size(); ++i) {
    Runtime::Operation& operation = *_activeOperations[i];
    bool isRunning = false;
    engine::Guarded([&] { return ObjectName() + ": " + engine::TypeName(typeid(operation)); },
                    [&] { isRunning = operation.Update(); });
    if (isRunning) continue;
    operation.state_ = Runtime::Operation::State::Done;
    isAnyDone = true;
  }
  if (isAnyDone) {
    std::erase_if(_activeOperations, [](Runtime::Operation* operation) {
      if (operation->state_ != Runtime::Operation::State::Done) return false;
      // Back to idle once it is off the list, so that it can be started again.
      operation->state_ = Runtime::Operation::State::Idle;
      return true;
    });
  }
  // Comes last, so the operations get their update in this frame before everything ends.
  if (!_kill) return;
  EndSequence();
  DestroyMe();
}

}  // namespace Hux::Sequence
