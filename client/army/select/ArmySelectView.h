#pragma once

#include <memory>
#include <string>

#include "client/army/select/ArmySelectStore.h"
#include "client/army/select/CommanderSelectViews.h"
#include "client/ui/window/WindowInfo.h"

struct ArmySelectViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const ArmySelect::ArmySelectState> armySelectState;
  Hux::Function<ReactiveViewLayer::ElementPtr> renderDeckView;  // empty: there is no deck to choose
};

// Lets the player choose a commander and, where the screen needs one, a deck. The windows with this view share the
// choice in the ArmySelectStore, so only one of them can be open.
class ArmySelectView : public ReactiveViewLayer::View<ArmySelectViewProperties> {
 public:
  // Closes the open window and clears its commanders. Call this before you change the target or the commanders in the
  // store.
  static void CloseWindow();
  // Makes `window` the open one, and clears the commanders in the store when the player closes it. Ignores null.
  static void SetWindow(const Hux::WindowInfoPtr& window);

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
