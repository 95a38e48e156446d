/*
 * Keeps two separate records: a map from battle id to state, and in activeCombatId_ the one battle
 * that the local player wants to enter. Backend messages fill the map through Async, and
 * CombatManager's event moves a waiting battle on through OnCombatAdded.
 * ShareFriendlyBattleChallenge and StartFriendlyBattlesCombat set the awaited id. Update then
 * checks it until CombatManager lists the battle and the game is ready, clears it and joins. The
 * state in the map plays no part in joining; it is there for those who query it or listen to
 * onChanged.
 */
#include "client/social/chat/FriendlyBattlesManager.h"

#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/text/Localizer.h"
#include "client/modes/GameModeCog.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/chat/ChatActions.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/Utils.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"

using engine::Json;

void FriendlyBattlesManager::Initialize(const Hux::Zentro::Config&) {
  if (auto* combats = Hub().Find<CombatManager>()) {
    combats->OnCombatAdded += {this, &FriendlyBattlesManager::OnCombatAdded};
  }
}

void FriendlyBattlesManager::Disconnect(bool isLogout) {
  // A mere loss of connection keeps the states and the awaited battle, so the player can still be
  // taken to it afterwards. Only a logout clears them, or they would pass to the next account.
  if (!isLogout) return;
  states_.clear();
  activeCombatId_.clear();
}

void FriendlyBattlesManager::ShareFriendlyBattleChallenge(const std::string& commanderId, const std::string& deckId,
                                                          OnDone callback) {
  Hub().ApiEndPoint()->Get("/ave/createFB", {{"commanderId", commanderId}, {"deckId", deckId}},
                           InSession([this, callback = std::move(callback)](const std::string& error, const Json& id) {
                             // The reply is the bare id. A failed request leaves an earlier
                             // awaited battle in place, while a successful one replaces it, since
                             // only one can be awaited at a time.
                             if (error.empty()) activeCombatId_ = id.Text();
                             callback(error);
                           }));
}

// Sets activeCombatId_ before the request, because the backend announces the battle before it responds.
void FriendlyBattlesManager::StartFriendlyBattlesCombat(const FBData& fbData, OnDone callback) {
  // Restored unless this battle begins, because the player's own offer may still be accepted.
  const std::string previousCombatId = std::exchange(activeCombatId_, fbData.fbId);
  const auto onReply = [this, fbId = fbData.fbId, previousCombatId, callback = std::move(callback)](
                           const std::string& error, const Json& reply) {
    // For example, if "a" is awaited while "b" is being accepted, an error puts "a" back. So does
    // a reply that names a battle other than "b".
    if (!error.empty() || reply["battleKnobId"].Text() != fbId) activeCombatId_ = previousCombatId;
    callback(error);
  };
  Hub().ApiEndPoint()->Get("/ave/startFB",
                           {{"fbId", fbData.fbId},
                            {"cbuid", fbData.cbuid},
                            {"cbSelectedCommanderId", fbData.cbSelectedCommanderId},
                            {"cbSelectedDeckId", fbData.cbSelectedDeckId},
                            {"chaluid", fbData.chaluid},
                            {"chalSelectedCommanderId", fbData.chalSelectedCommanderId},
                            {"chalSelectedDeckId", fbData.chalSelectedDeckId}},
                           InSession(onReply));
}

// ---- Battle states

ChatFBState FriendlyBattlesManager::GetBattleState(std::string_view id) const {
  const ChatFBState* state = engine::FindByKey(states_, id);
  return state ? *state : ChatFBState::Waiting;
}

// Unlike GetBattleState, this tells an unknown battle from a waiting one. OnCombatAdded depends on
// that to ignore battles that were not offered as friendly ones.
bool FriendlyBattlesManager::IsKnownAs(ChatFBState state, std::string_view id) const {
  const ChatFBState* knownState = engine::FindByKey(states_, id);
  return knownState && *knownState == state;
}

void FriendlyBattlesManager::SetBattleState(const std::string& id, ChatFBState state) {
  if (id.empty()) return;
  // Replaces any earlier state without checking the order, and notifies the listeners even if the
  // state stays the same.
  states_[id] = state;
  engine::NotifyAll("FriendlyBattlesManager.onChanged", onChanged);
}

void FriendlyBattlesManager::Async(const std::string& message, const Json& payload) {
  if (FeatureKillManager::IsFeatureDisabled(FeatureKillManager::FRIENDLY_BATTLES)) return;
  // Here the payload itself is the id, whereas the other messages hold it in "fbId".
  if (message == "FBEnd") return AddToReplay(std::string(payload.Text()));
  if (message == "FBStart") return AddToActive(std::string(payload["fbId"].Text()));
  if (message != "FBCreated" || !payload.IsTable()) return;
  AddToPending(std::string(payload["fbId"].Text()));
  // Always posts to the alliance's channel, whichever one is open.
  ReactiveViewLayer::Dispatcher::Dispatch(SocialActivity::SendChatMessage{
      .message = Hux::Localizer::GetString("ID_FB_OFFER"),
      .attributes = Json::Table({{ChatUtils::ATTR_FRIENDLYBATTLES, message}, {"data", payload}}),
      .channelID = std::string(SocialActivity::Utils::DefaultAllianceChannelID)});
}

void FriendlyBattlesManager::OnCombatAdded(const std::shared_ptr<const CombatInstanceData>& combat) {
  // A battle that is already in Replay is not revived if CombatManager adds it again.
  if (IsPendingCombat(combat->BattleKnobId)) AddToActive(combat->BattleKnobId);
}

// Takes the player to the battle that they are waiting for, once it has begun and can be joined.
void FriendlyBattlesManager::Update() {
  using WylGameplay::GameModeCog;
  auto* combats = Hub().Find<CombatManager>();
  if (activeCombatId_.empty() || !combats || combats->GetCombatIndex(activeCombatId_) < 0) return;
  const auto* modes = GameModeCog::GetInstance();
  const bool isInGame = modes && !modes->IsTransitioning() && modes->GetCurrentStateName() != GameModeCog::MODE_STARTUP;
  if (!isInGame || combats->IsFetching(activeCombatId_)) return;  // it cannot be joined yet
  // Cleared before joining, so that the next Update doesn't join again. It is also cleared if
  // another battle is open, so the player isn't pulled into this one when that battle ends.
  const std::string id = std::exchange(activeCombatId_, {});
  // A player who is in another battle can join later from the chat.
  if (!WylGameplay::CombatLordContext::CurrentCombatContext()) combats->JoinCombat(id, /*observer=*/false, 0);
}
