#pragma once

#include "client/army/loot/LootColorComponent.h"
#include "client/world/finder/FinderTargetView.h"

namespace Finder {

// A camp of raiders.
class FinderPatrolTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  const Loot* OwnLoot() const;  // the loot for the player's faction; null if there is none
  void UpdateCamp();

  ReactiveViewLayer::Child<LootColorComponent> lootCrate{this, "LootCrate"};
};

// Another player's army that is harvesting.
class FinderPlayerHarvestingTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;

 private:
  Loot CalcLootList() const;
};

// A base of another player. What can be stolen from it is loaded a little later.
class FinderPlayerBaseTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;

 private:
  void RequestLoot(std::int64_t uid);

  bool isRequested_ = false;
  std::optional<Loot> loot_;
};

// An outpost, which can only be attacked with a rally.
class FinderOutpostTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;

 private:
  std::int32_t NeededLevel() const;  // required level of the player's commons
  bool IsUnlocked() const;
  void OnGoToClicked() override;
};

}  // namespace Finder
