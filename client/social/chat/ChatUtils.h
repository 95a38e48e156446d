#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/chat/ChatManager.h"
#include "engine/core/Math.h"

namespace Hux::Zentro {
struct Alliance;
}

// Helpers for the rooms and messages of the chat. Other lists use GetRelativeTimestamp, too. Functions that look for a
// room return null if there is none.
struct ChatUtils {
  using Room = Hux::Zentro::ChatManager::Room;
  using ChatItem = Hux::Zentro::ChatItem;

  static constexpr std::string_view ATTR_EMOJI = "emoji", ATTR_PORTRAIT = "pp",
                                    ATTR_FRIENDLYBATTLES = "friendlyBattles";

  // ---- Rooms
  static Room GetGlobalChatRoom();
  static Room GetSystemChatRoom();
  static Room GetFactionChatRoom(std::string_view faction);
  static Room GetAllianceChatRoom(std::int64_t aid);
  static Room GetAllianceChatRoom(const std::shared_ptr<Hux::Zentro::Alliance>& alliance);
  static Room GetAllianceOfficerChatRoom(std::int64_t aid);
  static Room GetAllianceAnnounceChatRoom(std::int64_t aid);
  static std::vector<Room> GetAvEChatRooms(std::int64_t aid);
  static bool IsAllianceChat(const Room& room, const Hux::Zentro::Alliance& alliance);

  // ---- Attributes of messages
  static std::string GetAttr(const ChatItem& item, std::string_view id);  // "" if missing
  static bool IsAllianceEvent(const ChatItem& item) { return GetAttr(item, "type") == "allianceEvent"; }
  static bool IsEmoji(const ChatItem& item) { return !item.attributes[ATTR_EMOJI].IsNull(); }
  static std::string GetEmojiPath(const ChatItem& item);  // "" if the message names no valid picture
  static bool IsShout(const ChatItem& item) { return !item.attributes["shout"].IsNull(); }
  static bool IsFriendlyBattle(const ChatItem& item) { return !item.attributes[ATTR_FRIENDLYBATTLES].IsNull(); }

  // ---- Message texts
  // `name`: the player whom an event is about.
  static std::string GetChatTextFromChatItem(const ChatItem& item, std::string_view name);
  static std::string GetEventText(const ChatItem& item);
  static std::string GetChatTickerTextFromChatItem(const ChatItem& item);  // "Name: text", or an event's text
  static std::string ShareWorldHexText(const engine::Json& attributes);
  static std::string ShareAvEHexText(const engine::Json& attributes);
  static std::string AutoShareAvEHexText(const engine::Json& attributes);
  static std::string ShareNodeDefeatedText(const engine::Json& attributes);
  static std::string ParseDisplayStringFromShareHexData(const engine::Json& data);  // describes the shared hex

  // Says how long ago `ts` was, or how long it is until `ts`. `ts` is in seconds of the server's clock.
  static std::string GetRelativeTimestamp(std::int64_t ts);
  static std::string GetRelativeTimestampMS(std::int64_t ts) { return GetRelativeTimestamp(ts / 1000); }

  // Default portrait and background color of a player who hasn't chosen a picture. They depend on the uid only.
  static std::string GetPortrait(std::int64_t uid);
  static engine::Color GetPortraitColor(std::int64_t uid);
  static std::string GetSimpleLanguageCode();  // the language into which messages are translated

  // Returns the size of a message's text, wrapped into as many lines as it needs.
  static engine::Vector2 CalcTextSize(std::string_view text);
  static float CalcTextHeight(std::string_view text) { return CalcTextSize(text).y; }
  static void InitChatReferenceLabel();  // loads the template with which texts are measured

 private:
  static std::string ShareHexText(const engine::Json& attributes, const char* posKey, std::string_view locKey);
};
