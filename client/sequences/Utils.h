#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/sequences/Runtime.h"
#include "client/sequences/Serialization.h"

namespace Hux::Sequence {

// Looks up the types of nodes, and relates stored nodes and links to them. Functions that look something up return null
// or an empty result if it does not exist.
class Utils {
 public:
  using Class = engine::Class;
  using Node = Serialization::Node;

  // ---- Types
  static const Class* GetTypeFromName(std::string_view name);
  static std::vector<const Class*> GetAllTypes();  // all types of nodes
  static const MenuItemAttribute& GetMenuAttribute(const Class& type);
  static const PropertyAttribute* GetPropertyAttribute(const Class& type, std::string_view field);
  static const VariableAttribute* GetVariableAttribute(const Class& type, std::string_view field);
  static const TriggerAttribute* GetTriggerAttribute(const Class& type, std::string_view field);
  static const engine::Method* GetEntryAttribute(const Class& type, std::string_view name) {
    return type.FindMethod(name);
  }
  static Serialization::NodeType GetNodeType(const Class& type);  // throws std::invalid_argument if it is no node
  // Throws std::invalid_argument if properties can't have this type.
  static Serialization::PropertyType GetPropertyType(const engine::FieldType& type);

  // ---- Nodes
  // Copies the properties of `object`, a node of that type. If it is null, uses the type's default values.
  static Node CreateSerializationNode(const Class& type, int id, engine::Object* object = nullptr);
  // Adds the properties that the node lacks, and removes those that its type no longer has.
  static void UpdateSerializationNode(Node& node);
  static void SetProperyValue(Node& node, std::string_view name, const Serialization::PropertyValue& value);
  // Logs an error and returns null if the node's type doesn't exist.
  static std::unique_ptr<Runtime::Node> CreateRuntimeNode(const Node& node, Component& parent);

  // ---- Names
  struct LinkFieldInfo {
    std::string field;
    int index = -1;  // index in a list; -1: none
  };
  static std::string_view FieldName(std::string_view linkEnd);  // "Triggers" of "Triggers[2]"
  static LinkFieldInfo ParseField(std::string_view linkEnd);
  static std::string NiceName(std::string_view name);  // "Find Child By Name" of "FindChildByName"
  static std::string EditorName(std::string_view output, const Class& type);

  // ---- Links
  enum class LinkType { None, Variable, Trigger, Entry };
  enum class ValidateLinkResult { Ok, InvalidType, InvalidLink };
  static LinkType GetLinkType(const Node& node, std::string_view name);
  static Direction GetLinkDirection(const Node& node, std::string_view name);
  static std::optional<ValueType> GetVariableType(const Node& node, std::string_view name);
  static bool IsCompatableType(ValueType from, ValueType to) { return from == to || to == ValueType::Any; }
  static bool ValidateTrigger(const Node& node, std::string_view name);   // whether it has an output of that name
  static bool ValidateVariable(const Node& node, std::string_view name);  // whether it has a variable of that name
  static bool ValidateEntry(const Node& node, std::string_view name);     // whether it has an entry of that name
  // Returns whether the variable `outNode` holds values of the type that the field `inName` expects.
  static bool ValidateVariableTypes(const Node& outNode, std::string_view outName, const Node& inNode,
                                    std::string_view inName);
  static ValidateLinkResult ValidateLink(const Node& outNode, std::string_view outName, const Node& inNode,
                                         std::string_view inName);
  static bool InvalidNode(const Node& node) { return !node.RuntimeType(); }
  static bool InvalidLink(const Component& component, const Serialization::Link& link);
  // Whether none of the group's nodes exist.
  static bool InvalidGroup(const Component& component, const Serialization::Group& group);

  // ---- Values
  static std::vector<SceneObject*> GetObjectList(const Value& value);  // all objects, also in nested lists
  static bool Contains(const Value& value, const Ref<SceneObject>& object);
  // Returns whether the variable's value contains the object. Variables without a link accept everything.
  static bool Filter(const Runtime::Variable& variable, const Ref<SceneObject>& object);
};

}  // namespace Hux::Sequence
