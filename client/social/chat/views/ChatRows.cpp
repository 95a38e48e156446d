/*
 * Finds the row for a message in two steps: its context and content are turned into a kind, and
 * the kind is looked up among the registered rows. A row counts only if it was registered for the
 * message's context. Without one the caller gets null and the failure is logged. A row found this
 * way then works out its height from the message's text.
 */
#include "client/social/chat/views/ChatRows.h"

#include <algorithm>
#include <set>

#include "client/kernel/WylLogger.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/chat/ChatUtils.h"

namespace SocialActivity {

static std::string KindOfChatItem(const Message& message) {
  const Hux::Zentro::ChatItem& item = *message.chatItem;
  // The event type comes from the message itself, so it may name a kind without a row.
  if (ChatUtils::IsAllianceEvent(item)) return ChatUtils::GetAttr(item, "eventType");
  if (ChatUtils::IsEmoji(item)) {
    return FeatureKillManager::IsFeatureActive(FeatureKillManager::EMOJIS) ? "chat-emoji" : "chat";
  }
  if (ChatUtils::IsShout(item)) return "chat";
  if (ChatUtils::IsFriendlyBattle(item)) {
    return FeatureKillManager::IsFeatureActive(FeatureKillManager::FRIENDLY_BATTLES) ? "chat-friendlyBattle" : "chat";
  }
  // Shouts have returned by now, so a shout gets the full row even from a repeated sender.
  return message.isRepeatSender ? "chat-repeat" : "chat";
}

static std::string KindOfInvite(const Hux::Zentro::Invite& invite) {
  if (invite.type != invite.kInvitation && invite.type != invite.kRequest) return "";
  // Only requests to join are split by sender: the player's own becomes "alliance_join-sent",
  // another's "alliance_join-request". An invitation to join stays "alliance_join".
  if (invite.category != "alliance_join" || invite.type != invite.kRequest) return invite.category;
  return invite.category + (invite.IsFromLocal() ? "-sent" : "-request");
}

static std::string KindOf(const Message& message) {
  switch (message.messageContext) {
    case MessageContext::RecommendedAlliance: return "alliance-recommended";
    case MessageContext::SearchedAlliance: return "alliance-found";
    case MessageContext::NoSearchResults: return "alliance-none";
    case MessageContext::System: return "mail";
    case MessageContext::Log: return message.logEntry->logType;
    case MessageContext::Chat: return KindOfChatItem(message);
    case MessageContext::Invite: return KindOfInvite(*message.invite);
    case MessageContext::Unknown: break;
  }
  return "";
}

static const ChatRow* FindIn(MessageContext context, const std::string& kind) {
  const ChatRow* row = ChatRow::Find(kind);
  // Kinds can be text from a message. An event type of "mail" would find the mail row, which is
  // made for another context.
  return row && row->context == context ? row : nullptr;
}

static std::string MissingRowError(const Message& message) {
  switch (message.messageContext) {
    case MessageContext::Chat:
      return "Unknown allianceEvent! eventType=" + ChatUtils::GetAttr(*message.chatItem, "eventType");
    case MessageContext::Log: return "Unknown log entry type! logType=" + message.logEntry->logType;
    case MessageContext::Invite:
      // If the category alone has a row, the type must be what is unknown.
      return FindIn(MessageContext::Invite, message.invite->category)
                 ? "Unknown Invite! type=" + message.invite->type
                 : "Unknown invite category! category=" + message.invite->category;
    default: return "Unknown message context! " + message.ID();
  }
}

const ChatRow* ChatRow::For(const Message& message) {
  if (const ChatRow* row = FindIn(message.messageContext, KindOf(message))) return row;
  static std::set<std::string> reported;  // rows are looked up whenever a list is rendered
  const std::string error = MissingRowError(message);
  // The insertion succeeds only for a text not seen before, so each distinct error is logged once.
  if (reported.insert(error).second) WylCommon::WylLogger::GetLogger<ChatRow>().Error(error);
  return nullptr;
}

float ChatRow::HeightOf(const Message& message) const {
  const auto minHeight = static_cast<float>(height);
  // The minimum already includes one line. With a height of 80, a fontSize of 20 and text 60 high,
  // the row gets 60 + 80 - 20 = 120.
  return fontSize == 0 ? minHeight
                       : std::max(minHeight, ChatTextSize(message).y + minHeight - static_cast<float>(fontSize));
}

}  // namespace SocialActivity
