/*
 * Keeps rallies in four working lists, one per Kind, and copies them into the state that views
 * read. Messages and dispatched actions change the lists through Add and Remove, and the changes
 * become visible only when Publish builds a new state. Changes in the entity caches merely set a
 * flag; OncePerSecond then refreshes the lists, drops old battle results and moves expired pending
 * rallies to the launched ones. The work depends on `context`, which OnContinentContextChanged
 * sets before it subscribes to anything. In defense rallies `leaderEntity` is the defended base or
 * site, and a known attacker is `targetEntity`.
 */
#include "client/army/rallies/RallyStore.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/rallies/RallyNews.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/AllianceUtils.h"
#include "client/world/data/EntityStore.h"
#include "client/world/data/SectorDataRequester.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Time.h"

using Hux::Zentro::AlliancesManager;
using Hux::Zentro::Hub;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::RallyUtils;
using Rallies = RallyState::Rallies;

// ---- Queries

Rallies RallyState::GetRalliesInCombat(const Context& context, const Rallies& rallyList, bool inCombat) {
  // Tests the leader entity, which for a defense is the attacked building. The flag selects either
  // side, so the same list can be split into fighting and waiting rallies.
  Rallies found;
  std::ranges::copy_if(rallyList, std::back_inserter(found), [&](const Rally& rally) {
    return WorldShared::CombatUtils::IsInCombat(context, *rally->leaderEntity) == inCombat;
  });
  return found;
}

// Takes the first list by value because it is extended and returned; the lists in the state stay
// untouched.
static Rallies Concat(Rallies all, const Rallies& bases, const Rallies& sites) {
  all.insert(all.end(), bases.begin(), bases.end());
  all.insert(all.end(), sites.begin(), sites.end());
  return all;
}

// A defense can be joined until its battle starts, after which GetWatchableRallies returns it
// instead. Each defense rally is therefore in exactly one of the two results.
Rallies RallyState::GetJoinableRallies(const Context& context) const {
  return Concat(PendingRallies, GetRalliesInCombat(context, BaseDefenseRallies, /*inCombat=*/false),
                GetRalliesInCombat(context, SSDefenseRallies, /*inCombat=*/false));
}

Rallies RallyState::GetWatchableRallies(const Context& context) const {
  return Concat(LaunchedRallies, GetRalliesInCombat(context, BaseDefenseRallies, /*inCombat=*/true),
                GetRalliesInCombat(context, SSDefenseRallies, /*inCombat=*/true));
}

RallyStore::Entity RallyStore::TryGetRallyEntity(const std::string& eid) {
  // The callback ignores the entity it receives and only notifies, so that listeners ask again.
  return EntityStore::Instance().GetEntity(eid, kRallyEntityRefreshTime, [this](const Entity&) { Notify(); });
}

// ---- Setup

RallyStore::RallyStore() {
  // These handlers serve dispatched actions, and the parameter of each tells which one. Messages,
  // cache events and the clock are connected in OnContinentContextChanged, because they only make
  // sense with a context.
  RegisterHandler(&RallyStore::OnContinentContextChanged);
  RegisterHandler(&RallyStore::OnWorldInitialized);
  RegisterHandler(&RallyStore::OnWorldShutdown);
  RegisterHandler(&RallyStore::OnSetActiveRallies);
  RegisterHandler(&RallyStore::OnSetPendingRallies);
  RegisterHandler(&RallyStore::OnAssembleAndStartRally);
  RegisterHandler(&RallyStore::OnRallyJoinClicked);
  RegisterHandler(&RallyStore::OnTryToReinforce);
  RegisterHandler(&RallyStore::OnLaunchRally);
  RegisterHandler(&RallyStore::OnCancelRally);
  RegisterHandler(&RallyStore::OnRallyGotoClicked);
  RegisterHandler(&RallyStore::OnChangeRallyMatchType);
  RegisterHandler(&RallyStore::OnShowPendingRallyDetails);
  RegisterHandler(&RallyStore::OnShowPendingBaseDefenseRallyDetails);
  RegisterHandler(&RallyStore::OnShowPendingSSSDefenseRallyDetails);
  RegisterHandler(&RallyStore::OnShowPendingRallyDetailsHack);
  RegisterHandler(&RallyStore::OnOpenRallyMemberList);
  RegisterHandler(&RallyStore::OnOpenRallyBattleList);
  RegisterHandler(&RallyStore::OnTestCombatOutcome);
}

void RallyStore::OnContinentContextChanged(const ContinentContextChanged& action) {
  // Old subscriptions must end before the context is replaced, or the handlers would run twice per
  // event after a change. With a null context the store stays disconnected.
  StopListening();
  messages_.Stop();
  context = action.context;
  if (!context) return;
  // Entities can change many times per second, so these events only mark the caches as dirty and
  // leave the work to the next tick.
  Listen(context->caches().entityLookup.onChanged, &RallyStore::MarkCachesDirty);
  Listen(context->caches().objectLookup.onChanged, &RallyStore::MarkCachesDirty);
  Listen(NoxTimeManager::Instance().OnHuxTick, &RallyStore::OncePerSecond);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserLeft, &RallyStore::OnLeaveAlliance);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserKicked, &RallyStore::OnLeaveAlliance);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserChangedAlliance, &RallyStore::OnAllianceChanged);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserJoined, &RallyStore::OnAllianceChanged);
  messages_.Subscribe<WorldShared::RallyStartedMessage>("rallyStarted", {this, &RallyStore::OnRallyStarted});
  messages_.Subscribe<WorldShared::RallyCanceledMessage>("rallyCanceled", {this, &RallyStore::OnRallyCanceled});
  messages_.Subscribe<WorldShared::RallyIncomingMessage>("rallyIncoming", {this, &RallyStore::OnRallyIncoming});
  messages_.Subscribe<WorldShared::ControlPointClaimedMessage>("controlPointClaimed",
                                                               {this, &RallyStore::OnControlPointClaimed});
  messages_.Subscribe<RallyCombatOutcome>("rallyCombatOutcome", {this, &RallyStore::OnCombatOutcome});
  RallyNews::SubscribeAll(messages_);
}

// ---- Adding and removing rallies

RallyStore::Kind RallyStore::KindOf(const Data& rally) const {
  // The type of the leader entity decides first: a site or base stands for its own defense. Any
  // other leader is an army, which is pending while it gathers and launched afterwards.
  switch (rally.leaderEntity->type) {
    case EntityType::SacredSite:
    case EntityType::ControlPoint: return SSDefense;
    case EntityType::Base: return BaseDefense;
    default: return RallyUtils::IsGathering(*rally.leaderEntity) ? Pending : Launched;
  }
}

void RallyStore::OnSetActiveRallies(const SetActiveRallies& action) {
  // The action carries the full set, so all four lists are rebuilt. Clearing through Remove also
  // gives back the sector references that the old entries held.
  for (const Kind kind : {Launched, Pending, BaseDefense, SSDefense}) Clear(kind);
  for (const auto& rally : action.activeRallies) {
    // KindOf dereferences the leader, so entries without one must be skipped first.
    if (rally && rally->leaderEntity) Add(KindOf(*rally), *rally);
  }
  Publish();
}

void RallyStore::OnSetPendingRallies(const SetPendingRallies& action) {
  // Only the pending list is replaced. Rallies in the action that KindOf puts elsewhere are
  // ignored, since adding them could duplicate entries in lists that were not cleared.
  Clear(Pending);
  for (const auto& rally : action.pendingRallies) {
    if (rally && rally->leaderEntity && KindOf(*rally) == Pending) Add(Pending, *rally);
  }
  Publish();
}

void RallyStore::OnRallyStarted(const PortalManager::Properties&, const WorldShared::RallyStartedMessage& message) {
  if (!message.leaderEntity) return;
  const Data rally(message.leaderEntity, message.targetEntity, message.targetObject);
  AddNew(KindOf(rally), rally);
  RallyNews::NotifyOfStart(*message.leaderEntity);
}

void RallyStore::OnRallyCanceled(const PortalManager::Properties&, const WorldShared::RallyCanceledMessage& message) {
  // The same army can lead one rally after another, so the leader's eid is not enough; the group
  // id has to match as well. A late cancellation then can't remove the next rally.
  const auto found = std::ranges::find_if(lists_[Pending], [&](const Entry& entry) {
    const EntityData& leader = *entry.rally->leaderEntity;
    return leader.eid == message.eid && leader.groupData && leader.groupData->groupId == message.groupId;
  });
  if (found == lists_[Pending].end()) return;
  Remove(Pending, static_cast<std::size_t>(found - lists_[Pending].begin()));
  Publish();
}

static void RefreshSectors() {
  if (auto* sectors = SectorDataRequester::GetInstance()) sectors->ForceRefresh();
}

void RallyStore::OnRallyIncoming(const PortalManager::Properties&, const WorldShared::RallyIncomingMessage& message) {
  const Entity &target = message.rallyTarget, &enemy = message.rallyInitiator;
  if (!context || !target || !enemy) return;
  // Both records go into the caches before anything else, so that later lookups by id can find
  // them even if the alliance does not track this attack.
  context->caches().AddOrUpdate(target);
  context->caches().AddOrUpdate(enemy);
  RefreshSectors();
  // The warning is shown for any target. Only an attack on a base of the player's own alliance
  // goes on to become a defense rally below.
  RallyNews::NotifyOfEnemy(*enemy, message.targetName.empty() ? target->playerName : message.targetName);
  if (target->type != EntityType::Base || !AllianceUtils::IsInAlliance() || target->aid != AllianceUtils::LocalAID()) {
    return;
  }
  // The attacked base takes the leader's place and the enemy becomes the target entity, the layout
  // that UpdateRecords expects for this kind.
  AddNew(BaseDefense, Data(target, enemy, nullptr));
}

void RallyStore::OnControlPointClaimed(const PortalManager::Properties&,
                                       const WorldShared::ControlPointClaimedMessage& message) {
  const Entity& site = message.controlPoint;
  if (!context || !site) return;
  context->caches().AddOrUpdate(site);
  RefreshSectors();
  // The cache was updated above for any owner, but only a site held by the player's alliance gets
  // a defense entry.
  if (!AllianceUtils::IsInAlliance() || site->aid != AllianceUtils::LocalAID()) return;
  const Data rally(site, nullptr, nullptr);
  // KindOf confirms that the entity really is a site, because a wrong type would put the entry
  // under rules that don't fit it.
  if (KindOf(rally) == SSDefense) AddNew(SSDefense, rally);
}

void RallyStore::OnLeaveAlliance(const Alliance&) {
  // Only gathering rallies are dropped at once. Launched and defense entries stay until a refresh
  // rejects them or a new full set replaces them.
  Clear(Pending);
  Publish();
}

void RallyStore::OnAllianceChanged(const Alliance& alliance) {
  // A change to no alliance is the same as leaving.
  if (!alliance) return OnLeaveAlliance(alliance);
  auto* world = Hub::Find<WorldManager>();
  if (!world) return;
  world->GetActiveRallies([this](const WorldManager::Response& response) {
    // The reply arrives through a general response type. A failed cast means there is no usable
    // answer, and the current lists are kept.
    const auto* reply = dynamic_cast<const WorldShared::GetActiveRalliesResponse*>(response.get());
    if (!reply) return;
    SetActiveRallies action;
    // The reply only lends its data, so each rally is copied into an object that the action owns.
    for (const Data& rally : reply->activeRallies) action.activeRallies.push_back(std::make_shared<Data>(rally));
    OnSetActiveRallies(action);
  });
}

// Stores the rally's entities in the caches, fills in its participants and starts observing a
// sector for it. It does not publish, so callers can add several rallies and publish once. Without
// a context it does nothing.
void RallyStore::Add(Kind kind, Data rally) {
  if (!context) return;
  context->caches().AddOrUpdate(rally.leaderEntity);
  if (rally.targetEntity) context->caches().AddOrUpdate(rally.targetEntity);
  if (rally.targetObject) context->caches().AddOrUpdate(rally.targetObject);
  UpdateParticipants(kind, rally, /*isNew=*/true);
  const EntityData& leader = *rally.leaderEntity;
  // A launched rally is observed at its target, any other at the leader's `pos.prev`. A launched
  // leader without group data gives an invalid position, and then no sector is observed.
  HexPos hex = leader.pos.prev;
  if (kind == Launched) hex = leader.groupData ? rally.GetTargetHexPos() : HexPos::Invalid;
  // The rally is moved here, so everything that reads it, including `leader`, has to come before
  // this line.
  Entry entry{std::make_shared<const Data>(std::move(rally)), {}};
  auto* sectors = SectorDataRequester::GetInstance();
  if (sectors && WorldShared::ContinentUtils::IsValidPos(*context, hex)) {
    // The sector is remembered in the entry because the leader may move later; Remove must release
    // the same sector that was referenced here.
    entry.observedSector = WorldShared::ContinentUtils::HexToSector(*context, hex);
    sectors->AddObservedSectorRef(*entry.observedSector);
  }
  lists_[kind].push_back(std::move(entry));
  areCachesDirty = true;  // the caches may have newer records
}

void RallyStore::AddNew(Kind kind, const Data& rally) {
  Add(kind, rally);
  Publish();
}

// Releases the sector reference taken by Add before the entry is erased, so entries must not be
// erased in any other way. Later entries move down by one index, and the caller has to publish.
void RallyStore::Remove(Kind kind, std::size_t index) {
  const auto entry = lists_[kind].begin() + static_cast<std::ptrdiff_t>(index);
  auto* sectors = SectorDataRequester::GetInstance();
  if (sectors && entry->observedSector) sectors->RemoveObservedSectorRef(*entry->observedSector);
  lists_[kind].erase(entry);
}

// Removes from the back, so no remaining entry has to be moved.
void RallyStore::Clear(Kind kind) {
  while (!lists_[kind].empty()) Remove(kind, lists_[kind].size() - 1);
}

void RallyStore::Publish() {
  State next = *GetState();
  // The id is saved before the lists are copied, because CurrentPendingRally is replaced on the
  // way. This keeps an open rally up to date, even after it has moved to the launched list. If no
  // list contains it, the old record stays.
  const std::string currentLeaderId = next.CurrentPendingRally ? next.CurrentPendingRally->leaderEntity->eid : "";
  const auto publish = [&](Kind kind, Rallies& rallies) {
    rallies.clear();
    for (const Entry& entry : lists_[kind]) {
      rallies.push_back(entry.rally);
      if (entry.rally->leaderEntity->eid == currentLeaderId) next.CurrentPendingRally = entry.rally;
    }
  };
  publish(Pending, next.PendingRallies);
  publish(Launched, next.LaunchedRallies);
  publish(BaseDefense, next.BaseDefenseRallies);
  publish(SSDefense, next.SSDefenseRallies);
  SetState(std::move(next));
}

// ---- Updates

void RallyStore::OncePerSecond() {
  // The flag is cleared before the refresh, because Refresh may call Add, which sets it again.
  // That second request must survive until the next tick.
  const bool wereCachesDirty = std::exchange(areCachesDirty, false);
  if (wereCachesDirty && TryToUpdatePendingRallies()) Publish();
  RemoveOldOutcomes();
  // Runs even if nothing in the caches changed, since time alone makes a pending rally expire.
  if (ExpirePendingRallies()) Publish();
}

bool RallyStore::TryToUpdatePendingRallies() {
  bool hasChanged = false;
  // Unlike ||, the |= operator does not stop early, so all lists are refreshed even after the
  // first change. Pending comes before Launched, so a rally that has just set out is refreshed
  // again in its new list.
  for (const Kind kind : {Pending, Launched, BaseDefense, SSDefense}) hasChanged |= Refresh(kind);
  return hasChanged;
}

// Compares the entity pointers, not their contents. That is enough because the caches create a new
// record for every change.
static bool IsSame(const WorldShared::ActiveRallyData& one, const WorldShared::ActiveRallyData& other) {
  return one.leaderEntity == other.leaderEntity && one.targetEntity == other.targetEntity &&
         one.targetObject == other.targetObject && one.localEntity == other.localEntity &&
         one.enrouteEntities == other.enrouteEntities && one.incomingEntities == other.incomingEntities;
}

// Updates a copy of each rally and replaces the stored one only if something differs, so rallies
// already published are never modified. Returns whether a publish is needed.
bool RallyStore::Refresh(Kind kind) {
  bool hasChanged = false;
  for (std::size_t i = 0; i < lists_[kind].size();) {
    Data rally = *lists_[kind][i].rally;
    if (UpdateRecords(kind, rally)) {
      UpdateParticipants(kind, rally, /*isNew=*/false);
      Entry& entry = lists_[kind][i];
      // The index advances only for entries that are kept. After a removal the next entry has
      // moved to the same index.
      ++i;
      if (IsSame(rally, *entry.rally)) continue;
      entry.rally = std::make_shared<const Data>(std::move(rally));
    } else {
      Remove(kind, i);
      const Entity leader = context->continent().TryGetEntity(rally.leaderEntity->eid);
      const bool hasLeft = leader && RallyUtils::HasGroup(*leader) && !RallyUtils::IsGathering(*leader);
      // A pending rally is also rejected when its army sets out. If the leader still has a group
      // but no longer gathers, the rally continues as launched; otherwise it is gone.
      if (kind == Pending && hasLeft) Add(Launched, std::move(rally));
    }
    hasChanged = true;
  }
  return hasChanged;
}

// Replaces `entity` with its current record, because the caches create a new one whenever an entity changes. Returns
// false if the entity is gone, or if `isAccepted` returns false for its new record.
static bool RefreshEntity(const ClientContinentContext& context, RallyStore::Entity& entity, const auto& isAccepted) {
  const RallyStore::Entity current = context.continent().TryGetEntity(entity->eid);
  // An unchanged record is accepted without calling `isAccepted`, so conditions are only tested
  // when the caches hold a new record.
  if (current == entity) return true;
  if (!current || !isAccepted(*current)) return false;
  entity = current;
  return true;
}

bool RallyStore::UpdateRecords(Kind kind, Data& rally) const {
  const auto acceptAny = [](const EntityData&) { return true; };
  Entity& leader = rally.leaderEntity;
  // A defended site needs no opponent. The entry lasts as long as the alliance holds the site and
  // the site has not reached the claimed state.
  if (kind == SSDefense) {
    return RefreshEntity(*context, leader, [](const EntityData& site) {
      return site.aid == AllianceUtils::LocalAID() && site.ssState != WorldShared::SacredSiteState::Claimed;
    });
  }
  if (kind == BaseDefense) {
    // The enemy's base may be out of sight, so only the attacked base may tell that the rally was canceled.
    const auto isUnderAttack = [&](const EntityData& base) {
      return !rally.targetEntity || RallyUtils::GetIncomingRallyTS(base, rally.targetEntity->eid) > 0;
    };
    // The target is refreshed first, and a known enemy without a group ends the entry. The base is
    // then asked whether that enemy's rally is still on its way; without a known enemy any new
    // record of the base will do.
    return (!rally.targetEntity || RefreshEntity(*context, rally.targetEntity, RallyUtils::HasGroup)) &&
           RefreshEntity(*context, leader, isUnderAttack);
  }
  if (rally.targetObject && kind == Pending) {
    // A pending rally is pointless once its object has disappeared from the map. A launched one
    // keeps its last record, so it does not vanish if the object goes first.
    rally.targetObject = context->continent().TryGetObjectData(rally.targetObject->oid);
    if (!rally.targetObject) return false;
  }
  // An army that has returned from one rally may already be leading the next.
  const auto isSameRally = [&](const EntityData& current) {
    // HasGroup must come first, since the group data is read afterwards. For example, a leader
    // that changes from group 5 to group 6 is rejected here, even if it is gathering again.
    return RallyUtils::HasGroup(current) && (kind != Pending || RallyUtils::IsGathering(current)) &&
           leader->groupData && current.groupData->groupId == leader->groupData->groupId;
  };
  const bool hasLeader = RefreshEntity(*context, leader, isSameRally);
  // Any new record of the target is accepted, but a target that no longer exists ends the rally.
  return hasLeader && (!rally.targetEntity || RefreshEntity(*context, rally.targetEntity, acceptAny));
}

static std::vector<RallyStore::Entity> IncomingAt(const ClientContinentContext& context, HexPos pos) {
  std::vector<RallyStore::Entity> entities;
  // The result is copied into a vector so that the rally owns its list and IsSame can compare it
  // with the next one.
  std::ranges::copy(context.continent().GetIncomingEntitiesAt(pos), std::back_inserter(entities));
  return entities;
}

static RallyStore::Entity OwnParticipant(const ClientContinentContext& context, EntityData& leader) {
  // Searches the leader's participants by the player's uid. Null means that the player takes no
  // part, or that the player's army is not known on the continent.
  const WorldShared::ParticipantData* participant = RallyUtils::FindParticipant(leader, LocalPlayerUtils::uid());
  return participant ? context.continent().TryGetEntity(participant->eid) : nullptr;
}

void RallyStore::UpdateParticipants(Kind kind, Data& rally, bool isNew) const {
  const Entity& leader = rally.leaderEntity;
  // While a rally gathers, only the player's own army and those on their way to join matter;
  // `incomingEntities` is left as it was.
  if (kind == Pending) {
    rally.localEntity = ClientCommanderUtils::GetLocalInvolvedEntityForPendingRally(*context, leader);
    rally.enrouteEntities = RallyUtils::GetEnrouteEntities(*context, *leader);
    return;
  }
  rally.incomingEntities = RetrieveIncomingRalllies(*leader);
  if (kind == Launched) {
    rally.localEntity = OwnParticipant(*context, *leader);
    // A new launched rally lists what is heading for the leader's `pos.next`, later refreshes what
    // is heading for the target. Add marks the caches as dirty, so the switch comes with the next
    // refresh. Without a target entity the earlier list is kept.
    const Entity& destination = isNew ? leader : rally.targetEntity;
    if (destination) rally.enrouteEntities = IncomingAt(*context, destination->pos.next);
  } else {
    // For a defense the player may be present as a reinforcement, which takes a different lookup
    // from that of a launched army.
    rally.localEntity = ClientCommanderUtils::GetLocalInvolvedEntityForReinforce(*context, leader);
    rally.enrouteEntities =
        isNew ? RallyUtils::GetEnrouteEntities(*context, *leader) : IncomingAt(*context, leader->pos.next);
  }
}

std::vector<RallyStore::Entity> RallyStore::RetrieveIncomingRalllies(const EntityData& leader) const {
  std::vector<Entity> rallies;
  for (const WorldShared::IncomingRallyData& incoming : leader.incomingRallies) {
    const Entity rally = context->continent().TryGetEntity(incoming.eid);
    // Keeps only rallies that are still gathering against this very entity, and skips those the
    // continent doesn't know. IsGathering is tested before the group data is read.
    if (rally && RallyUtils::IsGathering(*rally) && rally->groupData->targetId == leader.eid) rallies.push_back(rally);
  }
  return rallies;
}

// Moves pending rallies whose time is up to the launched list without waiting for a new record of
// the leader. One that expires at 100 is still pending at 100 and moves at 101.
bool RallyStore::ExpirePendingRallies() {
  const std::int64_t now = context->clock().GetTime();
  bool hasChanged = false;
  for (std::size_t i = 0; i < lists_[Pending].size();) {
    // Holds its own reference to the rally, because Remove erases the entry that owned it and Add
    // still needs the data.
    const State::Rally rally = lists_[Pending][i].rally;
    if (rally->GetRallyExpTime() >= now) {
      ++i;
      continue;
    }
    Remove(Pending, i);
    Add(Launched, *rally);
    hasChanged = true;
  }
  return hasChanged;
}

// ---- Battle results

void RallyStore::OnCombatOutcome(const PortalManager::Properties&, const RallyCombatOutcome& outcome) {
  // Every result is queued for display, whereas NotifyOfOutcome picks out the few that also
  // deserve a toast.
  Queue(outcome);
  RallyNews::NotifyOfOutcome(outcome);
}

// Adds the result to `Outcomes` for a few seconds. Results of the same rally are removed one after another.
void RallyStore::Queue(RallyCombatOutcome outcome) {
  State next = *GetState();
  outcome.endTime = engine::time::Game();
  for (const RallyCombatOutcome& earlier : next.Outcomes) {
    // Results are appended in order, so the last match has the latest end time. With an interval
    // of 5, a result at time 100 ends at 105, and a second one for the same rally at 101 ends at
    // 110, not 106.
    if (earlier.rallyEid == outcome.rallyEid) outcome.endTime = earlier.endTime;
  }
  outcome.endTime += kTimeBetweenRallyOutcomes;
  next.Outcomes.push_back(std::move(outcome));
  SetState(std::move(next));
}

void RallyStore::RemoveOldOutcomes() {
  const auto isOver = [now = engine::time::Game()](const RallyCombatOutcome& outcome) { return outcome.endTime < now; };
  // Runs every second, so the state is copied and replaced only if at least one result is really
  // over.
  if (std::ranges::none_of(GetState()->Outcomes, isOver)) return;
  State next = *GetState();
  std::erase_if(next.Outcomes, isOver);
  SetState(std::move(next));
}

// Queues a made-up tie for the given rally. It bypasses OnCombatOutcome, so no toast can follow,
// but the result expires like a real one.
void RallyStore::OnTestCombatOutcome(const TestCombatOutcome& action) {
  RallyCombatOutcome sample;
  sample.rallyEid = action.rallyEid;
  sample.combatResult = CombatResult::Tie;
  sample.attackerAid = 20000000014;
  sample.defenderAid = 20000000015;
  sample.attackerCommanderId = "artisan_02_1s";
  sample.defenderCommanderId = "shaman_01_1s";
  Queue(std::move(sample));
}

// ---- Conditions for the tutorial and quests

static bool HasPendingRally(bool isOwn) {
  // Asks for a pending rally led by the player, or with `isOwn` false for one led by somebody
  // else. Launched rallies do not count.
  return std::ranges::any_of(RallyStore::Instance().GetState()->PendingRallies, [isOwn](const auto& rally) {
    return rally->leaderEntity && (rally->leaderEntity->uid == LocalPlayerUtils::uid()) == isOwn;
  });
}

// Despite their names, all of these conditions look at pending rallies only. "ActiveRally" ignores
// the player's own rally, while "NoActiveRally" requires that there is none at all, so both are
// false when the player's rally is the only one.
static const NUEStatus rallyStatus[] = {
    {"MyActiveRally", [] { return HasPendingRally(/*isOwn=*/true); }},
    {"OwnPendingRally", [] { return HasPendingRally(/*isOwn=*/true); }},
    {"ActiveRally", [] { return HasPendingRally(/*isOwn=*/false); }},
    {"NoActiveRally", [] { return RallyStore::Instance().GetState()->PendingRallies.empty(); }}};
