/*
 * Holds the state of a popup that shows one building's next level and starts the upgrade. Open
 * passes the building on in InitData; SetupWindow fills the members from it, and the listeners and
 * tap handlers then work on those members until the window is torn down. Widgets are bound by name
 * through describe, apart from the action button, which is made in code.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/region/data/BuildingData.h"
#include "client/region/windows/BuildingUpgradeBenefits.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/ViewStateTracker.h"
#include "toolkit/layout/Grid.h"

struct BaseData;
struct BuildingConfig;

// Shows what the next level of a building costs and brings, and begins the upgrade.
class BuildingUpgradePopup : public NoxPopup {
 public:
  struct InitData {
    std::shared_ptr<BuildingData> buildingData;
  };
  using BenefitData = BuildingUpgradeBenefits::BenefitData;

  static Hux::WindowInfoPtr Open(const std::shared_ptr<BuildingData>& building);  // replaces an open popup
  // Set by SetupWindow, not by Open, so a caller has to let the window come up before using it.
  static BuildingUpgradePopup* Instance() { return m_instance.Get(); }            // null while it is closed
  static bool IsOpen() { return Instance() != nullptr; }

  void SetupWindow() override;
  void TeardownWindow() override;
  std::string PointToUpgrade();  // shows an arrow and returns its key; empty if there is no button

  // The strings are the binding names and differ from the member names in places, such as
  // ArrowIcon; renaming one side leaves the other as it is.
  static void describe(auto& type) {
    type.field("LevelLabel", &BuildingUpgradePopup::m_levelLabel);
    type.field("LevelUpgradeLabel", &BuildingUpgradePopup::m_levelUpgradeLabel);
    type.field("LevelLabelAlignment", &BuildingUpgradePopup::m_levelAlignment);
    type.field("ArrowIcon", &BuildingUpgradePopup::m_levelUpgradeArrow);
    type.field("ScoreUpgradeLabel", &BuildingUpgradePopup::m_scoreUpgradeLevel);
    type.field("UpgradeInfo", &BuildingUpgradePopup::m_upgradeInfoLabel);
    type.field("BuildingIcon", &BuildingUpgradePopup::m_buildingIcon);
    type.field("UpgradeTimeLabel", &BuildingUpgradePopup::m_btnUpgradeTimeLabel);
    // Stays in the grid as its first row and is copied for the others.
    type.field("BenefitPrefab", &BuildingUpgradePopup::m_benefitPrefab);
    type.field("BlankRowPrefab", &BuildingUpgradePopup::m_blankRowPrefab);
    type.field("BenefitsGrid", &BuildingUpgradePopup::m_benefitsGrid);
    type.field("CostsGrid", &BuildingUpgradePopup::m_costItemGrid);
    type.field("Costs", &BuildingUpgradePopup::m_costs);
    type.field("CostsLabel", &BuildingUpgradePopup::m_costLabel);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  // ---- Display
  void AddUpgradeButton();
  void ShowLevels();
  void ShowBuilding(const BuildingConfig& config);
  void ShowBenefits(const std::vector<BenefitData>& benefits);
  void ShowRequirements();
  void ShowFullyUpgraded();
  void MakeBuildingReqCard(int currentBuildingLevel, const BuildingConfig* requiredBuildingConfig);
  CostButton* MakeReqCard();
  void MakeCostCards();
  void UpdateCostsWidth();
  void RefreshCostGrid();
  void RefreshUpgradeButton();
  void OnPlayerItemsUpdated(std::string_view, std::int32_t);
  void OnBaseUpdated(const std::shared_ptr<BaseData>& base);

  // ---- Taps
  void UpgradeButtonHander();
  void StartUpgradeAndClose(bool buyMissing);
  // Gives CraftDeficitPopup a callback without arguments for the purchase path.
  void OnBuyThrough() { StartUpgradeAndClose(true); }
  void GotoButtonHandler(const std::string& item, const std::string& type, int amount);
  void OnCostItemGoTo(CostButton* costButton);
  void OnDeficitPopupFindButton(CostButton* costButton);

  // TeardownWindow does not clear this, so Instance relies on the reference becoming null once the
  // window is gone.
  static inline Ref<BuildingUpgradePopup> m_instance;

  // OnBaseUpdated swaps this for the newest record of the same entity; null if the popup was
  // opened without a building.
  std::shared_ptr<BuildingData> m_buildingData;
  // The popup owns neither of the two rows, so the rules data has to outlive it.
  const BuildingConfig* m_currentConfig = nullptr;  // current level's row, with the upgrade's costs and requirements
  const BuildingConfig* m_targetConfig = nullptr;   // null at the last level
  // Cost cards in the order of spends, without the requirement cards that share the grid.
  std::vector<Ref<CostButton>> m_currentCostButtons;
  ReactiveViewLayer::ViewStateTracker::State m_viewState;
  // Empty until PointToUpgrade has shown an arrow.
  std::string m_upgradeButtonPointerKey;
  Ref<CTAButton> m_ctaButton;

  Ref<toolkit::Label> m_levelLabel, m_levelUpgradeLabel, m_scoreUpgradeLevel, m_upgradeInfoLabel, m_btnUpgradeTimeLabel,
      m_costLabel;
  Ref<Hux::AlignUIElements> m_levelAlignment;
  Ref<toolkit::Sprite> m_levelUpgradeArrow;
  Ref<Hux::UITextureRef> m_buildingIcon;
  Ref<toolkit::Widget> m_costs;
  Ref<engine::SceneObject> m_benefitPrefab, m_blankRowPrefab;
  Ref<toolkit::Grid> m_benefitsGrid, m_costItemGrid;
};
