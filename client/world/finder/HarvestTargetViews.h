#pragma once

#include "client/world/finder/FinderTargetView.h"

namespace Finder {

// Something to harvest on the continent, alone or with a rally.
class FinderHarvestableTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;

 private:
  Loot CalcHarvestLootList() const;
};

// What the player's own buildings have gathered.
class FinderCollectorTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;
};

// What the boats at the trading post would pay.
class FinderTradingPostTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;

 private:
  void OnModelChanged(engine::SceneObject* model);

  ReactiveViewLayer::Child<engine::SceneObject> model{this, "Model", &FinderTradingPostTargetView::OnModelChanged};
};

}  // namespace Finder
