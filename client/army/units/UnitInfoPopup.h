#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/units/LocalUnitUtils.h"
#include "client/army/units/UnitStatsViewData.h"
#include "client/army/units/UnitTraits.h"
#include "client/ui/hud/WindowHeader.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/NoxPopup.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/scroll/ScrollView.h"

class AttributeCard;
struct UnitConfig;

// All about one unit: what it can do now and at its next level, and the two ways there, which are ranks, beginning with
// the one that unlocks it, and training. How far the player has come is read from his record whenever it counts.
//
// UnitInfoPopup.cpp has the window, UnitInfoCards.cpp what the unit can do, and UnitInfoUpgrades.cpp the ways on.
class UnitInfoPopup : public NoxPopup {
 public:
  using AttributeType = UnitAttribute;
  struct InitInfo {
    std::string selectUnitID;
    std::int32_t sortMode = -1, sortOrder = -1;
  };

  // In place of the one that is open. `sortMode` and `sortOrder` are those of the list that it is opened from, whose
  // other units the player can then step to; -1: from none.
  static Hux::WindowInfoPtr Open(std::string_view unitId, std::int32_t sortMode = -1, std::int32_t sortOrder = -1);
  static UnitInfoPopup* Instance() { return m_instance.Get(); }  // null: none is open
  static bool IsOpen() { return Instance() != nullptr; }

  Hux::Action<> OnUpgradeSuccess;  // after each rank and each training that the player has got here

  void SetupWindow() override;
  void TeardownWindow() override;

  static void describe(auto& type) {
    type.field("TroopIcon", &UnitInfoPopup::TroopIcon);
    type.field("TroopBorder", &UnitInfoPopup::TroopBorder);
    type.field("TroopLevelContainer", &UnitInfoPopup::TroopLevelContainer);
    type.field("TroopLevelLabel", &UnitInfoPopup::TroopLevelLabel);
    type.field("TroopEnergyLabel", &UnitInfoPopup::TroopEnergyLabel);
    type.field("TypeSprite", &UnitInfoPopup::TypeSprite);
    type.field("TypeLabel", &UnitInfoPopup::TypeLabel);
    type.field("DescLabel", &UnitInfoPopup::DescLabel);
    type.field("RarityLabel", &UnitInfoPopup::RarityLabel);
    type.field("InfoAttrGrid", &UnitInfoPopup::InfoAttrGrid);
    type.field("AttrCardPrefab", &UnitInfoPopup::AttrCardPrefab);
    type.field("LevelUpContainer", &UnitInfoPopup::LevelUpContainer);
    type.field("LevelUpLabel", &UnitInfoPopup::LevelUpLabel);
    type.field("NextLevelContainer", &UnitInfoPopup::NextLevelContainer);
    type.field("NextLevelLabel", &UnitInfoPopup::NextLevelLabel);
    type.field("LevelUpInstructions", &UnitInfoPopup::LevelUpInstructions);
    type.field("MaxRankInfo", &UnitInfoPopup::MaxRankInfo);
    type.field("UpgradeContainer", &UnitInfoPopup::UpgradeContainer);
    type.field("UpgradeCTAButtonGuide", &UnitInfoPopup::UpgradeCTAButtonGuide);
    type.field("ShardScrollView", &UnitInfoPopup::ShardScrollView);
    type.field("ShardScrollViewDragCollider", &UnitInfoPopup::ShardScrollViewDragCollider);
    type.field("CostsGrid", &UnitInfoPopup::CostsGrid);
    type.field("TrainingContainer", &UnitInfoPopup::TrainingContainer);
    type.field("TrainingCTAButtonGuide", &UnitInfoPopup::TrainingCTAButtonGuide);
    type.field("TrainingScrollView", &UnitInfoPopup::TrainingScrollView);
    type.field("TrainingScrollViewDragCollider", &UnitInfoPopup::TrainingScrollViewDragCollider);
    type.field("TrainingCostGrid", &UnitInfoPopup::TrainingCostGrid);
    type.field("LevelUpNumScale", &UnitInfoPopup::LevelUpNumScale);
    type.field("LevelUpDuration", &UnitInfoPopup::LevelUpDuration);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  static inline Ref<UnitInfoPopup> m_instance;

  InitInfo m_initInfo;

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
  Ref<toolkit::Widget> ShardScrollViewDragCollider, TrainingScrollViewDragCollider;
  float LevelUpNumScale = 3;  // from which the new level shrinks to its place
  float LevelUpDuration = 1;  // in seconds
};
