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
struct RallySummaryToCombatTransitionStart {};     // he is taken there
struct RallySummaryToCombatTransitionComplete {};  // he can fight in it
struct ExitRallySummaryMode {};                    // he looks at the rally no longer

enum class RallySummaryMode { Participants, Base };  // of a base that is defended: its defenders, or itself
struct SetRallySummaryMode {
  RallySummaryMode mode{};
};

struct RallySummaryState {
  using Side = std::shared_ptr<WorldShared::EntityData>;

  HexPos Pos = HexPos::Invalid;  // where the rally fights
  std::string MatchmakerEID;     // of the entity whose group fights; empty: the player is in no rally
  Side Entity, OpponentGroup;    // that entity, and the one whose group is against it; null while unknown
  std::string WinnerEid;         // one of them, once the rally is over
  RallySummaryMode Mode = RallySummaryMode::Participants;
  bool CanPlayNow = false, IsObserving = false;
  bool ShowNextRoundTimer = false;  // he waits for the next battle
  bool DidAutoJoin = false;  // he need not ask for the next battle
  bool IsCombatInProgress = false;
  bool ShouldShowSummaryOnJoin = false;  // who has tapped "Fight" is there to fight
  // Once it is over, what the commanders got back, by their armies; and why, for each side: a row of the rules or empty.
  WorldShared::ById<WorldShared::RallyHealthBackInfo> HealthBackData;
  std::string HealthBackIdAttacker, HealthBackIdDefender;

  bool HasOutcome() const { return !WinnerEid.empty(); }
};

// Knows the rally that the player fights in, from its first battle until he is back at home or on the map. One against
// one is no rally.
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
  void OnExit(const ExitRallySummaryMode&) { Observe({}); }
  void OnCombatPhase(const CombatPhase& action);
  void OnSetMode(const SetRallySummaryMode& action);
  void OnWorldInitialized(const WorldInitialized&) { Forget(); }
  void OnRegionInitialized(const RegionInitialized&) { Forget(); }
  void Forget();
  void FollowSides();
  bool FindSides(State& state) const;  // whether there is news of them
  void Observe(std::optional<WorldShared::SectorPos> sector);
  void ObservePlace(HexPos pos);

  std::shared_ptr<ClientContinentContext> context;
  PortalListening messages_;
  std::optional<WorldShared::SectorPos> observed_;  // kept fresh, as both sides are there
};
