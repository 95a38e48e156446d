#pragma once

#include <vector>

#include "engine/render/Camera.h"

namespace toolkit {

// Lets the player touch what the camera on the same object shows.
class TouchCamera : public engine::Component {
 public:
  engine::Camera* GetCamera() const;

  static std::vector<engine::Camera*> All();  // the frontmost camera first
  static engine::Camera* Main();              // the frontmost camera; null if there is none

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace toolkit
