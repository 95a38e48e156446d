#pragma once

#include <memory>
#include <string>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "client/sequences/Runtime.h"
#include "client/sequences/Serialization.h"
#include "engine/scene/Component.h"

namespace Hux::Sequence {

// A visual script: a stored graph of nodes, and its state while it runs. References and pointers to stored nodes and
// links are valid until the graph changes.
class Component : public engine::Component {
 public:
  int NextId = 1;
  std::vector<Serialization::Node> Nodes;
  std::vector<Serialization::Link> Links;
  std::vector<Serialization::Group> Groups;
  bool _dontDestroyOnLoad = true;  // once started, its whole object tree survives scene changes

  ~Component() override { EndNodes(); }

  // ---- The stored graph, for editors and tools
  Serialization::Node& AddNode(Serialization::Node node);  // gives it a new id
  Serialization::Node AddNode(const engine::Class& type, bool addToNodes = true);
  const Serialization::Node* FindById(int id) const;
  void RemoveNode(int nodeId);  // also removes its links
  const Serialization::Link* FindLink(int outId, const std::string& outName, int inId, const std::string& inName) const;
  // Returns null if the link already exists.
  const Serialization::Link* AddLink(int outId, std::string outName, int inId, std::string inName);
  // Returns null if the link already exists or is invalid.
  const Serialization::Link* AddLink(const Serialization::Node& outNode, std::string outName,
                                     const Serialization::Node& inNode, std::string inName);
  void RmvLink(const Serialization::Link& link);
  void Clear();  // removes everything except the groups
  static std::string GoName(const SceneObject* object) { return object ? object->Name() : "null"; }

  // ---- Running
  virtual void StartSequence();  // if it is running already, only announces its variables and the start again
  virtual void EndSequence() { EndNodes(); }
  void KillSequence();  // ends it and destroys its object, after this frame's updates
  virtual void DestroyMe();

  Runtime::Node* GetNode(int id) const;
  void VariableChanged(Runtime::Variable& variable) { variable.ValueChanged(); }  // notifies the nodes that read it
  void AddToUpdate(Runtime::Operation& operation);

  // Reports an event: activates the event nodes of type `eventType`, in all sequences, whose CheckActivate accepts it.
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
  std::vector<std::unique_ptr<Runtime::Node>> _nodes;  // in the order of `Nodes`
  std::unordered_map<int, Runtime::Node*> _allNodes;
  std::vector<std::unique_ptr<Runtime::Node>> _ended;  // kept until the next update: their code may still be running
  bool _kill = false;
};

}  // namespace Hux::Sequence

// A sequence that starts by itself.
class Sequence : public Hux::Sequence::Component {
 protected:
  void OnStart() override { StartSequence(); }
};
