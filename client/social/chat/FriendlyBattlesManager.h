#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/sdk/hub/SubSystem.h"

// A battle that one member of an alliance offers to the others, as the backend tells of it.
struct FBData {
  std::string fbId;         // also the battle's
  std::int64_t cbuid = 0;   // who offers it
  std::string cbSelectedCommanderId, cbSelectedDeckId;
  std::int64_t chaluid = 0;  // who accepts it
  std::string chalSelectedCommanderId, chalSelectedDeckId;
  std::string messageID;

  static void describe(auto& type) {
    Fields<&FBData::fbId, &FBData::cbuid, &FBData::cbSelectedCommanderId, &FBData::cbSelectedDeckId, &FBData::chaluid,
           &FBData::chalSelectedCommanderId, &FBData::chalSelectedDeckId, &FBData::messageID>(type);
  }
};

enum class ChatFBState { Waiting, InCombat, Replay };

// Follows the battles that members of an alliance offer each other, and takes the player into his own.
class FriendlyBattlesManager : public Hux::Zentro::SubSystem {
 public:
  // Hears an error for the player, or nothing.
  using OnDone = Hux::Action<const std::string&>;

  // The player offers one to his alliance; accepts one. Once it begins he is in it.
  void ShareFriendlyBattleChallenge(const std::string& commanderId, const std::string& deckId, OnDone callback);
  void StartFriendlyBattlesCombat(const FBData& fbData, OnDone callback);

  ChatFBState StateOf(std::string_view id) const;  // one that nobody has told of waits
  Hux::Action<> onChanged;

  // ---- For the hub
  void Initialize(const Hux::Zentro::Config& config) override;
  void Connect() override { SetState(Hux::Zentro::SubSystemState::Connected); }
  void Disconnect(bool isLogout) override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  void Set(const std::string& id, ChatFBState state);
  void OnCombatAdded(const std::shared_ptr<const CombatInstanceData>& combat);

  std::map<std::string, ChatFBState, std::less<>> states_;  // by the battles' ids
  std::string activeCombatId_;                              // that the player waits for
};
