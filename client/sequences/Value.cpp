/*
 * Reads a value as a given type or converts it. IfObject returns null on a mismatch, while Number
 * and Object throw, with the result of Text in the message. Text and AsArgument accept every type.
 */
#include "client/sequences/Value.h"

#include "engine/core/Text.h"

namespace Hux::Sequence {

bool Value::IsEmpty() const {
  const auto* object = std::get_if<Ref<SceneObject>>(&value_);
  return object ? !*object : std::holds_alternative<std::monostate>(value_);
}

SceneObject* Value::IfObject() const {
  const auto* object = std::get_if<Ref<SceneObject>>(&value_);
  return object ? object->Get() : nullptr;
}

float Value::Number() const {
  if (const float* number = IfNumber()) return *number;
  throw engine::Value::Mismatch(fmt::format("expected a number, not \"{}\"", Text()));
}

SceneObject* Value::Object() const {
  SceneObject* object = IfObject();
  // A destroyed object counts as empty and gives null; a list throws, even one without items.
  if (object || IsEmpty()) return object;
  throw engine::Value::Mismatch(fmt::format("expected a scene object, not \"{}\"", Text()));
}

std::string Value::Text() const {
  if (const float* number = IfNumber()) return engine::NumberToText(*number);
  if (const auto* text = std::get_if<std::string>(&value_)) return *text;
  const SceneObject* object = IfObject();
  // Lists and empty values give an empty string.
  return object ? object->Name() : "";
}

engine::Value Value::AsArgument() const {
  if (const float* number = IfNumber()) return *number;
  if (const auto* text = std::get_if<std::string>(&value_)) return *text;
  if (const List* list = IfList()) return *list;
  // An empty value is passed as a null object.
  return IfObject();
}

}  // namespace Hux::Sequence
