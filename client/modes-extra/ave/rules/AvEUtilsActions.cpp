// Action points, and the times of events on a map.
#include <algorithm>
#include <limits>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/store/StoreManager.h"
#include "client/store/StoreWindow.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"

using Hux::Localizer;

static const AvE::Info& RunRules() { return BalanceDataFacade::Instance().ave(); }

std::int32_t AvEUtils::GetAvailableActions(const AvE::AvEData& run, const AvE::AvEParticipantData* participant) {
  return AvERules::AvailableActions(RunRules(), run, participant, Hux::Time::Now());
}

std::int32_t AvEUtils::GetFullAPTS(const AvE::AvEData& run) {
  // The participant is null if the local player is not in the run, and is passed on as such.
  return AvERules::ActionsFullTime(RunRules(), run, GetParticipant(run, LocalPlayerUtils::uid()), Hux::Time::Now());
}

std::int32_t AvEUtils::GetTimeTillNextAction(const AvE::InstanceData& instance) {
  // Only the start time and the clock count here, so the answer is the same for each player,
  // however many points they have spent.
  return AvERules::TimeTillNextAction(RunRules(), instance.startTS, Hux::Time::Now());
}

std::int32_t AvEUtils::GetTimeTillNextAction(const AvE::AvEData& run) {
  return AvERules::TimeTillNextAction(RunRules(), run.startTS, Hux::Time::Now());
}

std::int32_t AvEUtils::GetPreviewActionCount(const AvE::InstanceData& instance) {
  // A temporary run stands in for the real one. Only its start time is filled in, so whatever else
  // the rules read from it has its default value.
  AvE::AvEData run;
  run.startTS = instance.startTS;
  return GetAvailableActions(run, nullptr);
}

// ---- Buying action points. The price rises with each one.

static void BuyActions(const std::string& instanceId, std::int32_t amount, const RedeemerObject& price,
                       const Hux::Action<>& onBuyConfirmed) {
  auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  if (!runs) return;
  // Checked before the blocker is added and before anything is sent. The purchase ends here, and
  // onBuyConfirmed is not called.
  if (!LocalPlayerUtils::CanAffordCost(price)) return StoreWindow::PanToCurrency();
  // Added after the early returns because only the callback below removes it. A return between the
  // two would leave the blocker up.
  Hux::UIUtils::AddBlocker();
  runs->BuyActionPoint(instanceId, amount, [onBuyConfirmed](const std::string& error) {
    Hux::UIUtils::RemoveBlocker();
    // An empty error means success. Any other text is shown to the player, and onBuyConfirmed is
    // skipped.
    if (!error.empty()) return FloatingTextManager::SpawnTextUI(error);
    // The action is empty if the caller of ShowNoActionPointsModal left out the argument.
    if (onBuyConfirmed) onBuyConfirmed();
  });
}

// Finds the run of the map first, since the number of points already bought is kept in the run's
// participant. Nothing opens if the run is unknown or the player is not in it. Otherwise the
// player sees either a notice that no purchase is possible or a question with the price, and a yes
// leads to BuyActions.
void AvEUtils::ShowNoActionPointsModal(const AvE::InstanceData& instance, std::int32_t amount,
                                       const Hux::Action<>& onBuyConfirmed) {
  const auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  const auto run = runs ? runs->GetAvEData(instance.aveId) : nullptr;
  const auto* player = run ? GetParticipant(*run, LocalPlayerUtils::uid()) : nullptr;
  if (!player) return;
  // The total covers the next `amount` prices after those already used. With prices 5, 10, 20, 40,
  // 80 and one point bought, two more cost 10 + 20 = 30. Five more would need a sixth price, so
  // there is no total.
  const auto totalPrice = AvERules::PriceOfActions(RunRules(), player->actionsPurchased, amount);
  if (!totalPrice) {
    const std::string untilReset = TimeUtils::GameFormatSeconds(instance.purchaseRefreshTS - Hux::Time::Now());
    return GenericModal::OpenSingle("ID_AVE_NO_ACTION_POINTS",
                                    Localizer::Substitute("ID_AVE_CAN_NOT_PURCHASE_AP_DESC", "time", untilReset),
                                    "ID_OK");
  }
  const std::string time = TimeUtils::GameFormatSeconds(GetTimeTillNextAction(*run));
  const RedeemerObject price = RunRules().actionCost.WithQuantity(*totalPrice);
  // The size is unsigned, so it is cast before the subtraction. With five prices and one point
  // bought, 4 is shown: the purchase on offer is not yet deducted.
  const auto purchasesLeft = static_cast<std::int32_t>(RunRules().actionPointCosts.size()) - player->actionsPurchased;
  GenericModal::InitInfo question;
  question.title = "ID_AVE_NO_ACTION_POINTS";
  question.msg = Localizer::Substitute(
      amount == 1 ? "ID_AVE_PURCHASE_AP_DESC" : "ID_AVE_PURCHASE_AP_MULTI_DESC",
      {{"remaining", std::to_string(purchasesLeft)}, {"number", std::to_string(amount)}, {"time", time}});
  question.leftButtonText = std::to_string(price.quantity);
  question.leftButtonIcon = StyleGuide::HC_ICON_PATH();
  // Captures copies, because the answer comes after this function has returned and its references
  // may be gone by then. The price charged against the player's balance check is thus the one that
  // was shown.
  GenericModal::Open(question, [id = instance._id, amount, price, onBuyConfirmed](bool isYes) {
    if (isYes) BuyActions(id, amount, price, onBuyConfirmed);
  });
}

// ---- Times of events

std::int32_t AvEUtils::GetNextNodeEventTS(const AvE::InstanceData* instance, std::int32_t currentTS,
                                          std::int32_t direction) {
  using Limits = std::numeric_limits<std::int32_t>;
  // Starts from the worst possible value, so that any event in the right direction replaces it.
  std::int32_t bestTS = direction == 1 ? Limits::max() : Limits::min();
  if (!instance) return bestTS;
  for (const AvE::NodeData& node : instance->nodes) bestTS = GetNextNodeEventTS(currentTS, node, direction, bestTS);
  return bestTS;
}

std::int32_t AvEUtils::GetNextNodeEventTS(std::int32_t currentTS, const AvE::NodeData& node, std::int32_t direction,
                                          std::int32_t bestTS) {
  // The best time so far is handed from one event to the next, and by the caller from node to
  // node, so the order of the events does not matter.
  for (const std::int32_t eventTS : {node.clearedTS, node.revealedTS, node.actionableTS}) {
    bestTS = GetNextNodeEventTS(currentTS, eventTS, direction, bestTS);
  }
  return bestTS;
}

std::int32_t AvEUtils::GetNextNodeEventTS(std::int32_t currentTS, std::int32_t nodeEventTS, std::int32_t direction,
                                          std::int32_t bestTS) {
  // 0 stands for an event without a time. If it were compared, a search backwards from 500 without
  // earlier events would return 0 instead of the lowest number.
  if (nodeEventTS == 0) return bestTS;
  // The comparison is strict in both directions, so an event at currentTS itself is passed over
  // and a caller can step on from the last result. With events at 100, 200 and 300, a search from
  // 200 gives 300 forwards and 100 backwards.
  if (direction == 1 && currentTS < nodeEventTS) return std::min(nodeEventTS, bestTS);
  if (direction == -1 && nodeEventTS < currentTS) return std::max(nodeEventTS, bestTS);
  return bestTS;
}

bool AvEUtils::WasTowerClearedAtTS(const AvE::InstanceData& instance, std::int32_t ts) {
  return std::ranges::any_of(instance.nodes, [&](const AvE::NodeData& node) {
    // Only an exact match counts, so `ts` has to be the time of an event, such as a result of
    // GetNextNodeEventTS, and not 0, which marks a missing time.
    return node.type == AvE::NodeType::Tower && node.clearedTS == ts;
  });
}
