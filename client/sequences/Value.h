#pragma once

#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/Value.h"
#include "engine/scene/SceneObject.h"

namespace Hux::Sequence {

using engine::Ref;
using engine::SceneObject;

// The value of a variable or the target of an event: nothing, a number, a string, a scene object, or a list of these.
// Unlike an engine::Value, it doesn't allocate memory for an object, because values are read in every frame.
class Value {
 public:
  using List = std::vector<Value>;

  Value() = default;
  Value(float number) : value_(number) {}
  Value(std::string text) : value_(std::move(text)) {}
  Value(const Ref<SceneObject>& object) : value_(object) {}
  Value(SceneObject* object) : value_(Ref<SceneObject>(object)) {}
  Value(List values) : value_(std::move(values)) {}

  bool IsEmpty() const;  // also true if the object was destroyed
  const float* IfNumber() const { return std::get_if<float>(&value_); }
  const List* IfList() const { return std::get_if<List>(&value_); }
  SceneObject* IfObject() const;
  float Number() const;         // throws engine::Value::Mismatch if it is not a number
  SceneObject* Object() const;  // null if empty; throws engine::Value::Mismatch if it has another type

  std::string Text() const;          // returns the value as a string; for an object, its name
  engine::Value AsArgument() const;  // converts the value for a method call

 private:
  std::variant<std::monostate, float, std::string, Ref<SceneObject>, List> value_;
};

}  // namespace Hux::Sequence
