#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace WylApp {

// Stands in the scene in which a new player chooses a faction, and knows its parts.
class FactionSelectManager : public engine::Component {
 public:
  static FactionSelectManager* Instance() { return instance_.Get(); }  // null without that scene

  engine::Ref<engine::Camera> Camera;
  engine::Ref<engine::SceneObject> CameraWiggler;  // what films move in place of the camera
  engine::Ref<engine::SceneObject> Scrims;         // seen until a faction is chosen; may be left out

  static void describe(auto& type) {
    Fields<&FactionSelectManager::Camera, &FactionSelectManager::CameraWiggler, &FactionSelectManager::Scrims>(type);
  }

 protected:
  void OnCreate() override { instance_ = this; }
  void OnStart() override;
  void OnUpdate() override;

 private:
  float fieldOfView_ = 0;  // on displays of the usual form
  static inline engine::Ref<FactionSelectManager> instance_;
};

}  // namespace WylApp
