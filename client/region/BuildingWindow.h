#pragma once

#include <memory>
#include <string_view>

#include "client/session/FeatureBlockerManager.h"
#include "engine/core/Entry.h"

struct BuildingData;

// The window that opens when a building is tapped. Each family registers its own, by building class:
//
//   const BuildingWindow hospital(BuildingConfig::HOSPITAL, GameElement::HOSPITAL, Open);
//
// Buildings of other classes open their upgrade window, and so do most of those whose element is blocked.
struct BuildingWindow : engine::Entry<BuildingWindow> {
  using Open = void (*)(const std::shared_ptr<BuildingData>& building);
  BuildingWindow(std::string_view buildingClass, GameElement element, Open open)
      : Entry(buildingClass), element(element), open(open) {}

  const GameElement element;
  const Open open;
};
