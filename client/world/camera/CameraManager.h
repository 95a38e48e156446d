#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "client/kernel/WylLogger.h"
#include "engine/scene/SceneObject.h"

// The cameras of the user interface, below its root: "Camera" draws windows, "CameraBG" the background that replaces
// the scene behind them, and "Camera3D" models on cards. Code that shows such models turns "Camera3D" on and off.
class CameraManager {
 public:
  // Call this once the root of the user interface exists. Throws std::runtime_error if a camera is missing.
  static void Init();
  static CameraManager* Instance();  // null before Init

  void SetActive(std::string_view name, bool active);

 private:
  CameraManager();

  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<CameraManager>();
  std::map<std::string, engine::Ref<engine::SceneObject>, std::less<>> cameraLookup;
};
