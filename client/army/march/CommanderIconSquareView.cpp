/*
 * Builds a commander's square icon with level and death marker, or hides the icon if there is no
 * commander or no configuration for it.
 */
#include "client/army/march/CommanderIconSquareView.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/select/ArmySelectConfig.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/kit/PlayerFaction.h"

ReactiveViewLayer::ElementPtr CommanderIconSquareView::Render() {
  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("CommanderIconSquareView", "UI/SharedComponents/ArmySelect/CommanderIconSquareView"));
  const auto& info = props->commanderInfo;
  const CommanderConfig* config = info ? WorldRulesFacade::Instance().GetCommanderConfig(info->commanderId) : nullptr;
  if (!config) {
    // The binding has to be added even so, because it is what switches the icon off.
    widget->Add(Bind("CommanderIcon", GOP().SetIsRendering(false)));
    return root;
  }
  auto iconProperties = GOP().SetIsRendering(true).SetTexturePath(
      PlayerFaction::IconTexturePathForFaction(config->faction, config->spriteName));
  // Without settings, no shader is set on the icon.
  if (const ArmySelectConfig* settings = ArmySelectConfig::Instance()) {
    iconProperties.SetTextureShader(settings->CommanderIconDefaultShader);
  }
  // The level and the death marker are bound beneath the icon, so their paths start from it.
  auto icon = widget->Add(Bind("CommanderIcon", std::move(iconProperties)));
  icon->Add(Bind("LevelContainer/LevelIndicator/Label", GOP().SetLabelText(std::to_string(info->level))));
  const auto commander = CommanderUtils::GetCommanderData(info->commanderId);
  // A commander without data is not shown as dead.
  const bool isDead = commander && ClientCommanderUtils::IsDead(*commander);
  icon->Add(Bind("CommanderDead", GOP().SetIsRendering(isDead)));
  return root;
}
