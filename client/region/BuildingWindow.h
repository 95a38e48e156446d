#pragma once

#include <memory>
#include <string_view>

#include "client/session/FeatureBlockerManager.h"
#include "engine/core/Entry.h"

struct BuildingData;

// The window that a tap on a building opens. Families register the windows of their buildings, by building class:
//
//   const BuildingWindow hospital(BuildingConfig::HOSPITAL, GameElement::HOSPITAL, Open);
//
// Buildings without a registered window open their upgrade window, except for harvesters, which open a HarvesterPopup.
// Most buildings whose `element` is blocked also open their upgrade window.
struct BuildingWindow : engine::Entry<BuildingWindow> {
  using Open = void (*)(const std::shared_ptr<BuildingData>& building);
  BuildingWindow(std::string_view buildingClass, GameElement element, Open open)
      : Entry(buildingClass), element(element), open(open) {}

  const GameElement element;
  const Open open;
};
