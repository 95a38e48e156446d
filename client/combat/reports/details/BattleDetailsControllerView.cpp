/*
 * Opens the popup with the player's battles and lays out its entries. Open() hides the combat UI
 * with a game flow event, and a listener for the popup's closing sends the event that brings back
 * the fitting UI. Render() places one BattleDetailsEntryView per store entry from the top down,
 * and adds a placeholder when there are none.
 */
#include "client/combat/reports/details/BattleDetailsControllerView.h"

#include "client/combat/hud/results/CombatRallySummaryPopup.h"
#include "client/combat/reports/details/BattleDetailsConfig.h"
#include "client/combat/reports/details/BattleDetailsEntryView.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/modes/GameModeCog.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"

using ReactiveViewLayer::ElementPtr;
using WylCommon::GameFlowEvents;
using WylGameplay::GameModeCog;

// Opens the list, and hides the UI of a running battle until the list closes. Does nothing while the game mode changes,
// because the UI of a battle that is being entered would cover the list.
void BattleDetailsControllerView::Open() {
  const GameModeCog& modes = *GameModeCog::GetInstance();
  if (modes.IsTransitioning()) return;
  GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_HideCombatUI);
  const bool isCampaign = modes.GetCurrentStateName() == GameModeCog::MODE_CAMPAIGN;
  const auto popup = ReactPopup::Open<BattleDetailsControllerView>(
      "ID_UI_BATTLE_DETAILS_TITLE", "",
      isCampaign ? HUDVisibilityFlags::CampaignBattleOverview : HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal);
  if (!popup) return;
  popup->AddListenerOnce(Hux::WindowInfo::Event::Closed, [](const Hux::WindowInfoPtr&) {
    // Rally and battle are looked up when the list closes, not when it opens, because a battle can
    // end or a rally summary can appear in the meantime.
    const bool isInRally = CombatRallySummaryPopup::IsShowing();
    const auto battle = WylGameplay::CombatLordContext::CurrentCombatContext();
    if (!isInRally && battle && battle->IsCombatComplete()) return;  // its results are on the screen
    // The rally summary takes precedence over a completed battle: while it is showing, the full
    // screen timer is brought back even if the current battle is complete.
    GameFlowEvents::GetInstance()->ShoutEvent(isInRally ? WylCommon::GAMEFLOW_ShowCombatFullScreenTimer
                                                        : WylCommon::GAMEFLOW_ShowCombatUI);
  });
}

float BattleDetailsControllerView::GetEntryHeight(const BattleDetails::BattleDetailsEntry& entry) {
  const BattleDetailsConfig& config = BattleDetailsConfig::Instance();
  return static_cast<float>(BattleDetailsEntryView::IsRallyEntry(entry) ? config.RallyElementHeight
                                                                        : config.ElementHeight);
}

ElementPtr BattleDetailsControllerView::Render() {
  const BattleDetailsConfig& config = BattleDetailsConfig::Instance();
  const auto height = static_cast<float>(config.ScrollViewHeight);
  auto root = GetComponentRoot();
  // The campaign map is a window itself, and would be visible behind the list.
  if (GameModeCog::GetInstance()->GetCurrentStateName() == GameModeCog::MODE_CAMPAIGN) {
    root->Add(Prefab("Backdrop", "Kit/Backdrop"));
  }
  auto list = root->Add(Element<SimpleScrollViewComponent>(
      "Scroller", {.width = static_cast<float>(config.ScrollerViewWidth), .height = height}));
  if (battles->entries.empty()) root->Add(Prefab("NoBattles", "UI/SharedComponents/BattleDetails/NoBattles"));
  // The first entry sits half the scroller's height above the origin. With the default height of
  // 472 and entries of 220, the entries are at y = 236, 16, -204 and so on.
  engine::Vector3 position(0, height / 2, 0);
  for (std::size_t i = 0; i < battles->entries.size(); ++i) {
    const BattleDetails::BattleDetailsEntry& entry = battles->entries[i];
    if (i > 0) position.y -= GetEntryHeight(entry);
    // The id is the place in the list, not the battle. If entry 0 goes away, the former entry 1 is
    // rendered with id 0, so an entry view must not assume that its battle stays the same.
    list->Add(Element<BattleDetailsEntryView>(std::to_string(i), {.entry = entry}, GOP().SetLocalPosition(position)));
  }
  return root;
}
