/*
 * Declares a modal window that is opened through a static method and keeps its arguments in an
 * InitInfo, from which it can redraw itself after an upgrade.
 */
#pragma once

#include <cstdint>
#include <string>

#include "client/army/commanders/CommanderTalentUpgradeWidget.h"
#include "client/ui/kit/NoxModal.h"

// Shows a talent and lets the player upgrade it.
class TalentUpgradeModal : public NoxModal {
 public:
  struct InitInfo : Hux::WindowInitInfo {
    std::string commanderId;
    std::int32_t commanderLevel = 0, talentIndex = 0;
    // May be empty; a tap then only refreshes the window.
    Hux::Action<> onClickUpgradeTalent;
  };

  static Hux::WindowInfoPtr Open(const std::string& commanderId, std::int32_t commanderLevel, std::int32_t talentIndex,
                                 const Hux::Action<>& onClickUpgradeTalent);
  void SetupWindow() override;

 private:
  void Refresh();
  void OnUpgrade();

  // Set by SetupWindow; Refresh must not run earlier.
  engine::Ref<CommanderTalentUpgradeWidget> talentUpgradeWidget;
};
