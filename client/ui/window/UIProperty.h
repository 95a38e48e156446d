#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

// Named values that designers set for a screen.
namespace HuxUI {

enum class UIPropertyType {
  None,
  Int,
  Float,
  String,
  SceneObject,
  Boolean,
  Color,
  Vector2,
  Vector3,
  Vector4,
  WidgetPivot
};

// A value of the kind given by `type`; only the member for that kind is used.
struct UIProperty {
  UIPropertyType type = UIPropertyType::None;
  std::string name;
  int intValue = 0;  // also for Boolean: true if not 0
  float floatValue = 0;
  std::string stringValue;
  engine::Ref<engine::SceneObject> sceneObjectValue;
  engine::Color colorValue{0, 0, 0, 0};
  engine::Vector4 vector4Value{0};  // also for Vector2 and Vector3, whose missing components are 0
  toolkit::Pivot pivotValue = toolkit::Pivot::Center;

  engine::Value Value() const;                // empty for None
  void SetValue(const engine::Value& value);  // throws Value::Mismatch if the value does not fit `type`
  engine::Vector2 vector2Value() const { return engine::Vector2(vector4Value); }
  void SetVector2Value(const engine::Vector2& value) { vector4Value = {value, 0, 0}; }
  engine::Vector3 vector3Value() const { return engine::Vector3(vector4Value); }
  void SetVector3Value(const engine::Vector3& value) { vector4Value = {value, 0}; }
};

// A list of values of one kind.
struct UIPropertyArray {
  std::string name;
  UIPropertyType type = UIPropertyType::None;
  std::vector<UIProperty> items;

  // Adds or removes items at the end; new items are named like "offsets[2]". Returns false if there already were
  // `count` items.
  bool Resize(std::size_t count);
};

}  // namespace HuxUI
