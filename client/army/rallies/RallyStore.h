#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/army/march/MarchActions.h"
#include "client/army/rallies/RallyActions.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/world/RallyCommands.h"
#include "client/rules/world/SectorData.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/ui/view/Listening.h"
#include "client/ui/view/Store.h"
#include "client/world/data/PortalListening.h"
#include "client/world/data/WorldActions.h"

// How a battle of a rally ended.
struct RallyCombatOutcome {
  float endTime = 0;  // game time at which the outcome is removed from the state
  std::string rallyEid;
  CombatResult combatResult = CombatResult::None;
  std::int64_t attackerAid = 0, attackerUid = 0, defenderAid = 0, defenderUid = 0;
  std::string attackerEid, attackerCommanderId, defenderEid, defenderCommanderId;
  std::int32_t sacredSiteVictoryPoints = 0;

  static void describe(auto& type) {
    Fields<&RallyCombatOutcome::rallyEid, &RallyCombatOutcome::combatResult, &RallyCombatOutcome::attackerAid,
           &RallyCombatOutcome::attackerUid, &RallyCombatOutcome::attackerEid, &RallyCombatOutcome::attackerCommanderId,
           &RallyCombatOutcome::defenderAid, &RallyCombatOutcome::defenderUid, &RallyCombatOutcome::defenderEid,
           &RallyCombatOutcome::defenderCommanderId, &RallyCombatOutcome::sacredSiteVictoryPoints>(type);
  }
};

struct RallyState {
  using Context = WorldShared::ContinentContext;
  using Rally = std::shared_ptr<const WorldShared::ActiveRallyData>;
  using Rallies = std::vector<Rally>;

  std::vector<RallyCombatOutcome> Outcomes;  // outcomes of recent battles
  Rallies PendingRallies;                    // still gathering
  Rallies LaunchedRallies;                   // on their way, or in battle
  Rallies BaseDefenseRallies;                // enemy rallies against the alliance's bases; `leaderEntity` is the base
  Rallies SSDefenseRallies;                  // sites of the alliance that can be reinforced
  Rally CurrentPendingRally;                 // the rally whose details were opened last; null: none yet

  Rallies GetJoinableRallies(const Context& context) const;
  Rallies GetWatchableRallies(const Context& context) const;
  static Rallies GetRalliesInCombat(const Context& context, const Rallies& rallyList, bool inCombat);
};

// Tracks the rallies that concern the player's alliance, from messages of the world server and from the armies on the
// map, and carries out the player's orders for them. Records never change; an updated rally gets a new record.
class RallyStore : public ReactiveViewLayer::Store<RallyStore, RallyState>, public Hux::Listening {
 public:
  using Entity = std::shared_ptr<WorldShared::EntityData>;
  static constexpr float kTimeBetweenRallyOutcomes = 3;        // seconds
  static constexpr std::int32_t kRallyEntityRefreshTime = 30;  // seconds

  RallyStore();

  // Returns the leader of a rally. If its record is missing or outdated, returns null, requests a new one, and notifies
  // listeners once that arrives.
  Entity TryGetRallyEntity(const std::string& eid);

 private:
  enum Kind { Pending, Launched, BaseDefense, SSDefense, KindCount };
  struct Entry {
    State::Rally rally;
    std::optional<WorldShared::SectorPos> observedSector;  // sector that is kept up to date for this rally
  };
  using Data = WorldShared::ActiveRallyData;
  using Given = std::vector<std::shared_ptr<Data>>;
  using Alliance = std::shared_ptr<Hux::Zentro::Alliance>;

  void OnContinentContextChanged(const ContinentContextChanged& action);
  void OnWorldInitialized(const WorldInitialized&) { inWorld = true; }
  void OnWorldShutdown(const WorldShutdown&) { inWorld = false; }

  // ---- Adding and removing rallies
  void OnSetActiveRallies(const SetActiveRallies& action);
  void OnSetPendingRallies(const SetPendingRallies& action);
  void OnRallyStarted(const PortalManager::Properties&, const WorldShared::RallyStartedMessage& message);
  void OnRallyCanceled(const PortalManager::Properties&, const WorldShared::RallyCanceledMessage& message);
  void OnRallyIncoming(const PortalManager::Properties&, const WorldShared::RallyIncomingMessage& message);
  void OnControlPointClaimed(const PortalManager::Properties&, const WorldShared::ControlPointClaimedMessage& message);
  void OnLeaveAlliance(const Alliance&);
  void OnAllianceChanged(const Alliance& alliance);
  Kind KindOf(const Data& rally) const;
  void Add(Kind kind, Data rally);
  void AddNew(Kind kind, const Data& rally);  // also publishes the change
  void Remove(Kind kind, std::size_t index);
  void Clear(Kind kind);
  void Publish();

  // ---- Updates
  void MarkCachesDirty() { areCachesDirty = true; }
  void OncePerSecond();
  bool TryToUpdatePendingRallies();  // updates all lists, not only pending rallies; true: something has changed
  bool Refresh(Kind kind);
  bool UpdateRecords(Kind kind, Data& rally) const;  // reads records from the caches; false: the rally is over
  void UpdateParticipants(Kind kind, Data& rally, bool isNew) const;
  std::vector<Entity> RetrieveIncomingRalllies(const WorldShared::EntityData& leader) const;
  bool ExpirePendingRallies();

  void OnCombatOutcome(const PortalManager::Properties&, const RallyCombatOutcome& outcome);
  void OnTestCombatOutcome(const TestCombatOutcome& action);
  void Queue(RallyCombatOutcome outcome);
  void RemoveOldOutcomes();

  // ---- The player's orders
  void OnAssembleAndStartRally(const MarchBuilder::AssembleAndStartRally& action);
  void OnRallyJoinClicked(const RallyJoinClicked& action);
  void OnTryToReinforce(const TryToReinforce& action);
  void OnLaunchRally(const LaunchRally& action);
  void Launch(const std::string& eid) const;
  bool AnyMembersJoiningRally(const WorldShared::EntityData& leader) const;
  void OnCancelRally(const CancelRally& action);
  void OnRallyGotoClicked(const RallyGotoClicked& action);
  void OnChangeRallyMatchType(const ChangeRallyMatchType& action);
  void OnShowPendingRallyDetails(const ShowPendingRallyDetails& action);
  void OnShowPendingBaseDefenseRallyDetails(const ShowPendingBaseDefenseRallyDetails& action);
  void OnShowPendingSSSDefenseRallyDetails(const ShowPendingSSSDefenseRallyDetails& action);
  void OnShowPendingRallyDetailsHack(const ShowPendingRallyDetailsHack&);
  void OnOpenRallyMemberList(const OpenRallyMemberList& action);
  void OnOpenRallyBattleList(const OpenRallyBattleList& action);
  void ShowDetails(const State::Rally& rally, ArmySelect::TargetInfo target);

  std::shared_ptr<ClientContinentContext> context;  // null until there is a continent
  PortalListening messages_;
  std::array<std::vector<Entry>, KindCount> lists_;
  bool inWorld = false;  // the map is open
  bool areCachesDirty = false;
};
