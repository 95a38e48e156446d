/*
 * Writes the values of tweens into scene objects. Apply mixes `from` and `to` by the progress and
 * passes the result to SetValue. Alpha and color go to a target that Nearest finds and keeps;
 * without one, reading gives a default and writing does nothing.
 */
#include "toolkit/motion/Tweens.h"

#include <cmath>

namespace toolkit {

REGISTER_CLASS(AlphaTween, Tween);
REGISTER_CLASS(ColorTween, Tween);
REGISTER_CLASS(HeightTween, Tween);
REGISTER_CLASS(PositionTween, Tween);
REGISTER_CLASS(ScaleTween, Tween);
REGISTER_CLASS(RotationTween, Tween);

// Searches only while `cached` is empty, so a nearer component that is added later is not picked
// up.
template <class T>
static T* Nearest(Ref<T>& cached, const SceneObject& object) {
  if (!cached) cached = object.GetInChildren<T>(engine::Inactive::Included);
  return cached.Get();
}

Area* AlphaTween::Target() { return Nearest(target_, Owner()); }

float AlphaTween::Value() {
  const Area* target = Target();
  return target ? target->Alpha() : 1;
}

void AlphaTween::SetValue(float alpha) {
  if (Area* target = Target()) target->SetAlpha(alpha);
}

Widget* ColorTween::Target() { return Nearest(target_, Owner()); }

Color ColorTween::Value() {
  const Widget* target = Target();
  return target ? target->GetColor() : Color();
}

void ColorTween::SetValue(const Color& color) {
  if (Widget* target = Target()) target->SetColor(color);
}

void ColorTween::Apply(float progress) {
  const auto mix = [progress](float from, float to) { return glm::mix(from, to, progress); };
  SetValue({mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)});
}

int HeightTween::Value() const {
  const auto* widget = Owner().Get<Widget>();
  return widget ? widget->Height() : 0;
}

void HeightTween::SetValue(int height) {
  if (auto* widget = Owner().Get<Widget>()) widget->SetHeight(height);
}

void HeightTween::Apply(float progress) {
  // Rounds to the nearest unit: from 10 to 20 at 0.37 gives 14, where a plain cast would give 13.
  SetValue(static_cast<int>(std::lrint(glm::mix(static_cast<float>(from), static_cast<float>(to), progress))));
}

RotationTween* RotationTween::Begin(SceneObject& object, float duration, const Vector3& to) {
  auto* tween = TweenOf::Begin(object, duration, to);
  const auto shortestTurn = [](float from, float to) { return std::remainder(to - from, 360.0f); };
  // Changes `from` and not `to`, so that the tween still ends on the requested angles. From 350 to
  // 10, the shortest turn is 20, so `from` becomes -10.
  for (int axis = 0; axis < 3; ++axis) tween->from[axis] = to[axis] - shortestTurn(tween->from[axis], to[axis]);
  return tween;
}

}  // namespace toolkit
