#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/combat/hud/CombatActions.h"
#include "client/region/RegionActions.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/EntityLookup.h"
#include "client/rules/world/RallyCommands.h"
#include "client/rules/world/SectorData.h"
#include "client/ui/view/Listening.h"
#include "client/ui/view/Store.h"
#include "client/world/data/PortalListening.h"
#include "client/world/data/WorldActions.h"

struct InitRallySummaryMode {};                    // the player waits for the next battle of the rally
struct RallySummaryToCombatTransitionStart {};     // the player is being taken to the next battle
struct RallySummaryToCombatTransitionComplete {};  // the player has entered a battle, and sees the summary
struct ExitRallySummaryMode {};                    // the player has left the summary

enum class RallySummaryMode { Participants, Base };  // next opponents: the participants, or the base itself
struct SetRallySummaryMode {
  RallySummaryMode mode{};
};

struct RallySummaryState {
  using Side = std::shared_ptr<WorldShared::EntityData>;

  HexPos Pos = HexPos::Invalid;  // where the rally fights
  std::string MatchmakerEID;     // entity whose group fights; empty: the player is in no rally
  Side Entity;                   // the matchmaker entity; null while unknown
  Side OpponentGroup;            // opponent of the matchmaker entity; null while unknown
  std::string WinnerEid;         // id of the winner, once the rally is over
  RallySummaryMode Mode = RallySummaryMode::Participants;
  bool CanPlayNow = false, IsObserving = false;
  bool ShowNextRoundTimer = false;  // the player is waiting for the next battle
  bool DidAutoJoin = false;         // the player was taken to this battle automatically
  bool IsCombatInProgress = false;
  bool ShouldShowSummaryOnJoin = true;  // joining a battle opens the summary
  // Once the rally is over: the health that commanders got back, by army, and the reason for each side (an id in the
  // rules, or empty).
  WorldShared::ById<WorldShared::RallyHealthBackInfo> HealthBackData;
  std::string HealthBackIdAttacker, HealthBackIdDefender;

  bool HasOutcome() const { return !WinnerEid.empty(); }
};

// Tracks the rally in which the player fights, from its first battle until the player is back at home or on the map. A
// battle in which one side is limited to a single army does not count as a rally.
class RallySummaryStore : public ReactiveViewLayer::Store<RallySummaryStore, RallySummaryState>, public Hux::Listening {
 public:
  RallySummaryStore();

 private:
  using Combat = std::shared_ptr<const CombatInstanceData>;

  void OnContinentContextChanged(const ContinentContextChanged& action);
  void OnJoinedCombat(const Combat& combat);
  void OnRallyEnded(const PortalManager::Properties&, const WorldShared::RallyEndedMessage& message);
  void OnInit(const InitRallySummaryMode&);
  void OnTransitionStart(const RallySummaryToCombatTransitionStart&);
  void OnTransitionComplete(const RallySummaryToCombatTransitionComplete&);
  void OnExit(const ExitRallySummaryMode&) { ObserveSector({}); }
  void OnCombatPhase(const CombatPhase& action);
  void OnSetMode(const SetRallySummaryMode& action);
  void OnWorldInitialized(const WorldInitialized&) { Reset(); }
  void OnRegionInitialized(const RegionInitialized&) { Reset(); }
  void Reset();
  void OnEntitiesChanged();
  bool UpdateSides(State& state) const;  // returns whether anything has changed
  void ObserveSector(std::optional<WorldShared::SectorPos> sector);
  void ObserveHex(HexPos pos);

  std::shared_ptr<ClientContinentContext> context;
  PortalListening messages_;
  std::optional<WorldShared::SectorPos> observedSector_;  // sector of both sides, which is kept up to date
};
