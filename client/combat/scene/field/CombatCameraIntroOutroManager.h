#pragma once

#include "client/world/camera/GroundCameraDirector.h"

// Flies the camera to a battle that begins, and away from one that is over.
class CombatCameraIntroOutroManager : public engine::Component {
 public:
  using Vector3 = engine::Vector3;

  static CombatCameraIntroOutroManager* Instance();  // null outside battles

  engine::Ref<GroundCameraDirector> CameraDirector;  // set by the code that adds this component
  engine::Curve IntroCurve = engine::Curve::EaseInOut(0, 0, 1, 1);
  engine::Curve OutroCurve = engine::Curve::EaseInOut(0, 0, 1, 1);
  float IntroDuration = 2, OutroDuration = 0.5f;  // seconds

  void DoIntro(const Vector3& startMount, const Vector3& startLookAt, const Vector3& endMount,
               const Vector3& endLookAt);
  void DoOutro(const Vector3& endMount, const Vector3& endLookAt);

  static void describe(auto& type) {
    Fields<&CombatCameraIntroOutroManager::IntroCurve, &CombatCameraIntroOutroManager::IntroDuration,
           &CombatCameraIntroOutroManager::OutroCurve, &CombatCameraIntroOutroManager::OutroDuration>(type);
  }

 protected:
  void OnCreate() override;

 private:
  engine::Routine Intro();
  engine::Routine Outro();
  engine::Routine EaseSize(float from, float to, float duration, engine::Curve curve);

  Vector3 m_introStartMount{0}, m_introStartLookAt{0}, m_introEndMount{0}, m_introEndLookAt{0};
  Vector3 m_outroEndMount{0}, m_outroEndLookAt{0};
};
