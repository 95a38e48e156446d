/*
 * Keeps one object at a fixed offset and relative rotation to another without making it a child.
 * Attach records the target's pose both in the attachment's space and in the world's. Follow
 * rebuilds the pose from the first record, then puts back the locked axes from the second.
 */
#include "client/world/render/ContactShadowAttachTransform.h"

#include "engine/core/Log.h"
#include "engine/scene/World.h"

using engine::SceneObject;
using engine::Vector3;

REGISTER_CLASS(ContactShadowAttachTransform, engine::Component);

ContactShadowAttachTransform* ContactShadowAttachTransform::Attach(SceneObject* target, SceneObject* attachment,
                                                                   unsigned lockPosition, unsigned lockRotation) {
  if (!target || !attachment) {
    engine::log::Warning("[AttachTransform.Attach] Failed! {}",
                         !target ? "target == null" : "attachment == null, target = " + target->Name());
    return nullptr;
  }
  // A second Attach on the same target reuses its component and overwrites what it recorded, which
  // is also how a target comes back after a Detach that only disabled it.
  auto& follower = target->GetOrAdd<ContactShadowAttachTransform>();
  follower.SetEnabled(true);
  follower._attachment = attachment;
  // The inverse leaves just the difference: with the attachment turned 30 degrees about y and the
  // target 50, this keeps 20, which Follow multiplies back on.
  follower._startChildRotation = glm::inverse(attachment->Rotation()) * target->Rotation();
  follower._startChildPosition = attachment->ToLocal(target->Position());
  follower._startChildWorldPosition = target->Position();
  follower._startChildWorldAngles = engine::ToEuler(target->Rotation());
  follower._lockPosition = lockPosition;
  follower._lockRotation = lockRotation;
  follower.Follow();
  return &follower;
}

void ContactShadowAttachTransform::Detach(SceneObject* target, bool destroy) {
  if (!target) return engine::log::Warning("AttachTransform.Detach: cannot detach target. 'target' is NULL!!");
  auto* follower = target->Get<ContactShadowAttachTransform>();
  if (!follower) return;
  if (destroy) return engine::Destroy(follower);
  follower->SetEnabled(false);
}

// Bit i of the mask stands for component i, so X | Z = 5 restores values[0] and values[2] while y
// goes on following.
static void KeepLocked(Vector3& values, const Vector3& start, unsigned axes) {
  for (int i = 0; i < 3; ++i) {
    if (axes >> i & 1) values[i] = start[i];
  }
}

void ContactShadowAttachTransform::Follow() {
  if (!_attachment) return;
  Vector3 position = _attachment->ToWorld(_startChildPosition);
  KeepLocked(position, _startChildWorldPosition, _lockPosition);
  Owner().SetPosition(position);
  const engine::Quaternion rotation = _attachment->Rotation() * _startChildRotation;
  if (_lockRotation == None) return Owner().SetRotation(rotation);
  Vector3 angles = engine::ToEuler(rotation);
  KeepLocked(angles, _startChildWorldAngles, _lockRotation);
  Owner().SetRotation(engine::FromEuler(angles));
}
