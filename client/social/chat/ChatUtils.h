#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/chat/ChatManager.h"
#include "engine/core/Math.h"

namespace Hux::Zentro {
struct Alliance;
}

// What chat and lists of news have in common.
struct ChatUtils {
  using Room = Hux::Zentro::ChatManager::Room;
  using ChatItem = Hux::Zentro::ChatItem;

  static constexpr std::string_view ATTR_EMOJI = "emoji", ATTR_PORTRAIT = "pp",
                                    ATTR_FRIENDLYBATTLES = "friendlyBattles";

  // ---- Rooms; null without one
  static Room GetGlobalChatRoom();
  static Room GetSystemChatRoom();
  static Room GetFactionChatRoom(std::string_view faction);
  static Room GetAllianceChatRoom(std::int64_t aid);
  static Room GetAllianceOfficerChatRoom(std::int64_t aid);
  static Room GetAllianceAnnounceChatRoom(std::int64_t aid);
  static std::vector<Room> GetAvEChatRooms(std::int64_t aid);
  static bool IsAllianceChat(const Room& room, const Hux::Zentro::Alliance& alliance);

  // ---- What a message is
  static std::string GetAttr(const ChatItem& item, std::string_view id);  // "" without it
  static bool IsAllianceEvent(const ChatItem& item) { return GetAttr(item, "type") == "allianceEvent"; }
  static bool IsEmoji(const ChatItem& item) { return !item.attributes[ATTR_EMOJI].IsNull(); }
  static std::string GetEmojiPath(const ChatItem& item);  // "" unless it is the name of a picture
  static bool IsShout(const ChatItem& item) { return !item.attributes["shout"].IsNull(); }
  static bool IsFriendlyBattle(const ChatItem& item) { return !item.attributes[ATTR_FRIENDLYBATTLES].IsNull(); }

  // ---- What the player reads. `name` is that of whom an event is about.
  static std::string GetChatTextFromChatItem(const ChatItem& item, std::string_view name);
  static std::string GetEventText(const ChatItem& item);
  static std::string GetChatTickerTextFromChatItem(const ChatItem& item);  // in one line, with its sender
  static std::string ShareWorldHexText(const engine::Json& attributes);
  static std::string ShareAvEHexText(const engine::Json& attributes);
  static std::string AutoShareAvEHexText(const engine::Json& attributes);
  static std::string ShareNodeDefeatedText(const engine::Json& attributes);
  static std::string ParseDisplayStringFromShareHexData(const engine::Json& data);  // what stands at that place

  // How long ago that was, or how long it takes until then. In seconds of the server's clock.
  static std::string GetRelativeTimestamp(std::int64_t ts);
  static std::string GetRelativeTimestampMS(std::int64_t ts) { return GetRelativeTimestamp(ts / 1000); }

  // Of who has chosen no picture: always the same one, before the same color.
  static std::string GetPortrait(std::int64_t uid);
  static engine::Color GetPortraitColor(std::int64_t uid);
  static std::string GetSimpleLanguageCode();               // into which messages are translated

  // How wide and high the text of a message is, in as many lines as it takes.
  static engine::Vector2 CalcTextSize(std::string_view text);
  static float CalcTextHeight(std::string_view text) { return CalcTextSize(text).y; }
  static void InitChatReferenceLabel();  // has the template for it ready before the first one

 private:
  static std::string ShareHexText(const engine::Json& attributes, const char* posKey, std::string_view locKey);
};
