/*
 * Reads and writes the stored form of nodes, in which a property has a type and separate fields
 * for its possible values. GetValue and SetValue convert between these fields and a variant, as
 * the type demands. A node holds single properties and arrays of them, finds both by name, and
 * reaches their attributes through the runtime type that its stored type name leads to.
 */
#include "client/sequences/Serialization.h"

#include <algorithm>

#include "client/sequences/Utils.h"
#include "engine/core/Find.h"

namespace Hux::Sequence::Serialization {

template <class Item>
static Item* FindNamed(std::vector<Item>& items, std::string_view name) {
  return engine::Find(items, name, &Item::name);
}

// Returns the value as a T, or an empty T if there is no value.
template <class T>
static T ValueOrEmpty(const PropertyValue& value) {
  return std::holds_alternative<std::monostate>(value) ? T() : std::get<T>(value);
}

PropertyValue Property::GetValue() const {
  switch (type) {
    case PropertyType::Int: return intValue;
    case PropertyType::Float: return floatValue;
    case PropertyType::String: return stringValue;
    case PropertyType::GameObject: return gameObjectValue;
    case PropertyType::Boolean: return intValue != 0;
    case PropertyType::Color: return colorValue;
    case PropertyType::Vector2: return vector2Value();
    case PropertyType::Vector3: return vector3Value();
    case PropertyType::Vector4: return vector4Value;
    default: return {};
  }
}

// The value must hold the property's own type, otherwise std::get throws std::bad_variant_access:
// an integer is not converted for a Float. Texts and objects also accept the empty value, which
// clears them.
void Property::SetValue(const PropertyValue& value) {
  switch (type) {
    case PropertyType::Int: intValue = std::get<std::int32_t>(value); break;
    case PropertyType::Float: floatValue = std::get<float>(value); break;
    case PropertyType::String: stringValue = ValueOrEmpty<std::string>(value); break;
    case PropertyType::GameObject: gameObjectValue = ValueOrEmpty<Ref<SceneObject>>(value); break;
    case PropertyType::Boolean: intValue = std::get<bool>(value); break;
    case PropertyType::Color:
      colorValue = std::get<engine::Color>(value);
      // Keeps the vector in step, so that the components survive if the property's type changes
      // from color to vector.
      vector4Value = {colorValue.r, colorValue.g, colorValue.b, colorValue.a};
      break;
    case PropertyType::Vector2: SetVector2Value(std::get<Vector2>(value)); break;
    case PropertyType::Vector3: SetVector3Value(std::get<Vector3>(value)); break;
    case PropertyType::Vector4: vector4Value = std::get<Vector4>(value); break;
    default: break;
  }
}

// Returns whether the size changed. A negative count becomes 0, and items that remain keep their
// values. Growing "Triggers" from 1 to 3 adds "Triggers[1]" and "Triggers[2]".
bool PropertyArray::Resize(int count) {
  const std::size_t oldSize = items.size();
  const std::size_t newSize = static_cast<std::size_t>(std::max(count, 0));
  items.resize(newSize);
  for (std::size_t i = oldSize; i < newSize; ++i) {
    items[i].name = fmt::format("{}[{}]", name, i);
    items[i].type = type;
  }
  return newSize != oldSize;
}

Property* Node::GetProperty(std::string_view name) { return FindNamed(properties, name); }
PropertyArray* Node::GetPropertyArray(std::string_view name) { return FindNamed(propertyArrays, name); }

// The reference holds only until properties are added or removed, because the vector may move its
// items.
Property& Node::GetOrAddProperty(std::string_view name) {
  if (Property* property = GetProperty(name)) return *property;
  Property& added = properties.emplace_back();
  added.name = name;
  return added;
}

int Node::GetPropertyCount() const {
  std::size_t count = properties.size();
  // The extra 1 counts the array itself: 2 properties and an array of 3 items give 2 + 3 + 1 = 6.
  for (const PropertyArray& array : propertyArrays) count += array.items.size() + 1;
  return static_cast<int>(count);
}

Property* Node::FindByHint(std::string_view hint) {
  return engine::FindIf(properties, [&](const Property& property) {
    const PropertyAttribute* attribute = GetPropertyAttribute(property.name);
    return attribute && attribute->Hint == hint;
  });
}

const engine::Class* Node::RuntimeType() const { return Utils::GetTypeFromName(runtimeTypeName); }

const PropertyAttribute* Node::GetPropertyAttribute(std::string_view name) const {
  const engine::Class* type = RuntimeType();
  // The stored name may match no type; its properties then count as having no attributes.
  return type ? Utils::GetPropertyAttribute(*type, name) : nullptr;
}

}  // namespace Hux::Sequence::Serialization
