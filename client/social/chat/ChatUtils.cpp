/*
 * Finds chat rooms by their type and a part of their name, turns messages and alliance events into
 * localized texts, and measures how much space a text takes. GetChatTextFromChatItem picks an
 * event's text by its eventType attribute, and the events about hexes go on to ShareHexText.
 * GetEventText and the ticker text build on it and add the markup or the sender's name. Measuring
 * relies on shared state: a template that is loaded at first use, and a common measurer that gets
 * the label's settings before each measurement.
 */
#include "client/social/chat/ChatUtils.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Version.h"
#include "client/core/text/Localizer.h"
#include "client/kernel/WylLogger.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/RandomMC.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/TimeUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/PlayerNameUtils.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/text/LocalizedTextUtils.h"
#include "engine/assets/Resources.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "toolkit/text/Label.h"
#include "toolkit/text/Markup.h"
#include "toolkit/text/VisualText.h"

using engine::Json;
using Hux::Dot;
using Hux::Localizer;

static WylCommon::WylLogger& Log() { return WylCommon::WylLogger::GetLogger<ChatUtils>(); }

// ---- Rooms

// Returns the first room of `type` whose name contains `namePart`.
static ChatUtils::Room FindRoom(std::string_view type, std::string_view namePart) {
  // Without a chat manager the result is null, just as when no room matches, so callers need only
  // one check.
  const auto* chat = Hux::Zentro::Hub::Find<Hux::Zentro::ChatManager>();
  if (!chat) return nullptr;
  for (const ChatUtils::Room& room : chat->GetRoomsByType(type)) {
    if (engine::ContainsText(room->name, namePart)) return room;
  }
  return nullptr;
}

ChatUtils::Room ChatUtils::GetGlobalChatRoom() { return FindRoom("global", ""); }
ChatUtils::Room ChatUtils::GetSystemChatRoom() { return FindRoom("global", "system"); }
ChatUtils::Room ChatUtils::GetFactionChatRoom(std::string_view faction) { return FindRoom("global", faction); }
ChatUtils::Room ChatUtils::GetAllianceChatRoom(std::int64_t aid) { return FindRoom("private", std::to_string(aid)); }

// Null stands for a player without an alliance and gives a null room.
ChatUtils::Room ChatUtils::GetAllianceChatRoom(const std::shared_ptr<Hux::Zentro::Alliance>& alliance) {
  return alliance ? GetAllianceChatRoom(alliance->aid.Value()) : nullptr;
}
// The officers' room has an "o" right behind the id: for alliance 12 this looks for "12o".
ChatUtils::Room ChatUtils::GetAllianceOfficerChatRoom(std::int64_t aid) {
  return FindRoom("private", std::to_string(aid) + "o");
}
ChatUtils::Room ChatUtils::GetAllianceAnnounceChatRoom(std::int64_t aid) {
  return FindRoom("private", std::to_string(aid) + "announce");
}

// There can be several of these rooms, so this returns all private rooms whose name contains the
// id followed by "ave", such as "12ave". The list is empty if there is no chat manager.
std::vector<ChatUtils::Room> ChatUtils::GetAvEChatRooms(std::int64_t aid) {
  const auto* chat = Hux::Zentro::Hub::Find<Hux::Zentro::ChatManager>();
  std::vector<Room> rooms = chat ? chat->GetRoomsByType("private") : std::vector<Room>();
  const std::string namePart = std::to_string(aid) + "ave";
  // This filters a local list, so the manager keeps all its rooms.
  std::erase_if(rooms, [&](const Room& room) { return !engine::ContainsText(room->name, namePart); });
  return rooms;
}

// Here the id must be at the start of the name, while FindRoom accepts it anywhere. Names with a
// suffix behind the id, such as "12o" for alliance 12, count as well. A null room gives false.
bool ChatUtils::IsAllianceChat(const Room& room, const Hux::Zentro::Alliance& alliance) {
  return room && room->type == "private" && room->name.starts_with(alliance.aid.ToString());
}

// ---- Message texts

std::string ChatUtils::GetAttr(const ChatItem& item, std::string_view id) { return Dot::String(id, item.attributes); }

std::string ChatUtils::GetEmojiPath(const ChatItem& item) {
  return UserProfileStore::GetPicturePath(GetAttr(item, ATTR_EMOJI));
}

// For events with two players: name1 is the player passed in, name2 comes from the event's
// payload. Without a payload the text is empty, and GetEventText then returns it without markup.
static std::string TwoPlayersText(const char* text, std::string_view name, const ChatUtils::ChatItem& item) {
  const Json& data = item.attributes["data"];
  if (!data.IsTable()) {
    Log().Error("No data payload provided for eventType={0} attrs={1}", item.attributes["eventType"], item.attributes);
    return "";
  }
  return Localizer::Substitute(
      text, {{"name1", PlayerNameUtils::UIFormat(name)}, {"name2", PlayerNameUtils::UIFormat(data["name"].Text())}});
}

// If the payload is missing or the building is unknown, the text starts with the event's type and
// names the problem, so that the chat shows a line that can be traced. CommanderText does the
// same.
static std::string UpgradeText(const std::string& event, const Json& data) {
  if (!data.IsTable()) return event + "attrs.data is null!";
  const std::string id = Dot::String("item", data);
  const BuildingConfig* building = RulesFacade::Instance().GetBuildingConfig(id, /*allowInvalid=*/true);
  if (!building) return event + "Building config is null! -> " + id;
  return Localizer::Substitute("ID_ALLIANCE_NOTIF_UPGRADE_BUILDING",
                               {{"buildingName", building->FlavorName()}, {"number", std::to_string(building->Level)}});
}

static std::string CommanderText(const std::string& event, const Json& data) {
  if (!data.IsTable()) return event + "attrs.data is null!";
  const std::string id = Dot::String("item", data);
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(id);
  if (!commander) return event + "Commander config is null! -> " + id;
  return Localizer::Substitute("ID_ALLIANCE_NOTIF_UNLOCK_CMDR", {{"rarity", std::to_string(commander->rarity)},
                                                                 {"commanderName", commander->FlavorName()}});
}

static std::string SharedCombatText(const Json& data) {
  if (!data.Has("blob") || !data.Has("sender")) return Localizer::GetString("ID_CHAT_SHARED_COMBAT");
  // The sender's name is looked up by id among the members of the local player's alliance. If the
  // player has no alliance, or the sender isn't a member of it, the text without a sender is used.
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const auto* sender = alliance ? AllianceUtils::GetMember(*alliance, Dot::Long("sender", data)) : nullptr;
  return sender ? Localizer::Substitute("ID_CHAT_SHARED_COMBAT", "player", PlayerNameUtils::UIFormat(sender->name))
                : Localizer::GetString("ID_CHAT_SHARED_COMBAT_NO_SENDER");
}

// Ordinary messages, and events without a type, return the item's own text before `name` is read.
// Only the member events and the two-player events use `name`; the others take what they need from
// the attributes.
std::string ChatUtils::GetChatTextFromChatItem(const ChatItem& item, std::string_view name) {
  const std::string event = GetAttr(item, "eventType");
  if (!IsAllianceEvent(item) || event.empty()) return item.text;
  constexpr std::pair<std::string_view, const char*> kMemberEvents[] = {
      {"alliance-join", "ID_ALLIANCE_NOTIF_JOIN"},
      {"alliance-leave", "ID_ALLIANCE_NOTIF_LEFT"},
      {"alliance-kick", "ID_ALLIANCE_NOTIF_KICK"},
      {"alliance-promote", "ID_ALLIANCE_NOTIF_PROMOTE"},
      {"alliance-demote", "ID_ALLIANCE_NOTIF_DEMOTE"}};
  // These events differ only in the key of their text, so a further one needs just a row in the
  // table.
  for (const auto& [type, text] : kMemberEvents) {
    if (event == type) return Localizer::Substitute(text, "name", PlayerNameUtils::UIFormat(name));
  }
  // This needn't be a table, so each helper that gets it checks it before reading values.
  const Json& data = item.attributes["data"];
  if (event == "alliance-invJoin") return TwoPlayersText("ID_ALLIANCE_NOTIF_INVJOIN", name, item);
  if (event == "alliance-reqJoin") return TwoPlayersText("ID_ALLIANCE_NOTIF_REQJOIN", name, item);
  if (event == "upgrade-building") return UpgradeText(event, data);
  if (event == "unlock-cmdr") return CommanderText(event, data);
  if (event == "alliance-rallyStarted") return Localizer::GetString("ID_ALLIANCE_NOTIF_RALLY");
  if (event == "alliance-shareHex") return ShareWorldHexText(item.attributes);
  if (event == "alliance-shareCombat") return SharedCombatText(data);
  if (event == "ave-shareHex") return ShareAvEHexText(item.attributes);
  if (event == "ave-autoShareHex") return AutoShareAvEHexText(item.attributes);
  if (event == "ave-nodeDefeated") return ShareNodeDefeatedText(item.attributes);
  // An event type that no branch above handles is shown as it is.
  return event;
}

std::string ChatUtils::GetEventText(const ChatItem& item) {
  const std::string sender = GetAttr(item, "senderName");
  // The name may be a temporary string to which the string_view parameter refers. It lives until
  // the end of this statement, and the returned text is a string of its own.
  const std::string text =
      GetChatTextFromChatItem(item, sender.empty() ? Localizer::GetString("ID_UNKNOWN_USER") : sender);
  // An empty text stays empty, rather than becoming a pair of tags with nothing between them.
  return text.empty() ? text : fmt::format("[99ff00]{}[-]", text);
}

std::string ChatUtils::GetChatTickerTextFromChatItem(const ChatItem& item) {
  if (IsAllianceEvent(item)) return GetEventText(item);
  const std::string name = item.name.empty() ? Localizer::GetString("ID_UNKNOWN_USER") : item.name;
  // The empty name is never read here: events have returned above, and for other messages the text
  // is the item's own.
  return name + ": " + GetChatTextFromChatItem(item, "");
}

// ---- Shared hexes

std::string ChatUtils::ShareWorldHexText(const Json& attributes) {
  // World hexes have their position under "hexPos", those of AvE under "pos". Apart from that key
  // and the sentence, all four functions share one path.
  return ShareHexText(attributes, "hexPos", "ID_CHAT_SHARED_HEX_POS");
}
std::string ChatUtils::ShareAvEHexText(const Json& attributes) {
  return ShareHexText(attributes, "pos", "ID_CHAT_SHARED_HEX_POS");
}
std::string ChatUtils::AutoShareAvEHexText(const Json& attributes) {
  return ShareHexText(attributes, "pos", "ID_CHAT_AUTO_SHARED_HEX_POS");
}
std::string ChatUtils::ShareNodeDefeatedText(const Json& attributes) {
  return ShareHexText(attributes, "pos", "ID_CHAT_AVE_NODE_DEFEATED");
}

// Builds "sender sentence", where the sentence contains a description of the hex and its
// coordinates. The sender is read from the attributes, because the name given to
// GetChatTextFromChatItem isn't passed on.
std::string ChatUtils::ShareHexText(const Json& attributes, const char* posKey, std::string_view locKey) {
  const Json &data = attributes["data"], &pos = data[posKey];
  if (!pos.IsTable()) {
    // Both a missing and a malformed position give the error text, but only a malformed one is
    // logged.
    if (data.Has(posKey)) Log().Error("Malformed hex position data for attrs block: {0}", attributes);
    return Localizer::GetString("ID_ERROR");
  }
  // A position with q=3 and r=-5 becomes "3,-5".
  const std::string coordinates = fmt::format("{},{}", Dot::String("q", pos), Dot::String("r", pos));
  const std::string sentence = Localizer::Substitute(
      locKey, {{"displayString", ParseDisplayStringFromShareHexData(data)}, {"coordinates", coordinates}});
  const std::string sender = Dot::String("senderName", attributes);
  return sender.empty() ? sentence : PlayerNameUtils::BuildName(Dot::String("tag", data), sender) + " " + sentence;
}

// Tries the type first, then an island's label, then the owner alone. A type "City" with the owner
// "Bo" gives "Bo City", and a hex with none of these gets the text for empty hexes.
std::string ChatUtils::ParseDisplayStringFromShareHexData(const Json& data) {
  if (!data.IsTable()) return "";
  const std::string type = Dot::String("type", data);
  const std::string owner = Localizer::GetLocalization(data["ownerName"]);
  // For these two types the owner's name is enough. The type itself is shown only if that name is
  // empty.
  if (type == "Harvestable" || type == "Attackable") return owner.empty() ? type : owner;
  if (!type.empty()) return owner + " " + type;
  if (data.Has("nt")) {  // an island
    const std::string island = Dot::String("nt", data);
    const auto* label = engine::FindByKey(AvEUtils::nodeLabelLookup, island);
    // An island that isn't in the lookup uses its own id as the key of the text.
    return Localizer::GetString(label ? *label : island);
  }
  return owner.empty() ? Localizer::GetString("ID_CHAT_EMPTY_HEX") : owner;
}

// ---- Times, colors, languages

std::string ChatUtils::GetRelativeTimestamp(std::int64_t ts) {
  constexpr std::int64_t kJustNowSeconds = 30;
  // The clock counts milliseconds and `ts` seconds, so the clock is converted first.
  const std::int64_t age = Hux::Time::NowMS() / 1000 - ts;
  // This must come before the check for "just now", which would otherwise catch all future times.
  // If `ts` is 90 seconds ahead, the age is -90 and the text is made from 90. For past times, an
  // age of 29 is "just now" and 30 is the first to show a duration.
  if (age < 0) return Localizer::Substitute("ID_LOG_TIMEOUT", "time", TimeUtils::GameFormatSeconds(-age));
  if (age < kJustNowSeconds) return Localizer::GetString("ID_JUSTNOW");
  return Localizer::Substitute("ID_AGE_ELAPSED", "duration", TimeUtils::GameFormatSeconds(age));
}

// Only the hue varies. It is the first number of a generator seeded with the uid, so drawing
// another number before it would change the players' colors.
engine::Color ChatUtils::GetPortraitColor(std::int64_t uid) {
  constexpr float kSaturation = 0.7f, kBrightness = 1;
  RandomMC random;
  random.seed = RandomMC::GetSeed(uid);
  return engine::Color::FromHsv(random.Next(), kSaturation, kBrightness);
}

// The result lies between icn_player_01 and icn_player_12: uid 25 leaves the remainder 1 and gets
// icn_player_02. The cast to unsigned keeps the remainder from being negative.
std::string ChatUtils::GetPortrait(std::int64_t uid) {
  constexpr std::uint64_t kPortraits = 12;
  return fmt::format("icn_player_{:02}", static_cast<std::uint64_t>(uid) % kPortraits + 1);
}

// Regional variants fall together: "pt-BR" would become "pt".
std::string ChatUtils::GetSimpleLanguageCode() { return Hux::Version::GetPreferredLanguageCode().substr(0, 2); }

// ---- Text sizes

static engine::Held<engine::SceneObject> chatReference;  // a message's template, to measure texts with its label

// Loads the template once and keeps it. If loading gives nothing, the next call tries again.
void ChatUtils::InitChatReferenceLabel() {
  if (!chatReference) chatReference = engine::resources::LoadTemplate("UI/SharedComponents/Chat/ChatMessageWidget");
}

// Measures with the settings of the label in the message template, so the result follows changes
// to that template. The text is shaped, wrapped and measured in this order, because each step
// works on the result of the one before. Without a label the size is zero.
engine::Vector2 ChatUtils::CalcTextSize(std::string_view text) {
  InitChatReferenceLabel();
  const engine::SceneObject* object = chatReference ? chatReference->Find("MessageLabel") : nullptr;
  const auto* label = object ? object->Get<toolkit::Label>() : nullptr;
  if (!label) return {0, 0};
  toolkit::TextMeasurer& measurer = toolkit::TextMeasurer::Shared();
  // The measurer is shared and may still have the settings of another label, so this must come
  // before wrapping and measuring.
  label->LoadSettings(measurer);
  std::string shapedText(text);
  const bool isRightToLeft = Localizer::CurrentLanguageIsRightToLeft();
  if (isRightToLeft) {  // labels join the letters of such texts, which makes them narrower
    std::u16string joined = toolkit::JoinLetters(engine::ToUtf16(text));
    // The kJoinedBefore characters must not count as letters of their own when the text is wrapped
    // and measured.
    std::erase(joined, toolkit::kJoinedBefore);
    shapedText = engine::ToUtf8(joined);
  }
  // Starts with the unwrapped text, which is what gets measured if no wrap hook is set.
  toolkit::WrappedText wrapped{.text = shapedText};
  if (toolkit::textHooks.wrap) toolkit::textHooks.wrap(shapedText, {}, wrapped);
  bool needsFullWidth = !wrapped.fits;
  // More line breaks than the text itself has mean that wrapping added some. Only then is the text
  // wrapped again, without its tags.
  if (isRightToLeft && std::ranges::count(wrapped.text, '\n') > std::ranges::count(shapedText, '\n')) {
    // The label breaks right-to-left text at other places, and may need more lines.
    Hux::UI::LocalizedTextUtils::WrapTextRightToLeft(toolkit::StripTags(shapedText), wrapped);
    needsFullWidth = true;
  }
  const engine::Vector2 size = measurer.PrintedSize(wrapped.text);
  // Lines are broken by the widths of single characters, whose sum can be greater than the width of the text. One more
  // unit makes up for rounding errors. Words that were split need the full width, to be split at the same characters.
  const auto maxWidth = static_cast<float>(measurer.rectWidth);
  // With a maximum of 300, a measured width of 180 and a widthUsage of 0.625, the needed width is
  // 187.5. It is rounded up to 188, and one more unit makes 189. A text that needs the full width
  // gets 301, which is cut back to 300.
  const float neededWidth = needsFullWidth ? maxWidth : std::max(size.x, wrapped.widthUsage * maxWidth);
  return {std::min(std::ceil(neededWidth) + 1, maxWidth),
          std::max(static_cast<float>(label->minHeight), std::round(size.y))};
}
