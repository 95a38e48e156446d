#pragma once

#include <vector>

#include "client/rules/ave/AvEData.h"
#include "client/ui/view/ViewComponent.h"

struct AvEBossProgressSquadProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<AvE::NodeStatus> bossStatusList;
  int instanceNumber = 0;  // of the squad, from 1
};

// How far a squad has come with its bosses.
class AvEBossProgressSquadView : public ReactiveViewLayer::View<AvEBossProgressSquadProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};

struct AvEBossProgressSquadElementProperties : ReactiveViewLayer::GameObjectProperties {
  enum class Style { Undiscovered, Discovered, Defeated };

  int index = 0;
  Style style = Style::Undiscovered;
};

// One of them, as a sign.
class AvEBossProgressSquadElementView : public ReactiveViewLayer::View<AvEBossProgressSquadElementProperties> {
 public:
  using Style = Properties::Style;

  ReactiveViewLayer::ElementPtr Render() override;
};
