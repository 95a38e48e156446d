#pragma once

#include <vector>

#include "client/world/camera/CameraGestures.h"

// Lets the player move the camera over a battle. There is one at a time, on the root of the battle's scene.
//
// That scene is loaded while the player still sees something else, such as their town, which is at the same position.
// So everything below the root stays inactive until the battle is about to be shown.
class CombatCameraManager : public engine::Component, public CameraGestures {
 public:
  using Vector2 = engine::Vector2;

  static CombatCameraManager* Instance();  // null outside battles
  static void Shake(float strength);       // 1: as strong as from a falling tower

  engine::Held<GroundCameraConfig> CameraConfig;
  float DebugMouseZoomDeltaFactor = 1;
  bool m_dragEnabled = false;  // whether drags move the camera

  GroundCameraDirector* CameraDirector() const { return m_cameraDirector.Get(); }
  engine::SceneObject* CamMount() const { return m_camMount.Get(); }
  engine::Camera* Camera() const { return m_camera.Get(); }

  void InitScene();  // call when the battle is about to be shown
  void OnDragStart(Vector2 startPos, Vector2 curPos) override;

  static void describe(auto& type) {
    Fields<&CombatCameraManager::CameraConfig, &CombatCameraManager::DebugMouseZoomDeltaFactor,
           &CombatCameraManager::m_dragEnabled>(type);
  }

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;
  void OnDestroy() override;

 private:
  void InitializeCameraDirector();
  void OnMouseWheel(float delta, Vector2 pos) override;
  void OnDrag(Vector2 prevPos, Vector2 curPos) override;
  void OnDragEnd(Vector2 prevPos, Vector2 endPos) override;

  engine::Ref<GroundCameraDirector> m_cameraDirector;
  engine::Ref<engine::SceneObject> m_camMount;
  engine::Ref<engine::Camera> m_camera;
  std::vector<engine::Ref<engine::SceneObject>> m_hidden;  // objects that InitScene activates
  bool m_isSceneReady = false;
};
