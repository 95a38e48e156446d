#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

// Keeps its object at the initial offset from another object that is not its parent.
class ContactShadowAttachTransform : public engine::Component {
 public:
  enum LockFlags : unsigned { None = 0, X = 1, Y = 2, Z = 4 };  // axes that keep their initial world value

  // Makes `target` follow `attachment`. Logs a warning and returns null if either is null.
  static ContactShadowAttachTransform* Attach(engine::SceneObject* target, engine::SceneObject* attachment,
                                              unsigned lockPosition = None, unsigned lockRotation = None);
  static void Detach(engine::SceneObject* target, bool destroy);

 protected:
  void OnLateUpdate() override { Follow(); }

 private:
  void Follow();

  engine::Ref<engine::SceneObject> _attachment;
  unsigned _lockRotation = None, _lockPosition = None;
  engine::Vector3 _startChildPosition{0}, _startChildWorldPosition{0}, _startChildWorldAngles{0};
  engine::Quaternion _startChildRotation = engine::kNoRotation;
};
