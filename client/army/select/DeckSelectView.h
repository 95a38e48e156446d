#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/army/select/ArmySelectStore.h"
#include "client/army/select/UnitIconView.h"
#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"

struct DeckSelectProperties : ReactiveViewLayer::GameObjectProperties {
  std::string deckIcon;  // in place of the number
  int deckNumber = 0;
  std::string deckName;
  std::vector<UnitIconProperties> units;
  std::string commanderId;
  std::shared_ptr<const ArmySelect::TargetInfo> targetInfo;
  bool showPageButtons = false, showDeckName = false, showEditDeck = false;
  Hux::Action<> onEditDeckClicked;  // empty: the editor opens
  Hux::Action<> onLockClicked;      // of a deck that cannot be changed: why that is; empty: it can
};

// The deck that marches, and the ways to the commander's others.
class DeckSelectView : public ReactiveViewLayer::View<DeckSelectProperties> {
 public:
  // Of the deck that is chosen now.
  static ReactiveViewLayer::ElementPtr Element(const ArmySelect::ArmySelectState& choice,
                                               const Hux::Action<>& onEditDeck = {});

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnEditDeck();
};
