/*
 * Declares a view that combines the selection, deck and optional rally passed in as properties
 * with the map context, which it gets by name.
 */
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "client/army/select/ArmySelectCards.h"
#include "client/army/select/ArmySelectStore.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

// `armySelectState` must be set, since Render reads it unchecked. Without a deck, the power and
// unit level stats drop out.
struct ArmySelectStatsProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const ArmySelect::ArmySelectState> armySelectState;
  std::optional<ArmySelectUtils::Deck> selectedDeck;
  std::shared_ptr<WorldShared::EntityData> groupEntity;  // the rally to join, or null
};

// Stats of the selected commander and deck for the target.
class ArmySelectStatsView : public ReactiveViewLayer::View<ArmySelectStatsProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  std::optional<PowerProperties> GetArmyPowerCompareCard(const CommanderData& commander) const;
  // `wantsPower` is false when the comparison already shows the army's power.
  std::vector<ArmySelect::StatCard> GetStatCards(const CommanderData& commander, bool wantsPower) const;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
