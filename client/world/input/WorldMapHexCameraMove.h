#pragma once

#include "engine/scene/Component.h"

// Moves its object slowly back and forth, such as an idle camera.
class WorldMapHexCameraMove : public engine::Component {
 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  engine::Vector3 start_{0};
};
