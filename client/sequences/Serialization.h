#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "client/sequences/NodeType.h"
#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

// The form in which a sequence's component is stored in templates and scenes.
namespace Hux::Sequence::Serialization {

using engine::Ref;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using engine::Vector4;

enum class NodeType : std::int32_t { None, Event, Action, Condition, Variable };
enum class PropertyType : std::int32_t {
  None,
  Int,
  Float,
  String,
  GameObject,
  Boolean,
  Color,
  Vector2,
  Vector3,
  Vector4,
  AnimationClip
};
// The alternatives are in the order of PropertyType.
using PropertyValue = std::variant<std::monostate, std::int32_t, float, std::string, Ref<SceneObject>, bool,
                                   engine::Color, Vector2, Vector3, Vector4>;

struct Property {
  PropertyType type = PropertyType::None;
  std::string name;
  std::int32_t intValue = 0;
  float floatValue = 0;
  std::string stringValue;
  Ref<SceneObject> gameObjectValue;
  engine::Color colorValue{0, 0, 0, 0};
  Vector4 vector4Value{0};

  // Reads or writes the field for `type`; None and AnimationClip have none. SetValue throws if the value has another
  // type, but std::monostate clears a string or an object.
  PropertyValue GetValue() const;
  void SetValue(const PropertyValue& value);
  // Vectors of two and three components are the first components of vector4Value; the others are 0.
  Vector2 vector2Value() const { return Vector2(vector4Value); }
  Vector3 vector3Value() const { return Vector3(vector4Value); }
  void SetVector2Value(const Vector2& value) { vector4Value = {value, 0, 0}; }
  void SetVector3Value(const Vector3& value) { vector4Value = {value, 0}; }

  static void describe(auto& type) {
    Fields<&Property::type, &Property::name, &Property::intValue, &Property::floatValue, &Property::stringValue,
           &Property::gameObjectValue, &Property::colorValue, &Property::vector4Value>(type);
  }
};

struct PropertyArray {
  std::string name;
  PropertyType type = PropertyType::None;
  std::vector<Property> items = {};

  bool Resize(int count);  // returns false if the size stays the same

  static void describe(auto& type) { Fields<&PropertyArray::name, &PropertyArray::type, &PropertyArray::items>(type); }
};

struct Node {
  NodeType nodeType = NodeType::None;
  std::string comment;
  engine::Rect rect{0, 0, 100, 100};  // position and size in an editor
  std::int32_t id = 0;
  std::string runtimeTypeName;
  std::vector<Property> properties;
  std::vector<PropertyArray> propertyArrays;

  Property* GetProperty(std::string_view name);            // null if there is none
  PropertyArray* GetPropertyArray(std::string_view name);  // null if there is none
  Property& GetOrAddProperty(std::string_view name);
  int GetPropertyCount() const;  // number of rows in an editor: one per property, per list, and per list item
  Property* FindByHint(std::string_view hint);

  const engine::Class* RuntimeType() const;  // null if no node type has that name
  const PropertyAttribute* GetPropertyAttribute(std::string_view name) const;

  static void describe(auto& type) {
    Fields<&Node::nodeType, &Node::comment, &Node::rect, &Node::id, &Node::runtimeTypeName, &Node::properties,
           &Node::propertyArrays>(type);
  }
};

// Connects an output to an entry of another node, or a variable to a variable field of another node.
struct Link {
  std::int32_t outId = 0;
  std::string outName;
  std::int32_t inId = 0;
  std::string inName;

  bool operator==(const Link&) const = default;
  static void describe(auto& type) { Fields<&Link::outId, &Link::outName, &Link::inId, &Link::inName>(type); }
};

// Nodes that an editor shows together.
struct Group {
  std::string Description;
  std::string Colour = "Yellow";
  std::vector<std::int32_t> Ids;

  static void describe(auto& type) { Fields<&Group::Description, &Group::Colour, &Group::Ids>(type); }
};

}  // namespace Hux::Sequence::Serialization
