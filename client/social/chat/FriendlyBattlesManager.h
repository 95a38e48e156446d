#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

// A friendly battle that a member offers to the alliance, as the backend describes it.
struct FBData {
  std::string fbId;        // also the id of the battle
  std::int64_t cbuid = 0;  // uid of the player who offers it
  std::string cbSelectedCommanderId, cbSelectedDeckId;
  std::int64_t chaluid = 0;  // uid of the player who accepts it
  std::string chalSelectedCommanderId, chalSelectedDeckId;
  std::string messageID;

  static void describe(auto& type) {
    Fields<&FBData::fbId, &FBData::cbuid, &FBData::cbSelectedCommanderId, &FBData::cbSelectedDeckId, &FBData::chaluid,
           &FBData::chalSelectedCommanderId, &FBData::chalSelectedDeckId, &FBData::messageID>(type);
  }
};

enum class ChatFBState { Waiting, InCombat, Replay };

// Tracks the friendly battles that alliance members offer each other, and opens the one that the local player is
// waiting for.
class FriendlyBattlesManager : public Hux::Zentro::SubSystem, public Hux::Zentro::Updatable {
 public:
  // Gets an error text for the player, or "".
  using OnDone = Hux::Action<const std::string&>;

  // Offers a battle to the alliance, or accepts one. The player joins it automatically once it begins.
  void ShareFriendlyBattleChallenge(const std::string& commanderId, const std::string& deckId, OnDone callback);
  void StartFriendlyBattlesCombat(const FBData& fbData, OnDone callback);

  ChatFBState GetBattleState(std::string_view id) const;  // Waiting if unknown
  // These are false for an unknown battle.
  bool IsPendingCombat(std::string_view id) const { return IsKnownAs(ChatFBState::Waiting, id); }
  bool IsActiveCombat(std::string_view id) const { return IsKnownAs(ChatFBState::InCombat, id); }
  bool IsReplayCombat(std::string_view id) const { return IsKnownAs(ChatFBState::Replay, id); }
  void AddToPending(const std::string& id) { SetBattleState(id, ChatFBState::Waiting); }
  void AddToActive(const std::string& id) { SetBattleState(id, ChatFBState::InCombat); }
  void AddToReplay(const std::string& id) { SetBattleState(id, ChatFBState::Replay); }
  void RemoveFromPending(const std::string& id) {
    if (IsPendingCombat(id)) states_.erase(id);
  }
  void RemoveFromActive(const std::string& id) {
    if (IsActiveCombat(id)) states_.erase(id);
  }
  Hux::Action<> onChanged;

  // ---- For the hub
  void Initialize(const Hux::Zentro::Config& config) override;
  void Connect() override { SetState(Hux::Zentro::SubSystemState::Connected); }
  void Disconnect(bool isLogout) override;
  void Async(const std::string& message, const Json& payload) override;
  void Update() override;

 private:
  bool IsKnownAs(ChatFBState state, std::string_view id) const;
  void SetBattleState(const std::string& id, ChatFBState state);
  void OnCombatAdded(const std::shared_ptr<const CombatInstanceData>& combat);

  std::map<std::string, ChatFBState, std::less<>> states_;  // by the battles' ids
  std::string activeCombatId_;  // id of the battle that the player is waiting for; empty once it has begun
};
