#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"

namespace SocialActivity {

struct BlockedUser {
  std::int64_t uid = 0;
  std::string name;            // at the time of blocking
  std::int64_t blockTime = 0;  // in seconds

  static void describe(auto& type) { Fields<&BlockedUser::uid, &BlockedUser::name, &BlockedUser::blockTime>(type); }
};

// What this device remembers of the player's chat, such as blocked players and closed private conversations. Each
// player who signs in has separate data. Choices about translations are kept only until the game ends. Times are in
// seconds of the server's clock.
class ChatPersistanceUtils {
 public:
  static ChatPersistanceUtils& Instance();

  // ---- Private conversations
  void Hide(const std::string& channelId);  // hides the conversation until its next message
  void Show(const std::string& channelId);
  void Show(const std::string& channelId, std::int64_t latestMessageTS);
  bool IsVisible(std::string_view channelId, std::int64_t lastMessageTS);

  // ---- Blocked players
  void Block(std::int64_t uid, const std::string& name);
  void Unblock(std::int64_t uid);
  void UnblockAll();
  bool IsBlocked(std::int64_t uid) { return GetBlockedUser(uid) != nullptr; }
  const BlockedUser* GetBlockedUser(std::int64_t uid);  // null if not blocked
  const std::vector<BlockedUser>& GetAllBlocked();
  void UpdateBlockedUsersToDB();  // sends the uids of blocked players to the backend

  // ---- Translations
  void AlwaysTranslateForUid(std::int64_t uid);  // translates the player's new messages until FlushTranslateForUid
  bool ShouldTranslateForUid(std::int64_t uid, std::int32_t messageTS);
  void FlushTranslateForUid() { translateUsers.clear(); }
  void SetLangOverride(const std::string& id, const std::string& lang);  // shows the message in `lang`; "" undoes this
  std::string GetLangOverride(std::string_view id) const;

  // ---- Shared battles
  static int GetLastTimeSharedCombatTS();  // 0: never
  static void SetSharedCombatTS();         // stores the current time

  Hux::Action<> onChange;          // after any change
  Hux::Action<> onBlockedChanged;  // the set of blocked players has changed

 private:
  void Load();  // loads the data of the player who is signed in
  void SaveClosed();
  void SaveBlocked();

  std::int64_t owner_ = -1;
  std::vector<BlockedUser> blockedUsers;
  std::map<std::string, std::int64_t, std::less<>> closedPrivateChannels;
  std::map<std::int64_t, std::int32_t> translateUsers;  // by uid: messages since this time are translated
  std::map<std::string, std::string, std::less<>> chatMessageLangOverride;
};

}  // namespace SocialActivity

using SocialActivity::ChatPersistanceUtils;
