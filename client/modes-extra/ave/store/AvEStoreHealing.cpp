// Healing, decks and action points.
#include "client/army/ArmyUtils.h"
#include "client/army/select/ArmySelectActions.h"
#include "client/army/units/ArmyLoadoutUI.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEAddActionPointModalView.h"
#include "client/modes-extra/ave/screens/AvEArmyDataProviders.h"
#include "client/modes-extra/ave/screens/AvEItemModals.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/GenericModal.h"

// Fetched from the balance data at each use instead of being kept in the store.
static const AvE::Info& RunRules() { return BalanceDataFacade::Instance().ave(); }

// ---- Healing

AvEStore::HealPrice AvEStore::GetHealPrice(const std::string& commanderId) const {
  const AvEState& state = *GetState();
  // The health comes from the active participant, the action points from the run in AvEData.
  // Either can be absent.
  const auto* player = AvEUtils::GetActiveParticipant();
  // Without a participant the commander counts as alive, which gives the price of healing. A
  // health of exactly 0 means the higher-level case of reviving, with its own price.
  const bool isAlive = !player || AvEUtils::GetCommanderHealth(*player, commanderId) > 0;
  const std::int32_t points = isAlive ? RunRules().pointsPerHeal : RunRules().pointsPerRevive;
  const auto* participant = state.AvEData ? AvEUtils::GetParticipant(*state.AvEData, LocalPlayerUtils::uid()) : nullptr;
  // Having exactly enough is enough: at a price of 3, 2 available points set isMissing and 3 do
  // not. If the run or the participant is unknown, isMissing stays false and Heal sends its
  // request straight away.
  return {points, participant && AvEUtils::GetAvailableActions(*state.AvEData, participant) < points};
}

void AvEStore::Heal(const std::string& instanceId, const std::string& commanderId, const HealPrice& price) {
  // Captures copies of the IDs, because the call may happen long after this method has returned,
  // when the player has obtained the missing points.
  const auto heal = [this, instanceId, commanderId] {
    Manager().HealCommander(instanceId, commanderId, /*wantsToBuy=*/false,
                            [this, commanderId](const std::string& error) {
                              // On an error the local health stays untouched, and the player sees
                              // the message instead.
                              if (!error.empty()) return FloatingTextManager::SpawnTextUI(error);
                              OnHealCommanderComplete(commanderId);
                            });
  };
  // Here the request is only handed over as the callback for success; without new points, nothing
  // is sent.
  if (price.isMissing) return ShowNoActionPointsModal(price.points, heal);
  heal();
}

void AvEStore::ShowHealPrompt(const std::string& commanderId, const std::string& deckId) {
  const HealPrice price = GetHealPrice(commanderId);
  GenericModal::InitInfo question;
  question.title = "ID_AVE_COMMANDER_HEAL_PROMPT_TITLE";
  question.msg = "ID_AVE_COMMANDER_HEAL_PROMPT_DESC";
  question.leftButtonText = std::to_string(price.points);
  question.leftButtonIcon = AvEActionPointsIMDP::PointIcon();
  question.rightButtonText = "ID_AVE_COMMANDER_HEAL_PROMPT_IGNORE";
  // The map's ID is taken when the prompt opens, so the answer still applies to that map. Healing
  // does not go on to the battle from here; declining does, with the commander as he is.
  GenericModal::Open(question, [this, price, commanderId, deckId, id = AvEUtils::ActiveInstanceId()](bool isHealing) {
    if (isHealing) return Heal(id, commanderId, price);
    ShowNoActionsOrStartCombat(commanderId, deckId);
  });
}

void AvEStore::OnTryToHealCommander(const ArmySelect::TryToHealCommander& action) {
  // The temporary TargetInfo serves only to test the flag. Requests for other kinds of targets are
  // ignored.
  const bool isHere = ArmySelect::TargetInfo{.type = action.targetType}.HasFlagSet(ArmySelect::TargetType::AvE);
  if (!isHere || !AvEUtils::GetActiveParticipant()) return;
  const HealPrice price = GetHealPrice(action.commanderId);
  GenericModal::InitInfo question;
  question.title = "ID_AVE_HEAL_CONFIRM_TITLE";
  question.msg = "ID_AVE_HEAL_CONFIRM_DESC";
  question.leftButtonText = std::to_string(price.points);
  question.leftButtonIcon = AvEActionPointsIMDP::PointIcon();
  GenericModal::Open(question, [this, price, whom = action.commanderId, id = AvEUtils::ActiveInstanceId()](bool isYes) {
    if (isYes) Heal(id, whom, price);
  });
}

void AvEStore::OnHealCommanderComplete(const std::string& commanderId) {
  // The player may have left the mode while the request was under way.
  if (!AvEUtils::IsModeActive()) return;
  // Updates the local copy before dispatching, so that listeners who read the health on this
  // action find the new value.
  if (auto* player = AvEUtils::GetActiveParticipant()) AvEUtils::SetCommanderHealth(*player, commanderId, 1);
  ReactiveViewLayer::Dispatcher::Dispatch(AvE::CommanderHealthChanged{commanderId});
}

// ---- Action points

void AvEStore::ShowNoActionPointsModal(std::int32_t needed, const Hux::Action<>& onComplete) {
  const InstancePtr instance = GetState()->InstanceData;
  // Without a map no window opens, and onComplete is not called.
  if (!instance) return;
  // Compares the number of owned consumables with the needed points: with 2 needed, owning 1 leads
  // to the first window and owning 2 to the second. Both receive onComplete.
  if (LocalItemUtils::GetItemCount(RunRules().actionConsumable.data) < needed) {
    AvEUtils::ShowNoActionPointsModal(*instance, needed, onComplete);
  } else {
    AvEAddActionPointModalView::Open(needed, onComplete);
  }
}

// ---- Decks

void AvEStore::OnEditDeck(const AvE::EditDeck& action) {
  const auto* player = AvEUtils::GetActiveParticipant();
  // The check for an empty list is what allows begin() to be dereferenced below.
  if (!player || player->commanders.empty()) return;
  const bool isHere = player->commanders.Find(action.commanderId) != nullptr;
  // An unknown commander ID opens the deck of the first commander instead of failing.
  const std::string& commanderId = isHere ? action.commanderId : player->commanders.begin()->key;
  ArmyLoadoutUI::Open({}, std::make_shared<PlayerAvEArmyDataProvider>(commanderId));
}

void AvEStore::OnReplaceDeckSlot(const AvE::ReplaceDeckSlot& action) {
  const InstancePtr instance = GetState()->InstanceData;
  auto* player = AvEUtils::GetActiveParticipant();
  auto* commander = player ? player->commanders.Find(action.commanderId) : nullptr;
  if (!commander) return;
  const auto slot = static_cast<std::size_t>(action.slotIndex);  // a negative index becomes too large for any deck
  std::vector<std::string> deck = AvEUtils::GetDeck(*player, action.commanderId);
  // A deck of 5 accepts slots 0 to 4; anything else is dropped before the local deck or the
  // backend is touched.
  if (slot >= deck.size()) return;
  deck[slot] = action.unitId;
  // The new deck is stored before the backend has answered, so the change shows at once. If the
  // request fails, FetchAgainOnError loads the map again to replace it.
  commander->deck = std::move(deck);
  Manager().ReplaceDeckSlot(instance->_id, action.commanderId, action.slotIndex, action.unitId,
                            FetchAgainOnError(instance->_id));
  Notify();
}
