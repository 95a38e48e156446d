#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "client/army/units/ArmyLoadoutContainer.h"
#include "client/army/units/BasePlayerArmyDataProvider.h"
#include "client/ui/hud/WindowHeader.h"
#include "client/ui/kit/MultiStateButton.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/TabsWidget.h"
#include "client/ui/view/ViewStateTracker.h"
#include "engine/scene/Routine.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/scroll/CenterOnChild.h"

class GenericContextMenu;
class UnitSlotCard;
struct CommanderData;

// The deck editor: a long strip with the deck at its left end, followed by the units that are not in the deck. Without
// a commander it shows only the units. At most one editor is open at a time.
//
// ArmyLoadoutUI.cpp has the window, ArmyLoadoutUIReserves.cpp the unit list and its context menu, and
// ArmyLoadoutUIPlacement.cpp the placement of units in slots.
class ArmyLoadoutUI : public NoxPopup {
 public:
  using TargetInfo = ArmySelect::TargetInfo;
  struct InitData : Hux::WindowInitInfo {
    std::shared_ptr<::BuildingData> BuildingData;              // building that the window belongs to, or null
    std::shared_ptr<BasePlayerArmyDataProvider> DataProvider;  // null: the decks of `CommanderId`
    std::string CommanderId;                                   // commander shown now; may be empty
    std::shared_ptr<const ArmySelect::TargetInfo> TargetInfo;  // what the army is for
  };
  static constexpr std::int32_t kMaxSlots = 8;  // per deck

  // Replaces the editor that is open, if any.
  static Hux::WindowInfoPtr Open(const std::shared_ptr<::BuildingData>& buildingData = {},
                                 const std::shared_ptr<BasePlayerArmyDataProvider>& dataProvider = {},
                                 const std::string& commanderId = {},
                                 const std::shared_ptr<const ArmySelect::TargetInfo>& targetInfo = {});
  static ArmyLoadoutUI* Instance() { return m_instance.Get(); }  // null: none is open
  static bool IsOpen() { return Instance() != nullptr; }

  static inline Hux::Action<> OnCloseArmyLoadout, OnOutroTransitionBeginEvent;

  std::shared_ptr<BaseArmyDataProvider> CurrentArmy() const;  // null: there is no deck
  void OnClickClose() { CloseWindow(); }
  void OpenUnitInfoScreen(const std::string& unitId);
  void InitOverlayCollider();  // makes the next press show which units can be unlocked
  void OpenDebugScreen(const std::string& title);
  void CloseDebugScreen();

  // ---- For the tutorial
  std::string GetSlotName(const std::string& unitId) const;  // name of the card that shows the unit; empty if none does
  // Points an arrow at the unit's card. Returns the arrow's key; empty if no card shows the unit.
  std::string PointAtUnit(const std::string& unitId, float duration, const std::string& iconPath);

  void WindowReEntry() override;
  void SetupWindow() override;
  void OnOutroTransitionBegin() override;
  void TeardownWindow() override;

  static void describe(auto& type) {
    Fields<&ArmyLoadoutUI::UnitSlotCardPrefab, &ArmyLoadoutUI::LoadoutContainerPrefab,
           &ArmyLoadoutUI::GenericContextMenuPrefab>(type);
    type.method("OnClickClose", &ArmyLoadoutUI::OnClickClose);
    type.method("OnClickCancel", &ArmyLoadoutUI::OnClickCancel);
    type.method("InitOverlayCollider", &ArmyLoadoutUI::InitOverlayCollider);
    type.method("CloseDebugScreen", &ArmyLoadoutUI::CloseDebugScreen);
  }

 protected:
  void OnEnable() override;
  void OnUpdate() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  using SceneObject = engine::SceneObject;
  using Routine = engine::Routine;

  // ---- The window
  void FindParts();
  void SetUpDeck();
  void ShowHeader();
  WindowHeader::PopupProperties GetHeaderProperties();
  void OnPreviousCommander(const TitleNavLeftButtonTapped&) { ShowNextCommander(-1); }
  void OnNextCommander(const TitleNavRightButtonTapped&) { ShowNextCommander(1); }
  void ShowNextCommander(int step);
  void SetProvider(std::shared_ptr<BasePlayerArmyDataProvider> provider);
  void InitializeLoadout();
  void UpdateSelectedArmyLookup();  // refreshes the deck's units, average cost and power
  void CreateDeckSlots();
  void ShowDeckSlots(bool isShown);  // shows or hides the tabs; a single tab stays hidden
  void OnClickDeckTab(NoxTab* tab);
  void UpdateLockedState();
  void OnUnitListChanged();
  void OnCommandersChange(const std::vector<std::shared_ptr<CommanderData>>&);
  Routine UnitListChangeCor();
  Routine DelayedRefreshCor();
  void ResetScroll();
  void FadeListButtons(float alpha);
  const ArmySelect::TargetInfo& Target() const { return *m_initData->TargetInfo; }
  const UnitSlotCard* FindCard(const std::string& unitId) const;

  // ---- Unit list and context menu
  void SetUpReserves();     // call after `FindParts`
  void PopulateUnitList();  // reuses existing cards and adds missing ones
  UnitSlotCard& GetReserveCard(std::size_t index);
  void RefreshUnitList();  // also closes the menu and ends a placement
  void OnClickFilter(SceneObject*);
  void OnClickSort(SceneObject*);
  void ScrollToReserves();
  UnitSlotCard* getScrollViewHitCard() const;  // card at the finger, or null
  void OnClickScrollView(SceneObject*);
  void OpenReservesContextMenu(UnitSlotCard& card);
  void CloseReservesContextMenu(bool isInstant);
  engine::Vector3 PositionOnOverlay(const UnitSlotCard& card) const;  // in the menu's coordinates
  void PlaceReservesContextMenu();
  Routine ReservesContextMenuUpdatePosCor();
  Routine CloseReservesContextMenuCor();
  void OnClickInfo();
  void OnClickAssign();
  void OpenUnitInfoForSlot(std::int32_t index);
  void RevealUnlocks(SceneObject*, bool isDown);
  void OnUnlocksShown();

  // ---- Placement of a unit in a slot
  void SetUpPlacement();                            // creates the cards on the overlay
  bool UpdateValidSlots(const UnitSlotCard& card);  // finds the slots that accept the unit; false: none
  void ActivateTapTroopPlacementMode();
  void DeactivateTapTroopPlacementMode();
  std::int32_t GetHitCardIndex() const;  // -1 if no slot is under the finger
  void OnClickBackground(SceneObject*);
  void OnClickCancel();
  void OnClickGrid(SceneObject*);
  void OnPressGrid(SceneObject*, bool isDown);
  void PressScrollView(SceneObject*, bool isDown);
  void SetPressedCard(UnitSlotCard* card);  // null: none
  Routine ReturnCardsAndStopCor();
  void ReplaceSelectedTroop(std::int32_t index);
  Routine AnimateFillEmptySlotCor();
  Routine AnimateReplaceCor();
  void FlyIntoSlot();
  void CompleteReplace();

  static inline Ref<ArmyLoadoutUI> m_instance;

  Ref<SceneObject> UnitSlotCardPrefab, LoadoutContainerPrefab, GenericContextMenuPrefab;

  std::shared_ptr<InitData> m_initData;
  std::shared_ptr<BasePlayerArmyDataProvider> m_dataProvider;
  bool m_canPage = false;  // whether the player can switch to other commanders
  std::int32_t m_currentArmyIndex = 0;
  Ref<ArmyLoadoutContainer> m_loadoutContainer;  // null if there is no deck
  std::set<std::string, std::less<>> m_selectedArmyLookup;
  Ref<SceneObject> m_contentContainer, m_unitSlotCards, m_dragScrollView, m_unitGrid, m_overlayPanel, m_listButtons,
      m_centerTarget, m_lockedMarker, m_slotTabs;
  Ref<toolkit::ScrollView> m_scrollView;
  Ref<toolkit::CenterOnChild> m_centerOnChild;
  engine::Vector2 m_customMovement{0};  // the scroll view's normal value, restored after a placement
  Ref<toolkit::Label> m_averageEnergyLabel, m_armyPowerLabel;
  Ref<TabsWidget> m_deckTabs;
  float m_listButtonAlpha = 0;
  bool m_pendingUnitListChange = false;
  std::int32_t m_unitLevels = 0;  // sum of all unit levels in the last frame
  std::string m_pointerKey;
  ReactiveViewLayer::ViewStateTracker::State m_viewState;

  std::vector<Ref<UnitSlotCard>> m_unitsAvailable;  // cards that show a unit, in list order
  Ref<MultiStateButton> m_filterButton, m_sortButton;
  static constexpr int m_sortDirection = -1;
  Ref<GenericContextMenu> m_reservesContextMenu;
  Ref<UnitSlotCard> m_reservesContextMenuCard;  // card whose menu is open; null if closed
  Ref<UnitSlotCard> m_reservesSourceCard;       // card of the unit to place; kept when the menu closes
  int m_reservesContextMenuAbove = 1;           // 1: the menu is above its card; -1: below

  std::array<bool, kMaxSlots> m_validSlots{};
  bool m_tapTroopPlacementMode = false;
  Ref<UnitSlotCard> m_replaceCard;  // card of the slot that a unit flies into; null if none
  // Cards on the overlay: the unit to place (invisible), the unit leaving its slot, and the unit flying into it.
  Ref<UnitSlotCard> m_dragCard, m_previewCard, m_flyCard;
  Ref<UnitSlotCard> m_pressedCard;
};
