#pragma once

#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

enum class ZooMenuType { None = 0, Entity = 1 };

// What is under a finger in a viewer scene; see ZooMap.
struct ZooRaycastHit {
  engine::Vector3 pos{0};
  engine::Ref<engine::SceneObject> entity;  // a model with its plinth; null: the ground
};

// Actions for touches in the viewer.
struct ZooTouchTapped {
  ZooRaycastHit hitInfo;
};
struct ZooTouchPressed {
  ZooRaycastHit hitInfo;
};
struct ZooTouchReleased {
  ZooRaycastHit hitInfo;
};
struct ZooDragStart {
  ZooRaycastHit hitInfo;
};
struct ZooDrag {
  ZooRaycastHit hitInfo;
};
struct ZooDragEnd {
  ZooRaycastHit hitInfo;
};
struct ZooAnimationMenuItemTapped {
  WylCombatSim::EntityInfo info;  // the state that the model should show
};
struct CenterCameraOnZooEntity {
  engine::Ref<engine::SceneObject> entity;
};
struct ZooSelectionFadeOutComplete {};
