/*
 * Reads notification data from the backend's short JSON keys and builds notes that the game itself
 * creates. A note stores its due time as a point on the server's clock, and the remaining seconds
 * and validity are worked out from that at each call.
 */
#include "client/sdk/services/NotificationNotes.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Nonce.h"

namespace Hux::Zentro {

NotificationCategory::NotificationCategory(const engine::Json& table)
    : Category(Dot::String("n", table)), Enabled(Dot::Bool("e", table)) {}

std::string NotificationCategory::ToString() const {
  return fmt::format("Category:{} Enabled:{}", Category, Enabled ? "True" : "False");
}

NotificationStackingGroup::NotificationStackingGroup(const engine::Json& table)
    : Name(Dot::String("name", table)),
      SummaryText(Dot::String("summaryText", table)),
      Categories(Dot::StringList("categories", table)) {}

NotificationParams::NotificationParams(const engine::Json& table)
    : Id(Dot::String("nid", table)), Category(Dot::String("cat", table)), CallToAction(Dot::String("cta", table)) {
  // Pairs repeats the fields under the backend's names and leaves out empty ones, so a missing key
  // and an empty value look the same to its readers.
  for (const auto& [key, value] : {std::pair("nid", Id), {"cat", Category}, {"cta", CallToAction}}) {
    if (!value.empty()) Pairs[key] = value;
  }
}

std::string NotificationParams::ToString() const {
  return fmt::format("ID:{} Category:{} CallToAction:{}", Id, Category, CallToAction);
}

// A table without "w" gives -1, the mark for no time, and such a note is not valid until a time is
// set.
LocalNotificationNote::LocalNotificationNote(const engine::Json& table)
    : Id(Dot::String("id", table)),
      Category(Dot::String("c", table)),
      Name(Dot::String("n", table)),
      Message(Dot::String("t", table)),
      Badge(Dot::Integer("b", table, 1)),
      Action(Dot::String("a", table)),
      When(Dot::Integer("w", table, -1)),
      CallToAction(Dot::String("cta", table)) {}

// Each note gets a fresh Id, even if its category and name match an earlier one. Replacement goes
// by UniqueName, so two such notes differ in Id and still take the same place in the schedule.
LocalNotificationNote::LocalNotificationNote(std::string category, std::string name, std::string message, int badge,
                                             std::string action, int when, std::string callToAction)
    : Id(Nonce::Generate()),
      Category(std::move(category)),
      Name(std::move(name)),
      Message(std::move(message)),
      Badge(badge),
      Action(std::move(action)),
      When(when),
      CallToAction(std::move(callToAction)),
      FromClient(true) {}

// With When at 1000, the result is 60 at time 940 and -30 at time 1030. A result of -1 can thus
// also mean one second late, so test When itself to learn whether a time is set.
int LocalNotificationNote::SecondsRemaining() const { return When < 1 ? -1 : When - Time::Now(); }
void LocalNotificationNote::SetSecondsRemaining(int seconds) { When = Time::Now() + seconds; }

bool LocalNotificationNote::IsValid() const {
  // Validity ends with time: a note that is due right now has 0 seconds left and already fails.
  // Name isn't checked.
  return !Id.empty() && !Category.empty() && !Message.empty() && SecondsRemaining() > 0;
}

engine::Json LocalNotificationNote::MetaData() const {
  // "nid" and "cat" are the keys that NotificationParams reads; the note's own constructor expects
  // "id" and "c".
  return engine::Json::Table({{"nid", Id}, {"name", Name}, {"cat", Category}, {"payload", Message}});
}

std::string LocalNotificationNote::ToString() const {
  return fmt::format("Id:{} Category:{} Name:{} Valid:{} Message:{} Badge:{} Action:{}, Seconds:{} CallToAction:{}", Id,
                     Category, Name, IsValid() ? "True" : "False", Message, Badge, Action, SecondsRemaining(),
                     CallToAction);
}

RemoteNotificationNote::RemoteNotificationNote(const engine::Json& table)
    : Message(Dot::String("t", table)), Badge(Dot::Integer("b", table, 1)), UserData(Dot::Object("data", table)) {}

}  // namespace Hux::Zentro
