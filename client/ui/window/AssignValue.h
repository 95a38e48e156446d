#pragma once

#include <optional>

#include "client/ui/window/TrackedObject.h"

namespace Hux {

// Sets properties of one of the objects in its screen when the screen starts. The template defines the object and the
// values:
//
//   "AssignValue": {
//     "serializedObject": { "uiObject": { "path": "Frame/Title", "type": "Component", "componentType": "Label" } },
//     "serializedValues": [{ "name": "text", "val": "ID_WELCOME" }] }
class AssignValue : public engine::Component {
 public:
  engine::Json serializedObject;
  engine::Json serializedValues;  // without "val" a property becomes empty, or 0

  std::optional<UI::TrackedObject> target;
  bool valueApplied = false;

  void ApplyValue();  // sets the properties; called when the screen starts
  void Load();        // finds the target

  static void describe(auto& type) { Fields<&AssignValue::serializedObject, &AssignValue::serializedValues>(type); }

 protected:
  void OnStart() override { ApplyValue(); }
};

}  // namespace Hux
