#pragma once

#include <memory>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "client/sequences/Runtime.h"
#include "client/sequences/Serialization.h"
#include "engine/scene/Component.h"

namespace Hux::Sequence {

// A visual script: a graph of nodes, and what becomes of it while it runs.
class Component : public engine::Component {
 public:
  int NextId = 1;
  std::vector<Serialization::Node> Nodes;
  std::vector<Serialization::Link> Links;
  std::vector<Serialization::Group> Groups;
  bool _dontDestroyOnLoad = true;  // from its start on the object, with all around it, survives changes of the scene

  ~Component() override { EndNodes(); }

  // ---- The stored graph, for editors and tools. What is returned lasts until the list changes; null where there is
  // nothing to return.
  Serialization::Node& AddNode(Serialization::Node node);  // which gets a new id
  Serialization::Node AddNode(const engine::Class& type, bool addToNodes = true);
  const Serialization::Node* FindById(int id) const;
  void RemoveNode(int nodeId);                                                                       // with its links
  const Serialization::Link* AddLink(int outId, std::string outName, int inId, std::string inName);  // null: known
  const Serialization::Link* AddLink(const Serialization::Node& outNode, std::string outName,
                                     const Serialization::Node& inNode, std::string inName);  // null: also if invalid
  void RmvLink(const Serialization::Link& link);
  void Clear();  // all but the groups

  // ---- The run
  virtual void StartSequence();
  virtual void EndSequence() { EndNodes(); }
  void KillSequence();  // ends it after this frame's updates, and its object with it
  virtual void DestroyMe();

  Runtime::Node* GetNode(int id) const;
  void AddToUpdate(Runtime::Operation& operation) { _activeOperations.push_back(&operation); }

  // Something has happened: starts the events of that type, in all sequences, whose checks accept it.
  static void Activate(const Ref<SceneObject>& instigator, const Value& target, const std::type_info& eventType);

  static void describe(auto& type) {
    Fields<&Component::NextId, &Component::Nodes, &Component::Links, &Component::Groups,
           &Component::_dontDestroyOnLoad>(type);
    type.method("StartSequence", &Component::StartSequence);
    type.method("EndSequence", &Component::EndSequence);
    type.method("KillSequence", &Component::KillSequence);
    type.method("DestroyMe", &Component::DestroyMe);
  }

 protected:
  void OnUpdate() override;
  void OnDestroy() override { EndSequence(); }

 private:
  void MakeNodes();
  void BindLink(const Serialization::Link& link);
  void EndNodes();

  std::vector<Runtime::Operation*> _activeOperations;
  std::vector<std::unique_ptr<Runtime::Node>> _nodes;  // in the order of the stored ones
  std::unordered_map<int, Runtime::Node*> _allNodes;
  std::vector<std::unique_ptr<Runtime::Node>> _ended;  // code of theirs may still run
  bool _kill = false;
};

}  // namespace Hux::Sequence

// One that begins as soon as its object is there.
class Sequence : public Hux::Sequence::Component {
 protected:
  void OnStart() override { StartSequence(); }
};
