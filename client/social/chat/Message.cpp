/*
 * Gives the five kinds of chat content one common identity and time. The functions test the
 * pointers in the same order and use the first that is set; the fallbacks at the end serve a
 * message without content.
 */
#include "client/social/chat/Message.h"

#include "engine/core/Enum.h"

namespace SocialActivity {

std::string Message::ID() const {
  if (chatItem) return chatItem->id;
  if (invite) return invite->id;
  if (logEntry) return logEntry->id;
  if (systemMessage) return systemMessage->MessageID;
  return alliance ? alliance->aid.ToString() : std::string(engine::EnumName(messageContext));
}

std::int32_t Message::TS() const {
  if (chatItem) return chatItem->ts;
  if (invite) return invite->ts;
  if (logEntry) return static_cast<std::int32_t>(logEntry->addedTime);
  if (systemMessage) return systemMessage->TimeStamp;
  return alliance ? alliance->creationTime : 0;
}

const void* Message::Content() const {
  if (chatItem) return chatItem.get();
  if (invite) return invite.get();
  if (logEntry) return logEntry.get();
  if (systemMessage) return systemMessage.get();
  return alliance.get();
}

// Compares addresses, not ids. GetHashCode() uses the same pointer, so equal messages have equal
// hashes.
bool Message::operator==(const Message& other) const {
  return this == &other || (Content() && Content() == other.Content());
}

}  // namespace SocialActivity
