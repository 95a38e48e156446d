/*
 * Lets the player pay for a base move in the item popup. ShouldIncludeItem filters the offered
 * items, and OnSelected sends the move request, clears the selection and then pays. The two
 * classes share the header and the payment but differ in texts, accepted items and destination;
 * only the one with a chosen hex also ends the move in BaseMoveStore.
 */
#include "client/region/relocation/RelocateISDP.h"

#include "client/core/runtime/Util.h"
#include "client/region/relocation/BaseMoveActions.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/ui/items/ItemSelectorRemainingTime.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/map/SelectionActions.h"

using ReactiveViewLayer::Dispatcher;

// Adds the header that normally shows a remaining time; here it says where the base moves.
static void AddMoveHeader(engine::SceneObject& parent, const std::string& title, const std::string& infoTitle,
                          const std::string& infoText, const std::string& info) {
  Hux::Util::AddChild(Hux::Util::GetObjectExactMatch(&parent, "ProgressAnchor"), ItemSelectorRemainingTime::GetPrefab())
      ->Get<ItemSelectorRemainingTime>()
      ->InitUI(title, infoTitle, infoText, [info](ItemSelectorRemainingTime::RemainingTime& time) {
        // The text is captured by value because the callers pass temporary strings, which are gone
        // once AddMoveHeader returns, while the callback may run later.
        time.MainTimeDesc = info;
        return true;
      });
}

// Spends hard currency if the item must be bought first, otherwise one piece of the item. At a
// calculatedValue of 250, a purchase costs 250; any fraction is cut off.
static void PayForMove(const Item& item, bool needsBuy) {
  const auto price = static_cast<std::int64_t>(item.calculatedValue);
  ClientRedeemerService::Instance().RedeemAndSpend(
      needsBuy ? RedeemerUtil::CreateSpendPayloadOfType(RedeemerUtil::HARD_CURRENCY_ID, price)
               : RedeemerUtil::CreateSpendPayloadOfType(item.id, 1));
}

// ---- Moving to a chosen hex

void RelocateISDP::InitUI(engine::SceneObject& parent) {
  AddMoveHeader(parent, "ID_UI_RELOCATE_TITLE", "ID_UI_RELOCATE_INFO_TITLE", "ID_UI_RELOCATE_INFO_INFO",
                "ID_UI_RELOCATE_INFO");
}

bool RelocateISDP::ShouldIncludeItem(const ConsumableConfigData& config) const { return config.Contains("base_move"); }

void RelocateISDP::OnSelected(const Item& item, bool needsBuy) {
  // The hex was fixed when the popup was created, so ending the move below cannot change the
  // destination.
  Dispatcher::Dispatch(MoveBaseToHex{m_pos, 0});
  Dispatcher::Dispatch(ClearSelectionAction());
  Dispatcher::Dispatch(StopBaseMove());
  PayForMove(item, needsBuy);
  m_close = true;
}

// ---- Moving to a random hex

void RelocateRandomISDP::InitUI(engine::SceneObject& parent) {
  AddMoveHeader(parent, "ID_UI_RELOCATE_RANDOM_TITLE", "ID_UI_RELOCATE_RANDOM_INFO_TITLE",
                "ID_UI_RELOCATE_RANDOM_INFO_INFO", "ID_UI_RELOCATE_RANDOM_INFO");
}

bool RelocateRandomISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  return config.Contains("base_move_to_random");
}

void RelocateRandomISDP::OnSelected(const Item& item, bool needsBuy) {
  constexpr int kRandomDestination = 2;
  // The position stays Invalid, since with type 2 the world server chooses the hex.
  Dispatcher::Dispatch(MoveBaseToHex{HexPos::Invalid, kRandomDestination});
  Dispatcher::Dispatch(ClearSelectionAction());
  PayForMove(item, needsBuy);
  m_close = true;
}
