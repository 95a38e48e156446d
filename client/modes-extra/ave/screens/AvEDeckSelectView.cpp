/*
 * Hands an ordinary deck to the shared DeckSelectView as it is, and for the run's own deck builds
 * the properties here, from the participant's data and the chosen commander, with an edit button
 * that dispatches AvE::EditDeck.
 */
#include "client/modes-extra/ave/screens/AvEDeckSelectView.h"

#include "client/army/select/ArmySelectUtils.h"
#include "client/army/select/DeckSelectView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"

using ReactiveViewLayer::ElementPtr;

ElementPtr AvEDeckSelectView::Render() {
  const ArmySelect::ArmySelectState& choice = *props->armySelectState;
  auto root = GetComponentRoot();
  if (choice.selectedDeckId != AvEUtils::kAvEDeckId) {
    root->Add(DeckSelectView::Element(choice));
    return root;
  }
  const auto& instance = props->aveState->InstanceData;
  const auto* player = instance ? AvEUtils::GetParticipant(*instance, LocalPlayerUtils::uid()) : nullptr;
  DeckSelectProperties deck;
  deck.deckName = "ID_AVE_MARCH_DECK_TITLE";
  deck.deckIcon = "ui_02_craft_pointer";
  // Without instance data or a participant for the local player, the deck keeps its title and edit
  // button but gets no units.
  if (player) {
    deck.units = ArmySelectUtils::GetUnitGridProps(choice, AvEUtils::GetDeck(*player, choice.selectedCommanderId));
  }
  deck.showEditDeck = true;
  // Captures the id by value, because the click comes after this render, when `choice` is out of
  // scope.
  deck.onEditDeckClicked = [commanderId = choice.selectedCommanderId] {
    ReactiveViewLayer::Dispatcher::Dispatch(AvE::EditDeck{commanderId});
  };
  root->Add(Element<DeckSelectView>("DeckSelectView", std::move(deck)));
  return root;
}
