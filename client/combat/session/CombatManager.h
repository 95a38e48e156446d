#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/combat/session/CombatAPI.h"
#include "client/combat/session/CombatManagerChannel.h"
#include "client/core/runtime/Action.h"
#include "client/core/simulation/FrameRecord.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/HexPos.h"
#include "client/sdk/hub/SubSystem.h"

namespace WylGameplay {
class CombatLordContext;
struct CombatJoinInit;
struct CombatModeInit;
}  // namespace WylGameplay
class KeptResults;

enum class CombatInstanceState { Unknown, Ended, ArmyResultsReady };

// Tracks the battles that the player takes part in, which the backend sends at login and in pushes, and lets the player
// enter and leave battles.
class CombatManager : public Hux::Zentro::SubSystem {
 public:
  using Combat = std::shared_ptr<const CombatInstanceData>;
  using SimContextType = SimBridge::enSimContextTypes;
  using Results = std::map<std::int64_t, CombatParticipantResultData>;  // by the players' ids

  // Types of the battle server's messages, and the subtype of its snapshots.
  static constexpr const char* CombatSnapshot = "CombatSnapshot";
  static constexpr const char* CombatEventSimTick = "CombatEventSimTick";
  static constexpr const char* CombatEventReflect = "CombatEventReflect";
  static constexpr const char* CombatSubscriberCount = "CombatSubscriberCount";
  static constexpr const char* CombatLatencyCheck = "latency";
  static constexpr const char* SnapshotFull = "SnapshotFull";
  static constexpr const char* ERROR_COMBAT_NOT_FOUND = "combat_not_found";  // reply to FetchCombat for unknown battles

  // ---- Known battles
  const std::vector<Combat>& Combats() const { return combats; }

  Hux::Action<const std::vector<Combat>&> OnFetchedCombatsComplete;
  Hux::Action<const Combat&> OnCombatAdded;
  Hux::Action<const Combat&> OnCombatUpdated;  // a battle's record was replaced
  Hux::Action<const CombatOutcomeEvent&> OnCombatOutcome;
  Hux::Action<const std::string&> OnCombatRemoved;  // the battle's id
  Hux::Action<const Combat&> OnJoinedCombat;

  // Returns null if the battle is unknown. With `fetch`, also requests an unknown battle from the backend.
  Combat GetCombat(std::string_view battleKnobId, bool fetch);
  int GetCombatIndex(std::string_view battleKnobId) const;  // -1: none
  Combat GetCombatByUid(std::int64_t uid) const;            // the first one found, or null
  int GetNumCombatsByUid(std::int64_t uid) const;
  // Returns the local player's battle on the map, which may be over, or null.
  Combat GetCombatByCommanderId(std::string_view commanderId) const;
  bool IsLocalCommanderInCombat(std::string_view commanderId) const;
  static bool HasLocalCombats();                                 // whether the player takes part in any
  static bool ValidateCombat(const CombatInstanceData& combat);  // whether the battle can still be running
  static std::int32_t GetElapsedSeconds(const CombatInstanceData& combat);

  void AddCombat(Combat combat);  // replaces a battle with the same ID
  Combat AddCombatFromFetch(const Json& jsonValue);
  void RemoveCombat(const std::string& battleKnobId);
  void RemoveAllNonLocalCombats();
  void CombatOutcome(const CombatOutcomeEvent& outcome);  // call when a battle is over
  void Sync(Hux::Action<const std::vector<Combat>&> callback);
  // The callback receives null if there is no such battle. It is not called if the battle is being fetched already.
  void FetchCombat(const std::string& battleKnobId, bool includeDebugCombats, Hux::Action<const Combat&> callback);
  // Whether the battle is being fetched. Meanwhile, JoinCombat ignores it.
  bool IsFetching(std::string_view battleKnobId) const { return m_fetchesInProgress.contains(battleKnobId); }

  CombatInstanceState GetCombatState(std::string_view battleKnobId) const;
  void UpdateCombatState(const std::string& battleKnobId, CombatInstanceState state);  // the state never goes back
  void ToggleNotification(const std::string& battleKnobId, bool isShort) {
    notificationShortened[battleKnobId] = isShort;
  }
  bool GetNotificationState(std::string_view battleKnobId) const;  // whether the battle's notification is shortened

  // ---- The battle that the player is in
  const std::string& ActiveBattleKnobId() const { return activeBattleKnobId; }  // empty: none
  HexPos ActiveBattlePosition() const { return activeBattlePosition; }
  void ClearActiveBattlePosition() { activeBattlePosition = HexPos::Invalid; }
  std::shared_ptr<WylGameplay::CombatLordContext> GetActiveCombatLordContext() const;

  std::shared_ptr<WylGameplay::CombatLordContext> CachedCombatContext;  // previous battle, kept to reuse its scene
  bool UseExistingScene = false;  // the next battle uses the scene that is already loaded

  // Takes the player into a battle, to fight or to watch. Fetches an unknown battle first, and then calls back with
  // whether it exists. For known battles, the callback is not called.
  void JoinCombat(const std::string& battleKnobId, bool observer, std::int32_t positionHash,
                  SimContextType type = SimBridge::SIMCTXT_None, Hux::Action<bool> callback = {});
  void JoinCombat(const WylGameplay::CombatJoinInit& request);
  // Returns how the player's client runs the battle, which also decides what the HUD shows.
  static SimContextType ContextTypeOf(const CombatInstanceData& combat, const WylGameplay::CombatJoinInit& request);
  void LeaveCombat(std::string_view battleKnobId);
  // Ends the active battle and forgets it. Reports its results to the backend, unless `results` is null or a battle
  // server does so. The device stores the results and sends them again until the backend responds, even after a
  // restart. `callback` is called after the response, or immediately if there is nothing to report. It is not called if
  // there is no active battle, or no connection to report the results.
  void EndActiveCombat(const Results* results, Hux::Action<> callback);
  // Removes a battle, and ends it if the player is in it. Returns whether the player was in it.
  bool TryToEndActiveLocalCombat(const std::string& battleKnobId);

  // Calls back with null if there is no replay.
  void FetchCombatReplay(const std::string& battleId, Hux::Action<const Json&> callback);
  // Returns false if the data is damaged, or the game mode is changing. During a campaign battle, asks the player
  // first.
  bool StartReplay(std::string_view replayData);

  // Fetches the scores of running battles, including those of other players. The callback receives an error message or
  // an empty string, and the response or null. Failures have no other effect.
  void FetchLiveScore(const CombatLiveScoreQuery& query, CombatAPI::OnLiveScore callback);
  // Requests the token that the battle server requires.
  void CombatServicePrepQuery(const CombatPrepareQueryReply& query, CombatAPI::OnData callback);

  // ---- Debug battles, on a backend that allows cheats
  // The callback receives whether the battle begins.
  void StartDebugCombat(const WylGameplay::CombatModeInit& init, Hux::Action<bool> callback);
  // The callback receives the records of the running debug battles, or null if the request failed.
  void getDebugCombats(Hux::Action<const Json&> callback);

  // ---- For the hub
  void Initialize(const Hux::Zentro::Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnEnteredBackground() override;
  void OnEnteredForeground() override;
  void Async(const std::string& message, const Json& payload) override;
  void Dispose() override { m_channel.reset(); }

 private:
  void OnFetchedCombats(const std::string& error, const Json& list);
  void EnterBattle(const Combat& combat, const WylGameplay::CombatJoinInit& request);
  static KeptResults StoredResults();  // returns the results that still have to be sent
  void SendStoredResults(const std::string& id, const Hux::Action<>& callback);
  bool IsOverOnThisDevice(std::string_view battleKnobId) const;  // whether the battle's results still have to be sent

  std::vector<Combat> combats;
  std::map<std::string, Combat, std::less<>> localCombatsByCommanderId;
  std::map<std::string, CombatInstanceState, std::less<>> combatStates;
  std::map<std::string, bool, std::less<>> notificationShortened;
  std::set<std::string, std::less<>> m_fetchesInProgress;
  std::set<std::string, std::less<>> m_failedFetches;
  std::string activeBattleKnobId;
  HexPos activeBattlePosition{0, 0};
  std::optional<CombatAPI> _api;
  std::optional<CombatManagerChannel> m_channel;
};
