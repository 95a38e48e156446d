/*
 * Remembers a player's chat choices on the device: blocked players, closed private conversations,
 * translations and the time of the last shared battle. Instance() reloads the data when another
 * player is logged in, so callers should go through it each time. Changes are made in memory,
 * written to the preferences as JSON where they are meant to last, and then announced through
 * onChange. Translation choices stay in memory and are lost at the next load.
 */
#include "client/social/chat/ChatPersistanceUtils.h"

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerDataManager.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/platform/Preferences.h"

using Hux::Time;

namespace SocialActivity {
namespace {

// Prefixes of the keys under which the preferences keep each player's data.
constexpr std::string_view kStoreKeyPre = "nox_chat_blocked_user";       // blocked players
constexpr std::string_view kPrivateKeyPre = "nox_chat_hiddenprivate";    // closed private conversations
constexpr std::string_view kCombatShareKeyPre = "nox_chat_sharecombat";  // when the player last shared a battle

// The uid keeps players on one device apart: for 1001 the blocked players are under
// "nox_chat_blocked_user1001".
std::string PreferenceKey(std::string_view keyPrefix) {
  return std::string(keyPrefix) + std::to_string(LocalPlayerUtils::uid());
}

template <class Record>
Record ReadStored(std::string_view keyPrefix) {
  Record record;
  const std::string key = PreferenceKey(keyPrefix);
  const std::string text = engine::preferences::Text(key);
  // The record is assigned only after the whole text has been read, so a failed reading leaves it
  // empty rather than half filled.
  if (!text.empty()) engine::Guarded(key, [&] { record = engine::ReadRecordText<Record>(text, key); });
  return record;
}

void WriteStored(std::string_view keyPrefix, const auto& record) {
  engine::preferences::SetText(PreferenceKey(keyPrefix), Hux::JSON::Stringify(engine::WriteRecord(record)));
}

}  // namespace

ChatPersistanceUtils& ChatPersistanceUtils::Instance() {
  static ChatPersistanceUtils instance;
  if (instance.owner_ != LocalPlayerUtils::uid()) instance.Load();
  return instance;
}

void ChatPersistanceUtils::Load() {
  // Set first because SaveClosed notifies listeners below. One that calls Instance() would
  // otherwise find the old owner and start loading again, without end.
  owner_ = LocalPlayerUtils::uid();
  blockedUsers = ReadStored<std::vector<BlockedUser>>(kStoreKeyPre);
  closedPrivateChannels = ReadStored<std::map<std::string, std::int64_t, std::less<>>>(kPrivateKeyPre);
  translateUsers.clear();
  chatMessageLangOverride.clear();
  WriteStored(kStoreKeyPre, blockedUsers);  // so that both lists exist, and unreadable ones are replaced
  SaveClosed();
}

// Saves only the closed conversations: if the game is running twice, the other process may have changed the list of
// blocked players.
void ChatPersistanceUtils::SaveClosed() {
  WriteStored(kPrivateKeyPre, closedPrivateChannels);
  engine::NotifyAll("ChatPersistanceUtils.onChange", onChange);
}

void ChatPersistanceUtils::SaveBlocked() {
  WriteStored(kStoreKeyPre, blockedUsers);
  engine::NotifyAll("ChatPersistanceUtils.onChange", onChange);
  engine::NotifyAll("ChatPersistanceUtils.onBlockedChanged", onBlockedChanged);
}

// ---- Private conversations

void ChatPersistanceUtils::Hide(const std::string& channelId) {
  closedPrivateChannels[channelId] = Time::Now();
  SaveClosed();
}

void ChatPersistanceUtils::Show(const std::string& channelId) {
  // Saves and notifies only if the conversation was closed. Channels call this on updates of their
  // sources, so most calls should cost nothing.
  if (closedPrivateChannels.erase(channelId) > 0) SaveClosed();
}

void ChatPersistanceUtils::Show(const std::string& channelId, std::int64_t latestMessageTS) {
  if (IsVisible(channelId, latestMessageTS)) Show(channelId);
}

// A conversation closed at 500 stays hidden while its latest message is from 499 and returns with
// one from 500. One that was never closed is compared with 0.
bool ChatPersistanceUtils::IsVisible(std::string_view channelId, std::int64_t lastMessageTS) {
  const auto* closedTS = engine::FindByKey(closedPrivateChannels, channelId);
  return lastMessageTS >= (closedTS ? *closedTS : 0);
}

// ---- Blocked players

void ChatPersistanceUtils::Block(std::int64_t uid, const std::string& name) {
  // Blocking somebody again keeps the first entry with its name and time.
  if (IsBlocked(uid)) return;
  blockedUsers.push_back({uid, name, Time::Now()});
  SaveBlocked();
}

void ChatPersistanceUtils::Unblock(std::int64_t uid) {
  std::erase_if(blockedUsers, [uid](const BlockedUser& user) { return user.uid == uid; });
  SaveBlocked();
}

void ChatPersistanceUtils::UnblockAll() {
  blockedUsers.clear();
  SaveBlocked();
}

// The pointer leads into the vector, so it must not be kept across a call that blocks, unblocks or
// loads. It is null for players who aren't blocked.
const BlockedUser* ChatPersistanceUtils::GetBlockedUser(std::int64_t uid) {
  return engine::Find(blockedUsers, uid, &BlockedUser::uid);
}

const std::vector<BlockedUser>& ChatPersistanceUtils::GetAllBlocked() { return blockedUsers; }

// Blocking and unblocking save just on the device, so callers must call this afterwards to pass
// the ids on. Without a PlayerDataManager in the Hub nothing is sent.
void ChatPersistanceUtils::UpdateBlockedUsersToDB() {
  std::vector<std::int64_t> ids;
  for (const BlockedUser& user : blockedUsers) ids.push_back(user.uid);
  if (auto* player = Hux::Zentro::Hub::Find<PlayerDataManager>()) player->UpdateBlockedUserIds(ids);
}

// ---- Translations

void ChatPersistanceUtils::AlwaysTranslateForUid(std::int64_t uid) { translateUsers.try_emplace(uid, Time::Now()); }

// Applies from the moment of the choice: if that was at 1000, a message from 999 stays as it is
// and one from 1000 is translated. Choosing again doesn't move the start, because try_emplace
// keeps the first time.
bool ChatPersistanceUtils::ShouldTranslateForUid(std::int64_t uid, std::int32_t messageTS) {
  const auto* startTS = engine::FindByKey(translateUsers, uid);
  return startTS && messageTS >= *startTS &&
         FeatureKillManager::IsFeatureActive(FeatureKillManager::CONTINUOUS_TRANSLATE);
}

void ChatPersistanceUtils::SetLangOverride(const std::string& id, const std::string& lang) {
  if (id.empty()) return;
  // An empty language removes the override, which matches GetLangOverride, where "" means that
  // there is none.
  if (lang.empty()) {
    chatMessageLangOverride.erase(id);
  } else {
    chatMessageLangOverride[id] = lang;
  }
  engine::NotifyAll("ChatPersistanceUtils.onChange", onChange);
}

std::string ChatPersistanceUtils::GetLangOverride(std::string_view id) const {
  const std::string* language = engine::FindByKey(chatMessageLangOverride, id);
  return language ? *language : "";
}

// ---- Shared battles

int ChatPersistanceUtils::GetLastTimeSharedCombatTS() {
  return engine::preferences::Integer(PreferenceKey(kCombatShareKeyPre));
}
// Goes straight to the preferences under the current player's key, so it needs no loading and
// doesn't trigger onChange.
void ChatPersistanceUtils::SetSharedCombatTS() {
  engine::preferences::SetInteger(PreferenceKey(kCombatShareKeyPre), Time::Now());
}

}  // namespace SocialActivity
