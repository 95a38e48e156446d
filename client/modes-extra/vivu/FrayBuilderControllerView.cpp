/*
 * Lets the player pick a commander and a deck by reusing the army selection store.
 * PreludeOpeningFrayBuilderView fills the store by dispatching actions, Open shows the window, and
 * Render reads the store to lay out the choice. Saving dispatches the chosen pair and then closes
 * the window, which runs the caller's close callback. The prelude must come before Open, or the
 * window would show what an earlier selection left in the store.
 */
#include "client/modes-extra/vivu/FrayBuilderControllerView.h"

#include <algorithm>
#include <tuple>

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/select/ArmySelectActions.h"
#include "client/army/select/ArmySelectView.h"
#include "client/combat/reports/defense/DefenseBuilder.h"
#include "client/core/text/Localizer.h"
#include "client/modes-extra/vivu/FrayData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/WorldManager.h"

namespace Vivu {

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

// ---- Available commanders

// Returns the commanders who are at home, the best first.
static std::vector<std::string> GetAllAvailableCommanders() {
  ClientCommanderUtils::Commanders available;
  // Without a continent context nobody can be checked for being busy, so the list stays empty
  // rather than offering commanders who may be away.
  if (const auto context = WorldManager::PrimaryContinentContext()) {
    for (const auto& commander : LocalPlayerUtils::GetCommanders()) {
      if (!ClientCommanderUtils::IsBusy(*context, *commander, /*countGateArmiesAsBusy=*/true))
        available.push_back(commander);
    }
  }
  std::ranges::sort(available, [](const auto& a, const auto& b) {
    // The sides are swapped for the first three keys, which sorts them in descending order, while
    // the id ascends. At level 30, rank 3 comes before rank 2; commanders equal in all three
    // follow their ids, so the order is the same each time.
    return std::tie(b->level, b->rank, b->trainingLevel, a->commanderId) <
           std::tie(a->level, a->rank, a->trainingLevel, b->commanderId);
  });
  std::vector<std::string> ids;
  for (const auto& commander : available) ids.push_back(commander->commanderId);
  return ids;
}

void FrayBuilderControllerView::PrepCommandersList() {
  const std::vector<std::string> ids = GetAllAvailableCommanders();
  // Dispatched even when empty, so commanders from an earlier selection don't linger. The rest
  // needs a first commander and is skipped without one.
  Dispatcher::Dispatch(ArmySelect::SetCommanderList{ids});
  if (ids.empty()) return;
  // The best commander is the default choice, and the decks listed next are that commander's.
  Dispatcher::Dispatch(ArmySelect::SetCommander{ids.front()});
  Dispatcher::Dispatch(ArmySelect::SetDeckList{ArmyUtils::GetDecksIdsForDisplay(ids.front())});
}

void FrayBuilderControllerView::PreludeOpeningFrayBuilderView() {
  // An army selection that is still open works on the same store, so it is closed before the store
  // is refilled.
  ArmySelectView::CloseWindow();
  Dispatcher::Dispatch(ArmySelect::SetCommanderSelectMode{ArmySelect::CommanderSelectMode::Grid});
  PrepCommandersList();
  // Follows the choice of commander and deck list, so the default deck is what ends up selected.
  Dispatcher::Dispatch(ArmySelect::SetDeck{std::string(ArmyUtils::DefaultArmyId)});
  const auto target = std::make_shared<ArmySelect::TargetInfo>();
  target->type = ArmySelect::TargetType::Vivu;
  // A lobby battle has no place on the map, so the target carries the invalid position; its cost
  // comes from the balance data.
  target->pos = HexPos::Invalid;
  target->cost = BalanceDataFacade::Instance().Section(&BalanceData::army).FrayScuffleCost;
  Dispatcher::Dispatch(ArmySelect::SetTargetInfo{target});
}

// ---- The window

void FrayBuilderControllerView::Open(Hux::Action<> closeCallback) {
  const auto window = ReactPopup::Open<FrayBuilderControllerView>(
      Localizer::GetString("ID_UI_FRAY_WARPARTY_TITLE"), Localizer::GetString("ID_UI_FRAY_WARPARTY_SUBTITLE"),
      HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal);
  // If no window opens, there is no closing to wait for, so the callback runs at once. The caller
  // hears back either way and can rely on it to clean up.
  if (!window) return closeCallback();
  window->AddListenerOnce(Hux::WindowInfo::Event::Closed,
                          [closeCallback](const Hux::WindowInfoPtr&) { closeCallback(); });
  ArmySelectView::SetWindow(window);
}

ElementPtr FrayBuilderControllerView::Render() {
  auto root = GetComponentRoot();
  root->Add(DefenseBuilder::Layout("ID_UI_FRAY_WARPARTY_STATS", "ID_UI_FRAY_WARPARTY_SAVE",
                                   {this, &FrayBuilderControllerView::OnSaveClicked}, IsSaveButtonEnabled()));
  return root;
}

// Needs both ids. With no commander at home the prelude selects none, so saving depends on what
// the store already holds.
bool FrayBuilderControllerView::IsSaveButtonEnabled() const {
  return !armySelect->selectedCommanderId.empty() && !armySelect->selectedDeckId.empty();
}

// Sends the choice before closing the window, because closing it without a choice counts as a cancellation.
void FrayBuilderControllerView::OnSaveClicked() {
  // Checked again because the button shows the state at the last Render, and the store may have
  // changed since.
  if (!IsSaveButtonEnabled()) return;
  Dispatcher::Dispatch(SelectedFrayWarPartyInfo(armySelect->selectedCommanderId, armySelect->selectedDeckId));
  // Closes whatever popup is on top, so this counts on no other popup having been opened above the
  // builder.
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Popup());
}

}  // namespace Vivu
