#pragma once

#include <cstdint>
#include <string>

namespace ReactiveViewLayer {

// What the player sees: a mode of the game, and the interface that is open over it.
struct ViewState {
  enum class GameMode : std::int32_t { Region, World, Combat, Campaign, AvE, None };
  enum class ViewMode : std::int32_t {
    Idle,  // no interface is open
    BuildingUI,
    BuildingPlacement,
    CraftUI,
    HarvestUI,
    QuestUI,
    DeficitUI,
    CommanderStoreUI,
    ArmyLoadoutUI,
    CommanderList,
    CommanderDetails,
    CommanderUpgradeUI,
    CommanderRedeemUI,
    UnitUpgradeUI,
    OrderBoardUI,
    UpgradeBuildingUI,
    StackUI,
    CombatRewards,
    Disabled,
  };

  GameMode GMode = GameMode::None;
  ViewMode View = ViewMode::Idle;

  std::string ToString() const;  // "Region.BuildingUI"
};

}  // namespace ReactiveViewLayer
