#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

// Shows where the player may deploy the card that he drags.
class CombatGrid : public engine::Component {
 public:
  void Show() { isShown_ = true; }
  void Hide() { isShown_ = false; }
  bool IsShown() const { return isShown_; }
  void SetIsBuildingDeploy(bool isBuilding) { m_isBuildingDeploy = isBuilding; }

  engine::Vector3 posXY_RadiusZ{0};  // what is revealed: the x and z of its middle, and its radius

 private:
  bool isShown_ = false;
  bool m_isBuildingDeploy = false;
};
