#pragma once

#include "client/world/finder/FinderTargetView.h"

namespace Finder {

// Shows something to harvest on the continent, alone or with a rally.
class FinderHarvestableTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;

 private:
  Loot CalcHarvestLootList() const;
};

// Shows what the player's own buildings have gathered.
class FinderCollectorTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;
};

// Shows what the boats at the trading post would pay.
class FinderTradingPostTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;

 private:
  void OnModelChanged(engine::SceneObject* model);

  ReactiveViewLayer::Child<engine::SceneObject> model{this, "Model", &FinderTradingPostTargetView::OnModelChanged};
};

}  // namespace Finder
