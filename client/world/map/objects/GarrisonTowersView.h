#pragma once

#include <memory>
#include <string>

#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct GarrisonProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entity;
  int defenderCountOverride = -1;  // -1: uses the actual number
};

// Towers around a base; the more armies defend it, the more towers.
class GarrisonTowersView : public ReactiveViewLayer::View<GarrisonProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

  // Returns the model for the defenders' faction; empty if there are too few defenders.
  static std::string GetGarrisonPrefab(WorldShared::EntityFaction faction, int numDefenders);
  // Returns the direction in which weapons at that position point: towards the base, and up.
  engine::Quaternion GetWeaponRotation(const engine::Vector3& garrisonPosition) const;

 private:
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};

// Reinforcements in front of a control point that more than one army defends.
class GarrisonView : public ReactiveViewLayer::View<GarrisonProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  engine::Quaternion GetWeaponRotation(const engine::Vector3& garrisonPosition) const;

 private:
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
