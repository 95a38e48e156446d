#pragma once

#include <map>
#include <string>
#include <string_view>

#include "client/kernel/WylLogger.h"
#include "engine/scene/SceneObject.h"

// The cameras of the user interface, below its root: "Camera" draws windows, "CameraBG" what lies behind them in place
// of the scene, and "Camera3D" models on cards. Who shows such models switches it on and off.
class CameraManager {
 public:
  // Once there are windows. Throws std::runtime_error when a camera is missing.
  static void Init();
  static CameraManager* Instance();  // null before

  void SetActive(std::string_view name, bool active);

 private:
  CameraManager();

  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<CameraManager>();
  std::map<std::string, engine::Ref<engine::SceneObject>, std::less<>> cameraLookup;
};
