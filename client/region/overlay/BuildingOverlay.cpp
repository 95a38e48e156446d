#include "client/region/overlay/BuildingOverlay.h"

BuildingOverlay::BuildingOverlay(const BuildingOverlayProps&) {}
ReactiveViewLayer::ElementPtr BuildingOverlay::Render() { return GetComponentRoot(); }
