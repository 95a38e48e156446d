#pragma once

#include <vector>

#include "client/rules/ave/AvEData.h"
#include "client/ui/view/ViewComponent.h"

struct AvEBossProgressSquadProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<AvE::NodeStatus> bossStatusList;
  int instanceNumber = 0;  // number of the squad, from 1
};

// Shows which bosses a squad has defeated.
class AvEBossProgressSquadView : public ReactiveViewLayer::View<AvEBossProgressSquadProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};

struct AvEBossProgressSquadElementProperties : ReactiveViewLayer::GameObjectProperties {
  enum class Style { Undiscovered, Discovered, Defeated };

  int index = 0;
  Style style = Style::Undiscovered;
};

// The icon for the status of one boss.
class AvEBossProgressSquadElementView : public ReactiveViewLayer::View<AvEBossProgressSquadElementProperties> {
 public:
  using Style = Properties::Style;

  ReactiveViewLayer::ElementPtr Render() override;
};
