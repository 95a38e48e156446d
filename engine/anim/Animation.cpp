#include "engine/anim/Animation.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/assets/Resources.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

std::vector<Animation*> animations;  // that are on

using Setter = std::function<void(float)>;

// Of pos, rot and scale; nothing for others. `angles` are those of the object, which its rotation alone would not tell.
Setter PlacementSetter(Ref<SceneObject> object, const std::shared_ptr<Vector3>& angles, std::string_view property) {
  std::string_view axis = property;
  const std::string_view what = TakeUntil('.', axis);
  const int index = axis == "x" ? 0 : axis == "y" ? 1 : axis == "z" ? 2 : -1;
  if (index < 0) return nullptr;
  const auto with = [index](Vector3 vector, float value) {
    vector[index] = value;
    return vector;
  };
  if (what == "pos") {
    return [=](float value) { if (object) object->SetLocalPosition(with(object->LocalPosition(), value)); };
  }
  if (what == "scale") {
    return [=](float value) { if (object) object->SetLocalScale(with(object->LocalScale(), value)); };
  }
  if (what != "rot") return nullptr;
  return [=](float value) {
    if (!object) return;
    *angles = with(*angles, value);
    object->SetLocalRotation(FromEuler(*angles));
  };
}

// Of a number that a component describes.
Setter FieldSetter(SceneObject& object, std::string_view property) {
  std::string_view name = property;
  const Class* type = Class::Find(TakeUntil('.', name));
  const Field* field = type ? type->FindField(name) : nullptr;
  if (!field) return nullptr;
  for (const auto& component : object.Components()) {
    const Class* own = Class::Of(*component);
    if (!own || !own->IsA(*type)) continue;
    field = own->FindField(name);
    return [ref = Ref<Component>(component.get()), own, field](float value) {
      if (ref) field->Set(own->Self(ref.Get()), value);
    };
  }
  return nullptr;
}

const bool areAnimationsLoaded = resources::AddLoader<AnimationClip>("animations", [](const AssetFile& file) {
  auto clip = std::make_unique<AnimationClip>();
  RecordReader(file.address).FillRecord(*Class::Of<AnimationClip>(), clip.get(), file.AsJson());
  return clip;
});

}  // namespace

float AnimationClip::Length() const {
  float length = 0;
  for (const auto& [path, properties] : tracks) {
    for (const auto& [name, curve] : properties) length = std::max(length, curve.LastTime());
  }
  return length;
}

void Animation::Play(std::string_view clip, float from) {
  const auto found = std::ranges::find_if(clips, [&](const auto& own) { return own && (clip.empty() || own->Name() == clip); });
  if (found == clips.end()) return;
  playing_ = found->Get();
  time_ = playing_->Length() * from;
  Sample(*playing_, time_);
}

void Animation::Stop() { playing_ = nullptr; }

void Animation::Sample(const AnimationClip& clip, float time) {
  if (bound_.Get() != &clip) Bind(clip);
  for (const Track& track : tracks_) track.set(track.curve->At(time));
}

void Animation::MoveAll() {
  const std::vector<Animation*> now = animations;  // one may switch others on or off
  for (Animation* animation : now) {
    if (std::ranges::find(animations, animation) == animations.end()) continue;
    Guarded([&] { return "the animation of " + animation->ObjectName(); }, [&] { animation->Move(time::FrameTime()); });
  }
}

void Animation::OnEnable() {
  animations.push_back(this);
  if (playAutomatically) Play();
}

void Animation::OnDisable() {
  std::erase(animations, this);
  Stop();
}

void Animation::Bind(const AnimationClip& clip) {
  bound_ = const_cast<AnimationClip*>(&clip);
  tracks_.clear();
  for (const auto& [path, properties] : clip.tracks) {
    SceneObject* object = path == "." ? &Owner() : Owner().Find(path);
    const auto angles = std::make_shared<Vector3>(object ? ToEuler(object->LocalRotation()) : Vector3(0));
    for (const auto& [name, curve] : properties) {
      Setter set = object ? PlacementSetter(object, angles, name) : nullptr;
      if (object && !set) set = FieldSetter(*object, name);
      if (set) {
        tracks_.push_back({&curve, std::move(set)});
      } else {
        log::Warning("{} has no {} in {}, which {} changes", ObjectName(), name, path, clip.Name());
      }
    }
  }
}

void Animation::Move(float seconds) {
  if (!playing_) return;
  const float length = playing_->Length();
  time_ += seconds * speed;
  if (playing_->loop && length > 0) time_ = std::fmod(time_, length);
  const bool isOver = !playing_->loop && time_ >= length;
  Sample(*playing_, std::min(time_, length));
  if (isOver) Stop();
}

REGISTER_CLASS(AnimationClip, Asset);
REGISTER_CLASS(Animation, Component);

}  // namespace engine
