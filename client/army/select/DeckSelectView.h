#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/army/select/ArmySelectStore.h"
#include "client/army/select/UnitIconView.h"
#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"

struct DeckSelectProperties : ReactiveViewLayer::GameObjectProperties {
  std::string deckIcon;  // shown instead of the number
  int deckNumber = 0;
  std::string deckName;
  std::vector<UnitIconProperties> units;
  std::string commanderId;
  std::shared_ptr<const ArmySelect::TargetInfo> targetInfo;
  bool showPageButtons = false;
  bool showDeckName = false;  // false: the name is shown only with page buttons
  bool showLocked = false;    // needs `onLockClicked`
  bool showEditDeck = false;
  Hux::Action<> onEditDeckClicked;  // empty: opens the deck editor
  Hux::Action<> onLockClicked;      // explains why the deck is locked
};

// The deck to march with, and arrows to the commander's other decks.
class DeckSelectView : public ReactiveViewLayer::View<DeckSelectProperties> {
 public:
  // Shows the selected deck.
  static ReactiveViewLayer::ElementPtr Element(const ArmySelect::ArmySelectState& choice,
                                               const Hux::Action<>& onEditDeck = {});

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void addLockedIcon(ReactiveViewLayer::ViewElement& root) const;
  void OnEditDeck();
};
