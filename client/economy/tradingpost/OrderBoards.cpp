/*
 * Switches parts of a boat model on and off so that its boards mirror the orders of a caravan.
 * Parts are found by names that depend on the player's side, and boards are matched to orders by
 * position. Show decides which boards are visible, and ShowFull relies on that choice.
 */
#include "client/economy/tradingpost/OrderBoards.h"

#include "client/core/runtime/Util.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/ui/kit/PlayerFaction.h"

using engine::SceneObject;

static std::string PartOfSide(const char* name) { return BySide("bld_tl_", "bld_kovant_") + std::string(name); }

static void SetBoard(SceneObject& board, bool canDeliver, bool isDelivered) {
  const auto showPart = [&](const char* name, bool isShown) {
    // A model without this part is left as it is.
    if (SceneObject* part = Hux::Util::GetObjectExactMatch(&board, PartOfSide(name))) part->SetActive(isShown);
  };
  showPart("orderBoardFill_01_msh", canDeliver);
  showPart("orderBoardFull_01_msh", isDelivered);
}

// The span looks into the boat's own children, so it must not outlive them. Without an "Orders"
// object it is empty, and the callers' loops do nothing.
static auto BoardsOf(SceneObject& boat) {
  const SceneObject* boards = Hux::Util::GetObjectExactMatch(&boat, "Orders");
  return boards ? boards->Children() : std::span<const std::unique_ptr<SceneObject>>();
}

std::string OrderBoards::BoatModel() { return PartOfSide("orderBoardBoat_01_pre"); }

void OrderBoards::Show(SceneObject& boat, const TradingPostCaravanData& caravan) {
  std::size_t index = 0;
  for (const auto& board : BoardsOf(boat)) {
    // With four boards and three orders, the fourth board is hidden. Orders beyond the last board
    // are not shown.
    const bool isUsed = index < caravan.orders.size();
    board->SetActive(isUsed);
    if (isUsed) {
      const TradingPostOrderData& order = caravan.orders[index];
      SetBoard(*board, TradingPostUtils::CanBuyOrder(order, /*allowBuying=*/false), order.complete == 1);
    }
    ++index;
  }
}

void OrderBoards::ShowFull(SceneObject& boat) {
  for (const auto& board : BoardsOf(boat)) {
    if (board->IsActive()) SetBoard(*board, /*canDeliver=*/false, /*isDelivered=*/true);
  }
}
