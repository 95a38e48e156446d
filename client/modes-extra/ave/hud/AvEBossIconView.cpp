/*
 * Draws one boss icon from a prefab that holds a container for each side and, within it, one for
 * each appearance. Render switches these containers on or off to match the side and the status,
 * and puts the portrait into the one that is visible. Power and archetype are shown only if there
 * is something to show.
 */
#include "client/modes-extra/ave/hud/AvEBossIconView.h"

#include <string_view>

#include "client/army/select/ArmySelectConfig.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/FeatureKillManager.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/UIUtils.h"

using AvE::NodeStatus;
using ReactiveViewLayer::ElementPtr;

// The names are those of the containers in the prefab and must match the list in Render. A status
// not named here, such as Hidden, looks hidden.
static std::string_view AppearanceName(NodeStatus status) {
  switch (status) {
    case NodeStatus::Revealed:
    case NodeStatus::Actionable: return "normal";
    case NodeStatus::Cleared: return "defeated";
    default: return "hidden";
  }
}

ElementPtr AvEBossIconView::Render() {
  auto root = GetComponentRoot();
  auto icon = root->Add(Prefab("CommanderIconWidget", "UI/SharedComponents/AvE/CommanderIconWidget_AvEBoss",
                               GOP().SetLocalScale(engine::Vector3(props->scale))));
  icon->Add(BindOptional("SelectionState", GOP().SetActive(props->isSelected)));
  icon->Add(BindOptional("Power", GOP().SetActive(props->armyPower > 0)))
      ->Add(BindOptional("PowerLabel", GOP().SetLabelText(Hux::Localizer::FormatInteger(props->armyPower))));

  // Null for an archetype without an entry, in which case the texture path is empty and the object
  // is switched off. The feature switch hides the archetype even if it has an entry.
  const std::string* archetype = BalanceDataFacade::Instance().ave().archetypeConfig.Find(props->archetype);
  const bool showsArchetype = archetype && !FeatureKillManager::IsFeatureDisabled(FeatureKillManager::AVE_PROTOTYPES);
  icon->Add(Bind("Archetype", GOP().SetActive(showsArchetype).SetTexturePath(archetype ? *archetype : "")));

  // The two calls name the sides in opposite order, so one side is switched off and the other on.
  icon->Add(Bind(BySide(PlayerFaction::Kovant, PlayerFaction::Tehlani), GOP().SetActive(false)));
  auto side = icon->Add(Bind(BySide(PlayerFaction::Tehlani, PlayerFaction::Kovant), GOP().SetActive(true)));
  // The unused appearances are bound too, because they have to be switched off explicitly. The
  // comparison is with a string_view, so it compares the text and not the pointers.
  for (const char* appearance : {"normal", "defeated", "hidden"}) {
    const bool isShown = appearance == AppearanceName(props->status);
    auto container = side->Add(Bind(appearance, GOP().SetActive(isShown)));
    if (isShown) container->Add(Portrait());
  }
  return root;
}

// An unknown commander leaves the texture in place but not rendered. The click handler copies the
// action and the id, and is set only if there is an id to report.
ElementPtr AvEBossIconView::Portrait() const {
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(props->commanderId);
  auto texture = GOP().SetIsRendering(commander != nullptr);
  if (commander) texture.SetTexturePath(UIUtils::GetUITexturePath(commander->spriteName));
  if (const auto* config = ArmySelectConfig::Instance()) texture.SetTextureShader(config->CommanderIconMaskedShader);
  if (props->onPressed && !props->commanderId.empty()) {
    texture.SetOnClick([onPressed = props->onPressed, id = props->commanderId] { onPressed(id); });
  }
  return Bind("Texture", std::move(texture));
}

// The power text may have changed its length, so the elements are lined up again after an update.
void AvEBossIconView::ComponentDidUpdate() {
  if (alignUI) alignUI->Reposition();
}
