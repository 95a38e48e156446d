/*
 * Translates between stored nodes, which name their class as text, and runtime node objects, with
 * the engine's class descriptions as the link between the two. Attributes are registered under
 * class names; they decide which fields are saved as properties and which names can be ends of
 * links. AddProperties copies members of an object into stored properties, and CreateRuntimeNode
 * copies them back into a new object. Link checks first classify the name at each end and then
 * compare value types. Stored data can name a class, field or node that no longer exists, so the
 * lookups report this as null or an empty result.
 */
#include "client/sequences/Utils.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/runtime/Debug.h"
#include "client/sequences/Component.h"
#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Text.h"

namespace Hux::Sequence {

using Serialization::NodeType;
using Serialization::Property;
using Serialization::PropertyArray;
using Serialization::PropertyType;
using Serialization::PropertyValue;

// ---- Types

NodeAttributes& NodeAttributes::Of(const std::string& className) {
  // Created on first use, so static initializers can register attributes in any order.
  static engine::NeverDestroyed<std::map<std::string, NodeAttributes>> all;  // filled by static initializers
  // A class without attributes gets an empty entry here, so even a lookup can change the map.
  // References stay valid, because inserting into a std::map doesn't move its other entries.
  return (*all)[className];
}

// Walks from the class up to its bases, so an attribute of a derived class hides one of the same
// name in a base. `attributes` selects which of the maps in NodeAttributes is searched.
template <class Attribute>
static const Attribute* FindAttribute(const engine::Class& type, std::string_view name,
                                      std::map<std::string, Attribute, std::less<>> NodeAttributes::*attributes) {
  for (const engine::Class* owner = &type; owner; owner = owner->Base()) {
    if (const Attribute* found = engine::FindByKey(NodeAttributes::Of(owner->Name()).*attributes, name)) return found;
  }
  return nullptr;
}

const engine::Class* Utils::GetTypeFromName(std::string_view name) {
  const Class* type = Class::Find(name);
  // Requires the class's own name to be equal to `name`, so that any other kind of match by Find
  // is rejected, as are classes that are not nodes.
  const bool isNode = type && type->Name() == name && type->IsA(*Class::Of<Runtime::Node>());
  return isNode ? type : nullptr;
}

std::vector<const engine::Class*> Utils::GetAllTypes() {
  std::vector<const Class*> types = Class::FindSelfAndDerived(*Class::Of<Runtime::Node>());
  // Types without a menu path, such as mere base classes, are left out.
  std::erase_if(types, [](const Class* type) { return GetMenuAttribute(*type).Path.empty(); });
  return types;
}

// Looks only at the class itself, not at its bases: a derived class needs a menu of its own to
// appear in GetAllTypes.
const MenuItemAttribute& Utils::GetMenuAttribute(const Class& type) { return NodeAttributes::Of(type.Name()).menu; }
const PropertyAttribute* Utils::GetPropertyAttribute(const Class& type, std::string_view field) {
  return FindAttribute(type, field, &NodeAttributes::properties);
}
const VariableAttribute* Utils::GetVariableAttribute(const Class& type, std::string_view field) {
  return FindAttribute(type, field, &NodeAttributes::variables);
}
const TriggerAttribute* Utils::GetTriggerAttribute(const Class& type, std::string_view field) {
  return FindAttribute(type, field, &NodeAttributes::triggers);
}

NodeType Utils::GetNodeType(const Class& type) {
  // The first base that matches decides the kind.
  const std::pair<const Class*, NodeType> kinds[] = {{Class::Of<Runtime::Event>(), NodeType::Event},
                                                     {Class::Of<Runtime::Action>(), NodeType::Action},
                                                     {Class::Of<Runtime::Condition>(), NodeType::Condition},
                                                     {Class::Of<Runtime::Variable>(), NodeType::Variable}};
  for (const auto& [base, kind] : kinds) {
    // The four bases are not nodes of their own kind, so they end in the exception, like a class
    // that derives from none of them.
    if (&type != base && type.IsA(*base)) return kind;
  }
  throw std::invalid_argument("Invalid node type of type: " + type.Name());
}

// Returns the member's value, or no value if properties can't have its type.
template <std::size_t index = 1>
static PropertyValue ReadMember(const engine::FieldType& type, const void* member) {
  // Tries the alternatives one by one, from 1 because 0 is std::monostate. For a std::string
  // member, 1 (int) and 2 (float) don't match, and 3 does. Past the last alternative, the result
  // is the empty value.
  if constexpr (index == std::variant_size_v<PropertyValue>) {
    return {};
  } else {
    using Kind = std::variant_alternative_t<index, PropertyValue>;
    // The types must be identical, because the cast below relies on it; nothing is converted.
    if (type.Type() != typeid(Kind)) return ReadMember<index + 1>(type, member);
    return PropertyValue(std::in_place_index<index>, *static_cast<const Kind*>(member));
  }
}

// Calls `use` with a pointer to the value, if it is of that type.
static void VisitIfOfType(const engine::FieldType& type, const PropertyValue& value, auto use) {
  std::visit(
      [&]<class Kind>(const Kind& it) {
        // A stored value of another type is skipped without an error, and so is std::monostate.
        // The pointer is valid only during the call.
        if (type.Type() == typeid(Kind)) use(&it);
      },
      value);
}

PropertyType Utils::GetPropertyType(const engine::FieldType& type) {
  // Reads a default value of the type and takes the index of the resulting alternative as the
  // PropertyType: a float gives index 2, which is PropertyType::Float. This holds only while both
  // lists have the same order.
  const auto kind = static_cast<PropertyType>(ReadMember(type, type.Make().get()).index());
  if (kind == PropertyType::None)
    throw std::invalid_argument("Invalid property of type: " + engine::TypeName(type.Type()));
  return kind;
}

// ---- Nodes

// Adds the node's missing properties, with their values in `from`.
static void AddProperties(Serialization::Node& node, const engine::Class& type, engine::Object& from) {
  for (const engine::Field& field : type.Fields()) {
    // Fields without a property attribute are not saved.
    if (!Utils::GetPropertyAttribute(type, field.name)) continue;
    const void* member = field.Member(type.Self(&from));
    const engine::FieldType* itemType = field.type->ItemType();
    // A list that the node already has is kept as it is, even if its length differs from that in
    // `from`.
    if (itemType && !node.GetPropertyArray(field.name)) {
      PropertyArray& added =
          node.propertyArrays.emplace_back(PropertyArray{field.name, Utils::GetPropertyType(*itemType)});
      field.type->VisitItems(member, [&](const void* item) {
        // Grows the list by one item for each value, because SetValue needs an existing item to
        // write to.
        added.Resize(static_cast<int>(added.items.size()) + 1);
        added.items.back().SetValue(ReadMember(*itemType, item));
      });
    } else if (!itemType && !node.GetProperty(field.name)) {
      Property& property = node.GetOrAddProperty(field.name);
      // The type must be set before the value, because SetValue throws if they don't match.
      property.type = Utils::GetPropertyType(*field.type);
      property.SetValue(ReadMember(*field.type, member));
    }
  }
}

Utils::Node Utils::CreateSerializationNode(const Class& type, int id, engine::Object* object) {
  // Creates a default object only if none was passed, and keeps it alive until its values are
  // copied. A passed object must be of class `type`, because its members are accessed through that
  // class.
  const std::unique_ptr<engine::Object> defaults = object ? nullptr : type.CreateObject();
  Node node;
  node.nodeType = GetNodeType(type);
  node.id = id;
  node.runtimeTypeName = type.Name();
  AddProperties(node, type, object ? *object : *defaults);
  return node;
}

void Utils::UpdateSerializationNode(Node& node) {
  const Class* type = node.RuntimeType();
  // A node of an unknown class stays unchanged, so its stored data is not lost.
  if (!type) return;
  // Compares names only; a property whose field has changed its type is not removed.
  const auto isGone = [&](const auto& property) { return !GetPropertyAttribute(*type, property.name); };
  std::erase_if(node.properties, isGone);
  std::erase_if(node.propertyArrays, isGone);
  // Writing a color also sets its vector4Value, which stored data may lack.
  const auto rewrite = [](Property& property) { property.SetValue(property.GetValue()); };
  std::ranges::for_each(node.properties, rewrite);
  for (PropertyArray& array : node.propertyArrays) std::ranges::for_each(array.items, rewrite);
  // Runs last and fills only the gaps, so stored values take precedence over defaults. The
  // temporary object lives until the call returns.
  AddProperties(node, *type, *type->CreateObject());
}

void Utils::SetProperyValue(Node& node, std::string_view name, const PropertyValue& value) {
  // Does nothing if no property has that name. Lists are not searched, and SetValue throws if the
  // value has the wrong type.
  for (Property& property : node.properties) {
    if (property.name == name) property.SetValue(value);
  }
}

std::unique_ptr<Runtime::Node> Utils::CreateRuntimeNode(const Node& node, Component& parent) {
  const Class* type = node.RuntimeType();
  // An unknown class and a class that can't create an object are handled alike below.
  std::unique_ptr<engine::Object> object = type ? type->CreateObject() : nullptr;
  if (!object) {
    Debug::LogError("No type for class ", node.runtimeTypeName);
    return nullptr;
  }
  std::unique_ptr<Runtime::Node> runtimeNode(dynamic_cast<Runtime::Node*>(object.release()));
  runtimeNode->Parent = &parent;
  runtimeNode->Id = node.id;
  void* self = type->Self(runtimeNode.get());
  for (const Property& property : node.properties) {
    const engine::Field* field = type->FindField(property.name);
    // Stored data may still have a property that the class has dropped. Here that is ignored
    // without a message, unlike for lists.
    if (!field) continue;
    // If the types differ, the member keeps the value from its constructor.
    VisitIfOfType(*field->type, property.GetValue(),
                  [&](const void* it) { field->type->Copy(it, field->Member(self)); });
  }
  for (const PropertyArray& array : node.propertyArrays) {
    const engine::Field* field = type->FindField(array.name);
    const engine::FieldType* itemType = field ? field->type->ItemType() : nullptr;
    // Also true if the field still exists but is no longer a list.
    if (!itemType) {
      Debug::LogWarning("Failed to find property:", array.name);
      continue;
    }
    // The items are collected in a new list that then replaces the member, so default items from
    // the constructor don't remain in front of the stored ones.
    const std::shared_ptr<void> list = field->type->Make();
    for (const Property& item : array.items) {
      // Items of another type are left out, which moves later items forward: if the second of
      // three doesn't fit, the list has two.
      VisitIfOfType(*itemType, item.GetValue(), [&](const void* it) { field->type->Append(list.get(), it); });
    }
    field->type->Copy(list.get(), field->Member(self));
  }
  // Must come last, so that Init finds the parent, the id and all stored values in place.
  runtimeNode->Init();
  return runtimeNode;
}

// ---- Names

std::string_view Utils::FieldName(std::string_view linkEnd) { return linkEnd.substr(0, linkEnd.find('[')); }

// Splits "Triggers[2]" into "Triggers" and 2. If the index is missing, negative or too large, as
// in "Triggers[1000]", the whole text becomes the field and the index stays -1.
Utils::LinkFieldInfo Utils::ParseField(std::string_view linkEnd) {
  constexpr int kMaxListItems = 1000;  // limit for indices in links, because a list grows to the index
  std::string_view rest = linkEnd;
  const std::string_view field = engine::TakeUntil('[', rest);
  const auto index = engine::TextToInteger(engine::TakeUntil(']', rest));
  if (field.empty() || !index || *index < 0 || *index >= kMaxListItems) return {std::string(linkEnd)};
  return {std::string(field), *index};
}

std::string Utils::NiceName(std::string_view name) {
  // Drops everything up to the last underscore. Without one, rfind returns npos, and adding 1
  // wraps to 0, so nothing is removed. "SequenceAction_NewRandom" becomes "New Random".
  name.remove_prefix(name.rfind('_') + 1);
  std::string result;
  for (const char character : name) {
    // Each capital after the first character gets a space, so "PlayURL" becomes "Play U R L".
    if (!result.empty() && character >= 'A' && character <= 'Z') result += ' ';
    result += character;
  }
  return result;
}

std::string Utils::EditorName(std::string_view output, const Class& type) {
  // Looks up the name as it stands, without removing an index in brackets.
  const TriggerAttribute* trigger = GetTriggerAttribute(type, output);
  return trigger && !trigger->EditorName.empty() ? trigger->EditorName : NiceName(output);
}

// ---- Links

static bool IsOwnValue(const Serialization::Node& node, std::string_view name) {
  // The value of a variable node is addressed by an empty name or by ValueLinkName, in contrast to
  // the fields that such a node may also have.
  return node.nodeType == NodeType::Variable && (name.empty() || name == Runtime::Variable::ValueLinkName);
}

Utils::LinkType Utils::GetLinkType(const Node& node, std::string_view name) {
  // Comes before the class lookup, so the value of a variable node is recognized even if its class
  // is unknown.
  if (IsOwnValue(node, name)) return LinkType::Variable;
  const Class* type = node.RuntimeType();
  if (!type) return LinkType::None;
  if (GetVariableAttribute(*type, FieldName(name))) return LinkType::Variable;
  if (GetTriggerAttribute(*type, FieldName(name))) return LinkType::Trigger;
  // Entries are methods, so the name is used whole, without removing an index.
  return GetEntryAttribute(*type, name) ? LinkType::Entry : LinkType::None;
}

Direction Utils::GetLinkDirection(const Node& node, std::string_view name) {
  const LinkType kind = GetLinkType(node, name);
  if (kind == LinkType::Trigger) return Direction::Out;
  if (kind == LinkType::Entry) return Direction::In;
  if (kind == LinkType::None || IsOwnValue(node, name)) return Direction::InOut;
  // Neither pointer can be null: GetLinkType returns Variable for anything but an own value only
  // after it has found both the class and the attribute.
  return GetVariableAttribute(*node.RuntimeType(), FieldName(name))->direction;
}

std::optional<ValueType> Utils::GetVariableType(const Node& node, std::string_view name) {
  const Class* type = node.RuntimeType();
  if (!type) return {};
  // For a variable node, the class determines the type, whatever `name` is.
  if (node.nodeType == NodeType::Variable) return GetMenuAttribute(*type).VariableType;
  const VariableAttribute* variable = GetVariableAttribute(*type, FieldName(name));
  return variable ? std::optional(variable->ExpectedType) : std::nullopt;
}

bool Utils::ValidateTrigger(const Node& node, std::string_view name) {
  const Class* type = node.RuntimeType();
  return type && GetTriggerAttribute(*type, FieldName(name));
}

bool Utils::ValidateVariable(const Node& node, std::string_view name) {
  const Class* type = node.RuntimeType();
  // If the class has such a field, its attribute alone decides; ValueLinkName counts only if no
  // field has that name.
  if (type && type->FindField(FieldName(name))) return GetVariableAttribute(*type, FieldName(name));
  return node.nodeType == NodeType::Variable && name == Runtime::Variable::ValueLinkName;
}

bool Utils::ValidateEntry(const Node& node, std::string_view name) {
  const Class* type = node.RuntimeType();
  return type && GetEntryAttribute(*type, name);
}

bool Utils::ValidateVariableTypes(const Node& outNode, std::string_view outName, const Node& inNode,
                                  std::string_view inName) {
  const auto outType = GetVariableType(outNode, outName);
  const auto inType = GetVariableType(inNode, inName);
  // Any on one side is enough, even if the type of the other side is unknown. Otherwise both must
  // be known.
  if (outType == ValueType::Any || inType == ValueType::Any) return true;
  return outType && inType && IsCompatableType(*outType, *inType);
}

// Links of variables always go from the variable's own value to a field of the node that reads or writes it.
Utils::ValidateLinkResult Utils::ValidateLink(const Node& outNode, std::string_view outName, const Node& inNode,
                                              std::string_view inName) {
  const LinkType from = GetLinkType(outNode, outName);
  const LinkType to = GetLinkType(inNode, inName);
  // Triggers carry no value type to compare.
  if (from == LinkType::Trigger && to == LinkType::Entry) return ValidateLinkResult::Ok;
  // The direction matters: a link from a field to a variable's value is invalid, and so is one
  // between the values of two variables.
  const bool isRead = IsOwnValue(outNode, outName) && to == LinkType::Variable && !IsOwnValue(inNode, inName);
  if (!isRead) return ValidateLinkResult::InvalidLink;
  if (ValidateVariableTypes(outNode, outName, inNode, inName)) return ValidateLinkResult::Ok;
  Debug::LogWarning("Invalid Variable Type: ", inName);
  return ValidateLinkResult::InvalidType;
}

bool Utils::InvalidLink(const Component& component, const Serialization::Link& link) {
  const Node* inNode = component.FindById(link.inId);
  const Node* outNode = component.FindById(link.outId);
  // The null checks must come first, because ValidateLink needs both nodes. It also logs a warning
  // if only the types don't fit.
  return !inNode || !outNode || ValidateLink(*outNode, link.outName, *inNode, link.inName) != ValidateLinkResult::Ok;
}

bool Utils::InvalidGroup(const Component& component, const Serialization::Group& group) {
  // A group without ids is invalid too, because none_of is true for an empty list.
  return std::ranges::none_of(group.Ids, [&](int id) { return component.FindById(id) != nullptr; });
}

// ---- Values

std::vector<SceneObject*> Utils::GetObjectList(const Value& value) {
  // Objects are listed in the order of the value, depth first, and duplicates are kept.
  std::vector<SceneObject*> objects;
  if (SceneObject* object = value.IfObject()) objects.push_back(object);
  if (const Value::List* list = value.IfList()) {
    for (const Value& item : *list) {
      const std::vector<SceneObject*> itemObjects = GetObjectList(item);
      objects.insert(objects.end(), itemObjects.begin(), itemObjects.end());
    }
  }
  return objects;
}

bool Utils::Contains(const Value& value, const Ref<SceneObject>& object) {
  const Value::List* list = value.IfList();
  if (list) return std::ranges::any_of(*list, [&](const Value& item) { return Contains(item, object); });
  // Without the check of `object`, a null object would match any value that holds none, such as a
  // number, because IfObject returns null for it.
  return object && value.IfObject() == object.Get();
}

bool Utils::Filter(const Runtime::Variable& variable, const Ref<SceneObject>& object) {
  // A linked variable that is empty accepts nothing, unlike one without a link.
  return variable.IsNull() || Contains(variable.GetValue(), object);
}

}  // namespace Hux::Sequence
