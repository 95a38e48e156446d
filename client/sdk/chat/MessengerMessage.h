#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/goods/RedeemerManager.h"

namespace Hux::Zentro {

// A message in the player's inbox. MessageConfig says which class is used for which type of message.
class MessengerMessage {
 public:
  using Json = engine::Json;

  // A gift that comes with a message. The player has to claim it from the backend.
  struct MessageGift {
    explicit MessageGift(const Json& data);
    bool IsValid() const { return !Items.empty() && !Box.empty() && !ClaimUrl.empty(); }
    std::string ToString() const;

    std::vector<RedeemerItem> Items;
    std::string Box;
    std::string ClaimUrl;  // path of the request that claims it
    bool Claimed = true;
  };

  // `index` is the position in the inbox, `cdn` the base address of images.
  MessengerMessage(std::int32_t index, const std::string& cdn, const Json& data);
  virtual ~MessengerMessage() = default;

  virtual std::string ToString() const;
  virtual bool IsValid() const { return !MessageID.empty() && !Subject.empty(); }
  std::string KindName() const;  // name of the class
  bool Read() const { return ReadTime > 0; }
  bool IsBefore(const MessengerMessage& other) const;  // sorts the latest messages first
  void ClaimGift(Action<bool> callback) const;         // called with true if the player now has the gift

  std::string CDN, MessageID, MessageType, Subject, ShortSubject, Title;
  std::string CallToAction, CallToActionLabel, CallToActionButton;
  std::int32_t ReadTime = 0;  // in seconds; 0: unread
  std::int32_t Expiry = -1;   // in seconds; 0: never, -1: missing, which counts as expired
  std::int32_t TimeStamp = 0;
  std::int32_t SecondarySortKey;
  bool ForceShow = false;
  MessageGift Gift;
};

class BasicMessage : public MessengerMessage {
 public:
  BasicMessage(std::int32_t index, const std::string& cdn, const Json& data);
  std::string ToString() const override;
  virtual std::string BodyWithSubstitution() const;  // returns `Body` with the values of `ExtraData` inserted

  std::string Image, PreviewImage;  // URLs; empty if there is none
  std::string Body;                 // a text or a text id
  Json ExtraData;                   // values for the placeholders in Body; may be null

 protected:
  // Returns all values in a tree by their paths: "player.name", "items.0". If a path occurs twice, the first value
  // counts.
  static std::vector<std::pair<std::string, std::string>> Flatten(const Json& data);
};

class EventMessage : public BasicMessage {
 public:
  EventMessage(std::int32_t index, const std::string& cdn, const Json& data);
  std::string ToString() const override;
  bool IsValid() const override;
  virtual bool ValidIfNoEvent() const { return false; }

  std::string EventId;
};

class EventStartMessage : public EventMessage {
  using EventMessage::EventMessage;
};
class EventEndedMessage : public EventMessage {
  using EventMessage::EventMessage;
};

class EventRankedMessage : public EventMessage {
 public:
  EventRankedMessage(std::int32_t index, const std::string& cdn, const Json& data);
  std::string ToString() const override;
  bool ValidIfNoEvent() const override { return true; }

  std::int32_t Rank, Score;
  Id AllianceId;
  std::string AllianceTag, AllianceName;
};

class RedeemersWithDescriptionsMessage : public BasicMessage {
 public:
  RedeemersWithDescriptionsMessage(std::int32_t index, const std::string& cdn, const Json& data);
  std::string ToString() const override;

  std::string Preamble;
  std::vector<RedeemerWithDescription> RedeemersWithDescriptions;
};

class GiftMessage : public BasicMessage {
 public:
  GiftMessage(std::int32_t index, const std::string& cdn, const Json& data);

  std::string toast;
};

class OfferGiftMessage : public BasicMessage {
 public:
  OfferGiftMessage(std::int32_t index, const std::string& cdn, const Json& data);

  std::string offerName;
};

}  // namespace Hux::Zentro
