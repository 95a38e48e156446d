#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "client/ui/view/ViewComponent.h"

struct BuildingData;

struct UpgradeBarProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<BuildingData> buildingData;
};

// In the header of a building's window: upgrades the building, or shows how long that still takes and hurries it.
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
