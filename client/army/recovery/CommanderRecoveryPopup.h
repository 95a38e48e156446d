/*
 * Declares a popup window built around one selected commander and one confirm button. SetButton
 * takes the button's label, colour and handler together, so the handler always changes along with
 * what the player reads. AcceptsTaps joins three pieces of shared state: the selection, the wait
 * for a reply after a recovery request, and the tap pause.
 */
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/recovery/CommanderListWidget.h"
#include "client/army/recovery/RecoverySlotWidget.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/TapPause.h"

struct BuildingData;

// The hospital: shows who is recovering, and starts the recovery of injured commanders. Commanders who are away can be
// located or hurried home.
class CommanderRecoveryPopup : public NoxPopup {
 public:
  struct InitInfo {
    std::string commanderId;
  };

  static Hux::WindowInfoPtr Open(std::string_view commanderId);  // `commanderId`: initial selection; may be empty

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&CommanderRecoveryPopup::SlotPrefab, &CommanderRecoveryPopup::ListPrefab,
           &CommanderRecoveryPopup::SelectionPrefab, &CommanderRecoveryPopup::SlotGrid,
           &CommanderRecoveryPopup::ListAnchor, &CommanderRecoveryPopup::ButtonAnchor,
           &CommanderRecoveryPopup::InfoLabel, &CommanderRecoveryPopup::TimeLabel>(type);
  }

 private:
  using Commander = std::shared_ptr<CommanderData>;
  using Commanders = std::vector<Commander>;
  using Entity = ClientCommanderUtils::Entity;
  enum class AwayStatus { None, ReadyForHealing, ReturningHome, Busy };

  void InitSlots();
  void RefreshSlotStatus();
  void RefreshSlotContent();
  void RefreshInjuredCommanders();
  void OnCommandersChange(const Commanders&);
  void OnBuildingFinalized(const std::shared_ptr<BuildingData>& building);
  void OnOncePerSecond();

  void OnCommanderSelected(const Commander& commander);
  void ShowSelection(engine::SceneObject& card);
  void UpdateConfirmButton(CmdrDisplayStatus status);
  // `action` is a member function without arguments or result, the signature that
  // OnCommanderConfirmed, OnFind, OnGateDefender and OnSpeedup share.
  void SetButton(const char* label, CTAButton::StyleColor color, void (CommanderRecoveryPopup::*action)());
  std::string TravelTimeText() const;
  std::string BusyText() const;
  static std::string BattleTimeLeftText(const WorldShared::EntityData& army);
  static std::string HarvestTimeLeftText(const WorldShared::EntityData& army);
  Entity SelectedArmy() const;  // null: not on the map

  // False with no commander selected, so a handler that checks this first may use
  // selectedCommander without a null check of its own.
  bool AcceptsTaps() const { return selectedCommander && !m_pendingRefresh && !m_pause.IsActive(); }
  void OnCommanderConfirmed();
  void OnFind();
  void OnGateDefender();
  void OnSpeedup();

  engine::Held<engine::SceneObject> SlotPrefab, ListPrefab, SelectionPrefab;
  engine::Ref<toolkit::Widget> SlotGrid, ListAnchor, ButtonAnchor;
  engine::Ref<toolkit::Label> InfoLabel, TimeLabel;
  std::shared_ptr<BuildingData> buildingData;  // null: there is no hospital yet
  // Minus one cannot be a real count, so the state before the first count differs even from a
  // hospital with zero slots.
  int maxSlots = -1, unlockedSlots = -1;
  std::vector<engine::Ref<RecoverySlotWidget>> slots;
  engine::Ref<CommanderListWidget> commanderList;
  engine::Ref<CTAButton> confirmButton;
  engine::Ref<engine::SceneObject> selectionIndicator;
  // Shared ownership keeps this record alive while it is selected, even if its other owners
  // replace or drop it.
  Commander selectedCommander;
  AwayStatus m_awayStatus = AwayStatus::None;
  bool m_pendingRefresh = false;  // a recovery was requested; the buttons do nothing until the reply arrives
  TapPause m_pause;
};
