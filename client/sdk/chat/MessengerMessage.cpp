/*
 * Builds the inbox messages from the backend's JSON and decides whether they are valid, how they
 * sort and what text they show. The base constructor reads the common fields and the gift, and
 * subclasses add their own fields and may tighten IsValid. MessageManager creates the objects,
 * drops the invalid ones and sorts the rest with IsBefore. Claiming goes the other way, from the
 * message to the MessageManager. Some constructors and checks ask the Hub for the player's faction
 * or the known events, so it has to exist by then.
 */
#include "client/sdk/chat/MessengerMessage.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/core/data/StringUtil.h"
#include "client/core/data/Uri.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/chat/MessageManager.h"
#include "client/sdk/chat/SeasonsMessage.h"
#include "client/sdk/events/EventsManager.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Find.h"
#include "engine/core/Format.h"
#include "engine/core/TypeName.h"

namespace Hux::Zentro {
namespace {

std::string ReadUrl(const char* path, const std::string& cdn, const engine::Json& data) {
  const std::string file = Dot::String(path, data);
  // An empty path stays empty, so that callers can tell that there is no image. Combined with the
  // base address it would look like a URL.
  return file.empty() ? file : Uri::Combine(cdn, file);
}

}  // namespace

// A gift without "c" counts as claimed, and ClaimGift then sends no request for it.
MessengerMessage::MessageGift::MessageGift(const Json& data)
    : Items(Dot::List<RedeemerItem>("items", data)),
      Box(Dot::String("b", data)),
      ClaimUrl(Dot::String("curl", data)),
      Claimed(Dot::Bool("c", data, /*defaultValue=*/true)) {}

std::string MessengerMessage::MessageGift::ToString() const {
  return fmt::format("Item Count:{} Claimed:{}", Items.size(), Claimed);
}

// A missing "e" gives -1, which counts as expired, whereas an explicit 0 means that the message
// never expires. The position in the inbox stands in for a missing "sk".
MessengerMessage::MessengerMessage(std::int32_t index, const std::string& cdn, const Json& data)
    : CDN(Dot::String("cdn", data, cdn)),
      MessageID(Dot::String("mid", data)),
      MessageType(Dot::String("mtype", data)),
      Subject(Dot::Loc("subject", data)),
      ShortSubject(Dot::Loc("short_subject", data)),
      Title(Dot::Loc("title", data)),
      CallToAction(Dot::String("cta", data)),
      CallToActionLabel(Dot::String("ctalbl", data)),
      CallToActionButton(Dot::Loc("ctabtn", data)),
      ReadTime(Dot::Integer("r", data)),
      Expiry(Dot::Integer("e", data, -1)),
      TimeStamp(Dot::Integer("_ts", data)),
      SecondarySortKey(Dot::Integer("sk", data, index)),
      ForceShow(Dot::Bool("fs", data)),
      Gift(data["g"]) {
  if (ShortSubject.empty()) ShortSubject = Subject;
}

// Since the class has virtual methods, typeid yields the class of the actual object, such as
// EventStartMessage. Called from a base constructor, it would still name the base.
std::string MessengerMessage::KindName() const { return engine::ShortTypeName(typeid(*this)); }

std::string MessengerMessage::ToString() const {
  return fmt::format("Valid:{} Kind:{} Id:{} Subject:{} Title:{} CallToAction:{} Read:{} Gift:{} ForceShow:{}",
                     IsValid(), KindName(), MessageID, Subject, Title, CallToAction, Read(),
                     Gift.IsValid() ? Gift.ToString() : "No", ForceShow);
}

// A message with time 101 comes before one with time 100, and at equal times the higher
// SecondarySortKey wins. Two messages that agree in both are not before each other, which the sort
// in MessageManager relies on.
bool MessengerMessage::IsBefore(const MessengerMessage& other) const {
  return TimeStamp != other.TimeStamp ? TimeStamp > other.TimeStamp : SecondarySortKey > other.SecondarySortKey;
}

// Reports false without a hub or message manager, and true without a request if the gift is
// already claimed or has no items. Claimed doesn't change here but when the backend's update
// arrives, so a second call before that sends another request.
void MessengerMessage::ClaimGift(Action<bool> callback) const {
  const Hub* hub = Hub::Instance();
  if (!hub || !hub->MessageManager) return callback(false);
  if (Gift.Claimed || Gift.Items.empty()) return callback(true);
  hub->MessageManager->ClaimGift(Gift, std::move(callback));
}

// ---- Texts

BasicMessage::BasicMessage(std::int32_t index, const std::string& cdn, const Json& data)
    : MessengerMessage(index, cdn, data),
      Image(ReadUrl("imageUrl", cdn, data)),
      PreviewImage(ReadUrl("prevImageUrl", cdn, data)),
      Body(Dot::String("body", data)),
      ExtraData(data["extra"]) {}

std::string BasicMessage::ToString() const {
  return fmt::format("{} Image:{} Body:{} ", MessengerMessage::ToString(), Image, Body);
}

// Walks the tree depth first and extends the path at each level. {"player": {"name": "Ann"},
// "items": [5, 7]} gives "player.name" = "Ann", "items.0" = "5" and "items.1" = "7". Empty tables
// and lists add nothing.
static void FlattenInto(std::vector<std::pair<std::string, std::string>>& values, const std::string& path,
                        const engine::Json& data) {
  // At the root there is no dot, or the names would start with one and not match the placeholders.
  const std::string start = path.empty() ? "" : path + ".";
  if (data.IsTable()) {
    for (const auto& [name, value] : data.Members()) FlattenInto(values, start + std::string(name), value);
  } else if (data.IsList()) {
    for (std::size_t i = 0; i < data.Size(); ++i) FlattenInto(values, start + std::to_string(i), data[i]);
  } else if (!engine::Contains(values, path, &std::pair<std::string, std::string>::first)) {
    const std::string text = engine::Printable(data).ToText();
    // A value that is itself a text id is replaced by its localized text.
    values.emplace_back(path, Localizer::HasString(text) ? Localizer::GetString(text) : text);
  }
}

std::vector<std::pair<std::string, std::string>> BasicMessage::Flatten(const Json& data) {
  std::vector<std::pair<std::string, std::string>> values;
  FlattenInto(values, "", data);
  return values;
}

std::string BasicMessage::BodyWithSubstitution() const {
  // Without extra data there is nothing to insert, and Body is returned as it stands.
  return ExtraData.IsNull() ? Body : Localizer::Substitute(Body, Flatten(ExtraData));
}

// ---- Events

EventMessage::EventMessage(std::int32_t index, const std::string& cdn, const Json& data)
    : BasicMessage(index, cdn, data), EventId(Dot::String("eid", data)) {}

std::string EventMessage::ToString() const { return fmt::format("{} EventId:{} ", BasicMessage::ToString(), EventId); }

// The answer can change while the message exists, because it depends on the events known at the
// moment. MessageManager asks when it makes the message and again before it sends the id.
// Subclasses that make sense without their event override ValidIfNoEvent, as EventRankedMessage
// does.
bool EventMessage::IsValid() const {
  if (!BasicMessage::IsValid() || EventId.empty()) return false;
  const EventsManager* events = Hub::Instance()->EventsManager;
  return ValidIfNoEvent() || (events && events->HasEvent(EventId));
}

// Rank and Score are -1 if missing, which keeps them apart from a real 0.
EventRankedMessage::EventRankedMessage(std::int32_t index, const std::string& cdn, const Json& data)
    : EventMessage(index, cdn, data),
      Rank(Dot::Integer("rank", data, -1)),
      Score(Dot::Integer("score", data, -1)),
      AllianceId(data["aid"]),
      AllianceTag(Dot::String("tag", data)),
      AllianceName(Dot::String("an", data)) {}

std::string EventRankedMessage::ToString() const {
  return fmt::format("{} Rank:{} Score:{} AllianceTag:{} AllianceName:{} AllianceId:{}", EventMessage::ToString(), Rank,
                     Score, AllianceTag, AllianceName, AllianceId.Value());
}

// ---- Gifts

RedeemersWithDescriptionsMessage::RedeemersWithDescriptionsMessage(std::int32_t index, const std::string& cdn,
                                                                   const Json& data)
    : BasicMessage(index, cdn, data),
      Preamble(Dot::String("preamble", data)),
      RedeemersWithDescriptions(Dot::List<RedeemerWithDescription>("rdescs", data)) {}

std::string RedeemersWithDescriptionsMessage::ToString() const {
  // Starts from the text of MessengerMessage, not BasicMessage, because Image and Body are added
  // here and would otherwise appear twice.
  return fmt::format("{} Image:{} Preamble:{} Redeemers:{} Body:{} ", MessengerMessage::ToString(), Image, Preamble,
                     RedeemersWithDescriptions.size(), Body);
}

GiftMessage::GiftMessage(std::int32_t index, const std::string& cdn, const Json& data)
    : BasicMessage(index, cdn, data), toast(Dot::String("toast", data)) {}

OfferGiftMessage::OfferGiftMessage(std::int32_t index, const std::string& cdn, const Json& data)
    : BasicMessage(index, cdn, data), offerName(Dot::String("offer_name", data, "Offer")) {
  if (!data.IsTable()) return;
  // The text id is made of offer and faction: "Offer" and a faction "red" give "Offer_red". It is
  // looked up once, so a later change of faction doesn't alter the message.
  const std::string name = Localizer::GetString(offerName + "_" + Hub::Instance()->LocalUserFaction());
  // The base constructors have already filled Title and Body. The name is inserted into them for
  // good, so BodyWithSubstitution later works on the result.
  Title = Localizer::Substitute(Title, "name", name);
  Body = Localizer::Substitute(Body, "name", name);
}

// ---- Seasons

SeasonsMessage::SeasonsMessage(std::int32_t index, const std::string& cdn, const Json& data)
    : MessengerMessage(index, cdn, data),
      Image(Dot::String("imageUrl", data)),
      PreviewImage(ReadUrl("prevImageUrl", cdn, data)),
      Subtitle(Dot::String("subtitle", data)),
      Timestamp(Dot::String("timestamp", data)),
      Body(Dot::String("body", data)),
      CtaButtonA(Dot::Bool("cta", data)),
      CtaButtonB(Dot::Bool("ctab", data)),
      Expires(Dot::Bool("expires", data)) {
  // Without "expires", Expiration keeps its minimum value and must not be read as a time. It is
  // separate from the inherited Expiry, which NumUnread uses.
  if (Expires) Expiration = Dot::Long("expiration", data);
}

std::string SeasonsMessage::ToString() const {
  return fmt::format("{} Image:{} Body:{} ", MessengerMessage::ToString(), Image, Body);
}

}  // namespace Hux::Zentro
