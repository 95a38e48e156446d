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
  const auto fail = [this](std::string_view error) {
    engine::log::Error("AssignValue.ApplyValue() - {} on '{}'", error, UIUtils::GetFullName(&Owner()));
  };
  if (!serializedValues.IsList()) return fail("the values are not a list");
  for (const engine::Json& assigned : serializedValues.Items()) {
    if (!assigned.IsTable() && !assigned.IsNull()) return fail("a value is not a table");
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
