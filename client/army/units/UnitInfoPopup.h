#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/units/LocalUnitUtils.h"
#include "client/army/units/UnitStatsViewData.h"
#include "client/rules/data/UnitTraits.h"
#include "client/ui/hud/WindowHeader.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/TapPause.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/scroll/ScrollView.h"

class AttributeCard;
struct UnitConfig;

// Details of a unit, with its values now and at the next level. A unit is upgraded in two ways: by ranks, the first of
// which unlocks it, and by training. The player's progress is always read from their current record.
//
// UnitInfoPopup.cpp has the window and the unit's values, UnitInfoPopupUpgrades.cpp the upgrades.
class UnitInfoPopup : public NoxPopup {
 public:
  using AttributeType = UnitAttribute;
  struct InitInfo {
    std::string selectUnitID;
    std::int32_t sortMode = -1, sortOrder = -1;
  };

  // Replaces a window that is already open. When opening it from a list, pass the list's `sortMode` and `sortOrder`, so
  // that the player can step through the list. -1: no list.
  static Hux::WindowInfoPtr Open(std::string_view unitId, std::int32_t sortMode = -1, std::int32_t sortOrder = -1);
  static UnitInfoPopup* Instance() { return m_instance.Get(); }  // null: none is open
  static bool IsOpen() { return Instance() != nullptr; }

  Hux::Action<> OnUpgradeSuccess;  // called after each rank or training level gained here

  void SetupWindow() override;
  void TeardownWindow() override;

  // ---- Also called by templates
  void RefreshPage();  // call this if the player's record may have changed
  void updateCurrentLevel() { RefreshPage(); }
  void OnConfirmClickDisabled();
  void OnTrainingClickDisabled();

  static void describe(auto& type) {
    Fields<&UnitInfoPopup::TroopIcon, &UnitInfoPopup::TroopBorder, &UnitInfoPopup::TroopLevelContainer,
           &UnitInfoPopup::TroopLevelLabel, &UnitInfoPopup::TroopEnergyLabel, &UnitInfoPopup::TypeSprite,
           &UnitInfoPopup::TypeLabel, &UnitInfoPopup::DescLabel, &UnitInfoPopup::RarityLabel,
           &UnitInfoPopup::InfoAttrGrid, &UnitInfoPopup::AttrCardPrefab, &UnitInfoPopup::LevelUpContainer,
           &UnitInfoPopup::LevelUpLabel, &UnitInfoPopup::NextLevelContainer, &UnitInfoPopup::NextLevelLabel,
           &UnitInfoPopup::LevelUpInstructions, &UnitInfoPopup::MaxRankInfo, &UnitInfoPopup::UpgradeContainer,
           &UnitInfoPopup::UpgradeCTAButtonGuide, &UnitInfoPopup::ShardScrollView, &UnitInfoPopup::CostsGrid,
           &UnitInfoPopup::TrainingContainer, &UnitInfoPopup::TrainingCTAButtonGuide,
           &UnitInfoPopup::TrainingScrollView, &UnitInfoPopup::TrainingCostGrid, &UnitInfoPopup::LevelUpNumScale,
           &UnitInfoPopup::LevelUpDuration>(type);
    type.method("RefreshPage", &UnitInfoPopup::RefreshPage);
    type.method("updateCurrentLevel", &UnitInfoPopup::updateCurrentLevel);
    type.method("OnConfirmClickDisabled", &UnitInfoPopup::OnConfirmClickDisabled);
    type.method("OnTrainingClickDisabled", &UnitInfoPopup::OnTrainingClickDisabled);
  }

 protected:
  void OnUpdate() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  // How far the player has come with the unit.
  struct Progress {
    std::int32_t rank = 0, training = 0;  // rank 0: not unlocked
    bool operator==(const Progress&) const = default;
    std::int32_t Level() const { return rank + training; }
  };
  // The requirements of the next rank or training level.
  struct Step {
    LocalUnitUtils::Costs costs;
    std::string buildingType;  // required building; empty: none
    std::int32_t buildingLevel = 0;
    std::int32_t training = 0;  // training level that a rank requires
  };

  // ---- The unit
  Progress FindProgress() const;
  bool IsOwned() const { return m_shown.rank != 0; }
  void ShowHeader();
  std::string ColoredName() const;
  void LoadUnitInfo();
  void ShowUnit(const UnitConfig& unit, const EntityConfig& entity);
  void LoadUnitAttributes(const UnitStatsViewData& now, bool hasNext);
  void ShowMissingRowsError(const UnitConfig* unit, const EntityConfig* entity);
  void OnPreviousUnit(const TitleNavLeftButtonTapped&) { CycleUnitInfo(-1); }
  void OnNextUnit(const TitleNavRightButtonTapped&) { CycleUnitInfo(1); }
  void CycleUnitInfo(int step);

  // ---- Upgrades
  std::optional<Step> NextRank() const;  // empty if there is none
  std::optional<Step> NextTraining() const;
  void RefreshAllRequirements();
  void RefreshRankRequirements(const Step& rank);
  void RefreshTrainingRequirements(const Step& training, const std::optional<Step>& rank);
  void ShowCosts(toolkit::Grid& grid, const Step& step);
  void RefreshLayout(bool hasRank, bool hasTraining);
  void OnInventoryChange(std::string_view, std::int32_t) { areCostsOutdated = true; }

  void OnConfirmClick();
  void OnTrainingClick();
  void BuyStep(const std::optional<Step>& step, void (UnitInfoPopup::*buy)(bool buyMissing));
  void DoUpgradeAndRefresh(bool buyMissing);
  void DoTrainUpAndRefresh(bool buyMissing);
  void FinishStep(bool hasSucceeded, const char* sound);
  void CelebrateLevelUp();
  void OnGotoCallback(CostButton* button);

  static inline Ref<UnitInfoPopup> m_instance;

  InitInfo m_initInfo;
  std::string m_unitItem;  // the unit's id
  Progress m_shown;
  bool areCostsOutdated = false;
  std::vector<Ref<AttributeCard>> m_attributeItems;
  Ref<CTAButton> m_upgradeButton, m_trainingButton;
  TapPause m_pause;  // after each purchase, when the next one is offered at the same place

  Ref<Hux::UITextureRef> TroopIcon;
  Ref<toolkit::Sprite> TroopBorder, TypeSprite;
  Ref<toolkit::Widget> TroopLevelContainer, NextLevelContainer;
  Ref<toolkit::Label> TroopLevelLabel, TroopEnergyLabel, TypeLabel, DescLabel, RarityLabel;
  Ref<toolkit::Label> LevelUpLabel, NextLevelLabel, LevelUpInstructions, MaxRankInfo;
  Ref<Hux::AlignUIElements> LevelUpContainer;
  Ref<toolkit::Grid> InfoAttrGrid, CostsGrid, TrainingCostGrid;
  Ref<engine::SceneObject> AttrCardPrefab, UpgradeContainer, TrainingContainer;
  Ref<toolkit::Widget> UpgradeCTAButtonGuide, TrainingCTAButtonGuide;
  Ref<toolkit::ScrollView> ShardScrollView, TrainingScrollView;
  float LevelUpNumScale = 3;  // initial scale of the new level number, from which it shrinks
  float LevelUpDuration = 1;  // in seconds
};
