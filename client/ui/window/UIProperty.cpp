#include "client/ui/window/UIProperty.h"

#include <fmt/format.h>

namespace HuxUI {

using enum UIPropertyType;

engine::Value UIProperty::Value() const {
  switch (type) {
    case None: return {};
    case Int: return intValue;
    case Float: return floatValue;
    case String: return stringValue;
    case SceneObject: return sceneObjectValue;
    case Boolean: return intValue != 0;
    case Color: return colorValue;
    case Vector2: return vector2Value();
    case Vector3: return vector3Value();
    case Vector4: return vector4Value;
    case WidgetPivot: return pivotValue;
  }
  return {};
}

void UIProperty::SetValue(const engine::Value& value) {
  switch (type) {
    case None: break;
    case Int: intValue = value.As<int>(); break;
    case Float: floatValue = value.As<float>(); break;
    case String: stringValue = value.IsEmpty() ? "" : value.As<std::string>(); break;
    case SceneObject: sceneObjectValue = value.As<engine::Ref<engine::SceneObject>>(); break;
    case Boolean: intValue = value.As<bool>(); break;
    case Color: colorValue = value.As<engine::Color>(); break;
    case Vector2: SetVector2Value(value.As<engine::Vector2>()); break;
    case Vector3: SetVector3Value(value.As<engine::Vector3>()); break;
    case Vector4: vector4Value = value.As<engine::Vector4>(); break;
    case WidgetPivot: pivotValue = value.As<toolkit::Pivot>(); break;
  }
}

bool UIPropertyArray::Resize(std::size_t count) {
  if (count == items.size()) return false;
  const std::size_t oldCount = items.size();
  items.resize(count);
  for (std::size_t i = oldCount; i < count; ++i) {
    items[i].type = type;
    items[i].name = fmt::format("{}[{}]", name, i);
  }
  return true;
}

}  // namespace HuxUI
