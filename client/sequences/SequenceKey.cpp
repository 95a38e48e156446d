// The template key "sequence", which describes a graph node by node. content/README.md shows its syntax.

#include <map>
#include <stdexcept>

#include "client/sequences/Component.h"
#include "client/sequences/Utils.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TemplateKey.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

namespace Hux::Sequence {
namespace {

using engine::Json;

// Finds an object by its path, relative to the sequence's object or any of its parents. If there is none, loads the
// template with that address.
class ObjectFinder : public engine::RefResolver {
 public:
  explicit ObjectFinder(SceneObject& node) : node_(node) {}

  engine::Object* Resolve(const Json& data, const std::type_info&, bool (*)(const engine::Object&)) override {
    if (data.Text() == ".") return &node_;
    for (const SceneObject* from = &node_; from; from = from->Parent()) {
      if (SceneObject* found = from->Find(data.Text())) return found;
    }
    return engine::resources::LoadTemplate(data.Text());
  }

 private:
  SceneObject& node_;
};

class GraphReader {
 public:
  explicit GraphReader(SceneObject& object) : objects_(object), sequence_(*object.Get<Component>()) {}

  void Read(const Json& graph) {
    for (const auto& [name, node] : graph.Members()) AddNode(name, node);
    for (const auto& [name, node] : graph.Members()) {
      for (const auto& [field, value] : node.Members()[0].value.Members()) AddLinks(name, std::string(field), value);
    }
  }

 private:
  void AddNode(std::string_view name, const Json& node) {
    const engine::Class* type = node.Size() == 1 ? Utils::GetTypeFromName(node.Members()[0].name) : nullptr;
    if (!type) throw std::runtime_error(fmt::format("{} must name one type of node, with its fields", name));
    const std::unique_ptr<engine::Object> object = type->CreateObject();
    for (const auto& [key, value] : node.Members()[0].value.Members()) {
      if (!Utils::GetPropertyAttribute(*type, key)) continue;
      const bool isAssigned = type->FindField(key)->Set(type->Self(object.get()), value, &objects_);
      if (!isAssigned) throw std::runtime_error(fmt::format("{}.{} cannot be {}", name, key, value.ToText()));
    }
    ids_[name] = sequence_.AddNode(Utils::CreateSerializationNode(*type, 0, object.get())).id;
  }

  // Adds the links of one field. For a variable field, `value` is the variable's name; for an output, it is the entry
  // to call, such as "Timer.Start", or a list of entries. For a list of variables or outputs, `value` has one such
  // element per item.
  void AddLinks(std::string_view name, const std::string& field, const Json& value) {
    const engine::Class& type = *Node(name).RuntimeType();
    const engine::Field* member = type.FindField(field);
    if (Utils::GetPropertyAttribute(type, field)) return;
    if (!member) throw std::runtime_error(fmt::format("{} has no {}", name, field));
    if (!member->type->ItemType()) return AddLink(name, field, value);
    for (std::size_t i = 0; i < value.Size(); ++i) AddLink(name, fmt::format("{}[{}]", field, i), value[i]);
  }

  void AddLink(std::string_view name, const std::string& field, const Json& value) {
    for (const Json& each : value.Items()) AddLink(name, field, each);
    if (value.IsList()) return;
    std::string_view entry = value.Text();
    const std::string_view otherName = engine::TakeUntil('.', entry);
    const bool isVariable = Utils::GetLinkType(Node(name), field) == Utils::LinkType::Variable;
    const bool isAdded = isVariable ? sequence_.AddLink(Node(otherName), "Value", Node(name), field)
                                    : sequence_.AddLink(Node(name), field, Node(otherName), std::string(entry));
    if (!isAdded) throw std::runtime_error(fmt::format("{}.{} cannot be {}", name, field, value.ToText()));
  }

  const Serialization::Node& Node(std::string_view name) const {
    const int* id = engine::FindByKey(ids_, name);
    if (!id) throw std::runtime_error(fmt::format("unknown node {}", name));
    return *sequence_.FindById(*id);
  }

  ObjectFinder objects_;
  Component& sequence_;
  std::map<std::string_view, int> ids_;
};

const engine::TemplateKey sequenceKey(
    "sequence", 100,
    [](SceneObject& object, const Json& graph) {
      GraphReader(object).Read(graph);
      return graph.IsTable();
    },
    [](SceneObject& object) { object.GetOrAdd<::Sequence>(); });

}  // namespace
}  // namespace Hux::Sequence
