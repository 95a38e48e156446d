#include "client/ui/view/GameObjectProperties.h"

#include "client/core/runtime/Util.h"
#include "engine/physics/Collider.h"
#include "toolkit/core/Widget.h"

namespace ReactiveViewLayer {
namespace {

using Command = GameObjectProperties::Command;

// A command that acts on a component of the object, if it has one.
template <class T, void (*act)(T& component, const Command& command)>
void On(SceneObject& object, const Command& command) {
  if (T* component = object.Get<T>()) act(*component, command);
}

}  // namespace

// ---- Where it is

GameObjectProperties& GameObjectProperties::SetLocalPosition(const Vector3& value) {
  position = value;
  positionType = PropertyType::Local;
  return *this;
}

GameObjectProperties& GameObjectProperties::SetGlobalPosition(const Vector3& value) {
  position = value;
  positionType = PropertyType::Global;
  return *this;
}

GameObjectProperties& GameObjectProperties::SetLocalRotation(const Quaternion& value) {
  rotation = value;
  rotationType = PropertyType::Local;
  return *this;
}

GameObjectProperties& GameObjectProperties::SetGlobalRotation(const Quaternion& value) {
  rotation = value;
  rotationType = PropertyType::Global;
  return *this;
}

GameObjectProperties& GameObjectProperties::SetLocalScale(const Vector3& value) {
  scale = value;
  scaleType = PropertyType::Local;
  return *this;
}

GameObjectProperties& GameObjectProperties::SetYOffset(float offset) {
  return AddCommand({.apply = [](SceneObject& object, const Command& it) { object.SetLocalPosition(it.numbers); },
                     .numbers = {0, offset, 0, 0}});
}

void GameObjectProperties::Apply(SceneObject& object) const {
  if (positionType == PropertyType::Local) object.SetLocalPosition(position);
  if (positionType == PropertyType::Global) object.SetPosition(position);
  if (rotationType == PropertyType::Local) object.SetLocalRotation(rotation);
  if (rotationType == PropertyType::Global) object.SetRotation(rotation);
  if (scaleType == PropertyType::Local) object.SetLocalScale(scale);
  for (const Command& command : commands) command.apply(object, command);
}

bool GameObjectProperties::operator==(const GameObjectProperties& other) const {
  return position == other.position && rotation == other.rotation && scale == other.scale &&
         positionType == other.positionType && rotationType == other.rotationType && scaleType == other.scaleType &&
         commands.empty() && other.commands.empty();
}

// ---- What it shows

GameObjectProperties& GameObjectProperties::AddCommand(Command command) {
  commands.push_back(std::move(command));
  return *this;
}

}  // namespace ReactiveViewLayer
