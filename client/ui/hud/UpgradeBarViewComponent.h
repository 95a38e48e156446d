#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "client/ui/view/ViewComponent.h"

struct BuildingData;

struct UpgradeBarProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<BuildingData> buildingData;
};

// Part of the header of a building's window. Upgrades the building, or shows the remaining time of an upgrade and lets
// the player speed it up.
class UpgradeBarViewComponent : public ReactiveViewLayer::View<UpgradeBarProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { Refresh(); }
  void ComponentWillUnmount() override;

 private:
  std::shared_ptr<BuildingData> Building() const;
  void Refresh();
  void OnTick();
  void OnTap(engine::SceneObject*);
  void OnBuildingChanged(const std::shared_ptr<BuildingData>& building);
  void OnInventoryChange(std::string_view, std::int32_t) { Refresh(); }
};
