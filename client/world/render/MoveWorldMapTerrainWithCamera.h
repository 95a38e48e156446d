#pragma once

#include "engine/scene/Component.h"

// Keeps its object below or above the world camera, at a constant height, so that the ground appears endless.
class MoveWorldMapTerrainWithCamera : public engine::Component {
 protected:
  void OnCreate() override { UpdateTransform(); }
  void OnLateUpdate() override { UpdateTransform(); }  // the camera has moved by then

 private:
  void UpdateTransform();
};
