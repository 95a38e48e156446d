#pragma once

#include <memory>
#include <string>

#include "client/army/select/ArmySelectStore.h"
#include "client/army/select/CommanderSelectViews.h"

struct ArmySelectViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const ArmySelect::ArmySelectState> armySelectState;
  Hux::Function<ReactiveViewLayer::ElementPtr> renderDeckView;  // empty: there is no deck to choose
};

// Lets the player choose a commander and, where the screen needs one, a deck.
class ArmySelectView : public ReactiveViewLayer::View<ArmySelectViewProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  CommanderSelectPortraitProperties GetSelectedCommanderProperties(const ArmySelect::CommanderInfo* selected) const;
};

struct ArmySelectHeaderProperties : ReactiveViewLayer::GameObjectProperties {
  std::string commanderId;
  ArmySelect::CommanderSelectMode commanderSelectMode = ArmySelect::CommanderSelectMode::Portrait;
  ArmySelect::RecommendationType recommendationType = ArmySelect::RecommendationType::None;
};

// The chosen commander's name and tags, and the switch between portrait and grid.
class ArmySelectHeaderView : public ReactiveViewLayer::View<ArmySelectHeaderProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnRecommendationIconClicked();
  void OnInfoClicked();
  void OnHeroDetailsClicked();
};
