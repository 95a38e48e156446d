#pragma once

#include <memory>

#include "client/session/FeatureBlockerManager.h"
#include "engine/core/Entry.h"

struct BuildingData;

// The window that a tap on a building opens. Its family enters it, by the class of such buildings:
//
//   const BuildingWindow hospital(BuildingConfig::HOSPITAL, GameElement::HOSPITAL, Open);
//
// Buildings of other classes, and those whose element is blocked, have the window of their upgrade.
struct BuildingWindow : engine::Entry<BuildingWindow> {
  using Open = void (*)(const std::shared_ptr<BuildingData>& building);
  BuildingWindow(std::string_view buildingClass, GameElement element, Open open)
      : Entry(buildingClass), element(element), open(open) {}

  const GameElement element;
  const Open open;
};
