#pragma once

#include "engine/scene/Component.h"

// Sways its object to and fro, such as a camera that nobody moves.
class WorldMapHexCameraMove : public engine::Component {
 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  engine::Vector3 start_{0};
};
