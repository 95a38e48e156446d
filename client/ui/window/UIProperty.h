#pragma once

#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

// Named values that people set for a screen.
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

// A value of the kind that `type` says; it alone counts.
struct UIProperty {
  UIPropertyType type = UIPropertyType::None;
  std::string name;
  int intValue = 0;  // also of a Boolean: not 0 is true
  float floatValue = 0;
  std::string stringValue;
  engine::Ref<engine::SceneObject> sceneObjectValue;
  engine::Color colorValue{0, 0, 0, 0};
  engine::Vector4 vector4Value{0};  // also the shorter ones, whose other parts are 0
  toolkit::Pivot pivotValue = toolkit::Pivot::Center;

  engine::Value Value() const;                // empty for None
  void SetValue(const engine::Value& value);  // throws Value::Mismatch when it is of another kind
};

// Several of one kind.
struct UIPropertyArray {
  std::string name;
  UIPropertyType type = UIPropertyType::None;
  std::vector<UIProperty> items;

  bool Resize(std::size_t count);  // new ones are called "offsets[2]". False when there were as many already
};

}  // namespace HuxUI
