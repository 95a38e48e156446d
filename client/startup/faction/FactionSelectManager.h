#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace WylApp {

// Gives access to the parts of the scene in which a new player chooses a faction.
class FactionSelectManager : public engine::Component {
 public:
  static FactionSelectManager* Instance() { return instance_.Get(); }  // null while the scene is not loaded

  engine::Ref<engine::Camera> Camera;
  engine::Ref<engine::SceneObject> CameraWiggler;  // moved by cinematics in place of the camera
  engine::Ref<engine::SceneObject> Scrims;         // visible until a faction is chosen; may be null

  static void describe(auto& type) {
    Fields<&FactionSelectManager::Camera, &FactionSelectManager::CameraWiggler, &FactionSelectManager::Scrims>(type);
  }

 protected:
  void OnCreate() override { instance_ = this; }
  void OnStart() override;
  void OnUpdate() override;

 private:
  float fieldOfView_ = 0;  // in degrees, at 16:9
  static inline engine::Ref<FactionSelectManager> instance_;
};

}  // namespace WylApp
