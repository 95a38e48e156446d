// Map data from the backend, and flying commanders.
#include <algorithm>
#include <limits>

#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEResultsModalView.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/modes/GameModeCog.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/RandomMC.h"
#include "client/rules/world/HexUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxCriticalError.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/hud/tickers/TickerManager.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/ViewStateTracker.h"
#include "engine/core/Time.h"

using AvE::NodeType;
using engine::Vector3;
using Hux::Localizer;
using WorldShared::HexUtils;
using WylGameplay::GameModeCog;

// ---- Map data

// Whether the player may be previewing this run: they could still join it, or are on probation as a new member of the
// alliance. If not, IsPreviewingInstance may still be set, because the player left an earlier preview without joining.
static bool CanStillPreview(const AvEManager::Run& run) {
  return run && run->status == AvE::AvEStatus::Active &&
         (!AvEUtils::IsLocalPlayerParticipating(*run) || !LocalPlayerUtils::HasFulfilledNewMemberProbationPeriod());
}

// Order matters here: state tied to one map is reset first, UpdateInstanceData then fills it for
// the new map, and listeners are notified once at the end.
void AvEStore::OnSetInstanceData(const AvE::SetInstanceData& action) {
  AvEState& state = MutableState();
  const InstancePtr& instance = action.instanceData;
  // A reload of the stored map keeps selection, island looks and flights. A null map skips this
  // block while a map is stored, but the map after it finds InstanceData null and gets the reset.
  if (!state.InstanceData || (instance && instance->_id != state.InstanceData->_id)) {
    const std::int32_t width = instance ? instance->mapWidth : 0, height = instance ? instance->mapHeight : 0;
    state.SelectedNodeId = -1;
    // Both grids need the new size before UpdateInstanceData fills them. A fresh grid also drops
    // old variations, which UpdateVariationData would keep.
    state.variationMap = {width, height};
    state.openNodeMap = {width, height};
    state.travelers.clear();
  }
  if (instance && state.replayState && state.replayState->instanceId != instance->_id) state.replayState.reset();
  // After a lost session, nothing else would reset these flags.
  if (!instance) SuppressUpdates = hasRequestedPurchasesRefresh = false;
  UpdateInstanceData(instance);
  // Has to follow UpdateInstanceData, which sets AvEData to the run of this map.
  if (instance && !CanStillPreview(state.AvEData)) state.IsPreviewingInstance = false;
  Notify();
}

// Takes over a map from a load, an update or a reply, and derives the run, the grids and the
// flights from it. Callers must notify listeners afterwards. A null map is stored, but the derived
// state stays as it was.
void AvEStore::UpdateInstanceData(const InstancePtr& instance) {
  AvEState& state = MutableState();
  // Must run before the stored map is replaced below. When a map is first loaded there is nothing
  // to compare with, so its islands play no discovery sound.
  if (instance && state.InstanceData && instance->_id == state.InstanceData->_id) {
    for (const AvE::NodeData& node : instance->nodes) {
      if (!state.InstanceData->FindNode(node.nodeId)) OnNewNodeDiscovered(node);
    }
  }
  state.InstanceData = instance;
  if (!instance) return;
  state.AvEData = Manager().GetAvEData(instance->aveId);
  AvEUtils::UpdateOpenNodeMap(*instance, state.openNodeMap);
  UpdateVariationData(*instance);
  CreateTravelersIfNeeded();
  if (AvEUtils::IsLocalPlayerParticipating(*instance)) {
    constexpr std::int32_t kNoLimit = std::numeric_limits<std::int32_t>::max();
    AvEUtils::SetLastObservedTS(instance->_id, AvEUtils::GetNextNodeEventTS(instance.get(), kNoLimit, -1));
  }
}

void AvEStore::OnNewNodeDiscovered(const AvE::NodeData& node) {
  if (node.type != NodeType::Boss || node.status != AvE::NodeStatus::Revealed) return;
  const bool isKovant = PlayerFaction::IsKovant(AvEUtils::GetFactionForNode(node));
  WylGameplay::AudioManager::Play(isKovant ? "ui_ave_elite_discovered_kovant" : "ui_ave_elite_discovered_tehlani");
}

// Drops updates for other maps, and all updates while SuppressUpdates is set. Dropped maps are not
// kept for later, which is why GiveUpActiveCombat fetches the map again.
void AvEStore::OnInstanceUpdated(const InstancePtr& instance) {
  const InstancePtr& shownInstance = GetState()->InstanceData;
  if (SuppressUpdates || !shownInstance || !instance || instance->_id != shownInstance->_id) return;
  UpdateInstanceData(instance);
  Notify();
}

// ---- Island variation. Its seed is the map's end time, so players who load the same islands see them alike.

// Returns a random variation for a camp, which is slightly off the center of its hex.
static AvE::VariationData RandomVariation(RandomMC& random, const AvE::InstanceData& instance, HexPos pos,
                                          float temporalOffset) {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  const auto isTower = [&](HexDir direction) {
    const auto* node = instance.NodeAt(HexUtils::OffsetPos(pos, direction, 1));
    return node && node->type == NodeType::Tower;
  };
  constexpr Vector3 kUp(0, 1, 0);
  // Each draw advances the shared generator, so the number and order of draws shape this camp and
  // those placed after it. Changing them gives the same seed a different layout.
  const float range = random.Range(config.IslandOffsetMin, config.IslandOffsetMax);
  Vector3 offset = engine::AngleAxis(random.Next() * 360, kUp) * Vector3(0, 0, range);
  // Next to a tower, a fixed push along x replaces the random offset; with towers on both sides
  // the second line wins. The draws above still happen, so the sequence for later islands does not
  // shift.
  if (isTower(HexDir::SouthWest)) offset = {config.TowerAdjacentNodeOffset, 0, 0};
  if (isTower(HexDir::SouthEast)) offset = {-config.TowerAdjacentNodeOffset, 0, 0};
  const engine::Quaternion rotation = engine::AngleAxis(random.Next() * 360, kUp);
  const float size = glm::mix(config.IslandScaleMin, config.IslandScaleMax, random.Next());
  // Small islands are lengthened on one axis, large ones narrowed. With a maximum of 1.5, a draw
  // of 0.5 gives 1.25: size 0.9 becomes 1.125 on that axis, while size 1.2 uses 1 / 1.25 = 0.8 and
  // becomes 0.96.
  float stretch = random.Next() * (config.IslandStretchMax - 1) + 1;
  if (size > 1) stretch = 1 / stretch;
  const bool isStretchedAlongZ = random.Next() > 0.5f;
  const Vector3 scale = isStretchedAlongZ ? Vector3(size, 1, size * stretch) : Vector3(size * stretch, 1, size);
  return {AvEUtils::HexToWorld(pos) + offset, rotation, scale, temporalOffset};
}

// Chooses position, rotation and scale of new islands. Existing islands stay unchanged.
void AvEStore::UpdateVariationData(const AvE::InstanceData& instance) {
  auto& map = MutableState().variationMap;
  RandomMC random(instance.endTS);
  for (std::int32_t q = 0; q < map.Width(); ++q) {
    for (std::int32_t r = 0; r < map.Height(); ++r) {
      // Drawn before the check below, so empty and already placed hexes use up one number too.
      // RandomVariation draws more, but for new camps alone, so the order of this walk must stay
      // fixed.
      const float temporalOffset = random.Range(0.f, AvEUIConfig::Instance().IslandBobTemporalOffsetMax);
      const auto* node = instance.NodeAt({q, r});
      auto& variation = map.At(q, r);
      if (!node || variation) continue;
      variation = node->type == NodeType::Combat ? RandomVariation(random, instance, {q, r}, temporalOffset)
                                                 : AvE::VariationData(AvEUtils::HexToWorld({q, r}), engine::kNoRotation,
                                                                      Vector3(1), temporalOffset);
    }
  }
}

// ---- Flying commanders

static constexpr float kFlightSeconds = 2;

// Adds a flight for an island's battle unless a traveler already has its combat ID, so repeated
// calls add no duplicates. Needs a stored map in which the battle has already been entered.
void AvEStore::CreateTravelersIfNeeded() {
  AvEState& state = MutableState();
  const AvE::InstanceData& instance = *state.InstanceData;
  for (const AvE::NodeData& node : instance.nodes) {
    const AvE::NPCData* enemy = AvEUtils::GetFirstInCombatNPC(node);
    const auto isSameBattle = [&](const TravelerData& traveler) { return traveler.combatId == enemy->combatId; };
    if (!enemy || std::ranges::any_of(state.travelers, isSameBattle)) continue;
    const auto* attacker = AvEUtils::GetParticipant(instance, enemy->attacker);
    const auto* start = AvEUtils::FindStartNode(instance);
    const float now = engine::time::Scene();
    TravelerData& traveler = state.travelers.emplace_back();
    traveler.uid = enemy->attacker;
    traveler.combatId = enemy->combatId;
    // The last assignment that applies wins: the attacker's position, else the start island, else
    // the target itself, where the flight covers no distance.
    traveler.canpPos = node.pos;
    if (start) traveler.canpPos = start->pos;
    if (attacker) traveler.canpPos = attacker->pos;
    traveler.targetPos = node.pos;
    traveler.travelStartTime = now;
    traveler.travelEndTime = now + kFlightSeconds;
  }
}

// Takes each traveler from Enroute through Combat to Returning, at most one step per call, and
// then erases it. Needs a stored map. Calls that change no traveler's state do not notify
// listeners.
void AvEStore::UpdateTravelers() {
  AvEState& state = MutableState();
  const AvE::InstanceData& instance = *state.InstanceData;
  const float now = engine::time::Scene();
  bool isChanged = false;
  // Returns whether the traveler has to be removed.
  const auto updateTraveler = [&](TravelerData& traveler) {
    switch (traveler.state) {
      case TravelerState::Enroute:
        if (now <= traveler.travelEndTime) return false;
        traveler.state = TravelerState::Combat;
        isChanged = true;
        return false;
      case TravelerState::Combat: {
        const auto* node = instance.NodeAt(traveler.targetPos);
        // The battle counts as running while its ID is still the first one on the island.
        if (node && AvEUtils::GetFirstCombatId(*node) == traveler.combatId) return false;
        isChanged = true;
        const auto* attacker = AvEUtils::GetParticipant(instance, traveler.uid);
        // There is no flight back if the attacker is gone from the map or now stands on the island
        // that was attacked.
        if (!attacker || attacker->pos == traveler.targetPos) return true;
        traveler.canpPos = attacker->pos;
        traveler.state = TravelerState::Returning;
        traveler.returnStartTime = now;
        traveler.returnEndTime = now + kFlightSeconds;
        return false;
      }
      case TravelerState::Returning:
        if (now <= traveler.returnEndTime) return false;
        isChanged = true;
        return true;
    }
    return false;
  };
  std::erase_if(state.travelers, updateTraveler);
  if (isChanged) Notify();
}

// ---- Changes to runs

void AvEStore::OnInstanceRemoved(const std::string& instanceId) {
  if (AvEUtils::ActiveInstanceId() == instanceId && !instanceId.empty()) ClearInstance();
}

// Selection, grids and travelers stay behind. OnSetInstanceData resets them with the next map,
// because it finds InstanceData null.
void AvEStore::ClearInstance() {
  MutableState().InstanceData = nullptr;
  MutableState().AvEData = nullptr;
  Notify();
}

// Requests the profiles of all squads while the raid goes on, so that its results open with names and faces.
static void RequestProfiles(const AvE::AvEData& run) {
  for (const auto& [uid, participant] : run.participants) UserProfileStore::Instance().GetUserName(uid);
}

void AvEStore::OnAvECreated(const Run& run) {
  RequestProfiles(*run);
  GoToPendingJoin(*run);
  auto* tickers = TickerManager::Instance();
  if (!tickers || run->startedBy == LocalPlayerUtils::Name()) return;
  const auto* difficulty = AvEUtils::GetDifficultyConfig(run->aveConfigId);
  tickers->CreateAvETicker(Localizer::Substitute("ID_AVE_TICKER_RAID_STARTED")
                               .Param("startedBy", run->startedBy)
                               .Param("difficultyName", difficulty ? Localizer::GetString(difficulty->displayName) : "")
                               .Build(),
                           "0");
}

// Updates the run of the last displayed map. Returns false if `run` is a different run.
bool AvEStore::ReplaceRun(const Run& run) {
  const Run& shownRun = GetState()->AvEData;
  if (!shownRun || shownRun->aveId != run->aveId) return false;
  MutableState().AvEData = run;
  Notify();
  return true;
}

void AvEStore::OnAvEUpdated(const Run& run) {
  RequestProfiles(*run);
  ReplaceRun(run);
}

void AvEStore::OnAvEResolved(const Run& run) {
  // ReplaceRun stands first because the stored run must be updated even when the mode is not
  // active; in the other order, && would skip it.
  const bool isShown = ReplaceRun(run) && AvEUtils::IsModeActive();
  const auto* tracker = ReactiveViewLayer::ViewStateTracker::Instance();
  const bool isAtHome = tracker && (tracker->RegionReady() || tracker->WorldReady());
  auto* surfaces = UISurfaceQueueManager::Instance();
  if (!surfaces || !AvEUtils::GetLocalUserResults(*run) || (!isShown && !isAtHome)) return;
  constexpr float kTimeoutSeconds = 900;
  // Captures the ID by value because the queue can call this after the handler has returned. The
  // done callback is handed on to be called when the results close.
  const auto showResults = [aveId = run->aveId](const engine::Value&, const UISurfaceQueueManager::DoneCallback& done) {
    UISurfaceQueueManager::CallWhenClosed(AvEResultsModalView::Open(AvEResultsMode::EndedPrompt, aveId), done);
  };
  surfaces->Add(showResults, /*triggerDelay=*/0, kTimeoutSeconds);
}

// Leaves the mode, because the islands belong to the previous alliance.
void AvEStore::OnAllianceChanged(const std::shared_ptr<Hux::Zentro::Alliance>&) {
  if (AvEUtils::IsModeActive()) GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_REGION);
}

// ---- The battle that the player has begun

void AvEStore::OnCombatAdded(const std::shared_ptr<const CombatInstanceData>& combat) {
  constexpr int kFlightMS = 2000;  // lets the player see the army arrive
  const std::string& active = GetState()->ActiveCombatId;
  // A battle announced before the reply to StartCombat finds no active ID and is ignored here.
  // OnCombatStarted makes up for that by calling this method itself.
  if (active.empty() || combat->BattleKnobId != active) return;
  Hux::Coroutines::SetTimeout({this, &AvEStore::TryToJoinActiveCombat}, kFlightMS);
}

void AvEStore::TryToJoinActiveCombat() {
  // Read when the timer fires, so nothing is joined if GiveUpActiveCombat has cleared the ID in
  // the meantime.
  const std::string id = GetState()->ActiveCombatId;
  if (!id.empty()) Hux::Zentro::Hub::Find<CombatManager>()->JoinCombat(id, /*observer=*/false, /*positionHash=*/0);
}

// ---- Prices of action points

void AvEStore::CheckPurchasesRefresh() {
  const InstancePtr& instance = GetState()->InstanceData;
  // Needs a stored map. The flag keeps repeated checks from sending a second request while one is
  // under way.
  if (hasRequestedPurchasesRefresh || instance->purchaseRefreshTS >= Hux::Time::Now()) return;
  hasRequestedPurchasesRefresh = true;
  Manager().RefreshPurchases(instance->_id, [this](const std::string& error) {
    // Reset on success and failure alike, so that a later check can send a new request.
    hasRequestedPurchasesRefresh = false;
    if (error.empty()) return;
    ClearInstance();
    WylApp::NoxCriticalError::ShowError();
  });
}
