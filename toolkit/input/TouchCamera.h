#pragma once

#include <vector>

#include "engine/render/Camera.h"

namespace toolkit {

// Beside a camera: what that camera sees can be touched.
class TouchCamera : public engine::Component {
 public:
  engine::Camera* GetCamera() const;

  static std::vector<engine::Camera*> All();  // the one in front first
  static engine::Camera* Main();              // the one in front; null when there is none

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace toolkit
