#pragma once

#include <string>
#include <vector>

#include "engine/anim/Animator.h"
#include "engine/core/Log.h"
#include "engine/physics/Rigidbody.h"

// Components for test scenes.

// Swings its object, usually a camera, from side to side, to make uneven frame times visible.
class TestCameraMovement : public engine::Component {
 public:
  enum class EVSync { NoOp, None, Vsync1, Vsync2, FPS30, FPS60 };

  float Rate = 60;               // degrees per second
  float MaxDeg = 60;             // maximum angle to each side, in degrees
  EVSync eVsync = EVSync::NoOp;  // the requested mode

  EVSync Vsync() const { return _eVsync; }
  void SetVsync(EVSync value);

  static void describe(auto& type) {
    Fields<&TestCameraMovement::Rate, &TestCameraMovement::MaxDeg, &TestCameraMovement::eVsync>(type);
  }

 protected:
  void OnStart() override { engine::log::Info("Disabling Profiler Areas not needed"); }
  void OnUpdate() override;

 private:
  float accum = 0, direction = 1;
  EVSync _eVsync = EVSync::None;
};

// Tests how the hair of a model moves when the model changes its size, stands in the wind or works.
class TestTehlaniHair : public engine::Component {
 public:
  engine::Ref<engine::Animator> TehlaniAnimator;
  std::vector<engine::Ref<engine::Rigidbody>> HairPieces;
  float MinScaleFactor = 0.75f, MaxScaleFactor = 1.5f, WindForceFactor = 0;

  void ScaleChange();  // switches between the two sizes
  void BlowHair();
  void ToggleCraft();

  static void describe(auto& type) {
    using Self = TestTehlaniHair;
    Fields<&Self::TehlaniAnimator, &Self::HairPieces, &Self::MinScaleFactor, &Self::MaxScaleFactor,
           &Self::WindForceFactor>(type);
    type.method("ScaleChange", &Self::ScaleChange);
    type.method("BlowHair", &Self::BlowHair);
    type.method("ToggleCraft", &Self::ToggleCraft);
  }

 protected:
  void OnCreate() override { ScaleChange(); }

 private:
  bool m_crafting = false;
};
