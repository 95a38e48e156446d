#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/Json.h"

// The backend's data for notifications that the device shows while the player is away.
namespace Hux::Zentro {

// A category of notifications, which the player can switch off.
struct NotificationCategory {
  std::string Category;
  bool Enabled = false;

  explicit NotificationCategory(const engine::Json& table);
  bool IsValid() const { return !Category.empty(); }
  std::string ToString() const;
};

// Categories whose notifications are shown as one, with a summary.
struct NotificationStackingGroup {
  std::string Name, SummaryText;
  std::vector<std::string> Categories;

  explicit NotificationStackingGroup(const engine::Json& table);
  bool IsValid() const { return !Name.empty() && !SummaryText.empty() && !Categories.empty(); }
};

// The notification through which the player opened the game.
struct NotificationParams {
  std::string Id, Category;
  std::string CallToAction;                  // a URL for the URLManager, or ""
  std::map<std::string, std::string> Pairs;  // the nonempty fields above, by the backend's names

  explicit NotificationParams(const engine::Json& table);
  bool IsValid() const { return !Id.empty() && !Category.empty(); }
  std::string ToString() const;
};

struct LocalNotificationNote {
  std::string Id, Category;
  std::string Name;     // unique within its category
  std::string Message;  // what the player reads
  int Badge = 1;
  std::string Action;
  int When = -1;  // time on the server's clock, in seconds; -1: not set
  std::string CallToAction;
  bool FromClient = false;  // whether the game created it, rather than the backend
  std::string SummaryText;
  bool Launched = false;

  explicit LocalNotificationNote(const engine::Json& table);
  LocalNotificationNote(std::string category, std::string name, std::string message, int badge, std::string action,
                        int when, std::string callToAction);

  int SecondsRemaining() const;  // -1 if no time is set
  void SetSecondsRemaining(int seconds);
  bool IsValid() const;                                             // whether it has a message and a time in the future
  std::string UniqueName() const { return Category + "-" + Name; }  // a later note with this name replaces this one
  engine::Json MetaData() const;
  std::string ToString() const;
};

// A message from the studio, which the device's push service delivers.
struct RemoteNotificationNote {
  std::string Message;
  int Badge = 1;
  engine::Json UserData;

  explicit RemoteNotificationNote(const engine::Json& table);
  bool IsValid() const { return !Message.empty(); }
};

}  // namespace Hux::Zentro
