/*
 * Keeps the client's copy of the alliance's runs and squad maps in step with the backend, and
 * forwards the player's actions to it. Initialize must come first, because it creates the _api
 * that every request goes through. Connect then subscribes to alliance and battle events and calls
 * Sync, which replaces the list of runs and fetches the maps that the player has joined. After
 * that, pushes replace single records. Maps from fetches and pushes alike go through
 * UpdateInstance, which stores them and notifies listeners, while Update asks the backend to end
 * runs whose time is up.
 */
#include "client/modes-extra/ave/data/AvEManager.h"

#include <algorithm>
#include <utility>

#include "client/combat/hud/CombatUIWindow.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/LocalizerFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"

using Hux::Zentro::Response;

// Ties each push to its handler, with the payload type as the template argument. InstanceUpdated
// goes straight to UpdateInstance, so pushed maps take the same path as fetched ones. AvERemoved
// is read as plain Json because only an id is taken from it.
AvEManager::AvEManager() {
  On<Run>("AvECreated", &AvEManager::OnCreated);
  On<Run>("AvEUpdated", &AvEManager::OnUpdated);
  On<Run>("AvEResolved", &AvEManager::OnResolved);
  On<Json>("AvERemoved", &AvEManager::OnRemoved);
  On<Instance>("InstanceUpdated", &AvEManager::UpdateInstance);
  On<Instance>("EliteEngaged", &AvEManager::OnEliteEngaged);
  On<std::shared_ptr<AvE::CombatRewardOptionData>>("CombatRewardOptions", &AvEManager::OnRewardOptions);
}

// ---- Runs and maps

AvEManager::Run AvEManager::GetAvEData(std::string_view aveId) const {
  return engine::Find(aves, aveId, &AvE::AvEData::aveId);
}

// Picks the smallest endTS that is still ahead. With Now at 100 and active runs ending at 90, 150
// and 120, the result is the one ending at 120. A run that is still Active but whose time is up
// does not count, so the result can be null although ActiveAvEs is not empty. Of two runs with the
// same endTS, the first in aves wins.
AvEManager::Run AvEManager::GetNextEndingAvEData() const {
  Run nextRun;
  for (const Run& run : aves) {
    if (run->status != AvE::AvEStatus::Active || run->endTS <= Hux::Time::Now()) continue;
    if (!nextRun || run->endTS < nextRun->endTS) nextRun = run;
  }
  return nextRun;
}

AvEManager::Instance AvEManager::GetInstanceData(std::string_view id) const { return engine::FindByKey(instances, id); }

const std::vector<AvEManager::Run>& AvEManager::ActiveAvEs() {
  // The result lives in a member so that a reference can be returned. It shares ownership of the
  // runs, so they stay alive until the next call even if aves drops them, but the list does not
  // follow later changes to aves.
  _activeAvEs.clear();
  for (const Run& run : aves) {
    if (run->status == AvE::AvEStatus::Active) _activeAvEs.push_back(run);
  }
  return _activeAvEs;
}

bool AvEManager::IsCommanderInAnyAvE(std::string_view commanderId) const {
  return std::ranges::any_of(aves, [&](const Run& run) {
    // Both tests apply to the same run: a commander who took part in a run that is no longer
    // Active is free again. Only the local player's commanders are looked at, not those of other
    // members.
    const auto* player = AvEUtils::GetParticipant(*run, LocalPlayerUtils::uid());
    return run->status == AvE::AvEStatus::Active && player && engine::Contains(player->commanders, commanderId);
  });
}

// ---- Fetching. Responses to requests of an earlier session are dropped: another player may have logged in.

template <class Reply>
Hux::Action<const std::string&, const Reply&> AvEManager::DropAfterSession(
    Hux::Action<const std::string&, const Reply&> callback) {
  // The session is read once when the wrapper is made, right before the request, and again when
  // the reply arrives. If the two differ, the callback is not called at all, not even with an
  // error, so no caller may depend on being called back.
  return [callback = std::move(callback), session = Hub().Session()](const std::string& error, const Reply& reply) {
    if (session == Hub().Session()) callback(error, reply);
  };
}

void AvEManager::Sync(Hux::Action<> callback) {
  // Without an alliance there is nothing to request. The containers are emptied directly, so
  // listeners get no OnInstanceRemoved for these maps.
  if (!AllianceUtils::IsInAlliance()) {
    aves.clear();
    instances.clear();
    return SetState(Hux::Zentro::SubSystemState::Connected);
  }
  using List = AvEAPI::FetchResponse;
  _api->Fetch(
      DropAfterSession<List>([this, callback = std::move(callback)](const std::string& error, const List& list) {
        // The list is replaced before the callback runs, so the callback can read aves. The maps
        // requested by OnFetchedAll may still be on their way then.
        OnFetchedAll(error, list);
        if (callback) callback();
      }));
}

void AvEManager::OnFetchedAll(const std::string& error, const std::vector<Run>& list) {
  if (!error.empty()) engine::log::Warning("OnFetchedAll {}", error);
  aves = list;
  // Other methods dereference the elements of aves without a check, so null entries must be gone
  // before ActiveAvEs walks the list. The handlers for pushed runs keep the same rule by returning
  // early on null.
  std::erase(aves, nullptr);
  // Loops over a copy, because ActiveAvEs returns a reference to a member that its next call
  // clears and refills. A listener that calls it during the loop would otherwise invalidate the
  // iteration.
  for (const Run& run : std::vector(ActiveAvEs())) {
    // Only maps that the local player has joined are fetched ahead. Maps of other squads get here
    // through a separate FetchInstance call or a push.
    const std::string joined = AvEUtils::GetInstanceIdWithLocalParticipant(*run);
    if (!joined.empty()) FetchInstance(joined, {});
  }
}

void AvEManager::FetchInstance(const std::string& instanceId, const OnInstance& callback) {
  _api->FetchInstance(instanceId,
                      DropAfterSession<Instance>([this, callback](const std::string& error, const Instance& fetched) {
                        // A map without content is treated like a missing one.
                        const Instance instance = fetched && fetched->HasMap() ? fetched : nullptr;
                        // An empty error without a usable map becomes UnknownError. A caller that
                        // tests only the error therefore never takes a null map for a success.
                        const std::string finalError = error.empty() && !instance ? Response::UnknownError() : error;
                        if (!finalError.empty()) engine::log::Warning("OnFetchedInstance {}", finalError);
                        // Stored before the callback runs, so that GetInstanceData already returns
                        // the new map inside it.
                        if (instance) UpdateInstance(instance);
                        if (callback) callback(finalError, instance);
                      }));
}

void AvEManager::RefreshPurchases(const std::string& instanceId, const OnDone& callback) {
  _api->RefreshPurchases(
      instanceId, DropAfterSession<Instance>([this, callback](const std::string& error, const Instance& instance) {
        // Unlike in FetchInstance, a missing map is no error here: the callback gets the backend's
        // error unchanged.
        if (instance) UpdateInstance(instance);
        if (callback) callback(error);
      }));
}

void AvEManager::UpdateInstance(const Instance& instance) {
  if (!instance || !instance->HasMap()) return;
  // The whole object is swapped, not merged. Anyone still holding the earlier pointer keeps the
  // old map and has to look it up again by id.
  instances[instance->_id] = instance;
  // The end time is kept in the run as well, because GetNextEndingAvEData and Update read it
  // there. If a run ends at 1000 and a newer map says 1600, both use 1600 from now on. A map whose
  // run is unknown is still stored and announced, with a warning.
  if (const Run run = GetAvEData(instance->aveId)) {
    run->endTS = instance->endTS;
  } else {
    engine::log::Warning("Failed to find group: {}", instance->aveId);
  }
  engine::NotifyAll("AvEManager.OnInstanceUpdated", OnInstanceUpdated, instance);
}

void AvEManager::RemoveAvEData(std::string_view aveId) {
  const std::string id(aveId);  // a copy: aveId may belong to the run that is removed
  // This shared pointer keeps the run alive after it is erased from aves, since its instanceIds
  // are needed below.
  const Run run = GetAvEData(id);
  if (!run) return;
  std::erase_if(aves, [&](const Run& cachedRun) { return cachedRun->aveId == id; });
  for (const std::string& instanceId : run->instanceIds) {
    // A squad's map may never have been fetched. Then erase returns 0 and listeners hear nothing
    // about it.
    if (instances.erase(instanceId) > 0) {
      engine::NotifyAll("AvEManager.OnInstanceRemoved", OnInstanceRemoved, instanceId);
    }
  }
}

// ---- Pushes

void AvEManager::OnCreated(const Run& run) {
  if (!run) return;
  aves.push_back(run);
  engine::NotifyAll("AvEManager.OnAvECreated", OnAvECreated, run);
}

// Adds the run if its id is new, and otherwise moves it to the end of aves. The argument must not
// refer to an element of aves, because erasing shifts the elements before it is read again.
// Earlier pointers to the run go on showing the old record, which ClaimRewards uses to detect a
// replacement.
void AvEManager::ReplaceRun(const Run& run) {
  std::erase_if(aves, [&](const Run& cachedRun) { return cachedRun->aveId == run->aveId; });
  aves.push_back(run);
}

void AvEManager::OnUpdated(const Run& run) {
  if (!run) return;
  ReplaceRun(run);
  engine::NotifyAll("AvEManager.OnAvEUpdated", OnAvEUpdated, run);
}

void AvEManager::OnResolved(const Run& run) {
  if (!run) return;
  ReplaceRun(run);
  engine::NotifyAll("AvEManager.OnAvEResolved", OnAvEResolved, run);
}

void AvEManager::OnRemoved(const Json& payload) { RemoveAvEData(payload["aveId"].Text()); }

void AvEManager::OnEliteEngaged(const Instance& instance) {
  // Comes before the checks so that the map is stored even when no toast is shown. UpdateInstance
  // accepts null, so the null test can wait until after it.
  UpdateInstance(instance);
  auto* toasts = ToasterManager::Instance();
  if (!instance || !toasts || FeatureKillManager::IsFeatureDisabled(FeatureKillManager::AVE)) return;
  if (!AvEUtils::IsLocalPlayerParticipating(*instance)) return;
  // Both lambdas hold the map by value, which keeps its ids valid however late the player taps the
  // toast.
  const auto onTap = [instance] {
    CombatUIWindow::ConfirmLeaving([instance] {
      ReactiveViewLayer::Dispatcher::Dispatch(AvE::TransitionToAvE{instance->aveId, instance->_id});
    });
  };
  toasts->QueueToaster(Hux::Localizer::GetString("ID_AVE_TOAST_ELITE_ENGAGED"), {}, onTap, AlertStyle::Good);
}

void AvEManager::OnRewardOptions(const RewardOptions& options) {
  if (!options) return;
  // Listeners hear about the options of every battle, but only those of the battle joined last are
  // kept for ActiveCombatRewardOptions.
  engine::NotifyAll("AvEManager.OnCombatRewardOptions", OnCombatRewardOptions, options);
  // The battle's own data is gone before its rewards arrive, so only the id is compared.
  if (options->combatId == _joinedCombatId) _activeCombatRewardOptions = options;
}

void AvEManager::OnJoinedCombat(const std::shared_ptr<const CombatInstanceData>& combat) {
  if (!combat) return;
  _joinedCombatId = combat->BattleKnobId;
  // Joining the same battle again keeps its options, while joining another drops them. If options
  // for battle "a" are stored, a join of "b" clears them and a second join of "a" does not.
  if (_activeCombatRewardOptions && _activeCombatRewardOptions->combatId != _joinedCombatId) {
    _activeCombatRewardOptions = nullptr;
  }
}

// ---- Starting, joining and ending runs

void AvEManager::StartNewAvE(const std::string& aveConfigId, const OnStarted& callback) {
  // The reply holds only ids, so nothing is added to aves here. The run itself gets there through
  // the AvECreated push or the next Sync.
  _api->Start(aveConfigId, callback);
}

void AvEManager::Join(const std::string& instanceId, const std::vector<std::string>& commanderIds,
                      const OnDone& callback) {
  const auto run =
      engine::FindIf(aves, [&](const Run& each) { return engine::Contains(each->instanceIds, instanceId); });
  if (run) return _api->Join(run->aveId, instanceId, commanderIds, callback);
  // If no known run contains the map, no request is sent and the callback runs at once, before
  // Join returns.
  if (callback) callback(Response::UnknownError());
}

void AvEManager::TryToEnd(const std::string& aveId, const OnDone& callback) { _api->TryToEnd(aveId, callback); }

void AvEManager::MarkRewardsViewed(const std::string& aveId, const OnDone& callback) {
  const Run run = GetAvEData(aveId);
  auto* results = run ? AvEUtils::GetLocalUserResults(*run) : nullptr;
  // Only None may become Viewed; a status of Claimed must not fall back. In that case, or without
  // results for the player, neither a request nor a callback follows.
  if (!results || results->status != AvE::ParticipantResultsStatus::None) return;
  results->status = AvE::ParticipantResultsStatus::Viewed;
  _api->MarkRewardsViewed(aveId, callback);
  engine::NotifyAll("AvEManager.OnAvEUpdated", OnAvEUpdated, run);
}

void AvEManager::ClaimRewards(const std::string& aveId, const OnDone& callback) {
  const Run run = GetAvEData(aveId);
  auto* results = run ? AvEUtils::GetLocalUserResults(*run) : nullptr;
  if (!results || results->status == AvE::ParticipantResultsStatus::Claimed) return;
  // Marking the results as claimed before the request makes the change visible at once, and the
  // test above then stops a second tap from sending another claim. The old status is kept for a
  // failure: Viewed becomes Claimed, and an error turns it back into Viewed.
  const auto oldStatus = std::exchange(results->status, AvE::ParticipantResultsStatus::Claimed);
  // results is a raw pointer obtained from the run, so the lambda also captures run to keep the
  // record alive until the reply.
  _api->ClaimRewards(aveId, [this, run, results, oldStatus, callback](const std::string& error) {
    if (!error.empty() && GetAvEData(run->aveId) == run) {  // unless the backend has sent newer data
      results->status = oldStatus;
      engine::NotifyAll("AvEManager.OnAvEUpdated", OnAvEUpdated, run);
    }
    if (callback) callback(error);
  });
  engine::NotifyAll("AvEManager.OnAvEUpdated", OnAvEUpdated, run);
}

// ---- On the map

void AvEManager::StartCombat(const std::string& instanceId, std::int32_t nodeId, const std::string& commanderId,
                             const std::string& deckId, std::int32_t armyPower, const OnCombat& callback) {
  // A missing session does not block the attack; only one that reports soft maintenance does.
  const auto session = WylApp::NetZentroFusionCog::GetInstance();
  if (session && session->SoftMaintenance()) return FloatingTextManager::SpawnTextUI("ID_MAINTENANCE_ATTACKS_DISABLED");
  _api->StartCombat(instanceId, nodeId, commanderId, deckId, armyPower, callback);
}

// Adapts a callback that wants just the map to a reply struct with an instanceData field. The
// callback is copied into the lambda, because the reference passed in may be gone by the time the
// reply arrives.
template <class Reply>
static auto PassInstance(const AvEManager::OnInstance& callback) {
  return Hux::Action<const std::string&, const Reply&>([callback](const std::string& error, const Reply& reply) {
    if (callback) callback(error, reply.instanceData);
  });
}

void AvEManager::ClaimCrate(const std::string& instanceId, std::int32_t nodeId, const OnInstance& callback) {
  _api->ClaimCrate(instanceId, nodeId, PassInstance<AvEAPI::ClaimCrateResponse>(callback));
}

void AvEManager::ClaimTower(const std::string& instanceId, std::int32_t nodeId, const OnInstance& callback) {
  _api->ClaimTower(instanceId, nodeId, PassInstance<AvEAPI::ClaimTowerResponse>(callback));
}

void AvEManager::MovePlayer(const std::string& instanceId, std::int32_t nodeId, const OnInstance& callback) {
  _api->MovePlayer(instanceId, nodeId, PassInstance<AvEAPI::ClaimTowerResponse>(callback));
}

void AvEManager::ClaimNodeReward(const std::string& instanceId, std::int32_t nodeId, const OnDone& callback) {
  using Claimed = AvEAPI::ClaimNodeRewardResponse;
  const auto onReply = [this, instanceId, nodeId, callback](const std::string& error, const Claimed& claimed) {
    // The map is looked up when the reply arrives, not when the request is sent. A push may have
    // replaced or removed it in between, and options written to an old copy would not reach the
    // stored map.
    const Instance instance = GetInstanceData(instanceId);
    AvE::NodeData* node = instance ? instance->FindNode(nodeId) : nullptr;
    if (node && !claimed.rewardOptions.empty()) node->rewardOptions[LocalPlayerUtils::uid()] = claimed.rewardOptions;
    if (callback) callback(error);
  };
  // The session check matters here because the reply is filed under the current local player's
  // uid. After a change of account, one player's options would end up under another's.
  _api->ClaimNodeReward(instanceId, nodeId, DropAfterSession<Claimed>(onReply));
}

void AvEManager::SelectReward(const std::string& instanceId, std::int32_t nodeId, std::int32_t rewardIndex,
                              const OnDone& callback) {
  _api->SelectReward(instanceId, nodeId, rewardIndex, callback);
}

// ---- Decks, healing and action points

void AvEManager::MarkDeckViewed(const std::string& instanceId, const OnDone& callback) {
  const Instance instance = GetInstanceData(instanceId);
  // A map that was not fetched, or one where the player is no participant, ends the call without a
  // request or a callback.
  auto* player = instance ? AvEUtils::GetParticipant(*instance, LocalPlayerUtils::uid()) : nullptr;
  if (!player) return;
  // Set before the notification below, so that listeners already see the deck as viewed without
  // waiting for the backend.
  player->deckTS = Hux::Time::Now();
  _api->MarkDeckViewed(instanceId, callback);
  engine::NotifyAll("AvEManager.OnInstanceUpdated", OnInstanceUpdated, instance);
}

void AvEManager::ReplaceDeckSlot(const std::string& instanceId, const std::string& commanderId, std::int32_t slotIndex,
                                 const std::string& unitId, const OnDone& callback) {
  // The stored map is left as it is. The new deck shows up when a newer map arrives through
  // UpdateInstance, and the same goes for healing and action points below.
  _api->ReplaceDeckSlot(instanceId, commanderId, slotIndex, unitId, callback);
}

void AvEManager::HealCommander(const std::string& instanceId, const std::string& commanderId, bool wantsToBuy,
                               const OnDone& callback) {
  _api->HealCommander(instanceId, commanderId, wantsToBuy, callback);
}

void AvEManager::BuyActionPoint(const std::string& instanceId, std::int32_t amount, const OnDone& callback) {
  _api->BuyAP(instanceId, amount, callback);
}

void AvEManager::UseConsumableAP(const std::string& instanceId, std::int32_t amount, const OnDone& callback) {
  _api->UseConsumableAP(instanceId, amount, callback);
}

// ---- Bookmarks and sharing

void AvEManager::CreateBookmarkForAvE(const std::string& instanceId, const Hux::Zentro::Bookmark& bookmarkData,
                                      const OnDone& onComplete) {
  _api->CreateBookmarkForAvE(instanceId, bookmarkData, [onComplete](Response& response) {
    if (!onComplete) return;
    // Prefers the error code and falls back to the error string. If the request failed and a text
    // exists under that code, the caller gets the code itself as a text ID; otherwise it gets
    // localizedError. A code "X" with a text is passed on as "X", while a code "Y" without one is
    // replaced by the localized message.
    const std::string code = response.errCode.empty() ? response.errorStr() : response.errCode;
    const bool hasText = !response.sucessful && LocalizerFacade::HasString(code);
    onComplete(hasText ? code : response.localizedError());
  });
}

void AvEManager::UpdateBookmarkForAvE(const std::string& instanceId, std::int32_t id, const std::string& guid,
                                      const std::string& name, const OnDone& onComplete) {
  _api->UpdateBookmarkForAvE(instanceId, id, guid, name, onComplete);
}

void AvEManager::DeleteBookmarkForAvE(const std::string& instanceId, const std::string& guid,
                                      const OnDone& onComplete) {
  _api->DeleteBookmarkForAvE(instanceId, guid, onComplete);
}

void AvEManager::ShareAvEHex(const std::string& cid, const std::string& instanceId, std::int32_t nodeId,
                             const OnDone& onComplete) {
  _api->ShareAvEHex(cid, instanceId, nodeId, onComplete);
}

// ---- For developers

void AvEManager::DebugClearNode(const std::string& instanceId, std::int32_t nodeId, const OnDone& callback) {
  _api->DebugClearNode(instanceId, nodeId, callback);
}
// Nothing is changed locally by this request. Its effect becomes visible here only with newer data
// from the backend.
void AvEManager::DebugClearCombat(const std::string& instanceId, std::int32_t nodeId) {
  _api->DebugClearCombat(instanceId, nodeId);
}
void AvEManager::DebugIncActionPoints(const std::string& aveId, std::int32_t actionPoints) {
  _api->DebugIncActionPoints(aveId, actionPoints);
}
void AvEManager::DebugElitesKilled(const std::string& aveId, std::int32_t count) {
  _api->DebugElitesKilled(aveId, count);
}
void AvEManager::DebugIncTimer(const std::string& instanceId, std::int32_t time) {
  _api->DebugIncTimer(instanceId, time);
}
void AvEManager::DebugIncAPTimer(const std::string& instanceId, std::int32_t time) {
  _api->DebugIncAPTimer(instanceId, time);
}
void AvEManager::DebugDelete(const std::string& aveId) { _api->DebugDelete(aveId); }
void AvEManager::DebugKillElite(const std::string& instanceId) { _api->DebugKillElite(instanceId); }
void AvEManager::DebugRevealMap(const std::string& instanceId) { _api->DebugRevealMap(instanceId); }
void AvEManager::DebugGrantRewards(const std::string& aveId) { _api->DebugGrantRewards(aveId); }
void AvEManager::DebugResetContextuals() { _api->DebugResetContextuals(); }

// ---- For the hub

void AvEManager::Initialize(const Hux::Zentro::Config&) { _api = std::make_unique<AvEAPI>(*Hub().ApiEndPoint()); }

void AvEManager::Connect() {
  // One handler serves all three events, since any change of membership calls for a fresh list. If
  // a manager does not exist, its subscriptions are skipped.
  if (auto* alliances = Hux::Zentro::AlliancesManager::Instance()) {
    alliances->OnLocalUserChangedAlliance += {this, &AvEManager::OnAllianceChanged};
    alliances->OnLocalUserJoined += {this, &AvEManager::OnAllianceChanged};
    alliances->OnLocalUserLeft += {this, &AvEManager::OnAllianceChanged};
  }
  if (auto* battles = Hub().GetManager<CombatManager>()) battles->OnJoinedCombat += {this, &AvEManager::OnJoinedCombat};
  // Set without waiting for Sync's reply, so Connected does not mean that aves is filled yet. The
  // handlers for alliance changes and for the return to the foreground do nothing in other states.
  SetState(Hux::Zentro::SubSystemState::Connected);
  Sync();
}

// Mirrors Connect: a subscription added there must be removed here, or its handler would be
// registered twice after the next Connect.
void AvEManager::Disconnect(bool /*isLogout*/) {
  if (auto* alliances = Hux::Zentro::AlliancesManager::Instance()) {
    alliances->OnLocalUserChangedAlliance -= {this, &AvEManager::OnAllianceChanged};
    alliances->OnLocalUserJoined -= {this, &AvEManager::OnAllianceChanged};
    alliances->OnLocalUserLeft -= {this, &AvEManager::OnAllianceChanged};
  }
  if (auto* battles = Hub().GetManager<CombatManager>()) battles->OnJoinedCombat -= {this, &AvEManager::OnJoinedCombat};
  SetState(Hux::Zentro::SubSystemState::Disconnected);
}

void AvEManager::OnEnteredForeground() {
  // The runs may have changed while the game was in the background, so the whole list is fetched
  // again.
  if (State() == Hux::Zentro::SubSystemState::Connected) Sync();
}

// The alliance passed in is not needed, because Sync checks the membership itself. After the
// player leaves, it clears the runs instead of fetching.
void AvEManager::OnAllianceChanged(const std::shared_ptr<Hux::Zentro::Alliance>&) {
  if (State() == Hux::Zentro::SubSystemState::Connected) Sync();
}

void AvEManager::Update() {
  // Uses an index and reads the size on each pass, so the loop tolerates changes to aves while
  // TryToEnd runs.
  for (std::size_t i = 0; i < aves.size(); ++i) {
    // The ended flag limits this to one request per record. With endTS at 100, nothing happens at
    // 100; at 101 the flag is set and the request goes out, and at 102 the flag no longer changes,
    // so the run is skipped. The flag belongs to the record, so a replacement starts with its own
    // value.
    if (aves[i]->endTS >= Hux::Time::Now() || !engine::SetIfChanged(aves[i]->ended, /*value=*/true)) continue;
    TryToEnd(aves[i]->aveId);
  }
}
