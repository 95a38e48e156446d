/*
 * Connects the tracks of a clip to the objects and components below a target, so that names are
 * looked up once and not per frame. Placement properties become the curves of a joint, and others
 * become setters of component fields. Apply evaluates both, while a caller that blends placements
 * can use Joint::At and ApplyToFields separately. The tracks point to the clip's curves, so the
 * clip must outlive them and keep its tracks unchanged.
 */
#include "engine/anim/ClipTracks.h"

#include <string_view>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/SceneObject.h"

namespace engine {

LocalTransform LocalTransform::Of(const SceneObject& object) {
  return {object.LocalPosition(), object.LocalScale(), object.LocalRotation()};
}

void LocalTransform::ApplyTo(SceneObject& object) const {
  object.SetLocalPosition(position);
  object.SetLocalRotation(rotation);
  object.SetLocalScale(scale);
}

// Returns the channel of a property such as "rot.y", see Joint::Track; -1 if the property belongs to a component.
static int ChannelOf(std::string_view property) {
  std::string_view axis = property;
  const std::string_view quantity = TakeUntil('.', axis);
  const int first = quantity == "pos" ? 0 : quantity == "rot" ? 3 : quantity == "scale" ? 6 : -1;
  if (first < 0 || axis.size() != 1 || axis[0] < 'x' || axis[0] > 'z') return -1;
  // Position takes channels 0 to 2, rotation 3 to 5 and scale 6 to 8, so "rot.y" gives 3 + 1 = 4.
  return first + axis[0] - 'x';
}

// Returns a function that sets a component's field, given as "Class.field"; null if the object has no such field.
static std::function<void(float)> FieldSetter(SceneObject& object, std::string_view property) {
  std::string_view name = property;
  const Class* type = Class::Find(TakeUntil('.', name));
  const Field* field = type ? type->FindField(name) : nullptr;
  if (!field) return nullptr;
  for (const auto& component : object.Components()) {
    const Class* componentClass = Class::Of(*component);
    if (!componentClass || !componentClass->IsA(*type)) continue;
    // The component may be of a derived class, so the field is looked up again in the class whose
    // Self is used to set it.
    field = componentClass->FindField(name);
    return [ref = Ref<Component>(component.get()), componentClass, field](float value) {
      // The component may be destroyed while the setter still exists; then the value is dropped.
      if (ref) field->Set(componentClass->Self(ref.Get()), value);
    };
  }
  return nullptr;
}

ClipTracks::ClipTracks(SceneObject& target, const AnimationClip& clip) {
  for (const auto& [path, properties] : clip.tracks) {
    SceneObject* object = path == "." ? &target : target.Find(path);
    Joint joint{object, object ? ToEuler(object->LocalRotation()) : Vector3(0)};
    for (const auto& [name, curve] : properties) {
      const int channel = ChannelOf(name);
      if (object && channel >= 0) {
        joint.curves.push_back({channel, &curve});
      } else if (auto set = object ? FieldSetter(*object, name) : nullptr) {
        fieldTracks_.push_back({&curve, std::move(set)});
      } else {
        log::Warning("{} has no {} in {}, which the clip {} animates", target.Name(), name, path, clip.Name());
      }
    }
    // Tracks with only component fields or missing objects leave no joint, so indices of joints do
    // not match those of the clip's tracks.
    if (!joint.curves.empty()) joints.push_back(std::move(joint));
  }
}

LocalTransform ClipTracks::Joint::At(float time, LocalTransform rest) const {
  // Axes without a curve keep the angle from binding. Deriving angles from the rotation in each
  // frame could yield a different but equivalent set, and replacing one axis of it would turn the
  // object wrongly.
  Vector3 newAngles = angles;
  bool isTurned = false;
  for (const auto& [channel, curve] : curves) {
    const float value = curve->At(time);
    if (channel < 3) {
      rest.position[channel] = value;
    } else if (channel < 6) {
      newAngles[channel - 3] = value;
      isTurned = true;
    } else {
      rest.scale[channel - 6] = value;
    }
  }
  // Without a rotation curve, the given rotation passes through without conversion.
  if (isTurned) rest.rotation = FromEuler(newAngles);
  return rest;
}

void ClipTracks::Apply(float time) const {
  for (const Joint& joint : joints) {
    // Starts from the current placement, so properties without a curve keep what other code has
    // set.
    if (joint.object) joint.At(time, LocalTransform::Of(*joint.object)).ApplyTo(*joint.object);
  }
  ApplyToFields(time);
}

void ClipTracks::ApplyToFields(float time) const {
  for (const FieldTrack& track : fieldTracks_) track.set(track.curve->At(time));
}

}  // namespace engine
