/*
 * Renders the stats of the selected commander and deck beside the gate's picture, with a save
 * button below, entirely from the properties it is given.
 */
#include "client/combat/reports/defense/DefenseBuilderStatsView.h"

#include "client/army/select/ArmySelectStatsView.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/PlayerFaction.h"

ReactiveViewLayer::ElementPtr DefenseBuilderStatsView::Render() {
  const auto& choice = props->armySelectState;
  auto root = GetComponentRoot();
  auto widget =
      root->Add(Prefab("DefenseBuilderStatsWidget", "UI/SharedComponents/BaseDefense/DefenseBuilderStatsWidget"));
  widget->Add(Bind("HeaderLabel", GOP().SetLabelText(props->headerText)));
  // The picture depends on the player's side.
  widget->Add(Bind("Gate", GOP().SetSpriteName(BySide("icn_tl_gate_01", "icn_kovant_gate_01"))));
  ArmySelectStatsProperties stats;
  stats.armySelectState = choice;
  stats.selectedDeck = ArmySelectUtils::GetSelectedDeck(*choice);
  widget->Add(Bind("GridContainer"))
      ->Add(Element<ArmySelectStatsView>("MarchBuilderTargetStatsView", std::move(stats)));
  CTAButtonProperties save;
  save.label1 = props->saveButtonText;
  // Disabled changes only the look here: onClick is set in both cases, so the receiver must check
  // the choice itself.
  save.style = props->isSaveEnabled ? CTAButton::Style::Active : CTAButton::Style::Disabled;
  save.onClick = props->onSaveClicked;
  widget->Add(Bind("ButtonContainer"))->Add(CTAButtonView::OneLineContainerSized("SaveButton", std::move(save)));
  return root;
}
