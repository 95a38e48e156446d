/*
 * Opens a modal window around a talent upgrade widget and passes the player's tap on to whoever
 * opened it. Open packs its arguments into an InitInfo, which the window reads back whenever it
 * refreshes. SetupWindow creates the widget before the first Refresh, which needs it.
 */
#include "client/army/commanders/TalentUpgradeModal.h"

#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/window/WindowManager.h"

REGISTER_CLASS(TalentUpgradeModal, Hux::Window);

Hux::WindowInfoPtr TalentUpgradeModal::Open(const std::string& commanderId, std::int32_t commanderLevel,
                                            std::int32_t talentIndex, const Hux::Action<>& onClickUpgradeTalent) {
  const auto info = std::make_shared<InitInfo>();
  info->sourceName = "TalentUpgradeModal.Open";
  info->commanderId = commanderId;
  info->commanderLevel = commanderLevel;
  info->talentIndex = talentIndex;
  info->onClickUpgradeTalent = onClickUpgradeTalent;
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "TalentUpgradeModal", info);
}

void TalentUpgradeModal::SetupWindow() {
  auto* panel = UIHelper::InstantiateUIChild(CommanderTalentUpgradeWidget::kPath, &Owner());
  panel->Get<toolkit::Area>()->AnchorTo(&Owner());
  talentUpgradeWidget = panel->Get<CommanderTalentUpgradeWidget>();
  talentUpgradeWidget->HideDimmer();
  Refresh();
  NoxModal::SetupWindow();
}

void TalentUpgradeModal::Refresh() {
  const auto info = Window::InitInfo<InitInfo>();
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(info->commanderId);
  // The widget keeps what it showed before if the rules do not know the commander.
  if (!config) return;
  talentUpgradeWidget->Refresh(*config, info->commanderLevel, info->talentIndex,
                               {this, &TalentUpgradeModal::OnUpgrade});
}

void TalentUpgradeModal::OnUpgrade() {
  const auto info = Window::InitInfo<InitInfo>();
  if (info->onClickUpgradeTalent) info->onClickUpgradeTalent();
  // The level and talent index still come from the InitInfo given to Open, so this redraw shows
  // only changes that the widget reads from elsewhere.
  Refresh();
}
