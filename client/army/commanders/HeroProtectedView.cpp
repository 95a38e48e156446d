/*
 * Builds a dialog with a description, a commander's icon and a heal button whose colour and action
 * depend on one shared string, the reason why healing is refused. That string is still empty at
 * the first render, so the button starts in the primary colour. Mounting then fills the label and
 * icon, works out the reason and, if there is one, marks the view dirty so that it renders again
 * in the secondary colour. A tap either shows the reason or tries to heal and closes the top modal
 * window.
 */
#include "client/army/commanders/HeroProtectedView.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"

ReactiveViewLayer::ElementPtr HeroProtectedView::Render() {
  auto root = GetComponentRoot();
  auto container = root->Add(Prefab("Layout", kPath))->Add(Bind("Container"));
  container->Add(Bind("InfoText"));
  container->Add(Bind("CommanderIcon"));
  CTAButtonProperties heal;
  heal.label1 = "ID_BUTTON_HEAL";
  heal.width = 298;
  heal.height = 88;
  heal.color = commanderCantBeHealedReason.empty() ? CTAButton::StyleColor::Primary : CTAButton::StyleColor::Secondary;
  heal.onClick = {this, &HeroProtectedView::OnHeal};
  container->Add(Bind("CTAButtonContainer"))->Add(CTAButtonView::Element("GoCommandersButton", std::move(heal)));
  return root;
}

void HeroProtectedView::ComponentDidMount() {
  textLabel->SetText(props->description);
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(props->commanderId);
  if (config && CommanderUtils::GetCommanderData(props->commanderId)) {
    commanderIcon->SetBaseTexturePath(PlayerFaction::IconTexturePathForFaction(config->faction, config->spriteName));
  }
  std::string reason = FindReason();
  // An empty reason matches what the first render assumed, so a second render is not needed.
  if (reason == commanderCantBeHealedReason) return;
  commanderCantBeHealedReason = std::move(reason);
  MarkDirty();
}

std::string HeroProtectedView::FindReason() const {
  const auto commander = CommanderUtils::GetCommanderData(props->commanderId);
  const auto context = WorldManager::PrimaryContinentContext();
  // Without a commander or context the result is the same as for a commander who can be healed.
  // OnHeal therefore looks both up again before it uses them.
  if (!commander || !context) return {};
  const std::string_view error = ClientCommanderUtils::GetCanHealError(*context, *commander);
  if (!error.empty()) return std::string(error);
  // Health is looked at only when the shared check reports no error, so that error takes
  // precedence.
  return commander->health >= 1 ? "ID_COMMANDER_DOESNT_NEED_HEALING" : "";
}

void HeroProtectedView::OnHeal() {
  // A refusal leaves the window open; the reason is a text id.
  if (!commanderCantBeHealedReason.empty()) return FloatingTextManager::SpawnTextUI(commanderCantBeHealedReason);
  const auto commander = CommanderUtils::GetCommanderData(props->commanderId);
  const auto context = WorldManager::PrimaryContinentContext();
  if (commander && context) ClientCommanderUtils::TryToHealCommander(*context, *commander);
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Modal());
}

void HeroProtectedView::ComponentWillUnmount() {
  if (props->onClose) props->onClose();
}
