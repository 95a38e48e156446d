#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/sdk/chat/MessageConfig.h"
#include "client/sdk/chat/MessengerMessage.h"
#include "client/sdk/hub/AutoRefreshingManager.h"

namespace Hux::Zentro {

// The backend's reports that a message was read or claimed, or could not be deleted.
struct MessageReadUpdate {
  explicit MessageReadUpdate(const engine::Json& data);
  bool IsValid() const { return !MessageID.empty(); }

  std::string MessageID;
  std::int32_t ReadTime;
};
struct MessageClaimUpdate {
  explicit MessageClaimUpdate(const engine::Json& data);
  bool IsValid() const { return !MessageID.empty(); }

  std::string MessageID;
  bool Claimed;
};
struct MessageDeleteFailure {
  explicit MessageDeleteFailure(const engine::Json& data);
  bool IsValid() const { return !MessageID.empty() && !Reason.empty(); }

  std::string MessageID, Reason;
};

// Holds the player's inbox. Reading, claiming and deleting messages takes effect here when the backend reports it.
class MessageManager : public AutoRefreshingManager {
 public:
  using Message = std::shared_ptr<MessengerMessage>;
  using OnRead = Action<const std::string&>;  // an error text for the player, or ""
  using OnDeleted = Action<const std::string&, const std::vector<MessageDeleteFailure>&>;

  MessageManager() : AutoRefreshingManager("message", 2) {
    On<Json>("update", &MessageManager::OnUpdate);
    On<Json>("new_message", &MessageManager::OnNewMessage);
  }

  std::vector<Message> Messages;  // newest first, followed by messages that arrived since the last refresh
  std::string GlobalCDN;          // base address of the images in messages
  std::int32_t MaxReadsPerRequest = 8, MaxDeletesPerRequest = 8;
  Action<const std::vector<MessageReadUpdate>&> ReadsChanged;

  std::int32_t NumUnread() const;
  template <class T>
  std::vector<std::shared_ptr<T>> GetAllMessages(const Function<bool, const T&>& predicate = {}) const {
    std::vector<std::shared_ptr<T>> found;
    for (const Message& message : Messages) {
      const auto typedMessage = std::dynamic_pointer_cast<T>(message);
      if (typedMessage && (!predicate || predicate(*typedMessage))) found.push_back(typedMessage);
    }
    return found;
  }

  // Long lists are sent in several requests, one after the other, until one fails.
  void Read(const std::vector<std::string>& ids, OnRead callback);
  void Read(const std::vector<Message>& messages, OnRead callback) { Read(IdsOf(messages), std::move(callback)); }
  void Read(const Message& message, OnRead callback) { Read(std::vector{message}, std::move(callback)); }
  void Delete(const std::vector<std::string>& ids, OnDeleted callback);
  void Delete(const std::vector<Message>& messages, OnDeleted callback) {
    Delete(IdsOf(messages), std::move(callback));
  }
  void Delete(const Message& message, OnDeleted callback) { Delete(std::vector{message}, std::move(callback)); }
  void ClaimGift(const MessengerMessage::MessageGift& gift, Action<bool> callback);

  std::string ToString() const override;

  // ---- For the hub
  void Initialize(const Config& config) override;
  void Disconnect(bool isLogout) override;
  void OnData(const Json& data, Action<bool> callback) override;

 private:
  using OnAllAnswers = Action<const std::string&, const Json&>;  // an error or "", and all answers so far

  static std::vector<std::string> IdsOf(const std::vector<Message>& messages);
  void SendInBatches(const char* path, std::vector<std::string> ids, std::int32_t maxCount, const char* answerKey,
                     Json allAnswers, OnAllAnswers callback);
  Message MakeMessage(std::int32_t index, const Json& data) const;  // null if invalid
  Message Find(const std::string& id) const;
  void OnNewMessage(const Json& payload);
  void OnUpdate(const Json& payload);

  MessageConfig _config;
};

}  // namespace Hux::Zentro
