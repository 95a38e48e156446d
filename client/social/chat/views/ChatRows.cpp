#include "client/social/chat/views/ChatRows.h"

#include <algorithm>
#include <set>

#include "client/kernel/WylLogger.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/chat/ChatUtils.h"

namespace SocialActivity {

static std::string KindOfTalk(const Message& message) {
  const Hux::Zentro::ChatItem& item = *message.chatItem;
  if (ChatUtils::IsAllianceEvent(item)) return ChatUtils::GetAttr(item, "eventType");
  if (ChatUtils::IsEmoji(item)) {
    return FeatureKillManager::IsFeatureActive(FeatureKillManager::EMOJIS) ? "chat-emoji" : "chat";
  }
  if (ChatUtils::IsShout(item)) return "chat";
  if (ChatUtils::IsFriendlyBattle(item)) {
    return FeatureKillManager::IsFeatureActive(FeatureKillManager::FRIENDLY_BATTLES) ? "chat-friendlyBattle" : "chat";
  }
  return message.isRepeatSender ? "chat-repeat" : "chat";
}

static std::string KindOfInvite(const Hux::Zentro::Invite& invite) {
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
    case MessageContext::Chat: return KindOfTalk(message);
    case MessageContext::Invite: return KindOfInvite(*message.invite);
    case MessageContext::Unknown: break;
  }
  return "";
}

const ChatRow* ChatRow::For(const Message& message) {
  const std::string kind = KindOf(message);
  const ChatRow* row = Find(kind);
  static std::set<std::string> reported;
  if (!row && reported.insert(kind).second) {
    WylCommon::WylLogger::GetLogger<ChatRow>().Error("No ChatRow is registered for the entry {0} of the kind '{1}'",
                                                     message.ID(), kind);
  }
  return row;
}

float ChatRow::HeightOf(const Message& message) const {
  const auto minHeight = static_cast<float>(height);
  return fontSize == 0 ? minHeight
                       : std::max(minHeight, ChatTextSize(message).y + minHeight - static_cast<float>(fontSize));
}

}  // namespace SocialActivity
