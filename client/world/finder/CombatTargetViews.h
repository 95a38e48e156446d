#pragma once

#include <cstdint>
#include <optional>

#include "client/army/loot/LootColorComponent.h"
#include "client/world/finder/FinderTargetView.h"

namespace Finder {

// Shows a camp of raiders.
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

// Shows another player's army that is harvesting.
class FinderPlayerHarvestingTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;

 private:
  Loot CalcLootList() const;
};

// Shows a base of another player and, once loaded, what can be stolen from it.
class FinderPlayerBaseTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;

 private:
  void RequestLoot(std::int64_t uid);

  bool isRequested_ = false;
  std::optional<Loot> loot_;
};

// Shows an outpost, which can only be attacked with a rally.
class FinderOutpostTargetView : public FinderTargetView {
 public:
  ElementPtr Render() override;

 private:
  std::int32_t RequiredLevel() const;  // required level of the player's commons
  bool IsUnlocked() const;
  void OnGoToClicked() override;
};

}  // namespace Finder
