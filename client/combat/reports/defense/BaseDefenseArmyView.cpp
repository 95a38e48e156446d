// The commander and units that defend the gate.

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/select/ArmySelectActions.h"
#include "client/army/select/ArmySelectConfig.h"
#include "client/army/select/DeckSelectView.h"
#include "client/combat/reports/defense/BaseDefenseViews.h"
#include "client/combat/view/HealthBarView.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/UIUtils.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;

// Health is a fraction from 0 to 1 and selects the layout. A missing commander counts as 0 and
// gets the same status widget and button as a fallen one; a wounded commander gets a heal button;
// at full health the button container stays empty.
ElementPtr BaseDefenseArmyView::Render() {
  const auto& commander = props->commanderData;
  const float health = commander ? ClientCommanderUtils::GetHealth(*commander) : 0;
  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("BaseDefenseArmyWidget", "UI/SharedComponents/BaseDefense/BaseDefenseArmyWidget"));
  widget->Add(Bind("Texture", GOP().SetTexturePath(PortraitPath(health))));
  auto buttonContainer = widget->Add(Bind("CommanderButtonContainer"));
  if (health == 0) {
    buttonContainer->Add(BaseDefenseArmyStatusView::Element());
  } else if (health < 1) {
    CTAButtonProperties heal;
    heal.label1 = "ID_HEAL_COMMANDER";
    // The id is copied into the callback because the click comes after Render has returned. The
    // commander exists here, since without one the health is 0 and the first branch is taken.
    heal.onClick = [id = commander->commanderId] {
      Dispatcher::Dispatch(ArmySelect::TryToHealCommander{id, ArmySelect::TargetType::SetBaseDefense});
    };
    buttonContainer->Add(CTAButtonView::OneLineContainerSized("HealRecoverButton", std::move(heal)));
  }
  widget->Add(Bind("HealthContainer"))
      ->Add(HealthBarView::Element("HealthView", HealthBarView::Type::Commander, health));
  auto deckContainer = widget->Add(Bind("BottomContainer"));
  // The deck depends on the commander and not on the health, so a fallen commander's units are
  // still listed.
  if (commander) AddDeck(*deckContainer);

  CTAButtonProperties edit;
  // With nobody fit to defend, the button asks for a defense in the primary color and carries a
  // badge; otherwise it offers a swap in the secondary color.
  edit.label1 = health == 0 ? "ID_UI_SET_DEFENSE" : "ID_UI_SWAP_DEFENSE";
  edit.color = health == 0 ? CTAButton::StyleColor::Primary : CTAButton::StyleColor::Secondary;
  edit.onClick = [] { Dispatcher::Dispatch(BaseDefense::EditDefense{}); };
  auto editContainer = widget->Add(Bind("EditButtonContainer"));
  editContainer->Add(CTAButtonView::OneLineContainerSized("EditButton", std::move(edit)));
  editContainer->Add(Bind("Badge", GOP().SetIsRendering(health == 0)));
  return root;
}

// A health above 0 implies a commander, as Render passes 0 without one, so `commanderData` may be
// dereferenced in that branch. A commander without a config is logged and falls through to the
// placeholder portrait; if there is no ArmySelectConfig either, the path is empty.
std::string BaseDefenseArmyView::PortraitPath(float health) const {
  if (health > 0) {
    const std::string& id = props->commanderData->commanderId;
    if (const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(id)) {
      return UIUtils::GetUITexturePath(config->fullSpriteName);
    }
    engine::log::Error("No CommanderConfig: {}", id);
  }
  const ArmySelectConfig* config = ArmySelectConfig::Instance();
  return config ? config->NoCommanderPortraitTexturePath : std::string();
}

// Requires a commander, which Render checks before the call.
void BaseDefenseArmyView::AddDeck(ViewElement& container) const {
  const auto* units = LocalPlayerUtils::GetDeck(props->commanderData->commanderId, LocalPlayerUtils::GateArmyId());
  DeckSelectProperties deck;
  deck.deckName = "***DECK NAME***";  // not shown
  // The view gets kMaxArmySize slots whatever the deck holds. Units fill them from the front,
  // slots without a unit keep their defaults, units beyond the last slot are dropped, and a null
  // deck leaves all slots unfilled.
  deck.units.resize(ArmyUtils::kMaxArmySize);
  for (std::size_t i = 0; units && i < std::min(units->size(), deck.units.size()); ++i) {
    deck.units[i].unitId = (*units)[i];
  }
  container.Add(Element<DeckSelectView>("DeckSelectView", std::move(deck)));
}

ElementPtr BaseDefenseArmyStatusView::Element() {
  return ReactiveViewLayer::ViewContext::Prefab("BaseDefenseArmyStatusWidget",
                                                "UI/SharedComponents/BaseDefense/BaseDefenseArmyStatusWidget");
}
