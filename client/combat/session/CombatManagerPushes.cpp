#include "client/combat/hud/CombatUIWindow.h"
#include "client/combat/reports/details/BaseCombatPromptView.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/text/Localizer.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/progression/tours/TourManager.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

using Hux::Localizer;

namespace {

constexpr float kToastSeconds = 5;

// Tells the player that one of their battles has begun, unless it is at the position that they are watching already.
// Battles of lobbies have no position.
void NotifyOfBattle(const CombatInstanceData& combat, HexPos watched) {
  if (!combat.WorldData || (watched != HexPos::Invalid && combat.WorldData->pos == watched)) return;
  const auto* opponent = combat.GetOpponent(LocalPlayerUtils::uid());
  if (!opponent) return;
  const auto* phases = WorldRulesFacade::Instance().worldRules->CombatStateConfig.Find(combat.CombatStateConfigId);
  const std::string name = PlayerNameUtils::UIFormat(CombatViewUtils::GetPlayerName(*opponent));
  ToasterManager::Toast(Localizer::Substitute("ID_UI_COMBAT_STARTED", "playerName", name), AlertStyle::Alert,
                        phases ? static_cast<float>(phases->PreviewSeconds) : kToastSeconds, 0);
}

void NotifyOfAttack(const CombatInstanceIncomingEvent& attack, bool isRally) {
  ToasterManager* toaster = ToasterManager::Instance();
  if (!toaster) return;
  std::string text = attack.isBase ? "ID_UI_COMBAT_BASE_UNDER_ATTACK" : "ID_UI_COMBAT_UNDER_ATTACK";
  if (isRally) text += "_RALLY";
  const auto goThere = [hex = attack.hexPos] {
    LocationInfo location;
    location.itemType = LocationInfo::ItemType::WorldPos;
    location.instance = hex;
    CombatUIWindow::ConfirmLeaving([location] { TourManager::Instance().GoThere(location); });
  };
  toaster->QueueToaster(Localizer::Substitute(text, "playerName", PlayerNameUtils::UIFormat(attack.attackerName)), {},
                        goThere, AlertStyle::Alert, kToastSeconds, 0);
}

void ShowRefund(const engine::Value& value, const Hux::Action<>& onFinished) {
  const auto event = value.As<CombatReimbursmentEvent>();
  std::string target = event.targetName;
  if (target.empty()) {
    const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(event.npcCommanderId);
    if (commander) target = commander->FlavorName();
  }
  GenericModal::Open({.title = "ID_COMBT_FAILED_REFUND_TITLE",
                      .msg = Localizer::Substitute("ID_COMBAT_FAILED_REFUND_DESCRIPTION", "target", target),
                      .leftButtonText = "ID_OK",
                      .rewards = {event.refund}},
                     [onFinished](bool) { onFinished(); });
}

// Tells the player about the refund for a battle that could not take place, once they are out of every battle.
void QueueRefund(const CombatReimbursmentEvent& event) {
  constexpr float kMaxSeconds = 10;
  if (UISurfaceQueueManager* surfaces = UISurfaceQueueManager::Instance()) {
    surfaces->Add(&ShowRefund, 0, kMaxSeconds, event, UISurfaceQueueManager::TriggerFlags::WaitTillOutOfCombatMode);
  }
}

// Asks the player to defend their base. During a battle of the campaign, the question waits, because it would cover the
// field while the battle goes on.
void AskToDefend(const std::shared_ptr<const CombatInstanceData>& combat) {
  if (!WylGameplay::CombatLordContext::InCampaignBattle()) {
    BaseCombatPromptView::Open(combat);
    return;
  }
  const auto ask = [combat](const engine::Value&, const Hux::Action<>& onFinished) {
    const auto* battles = Hux::Zentro::Hub::Find<CombatManager>();
    if (!battles || battles->GetCombatIndex(combat->BattleKnobId) < 0) return onFinished();  // it is over
    UISurfaceQueueManager::CallWhenClosed(BaseCombatPromptView::Open(combat), onFinished);
  };
  if (UISurfaceQueueManager* surfaces = UISurfaceQueueManager::Instance()) {
    surfaces->Add(ask, 0, UISurfaceQueueManager::kNoTimeout, {},
                  UISurfaceQueueManager::TriggerFlags::WaitTillOutOfCombatMode);
  }
}

void NotifyOfFailure(const engine::Json& payload) {
  constexpr float kSeconds = 3;
  ToasterManager::Toast("ID_UI_COMBAT_FAILED", AlertStyle::Error, kSeconds, 0);
  const std::string_view id = payload["battleKnobId"].Text();
  engine::log::Error("CombatManager: Combat Failed CombatFailed battleKnobId={} uid={}", id.empty() ? "unknown" : id,
                     LocalPlayerUtils::uid());
}

// Ends a battle that still runs on this device although the backend has ended it, because nothing that happens in it
// would count any more. The player sees the usual results.
void EndOnThisDevice(std::string_view battleKnobId) {
  const auto battle = WylGameplay::CombatLordContext::CurrentCombatContext();
  if (!battle || battle->m_combatModeInit->combatData->BattleKnobId != battleKnobId) return;
  if (battle->CombatIsNetworkCombat() || battle->IsCombatComplete()) return;
  battle->EndGame(WylGameplay::EndGameType::kEndGame_Lose);
}

}  // namespace

void CombatManager::Async(const std::string& message, const Json& payload) {
  if (message == "CombatCreated") {
    const auto combat = std::make_shared<CombatInstanceData>(
        engine::ReadRecord<CombatInstanceCreatedEvent>(payload, message).instanceData);
    if (combat->BattleKnobId.empty()) return;
    NotifyOfBattle(*combat, activeBattlePosition);
    AddCombat(combat);
    if (activeBattleKnobId.empty() && CombatViewUtils::IsCombatAgainstLocalBase(*combat)) AskToDefend(combat);
  } else if (message == "CombatFailed") {
    NotifyOfFailure(payload);
  } else if (message == "CombatRemoved") {
    const auto outcome = engine::ReadRecord<CombatOutcomeEvent>(payload, message);
    CombatOutcome(outcome);  // first, because the results of a battle on this device show this outcome
    EndOnThisDevice(outcome.battleKnobId);
  } else if (message == "CombatIncoming" || message == "RallyIncoming") {
    NotifyOfAttack(engine::ReadRecord<CombatInstanceIncomingEvent>(payload, message), message == "RallyIncoming");
  } else if (message == "Refund") {
    if (!payload["refund"].IsNull()) QueueRefund(engine::ReadRecord<CombatReimbursmentEvent>(payload, message));
  }
}
