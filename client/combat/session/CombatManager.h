#pragma once

#include <cstdint>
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

enum class CombatInstanceState { Unknown, Ended, ArmyResultsReady };

// Knows the battles that the player has a part in, and takes him into them and out again. The backend tells of them at
// the login, and by pushes.
class CombatManager : public Hux::Zentro::SubSystem {
 public:
  using Combat = std::shared_ptr<const CombatInstanceData>;
  using SimContextType = SimBridge::enSimContextTypes;
  using Results = std::map<std::int64_t, CombatParticipantResultData>;  // by the players' ids

  // ---- The battles there are
  const std::vector<Combat>& Combats() const { return combats; }

  Hux::Action<const std::vector<Combat>&> OnFetchedCombatsComplete;
  Hux::Action<const Combat&> OnCombatAdded;
  Hux::Action<const Combat&> OnCombatUpdated;  // another record took its place
  Hux::Action<const CombatOutcomeEvent&> OnCombatOutcome;
  Hux::Action<const std::string&> OnCombatRemoved;  // its id
  Hux::Action<const Combat&> OnJoinedCombat;

  // Null while the battle is not known; `fetch` then asks for it.
  Combat GetCombat(std::string_view battleKnobId, bool fetch);
  int GetCombatIndex(std::string_view battleKnobId) const;  // -1: none
  Combat GetCombatByUid(std::int64_t uid) const;            // the first; null when he fights nowhere
  int GetNumCombatsByUid(std::int64_t uid) const;
  Combat GetCombatByCommanderId(std::string_view commanderId) const;  // of this player; it may be over
  bool IsLocalCommanderInCombat(std::string_view commanderId) const;
  static bool HasLocalCombats();                                 // whether the player has a part in one
  static bool ValidateCombat(const CombatInstanceData& combat);  // it can still be going on
  static std::int32_t GetElapsedSeconds(const CombatInstanceData& combat);

  void AddCombat(Combat combat);  // or replaces the one of that id
  Combat AddCombatFromFetch(const Json& jsonValue);
  void RemoveCombat(const std::string& battleKnobId);
  void RemoveAllNonLocalCombats();
  void CombatOutcome(const CombatOutcomeEvent& outcome);  // a battle is over
  void Sync(Hux::Action<const std::vector<Combat>&> callback);
  // The callback hears null when there is none. Nobody is called when the battle is being fetched already.
  void FetchCombat(const std::string& battleKnobId, bool includeDebugCombats, Hux::Action<const Combat&> callback);

  CombatInstanceState GetCombatState(std::string_view battleKnobId) const;
  void UpdateCombatState(const std::string& battleKnobId, CombatInstanceState state);  // it never goes back
  void ToggleNotification(const std::string& battleKnobId, bool isShort) {
    notificationShortened[battleKnobId] = isShort;
  }
  bool GetNotificationState(std::string_view battleKnobId) const;  // whether it is short

  // ---- The battle that the player is in
  const std::string& ActiveBattleKnobId() const { return activeBattleKnobId; }  // empty: none
  HexPos ActiveBattlePosition() const { return activeBattlePosition; }
  void ClearActiveBattlePosition() { activeBattlePosition = HexPos::Invalid; }
  std::shared_ptr<WylGameplay::CombatLordContext> GetActiveCombatLordContext() const;

  std::shared_ptr<WylGameplay::CombatLordContext> CachedCombatContext;  // kept from one mode to the next
  bool UseExistingScene = false;                                        // the next battle has the ground of this one

  // Takes the player there, to fight or to watch. The callback hears whether a battle that was not known is there;
  // without one the player is told when it is over.
  void JoinCombat(const std::string& battleKnobId, bool observer, std::int32_t positionHash,
                  SimContextType type = SimBridge::SIMCTXT_None, Hux::Action<bool> callback = {});
  void JoinCombat(const WylGameplay::CombatJoinInit& request);
  void LeaveCombat(std::string_view battleKnobId);
  // Tells the backend what came of the battle, unless `results` is null or a server knows better, and forgets it. Where
  // nobody answers, the device keeps that and tells again, if need be in another run; `callback` hears of the answer.
  void EndActiveCombat(const Results* results, Hux::Action<> callback);
  bool TryToEndActiveLocalCombat(const std::string& battleKnobId);  // true: the player was in it

  void FetchCombatReplay(const std::string& battleId, Hux::Action<const Json&> callback);  // null: there is none
  bool StartReplay(std::string_view replayData);                                           // false: it is damaged

  // How battles of anybody stand. The callback takes what went wrong, or nothing, and the reply, or null; a failure
  // bothers nobody else.
  void FetchLiveScore(const CombatLiveScoreQuery& query, CombatAPI::OnLiveScore callback);
  // Asks for the token that the battle server wants to see.
  void CombatServicePrepQuery(const CombatPrepareQueryReply& query, CombatAPI::OnData callback);

  // ---- For who works on the game: battles of his own, on a backend that allows cheats
  void StartDebugCombat(const WylGameplay::CombatModeInit& init, Hux::Action<bool> callback);  // whether it begins
  void getDebugCombats(Hux::Action<const Json&> callback);  // the records of those that run; null without an answer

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
  static void KeepResults(const Combat& combat, const Json& results);  // null while he fights
  void SendKeptResults(const Hux::Action<>& callback);
  bool IsOverHere(std::string_view battleKnobId) const;  // and the backend has not heard of it yet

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
