#pragma once

#include "engine/core/Callback.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"

// Takes a small, blurred picture of what a camera sees, with the settings in CurveManager. The component is added
// beside the camera for each picture, and destroyed afterwards.
class CameraCapture : public engine::Component {
 public:
  static inline engine::Action<engine::Texture*> OnCapture;  // listeners may keep the picture

  static void Init();
  static void Capture(engine::Camera* camera);
  void StartCapture(engine::Camera* camera);  // renders with the spare camera at the end of this frame

 protected:
  void OnPostRender() override;
  void OnDisable() override;

 private:
  static inline bool m_pendingCapture = false;
  static inline engine::Held<engine::Material> BlurMaterial;

  engine::Routine RenderAtEndOfFrame();
  void Finish(engine::Texture* picture);

  engine::Ref<engine::Camera> cam;
  bool usePostRender = false;
  bool m_isCapturing = false;
};

// A spare camera that can take the pictures in place of the captured camera.
class CaptureCameraRenderer : public engine::Component {
 public:
  static CaptureCameraRenderer* Instance();
  engine::Ref<engine::Camera> cam;

  static void describe(auto& type) { Fields<&CaptureCameraRenderer::cam>(type); }

 protected:
  void OnEnable() override;
};
