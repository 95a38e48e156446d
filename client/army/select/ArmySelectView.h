#pragma once

#include <memory>
#include <string>

#include "client/army/select/ArmySelectStore.h"
#include "client/army/select/CommanderSelectViews.h"

struct ArmySelectViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const ArmySelect::ArmySelectState> armySelectState;
  Hux::Function<ReactiveViewLayer::ElementPtr> renderDeckView;  // empty: no deck is to be chosen
};

// The choice of a commander and, where the screen wants it, of his deck.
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

// Who is chosen, what he is good at, and the switch between him and all others.
class ArmySelectHeaderView : public ReactiveViewLayer::View<ArmySelectHeaderProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnRecommendationIconClicked();
  void OnInfoClicked();
  void OnHeroDetailsClicked();
};
