#pragma once

#include <memory>
#include <string>

#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct GarrisonProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entity;
  int defenderCountOverride = -1;  // from 0 on: shown in place of those that there are
};

// Towers around a base, the more the more armies defend it.
class GarrisonTowersView : public ReactiveViewLayer::View<GarrisonProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

  // Of the faction that defends a place; empty where no model shows so few.
  static std::string GetGarrisonPrefab(WorldShared::EntityFaction faction, int numDefenders);

 private:
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};

// What stands before a control point that more than one army defends.
class GarrisonView : public ReactiveViewLayer::View<GarrisonProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
