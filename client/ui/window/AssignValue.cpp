#include "client/ui/window/AssignValue.h"

#include "client/core/data/Serialization.h"
#include "client/ui/widgets/UIUtils.h"

namespace Hux {

REGISTER_CLASS(AssignValue, engine::Component);

void AssignValue::Load() {
  if (serializedObject.IsNull()) return;
  target.emplace(&Owner(), serializedObject);
  if (target->uiObject.obj()) return;
  engine::log::Info("Failed to deserialize uiObject.obj from path '{}' for '{}'",
                    serializedObject["uiObject"]["path"].Text(), UIUtils::GetFullName(&Owner()));
}

void AssignValue::ApplyValue() {
  Load();
  engine::Object* object = target ? target->uiObject.obj() : nullptr;
  if (!object || serializedValues.IsNull()) return;
  for (const engine::Json& assigned : serializedValues.Items()) {
    const engine::Field* property = UI::TrackedProperty::Find(*object, assigned["name"].Text());
    if (!property) {
      engine::log::Error("AssignValue.ApplyValue() - reflected property not found '{}'", assigned["name"].Text());
      continue;
    }
    const auto value = property->type->Make();
    Serialization::DeserializeUntyped("val", assigned, *property->type, value.get());
    property->Set(engine::Class::Of(*object)->Self(object), property->type->Write(value.get()));
  }
  valueApplied = true;
}

}  // namespace Hux
