#pragma once

#include <string>

#include "engine/gui/DevTool.h"
#include "engine/render/Camera.h"

// Makes its camera draw only the diffuse color, one kind of light, the normals or the fog of objects, or how often each
// pixel is drawn.
class CameraFrameDebugger : public engine::DevTool {
 public:
  void DebugCameraSettings();  // sets a black background

 protected:
  void OnStart() override;
  void OnDisable() override;

 private:
  void Draw() override;
  void Show(const char* shader);
  // Draws everything as usual, but on a plain background. The camera's own background is restored when the tool closes.
  void ShowOriginal();
  static void ToggleInput();

  engine::Ref<engine::Camera> m_camera;
  engine::Camera::Clear m_originalClear{};
  engine::Color m_originalBackground;
  static inline std::string m_camLock = "Camera Unlocked";
};
