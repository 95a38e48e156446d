/*
 * Supplies entities of the current continent to the rest of the client and turns the player's
 * orders into server requests. An entity that is cached and fresh enough is returned at once;
 * otherwise its ID is queued, Tick sends the queued IDs as one request, and listeners are notified
 * when the reply arrives. March orders are queued as well, until the validators have decided.
 * Everything depends on the current context: without one, entity requests are kept for later and
 * orders are ignored. Replies to orders are applied to the context in which the order was given.
 */
#include "client/world/data/EntityStore.h"

#include <algorithm>
#include <utility>

#include "client/army/map/ArmyItems.h"
#include "client/army/march/MarchActions.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/UIVFX_GlowmoteCelebration.h"
#include "client/progression/tutorial/reactions/RefusedMarch.h"
#include "client/rules/world/ArmyCommands.h"
#include "client/rules/world/BaseCommands.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/RefusalText.h"
#include "client/session/ZindleManager.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/kit/GenericModal.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/SectorDataRequester.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityData;
using WorldShared::RallyUtils;

static constexpr float kEntityRetrySeconds = 10;  // seconds before a request without a result can be repeated

// The callers check for null and send nothing in that case. Tick leaves its queues as they are
// until there is a manager.
static WorldManager* FindWorldManager() { return Hux::Zentro::Hub::Find<WorldManager>(); }

// Looks up the IDs anew at each call. An active ID whose entity the continent doesn't know is
// skipped, so the result has no null entries but may be shorter than the list of IDs.
std::vector<std::shared_ptr<EntityData>> EntityStoreState::Entities() const {
  std::vector<std::shared_ptr<EntityData>> entities;
  if (!context) return entities;
  for (const std::string& id : context->caches().activeEntities.IDs()) {
    if (auto entity = context->continent().TryGetEntity(id)) entities.push_back(std::move(entity));
  }
  return entities;
}

// The order of the validators matters: ValidateMove asks them in this order and stops at the first
// one that doesn't allow the move.
EntityStore::EntityStore()
    : moveValidators{std::make_unique<DestBiomeValidator>(),      std::make_unique<HarvestDestValidator>(),
                     std::make_unique<EnterHexValidator>(),       std::make_unique<HarvestStateValidator>(),
                     std::make_unique<AnimationStateValidator>(), std::make_unique<ControlPointValidator>()} {
  RegisterHandler(&EntityStore::OnContinentContextChanged);
  RegisterHandler(&EntityStore::OnAssembleAndSendArmy);
  RegisterHandler(&EntityStore::OnMoveArmyToHex);
  RegisterHandler(&EntityStore::OnMoveBaseToHex);
  RegisterHandler(&EntityStore::OnActivateAttackShield);
  RegisterHandler(&EntityStore::OnSendArmyHome);
}

void EntityStore::OnContinentContextChanged(const ContinentContextChanged& action) {
  // Must run before `context` is replaced, because it unsubscribes from the caches of the old one.
  StopListening();
  lastFetchTimes.clear();
  missingAt.clear();
  fetchesInProgress.clear();
  sectorsInProgress.clear();
  context = action.context;
  if (context) {
    context->caches().entityLookup.onChanged += {this, &EntityStore::UpdateState};
    context->caches().activeEntities.onChanged += {this, &EntityStore::UpdateState};
    NoxTimeManager::Instance().OnUpdate += {this, &EntityStore::Tick};
    NoxTimeManager::Instance().OnHuxTick += {this, &EntityStore::OncePerSecond};
    if (auto* sectors = SectorDataRequester::GetInstance()) {
      sectors->onSectorDataUpdated += {this, &EntityStore::OnSectorUpdated};
    }
    // The list is emptied before the loop, so these requests aren't repeated at the next change of
    // continent.
    for (const PendingEntityRequest& request : std::exchange(pendingEntityRequests, {})) {
      // GetEntity either returns a fresh entity and leaves the callback alone, so it is called
      // here, or keeps the callback for the reply.
      const Entity cached = GetEntity(request.eid, request.refreshTime, request.onFetchComplete);
      if (cached) engine::NotifyAll("EntityStore.onFetchComplete", request.onFetchComplete, cached);
    }
  }
  UpdateState();
}

void EntityStore::StopListening() {
  // Without a context nothing was subscribed. The list below must mirror the subscriptions in
  // OnContinentContextChanged, or a handler would stay registered or be registered twice.
  if (!context) return;
  context->caches().entityLookup.onChanged -= {this, &EntityStore::UpdateState};
  context->caches().activeEntities.onChanged -= {this, &EntityStore::UpdateState};
  NoxTimeManager::Instance().OnUpdate -= {this, &EntityStore::Tick};
  NoxTimeManager::Instance().OnHuxTick -= {this, &EntityStore::OncePerSecond};
  if (auto* sectors = SectorDataRequester::GetInstance()) {
    sectors->onSectorDataUpdated -= {this, &EntityStore::OnSectorUpdated};
  }
}

// Notifies listeners. The state looks up its entities when asked, so only a new continent needs a new state. Creating
// one for each of a sector's hundreds of entities would be slow.
void EntityStore::UpdateState() {
  if (GetState()->context == context) return Notify();
  SetState({context});
}

// Subscribed only while there is a context, so neither this method nor those it calls check for
// null. Move orders come first because the rest returns early when there is nothing to fetch.
void EntityStore::Tick() {
  EvaluateMoveOrders();
  if (toFetch.empty() || !FindWorldManager()) return;
  // Taken out only after both checks, so IDs stay queued while there is no manager. An ID that is
  // queued from now on goes into the next request.
  const std::vector<std::string> requestedIds = std::exchange(toFetch, {});
  FindWorldManager()->GetEntities(
      context->continent().CID(), requestedIds,
      [=, this, from = context, requestTime = Hux::Time::Now()](const std::vector<Entity>& entities) {
        // Ignores a reply about a continent that the player has left since.
        if (from == context) OnEntityFetched(requestedIds, requestTime, entities);
      });
}

void EntityStore::OncePerSecond() {
  CheckShield();
  CheckLocalEntities();
}

// ---- Fetching entities

EntityStore::Entity EntityStore::GetEntity(const std::string& eid, std::int32_t refreshSeconds,
                                           const OnFetchComplete& onFetchComplete) {
  // Without a continent there is nothing to ask for yet. OnContinentContextChanged repeats the
  // call later.
  if (!context) {
    pendingEntityRequests.push_back({eid, refreshSeconds, onFetchComplete});
    return nullptr;
  }
  // A cached entity that is too old isn't returned. The caller gets null now and the new record
  // through the callback or by asking again after a notification.
  if (Entity cached = context->continent().TryGetEntity(eid); cached && IsFresh(eid, refreshSeconds)) return cached;
  const float now = engine::time::Game();
  const auto [fetch, isNew] = fetchesInProgress.try_emplace(eid, Fetch{onFetchComplete, now});
  // The entry stays until the entity arrives, so it also limits repeated requests for an entity
  // that is gone. After a request at 100, a call at 105 sends nothing and one at 110 queues the ID
  // again.
  if (!isNew && now - fetch->second.requestTime < kEntityRetrySeconds) return nullptr;
  fetch->second.requestTime = now;
  // A callback that is already stored is kept; that of a repeated request fills the gap if there
  // was none.
  if (!fetch->second.onFetchComplete) fetch->second.onFetchComplete = onFetchComplete;
  // The age counts from the request, not from the reply. With a positive refreshSeconds, a cached
  // copy therefore passes IsFresh at the next call, even if the reply is still under way.
  lastFetchTimes[eid] = Hux::Time::Now();
  toFetch.push_back(eid);
  return nullptr;
}

// Works like GetEntity, but requests the whole sector, because an owner that isn't known yet has
// no ID to ask for. Returns null for an invalid hex, and also while the data is being fetched.
EntityStore::Entity EntityStore::FetchOwnerAt(HexPos hex, std::int32_t refreshSeconds) {
  if (!context || !WorldShared::ContinentUtils::IsValidPos(*context, hex)) return nullptr;
  const Entity owner = context->continent().GetOwnerAt(hex);
  if (owner && IsFresh(owner->eid, refreshSeconds)) return owner;
  if (owner) lastFetchTimes[owner->eid] = Hux::Time::Now();
  const WorldShared::SectorPos sector = WorldShared::ContinentUtils::HexToSector(*context, hex);
  const float now = engine::time::Game();
  // Keyed by sector, so calls for several hexes of one sector share a request. OnSectorUpdated
  // removes the entry when the data arrives.
  const auto [requestTime, isNew] = sectorsInProgress.try_emplace(sector, now);
  if (!isNew && now - requestTime->second < kEntityRetrySeconds) return nullptr;
  requestTime->second = now;
  if (auto* sectors = SectorDataRequester::GetInstance()) sectors->FetchSector(sector);
  return nullptr;
}

bool EntityStore::IsFresh(const std::string& eid, std::int32_t refreshSeconds) const {
  if (refreshSeconds == kAnyAge) return true;
  // An entity that this store has never requested, such as one that came with other data, has no
  // time here and isn't fresh. One requested at 1000 with a limit of 30 is fresh up to 1029 and
  // stale at 1030.
  const auto* fetchTime = engine::FindByKey(lastFetchTimes, eid);
  return fetchTime && Hux::Time::Now() < *fetchTime + refreshSeconds;
}

// Tells whether a request sent clearly later than `time` came back without the entity. For a
// `time` of 100, a request at 105 is still within the clock error; one at 106 counts.
bool EntityStore::WasGoneAfter(const std::string& eid, std::int64_t time) const {
  constexpr int kClockError = 5;  // seconds by which the clocks of client and backend may differ; see Time::SetNow
  const auto* missingTime = engine::FindByKey(missingAt, eid);
  return missingTime && *missingTime > time + kClockError;
}

// Notifies listeners even if nothing has arrived, because they may be waiting for an entity that is gone. If they ask
// again, GetEntity sends a new request only after kEntityRetrySeconds.
void EntityStore::OnEntityFetched(const std::vector<std::string>& requested, std::int64_t requestTime,
                                  const std::vector<Entity>& entities) {
  // Marks each requested ID as missing and then clears those that arrived, which leaves the ones
  // the reply lacks. The time of sending is stored because the server can't have looked earlier
  // than that.
  for (const std::string& eid : requested) missingAt[eid] = requestTime;
  for (const Entity& entity : entities) missingAt.erase(entity->eid);  // before the first listener is notified
  for (const Entity& entity : entities) {
    // Taken out before the callback runs, so a callback that asks for the entity again starts a
    // new entry. The handle is empty for an entity that nobody was waiting for.
    const auto fetch = fetchesInProgress.extract(entity->eid);
    context->caches().AddOrUpdate(entity);
    if (fetch) engine::NotifyAll("EntityStore.onFetchComplete", fetch.mapped().onFetchComplete, entity);
  }
  Notify();
}

void EntityStore::OnSectorUpdated(const std::shared_ptr<WorldShared::SectorData>& sector) {
  // Sectors that were not requested through FetchOwnerAt cause no notification here.
  if (sectorsInProgress.erase(sector->pos)) Notify();
}

// ---- Orders

// Returns whether the server accepted the order. If not, shows the reason to the player and applies the server's
// corrections.
static bool OnMoveResponse(const ClientContinentContext& context, const WorldManager::Response& response) {
  // The cast also gives null for a null response, which therefore counts as accepted. A caller
  // that must treat it as a failure has to check for it first, as OnAssembleAndSendArmy does.
  const auto* reply = dynamic_cast<const WorldShared::MoveArmyResponse*>(response.get());
  if (!reply || reply->err.value_or("").empty()) return true;
  const std::string reason = "ID_MOVE_ARMY_ERROR_" + *reply->err;
  // An error without a text of its own is not shown, but the corrections below are applied all the
  // same.
  if (Localizer::HasText(reason)) FloatingTextManager::SpawnTextUI(reason);
  for (const auto& entity : reply->entities) context.caches().AddOrUpdate(entity);
  return false;
}

// Unlike a move, this order is sent at once, without the queue and the validators. After a
// refusal, or without a response, the player returns to the target selection.
void EntityStore::OnAssembleAndSendArmy(const MarchBuilder::AssembleAndSendArmy& action) {
  if (!context || !FindWorldManager()) return;
  FindWorldManager()->AssembleAndSendArmy(context->continent().CID(), action.commanderId, action.armyId, action.pos,
                                          action.isJoiningRally, action.rallyLeaderEid, 0,
                                          [from = context](const std::string&, const WorldManager::Response& response) {
                                            if (!response || !OnMoveResponse(*from, response))
                                              ReturnToTargetSelection();
                                          });
}

// Ignores bases: the player can drag their base over the map like an army, but only an item moves it.
void EntityStore::OnMoveArmyToHex(const MoveArmyToHex& action) {
  const Entity entity = context ? context->continent().TryGetEntity(action.eid) : nullptr;
  if (!entity || entity->type != WorldShared::EntityType::Army) return;
  // Each army has at most one queued order. Repeating it with the same hex changes nothing, so
  // answers already given stay valid; a different hex replaces the destination and the questions
  // start again.
  const auto [order, isNew] = queuedDestinations.try_emplace(action.eid, action.pos);
  if (isNew || order->second == action.pos) return;
  order->second = action.pos;  // the player's answers about the previous order don't apply to this one
  for (const auto& validator : moveValidators) validator->OnOrderDropped(action.eid);
}

void EntityStore::EvaluateMoveOrders() {
  if (queuedDestinations.empty() || !FindWorldManager()) return;
  // An order stays queued while a validator waits, and it is checked again at each Tick. It is
  // removed once it has been sent or disallowed. Code called from here must not erase orders
  // itself, because the container is being walked.
  std::erase_if(queuedDestinations, [this](const auto& order) {
    const auto& [eid, dest] = order;
    const Entity army = context->continent().TryGetEntity(eid);
    // The army may have vanished since the order was given. The order is then dropped without a
    // message.
    const EntityMoveValidatorResult validation = army ? ValidateMove(*army, dest) : EntityMoveValidatorResult::Disallow;
    if (validation == EntityMoveValidatorResult::Wait) return false;
    if (validation == EntityMoveValidatorResult::Allow) {
      FindWorldManager()->MoveArmy(context->continent().CID(), army->configId, eid, army->armyId, dest,
                                   [from = context](const std::string&, const WorldManager::Response& response) {
                                     OnMoveResponse(*from, response);
                                   });
    }
    // Done after sending as well as after a refusal, so the next order of this army starts without
    // old answers.
    for (const auto& validator : moveValidators) validator->OnOrderDropped(eid);
    return true;
  });
}

// Each validator judges the army first and the destination only if the army passes. The first
// answer other than Allow is final for this call, so while one validator waits, those after it
// aren't asked.
EntityMoveValidatorResult EntityStore::ValidateMove(EntityData& army, HexPos dest) {
  for (const auto& validator : moveValidators) {
    auto validation = validator->Validate(*context, army);
    if (validation == EntityMoveValidatorResult::Allow) validation = validator->ValidateDest(*context, army, dest);
    if (validation != EntityMoveValidatorResult::Allow) return validation;
  }
  return EntityMoveValidatorResult::Allow;
}

void EntityStore::OnMoveBaseToHex(const MoveBaseToHex& action) {
  if (!context || !FindWorldManager()) return;
  using Hux::Zentro::Hub;
  // The session is captured when the order is sent, so the reply is handled for that session even
  // if another one is active by then.
  const auto onReply = [from = context, type = action.destinationType,
                        session = Hub::Instance()->Session()](const WorldManager::Response& response) {
    // No response is treated like a response without an error.
    const std::string error = response ? response->err.value_or("") : "";
    const Entity base = from->GetHomeBaseEntity();
    // Fetches the player's data again: the client has already deducted the cost, but the server may have charged a
    // different one.
    const auto* commands = Hub::Find<ZindleManager>();
    if (error.empty()) {
      commands->RefetchPlayerData(session);
    } else {
      commands->OnRefused(error, session);
    }
    // With a random destination the player hasn't picked the hex, so the camera is moved to the
    // base and the sector around it is fetched.
    if (error.empty() && type == WorldShared::TeleportBaseCommand::DESTINATION_RANDOM && base) {
      Dispatcher::Dispatch(CenterOnHex{base->pos.next});
      if (auto* sectors = SectorDataRequester::GetInstance()) {
        sectors->FetchSector(WorldShared::ContinentUtils::HexToSector(*from, base->pos.next));
      }
    }
    // Dispatched after a refusal too, so it marks the end of the attempt and not its success.
    Dispatcher::Dispatch(OnBaseMoveComplete());
  };
  FindWorldManager()->TeleportBase(context->continent().CID(), action.pos, action.destinationType, onReply);
}

void EntityStore::OnActivateAttackShield(const ActivateAttackShield& action) {
  if (!context || !FindWorldManager()) return;
  // Both methods take the same arguments, so a member pointer lets them share one call and one
  // reply handler.
  const auto use = action.needsBuy ? &WorldManager::BuyAndUseItem : &WorldManager::UseItem;
  (FindWorldManager()->*use)(context, action.itemId, action.eid, HexPos::Invalid,
                             [from = context, action](const std::string& error) {
                               if (!error.empty()) {
                                 return FloatingTextManager::SpawnTextUI(RefusalText(error, "ID_WORLD_RADIAL_SHIELD_"));
                               }
                               // Looked up again by ID, because the base may have been replaced or
                               // removed while the request was under way. Without it the effect is
                               // skipped.
                               const Entity shieldedBase = from->continent().TryGetEntity(action.eid);
                               if (shieldedBase)
                                 UIVFX_GlowmoteCelebration::SingleShot(*from, *shieldedBase, "ui_shield");
                             });
}

// Asks for confirmation first if the army would leave a gathering rally, the group of the hex's owner, or a harvest.
void EntityStore::OnSendArmyHome(const SendArmyHome& action) {
  const Entity army = context ? context->continent().TryGetEntity(action.eid) : nullptr;
  if (!army) return;
  const HexPos hex = army->pos.next;
  const EntityData* group = RallyUtils::FindGroupWithParticipant(*context, hex, army->eid);
  const Entity host = context->continent().GetOwnerAt(hex);
  // The group of the hex's owner counts at any stage, while the group found above matters only as
  // long as it is gathering.
  const bool isGuest = host && RallyUtils::DoesGroupHaveParticipant(*host, army->eid);

  GenericModal::InitInfo question{.leftButtonText = "ID_YES", .rightButtonText = "ID_NO"};
  if ((group && RallyUtils::IsGathering(*group)) || isGuest) {
    // For an army of another player, the question is about removing a guest, so it names that
    // player.
    question.msg = context->IsLocalEntity(*army) ? Localizer::GetString("ID_UI_RALLY_LEAVE_CONFIRM")
                                                 : Localizer::Substitute("ID_UI_RALLY_KICK_CONFIRM", "name",
                                                                         PlayerNameUtils::UIFormat(army->playerName));
  } else if (WorldShared::HarvestUtils::IsHarvesting(*context, *army)) {
    question.title = "ID_UI_HARVEST_WARN_LEAVE_EARLY_TITLE";
    question.msg = ArmyLeaveSoloISDP::GetLeaveEarlyString(*context, *army);
    // Shows what the army has gathered so far next to the warning.
    question.rewards = WorldShared::HarvestUtils::CalcLootRedeems(*context, *army);
  } else {
    return SendHome(army->eid);
  }
  // Captures the ID instead of the army, because the dialog may stay open for long. SendHome
  // checks the context and the manager again for the same reason.
  GenericModal::Open(question, [this, eid = army->eid](bool isConfirmed) {
    if (isConfirmed) SendHome(eid);
  });
}

void EntityStore::SendHome(const std::string& eid) {
  if (!context || !FindWorldManager()) return;
  FindWorldManager()->SendArmyHome(context->continent().CID(), eid, {});
}

// ---- Changes of the player's entities

void EntityStore::CheckShield() {
  const Entity base = context->GetHomeBaseEntity();
  if (!base) return;
  // A base with another user ID means another player. Without the reset, going from a player with
  // a shield to one without would look like an expired shield.
  if (engine::SetIfChanged(ceasefireActiveUID, base->uid)) ceasefireActive = false;
  const bool hasShield = WorldShared::CombatUtils::HasShield(*context, *base);
  // Only the step from shielded to unshielded is reported, and only once. The first check of a
  // base never reports, because the flag starts out false for it.
  const bool hadShield = std::exchange(ceasefireActive, hasShield);
  if (hadShield && !hasShield) {
    ToasterManager::Toast("ID_SHIELD_EXPIRED_TOAST", AlertStyle::Warning);
    Dispatcher::Dispatch(ShieldDown());
  }
}

void EntityStore::CheckLocalEntities() {
  const WorldShared::EntityList& entities = context->LocalEntities();
  // Compares pointers in order. This notices an entity that was added, removed or replaced by a
  // new record, but not a change within a record.
  if (std::ranges::equal(entities, lastLocalEntities)) return;
  lastLocalEntities.clear();
  // Holding the records keeps them alive, so a new record can't get the address of an old one and
  // pass for it in the comparison.
  for (const Entity& entity : entities) lastLocalEntities.push_back(entity);
  engine::NotifyAll("EntityStore.onLocalEntitiesChanged", onLocalEntitiesChanged);
}
