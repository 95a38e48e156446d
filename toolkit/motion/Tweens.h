#pragma once

#include "toolkit/core/Widget.h"
#include "toolkit/motion/Tween.h"

namespace toolkit {

// Fades the object's widget or panel. If it has neither, fades the first one below it.
class AlphaTween final : public TweenOf<AlphaTween, float> {
 public:
  float Value();
  void SetValue(float alpha);

 protected:
  void Apply(float progress) override { SetValue(glm::mix(from, to, progress)); }

 private:
  Area* Target();
  Ref<Area> target_;
};

// The color of the object's widget. If it has none, the color of the first one below it.
class ColorTween final : public TweenOf<ColorTween, Color> {
 public:
  Color Value();
  void SetValue(const Color& color);

 protected:
  void Apply(float progress) override;

 private:
  Widget* Target();
  Ref<Widget> target_;
};

// The height of its object's widget.
class HeightTween final : public TweenOf<HeightTween, int> {
 public:
  int Value() const;
  void SetValue(int height);

 protected:
  void Apply(float progress) override;
};

// The local position.
class PositionTween final : public TweenOf<PositionTween, Vector3> {
 public:
  Vector3 Value() const { return Owner().LocalPosition(); }
  void SetValue(const Vector3& position) { Owner().SetLocalPosition(position); }

 protected:
  void Apply(float progress) override { SetValue(glm::mix(from, to, progress)); }
};

// The local scale.
class ScaleTween final : public TweenOf<ScaleTween, Vector3> {
 public:
  Vector3 Value() const { return Owner().LocalScale(); }
  void SetValue(const Vector3& scale) { Owner().SetLocalScale(scale); }

 protected:
  void Apply(float progress) override { SetValue(glm::mix(from, to, progress)); }
};

// The local rotation, in degrees about each axis: from 0 to 360 is a full turn. Begin takes the short way.
class RotationTween final : public TweenOf<RotationTween, Vector3> {
 public:
  static RotationTween* Begin(SceneObject& object, float duration, const Vector3& to);
  Vector3 Value() const { return engine::ToEuler(Owner().LocalRotation()); }
  void SetValue(const Vector3& degrees) { Owner().SetLocalRotation(engine::FromEuler(degrees)); }

 protected:
  void Apply(float progress) override { SetValue(glm::mix(from, to, progress)); }
};

}  // namespace toolkit
