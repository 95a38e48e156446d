/*
 * Keeps the state of one rally in step with the map, the joined battles and the message that ends
 * it. Joining a battle supplies the id of the matchmaker entity, from which UpdateSides finds both
 * sides among the continent's entities. OnRallyEnded then replaces them with the final records and
 * sets the winner, after which changes on the map no longer touch them. The handlers copy the
 * current state, alter the copy and hand it to SetState. Alongside the state, one sector of the
 * map is kept under observation.
 */
#include "client/army/rallies/RallySummaryStore.h"

#include <algorithm>
#include <utility>

#include "client/combat/hud/results/CombatRallySummaryPopup.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/core/data/JSON.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/SectorDataRequester.h"

using Hux::Zentro::Hub;
using WorldShared::EntityData;

RallySummaryStore::RallySummaryStore() {
  RegisterHandler(&RallySummaryStore::OnContinentContextChanged);
  RegisterHandler(&RallySummaryStore::OnInit);
  RegisterHandler(&RallySummaryStore::OnTransitionStart);
  RegisterHandler(&RallySummaryStore::OnTransitionComplete);
  RegisterHandler(&RallySummaryStore::OnExit);
  RegisterHandler(&RallySummaryStore::OnCombatPhase);
  RegisterHandler(&RallySummaryStore::OnSetMode);
  RegisterHandler(&RallySummaryStore::OnWorldInitialized);
  RegisterHandler(&RallySummaryStore::OnRegionInitialized);
}

void RallySummaryStore::OnContinentContextChanged(const ContinentContextChanged& action) {
  // The battle listener and the message subscription below are renewed on every change, with or
  // without a context, so the old ones have to go first or an event could be handled twice.
  StopListening();
  messages_.Stop();
  context = action.context;
  if (context) Listen(context->caches().entityLookup.onChanged, &RallySummaryStore::OnEntitiesChanged);
  Listen<CombatManager>(&CombatManager::OnJoinedCombat, &RallySummaryStore::OnJoinedCombat);
  messages_.Subscribe<WorldShared::RallyEndedMessage>("rallyEnded", {this, &RallySummaryStore::OnRallyEnded});
}

// ---- Both sides

// Whether one side is limited to one army. Such a fight is no rally.
static bool IsFightOfSingleArmy(const RallySummaryState& state) {
  // A side that is still unknown or has no group does not count as limited, so the answer can turn
  // to true once that side shows up.
  const auto isLimitedToOneArmy = [](const RallySummaryState::Side& side) {
    return side && side->groupData && side->groupData->maxParticipants == 1;
  };
  return isLimitedToOneArmy(state.Entity) || isLimitedToOneArmy(state.OpponentGroup);
}

// Updates both sides after entities on the map have changed.
void RallySummaryStore::OnEntitiesChanged() {
  State state = *GetState();
  // Read before UpdateSides fills the gaps: the check for a single army is made only if a side was
  // missing until now.
  const bool wasUnknown = !state.Entity || !state.OpponentGroup;
  if (!UpdateSides(state)) return;
  // Not while the summary is open, because it would stay open without any content.
  if (wasUnknown && !CombatRallySummaryPopup::IsShowing() && IsFightOfSingleArmy(state)) return Reset();
  SetState(std::move(state));
}

// Looks up the matchmaker first, because its group names the opponent, which can then be found in
// the same pass. An entity that is missing or has no group leaves its side as it was, so a known
// side survives when its entity leaves the map. Once there is an outcome nothing is updated, which
// preserves the final records.
bool RallySummaryStore::UpdateSides(State& state) const {
  if (!context || state.MatchmakerEID.empty() || state.HasOutcome()) return false;
  const auto updateSide = [&](const std::string& eid, State::Side& side) {
    const auto found = context->continent().TryGetEntity(eid);
    // Compares pointers, so an entity that was altered in place does not count as a change.
    if (!found || found == side || !found->groupData) return false;
    side = found;
    return true;
  };
  const bool hasEntityChanged = updateSide(state.MatchmakerEID, state.Entity);
  // Both updates run before the || below, which would otherwise skip the opponent whenever the
  // entity had changed.
  const bool hasOpponentChanged = state.Entity && updateSide(state.Entity->groupData->opponentId, state.OpponentGroup);
  return hasEntityChanged || hasOpponentChanged;
}

// Gives up the old sector before taking a reference on the new one, so this store holds at most
// one. An empty value only releases.
void RallySummaryStore::ObserveSector(std::optional<WorldShared::SectorPos> sector) {
  auto* sectors = SectorDataRequester::GetInstance();
  if (!sectors) return;
  if (observedSector_) sectors->RemoveObservedSectorRef(*observedSector_);
  observedSector_ = sector;
  if (observedSector_) sectors->AddObservedSectorRef(*observedSector_);
}

void RallySummaryStore::ObserveHex(HexPos pos) {
  // A position that is not valid on the continent keeps the sector observed so far instead of
  // releasing it.
  if (!context || !WorldShared::ContinentUtils::IsValidPos(*context, pos)) return;
  ObserveSector(WorldShared::ContinentUtils::HexToSector(*context, pos));
}

void RallySummaryStore::Reset() {
  ObserveSector({});
  // The default state has an empty MatchmakerEID, which also stops UpdateSides from looking for
  // sides.
  SetState({});
}

// Returns `Base` once all defenders of a base are done, because the next battle is against the base itself.
static RallySummaryMode ModeFor(const RallySummaryState::Side& side) {
  if (!side || side->type != WorldShared::EntityType::Base) return RallySummaryMode::Participants;
  // all_of is true for an empty list, so a base whose group has no participants counts as
  // undefended, just like one without a group.
  const bool isUndefended = !side->groupData || std::ranges::all_of(side->groupData->participants,
                                                                    &WorldShared::RallyUtils::IsParicipantDone);
  return isUndefended ? RallySummaryMode::Base : RallySummaryMode::Participants;
}

void RallySummaryStore::OnSetMode(const SetRallySummaryMode& action) {
  State state = *GetState();
  state.Mode = action.mode;
  SetState(std::move(state));
}

// ---- Battles

void RallySummaryStore::OnJoinedCombat(const Combat& combat) {
  // Without the feature or world data the state stays as it is, whereas an empty matchmaker below
  // means a battle outside a rally and clears it.
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::COMBAT_RALLY_SUMMARY_MODE) || !combat->WorldData) return;
  const WorldCombatData& worldData = *combat->WorldData;
  if (worldData.matchmakerEntity.empty()) return Reset();
  State state = *GetState();
  if (worldData.matchmakerEntity == state.MatchmakerEID) {
    // This is a further battle of the same rally, so sides and sector are kept. A battle of other
    // players opens the summary only if the player was taken there automatically.
    state.ShouldShowSummaryOnJoin = state.DidAutoJoin || combat->GetPlayerByUid(LocalPlayerUtils::uid());
    state.Mode = ModeFor(state.Entity);
    return SetState(std::move(state));
  }
  // Nothing of the former rally may carry over. The id has to be set before UpdateSides, and the
  // sides have to be looked up before the single-army check and ModeFor read them.
  state = {};
  state.MatchmakerEID = worldData.matchmakerEntity;
  state.Pos = worldData.pos;
  UpdateSides(state);
  // If a side is still unknown here, OnEntitiesChanged repeats this check when it turns up.
  if (IsFightOfSingleArmy(state)) return Reset();
  ObserveHex(state.Pos);
  state.Mode = ModeFor(state.Entity);
  SetState(std::move(state));
}

void RallySummaryStore::OnInit(const InitRallySummaryMode&) {
  State state = *GetState();
  // OnExit gave the sector up, so it has to be observed again while the player waits.
  ObserveHex(state.Pos);
  state.Mode = ModeFor(state.Entity);
  state.ShowNextRoundTimer = !state.HasOutcome();
  state.CanPlayNow = state.IsObserving = state.DidAutoJoin = state.IsCombatInProgress = false;
  SetState(std::move(state));
}

void RallySummaryStore::OnTransitionStart(const RallySummaryToCombatTransitionStart&) {
  State state = *GetState();
  // OnJoinedCombat reads this flag when the next battle of the rally is joined; OnInit clears it
  // again.
  state.DidAutoJoin = true;
  state.ShowNextRoundTimer = false;
  SetState(std::move(state));
}

void RallySummaryStore::OnTransitionComplete(const RallySummaryToCombatTransitionComplete&) {
  State state = *GetState();
  state.CanPlayNow = true;
  const auto& knob = WylCombatSim::SimulacrumDepot::GetInstance()->GetCurrentKnob();
  // Without a current knob the player does not count as an observer.
  state.IsObserving = knob && knob->simContextType == SimBridge::SIMCTXT_Combat_SimObserver;
  SetState(std::move(state));
}

void RallySummaryStore::OnCombatPhase(const CombatPhase& action) {
  State state = *GetState();
  // Relies on the order of the phase values: those from kCP_Combat1 to kCP_Overtime, both
  // included, count as fighting.
  state.IsCombatInProgress = action.phase >= SimBridge::kCP_Combat1 && action.phase <= SimBridge::kCP_Overtime;
  SetState(std::move(state));
}

// ---- End of the rally

static RallySummaryState::Side ReadSide(const std::string& text) {
  // Returns a new object and never null, so OnRallyEnded can dereference both sides without a
  // check.
  return std::make_shared<EntityData>(engine::ReadRecord<EntityData>(Hux::JSON::Parse(text), "a side of a rally"));
}

// Stores how much health the commanders of one side got back. Returns the reason if any of them gained health,
// otherwise an empty string.
static std::string AddHealthBack(RallySummaryState& state, const EntityData& side) {
  const auto& healing = BalanceDataFacade::Instance().Section(&BalanceData::commanderHealing);
  std::string reason;
  if (!side.groupData) return reason;
  for (const WorldShared::ParticipantData& participant : side.groupData->participants) {
    if (participant.healthBackId.empty()) continue;
    const auto* refund = healing.GetHealthBackData(participant.healthBackId);
    const float health = WorldShared::CombatUtils::CalculateCommanderHealth(participant.buildingHealthData, refund);
    // Recorded even if the rules have no entry for the id; such an id just cannot become the
    // reason below.
    state.HealthBackData[participant.eid] = {participant.eid, participant.healthBackId, participant.preHealthBackHealth,
                                             health};
    // The first participant with a refund above zero supplies the reason for the whole side, and
    // later ones do not replace it.
    if (reason.empty() && refund && refund->HealthRefund > 0) reason = participant.healthBackId;
  }
  return reason;
}

void RallySummaryStore::OnRallyEnded(const PortalManager::Properties&, const WorldShared::RallyEndedMessage& message) {
  State state = *GetState();
  // The message is matched by the ids of both sides, so they must be known. Once a winner is set,
  // further end messages are ignored.
  if (!state.Entity || !state.OpponentGroup || state.HasOutcome()) return;
  // The message may be about another rally, which shows when neither side is its winner.
  if (message.winnerEid != state.Entity->eid && message.winnerEid != state.OpponentGroup->eid) return;
  const State::Side attacker = ReadSide(message.attackerEntityBlob);
  const State::Side defender = ReadSide(message.defenderEntityBlob);
  state.HealthBackData.clear();
  state.HealthBackIdAttacker = AddHealthBack(state, *attacker);
  state.HealthBackIdDefender = AddHealthBack(state, *defender);
  // The message orders the sides by attacker and defender, the state by matchmaker and opponent.
  // If "camp" is the matchmaker and "mates" attacked, the attacker becomes OpponentGroup and the
  // defender Entity. The two health-back reasons stay sorted by attacker and defender.
  const bool isOpponentAttacker = state.OpponentGroup->eid == attacker->eid;
  state.OpponentGroup = isOpponentAttacker ? attacker : defender;
  state.Entity = isOpponentAttacker ? defender : attacker;
  state.WinnerEid = message.winnerEid;
  state.CanPlayNow = state.ShowNextRoundTimer = state.IsCombatInProgress = false;
  SetState(std::move(state));
}
