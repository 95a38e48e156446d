#pragma once

#include <string>
#include <vector>

#include "engine/core/Json.h"

// What the backend says of notes that the player's device shows while he is away.
namespace Hux::Zentro {

// A kind of notes, which the player can switch off.
struct NotificationCategory {
  std::string Category;
  bool Enabled = false;

  explicit NotificationCategory(const engine::Json& table);
  bool IsValid() const { return !Category.empty(); }
  std::string ToString() const;
};

// Notes of these categories are shown as one, under a summary.
struct NotificationStackingGroup {
  std::string Name, SummaryText;
  std::vector<std::string> Categories;

  explicit NotificationStackingGroup(const engine::Json& table);
  bool IsValid() const { return !Name.empty() && !SummaryText.empty() && !Categories.empty(); }
};

// The note by which the player came into the game.
struct NotificationParams {
  std::string Id, Category;
  std::string CallToAction;  // an address for the URLManager, or nothing

  explicit NotificationParams(const engine::Json& table);
  bool IsValid() const { return !Id.empty() && !Category.empty(); }
  std::string ToString() const;
};

struct LocalNotificationNote {
  std::string Id, Category;
  std::string Name;     // within its category
  std::string Message;  // what the player reads
  int Badge = 1;
  std::string Action;
  int When = -1;  // on the server's clock
  std::string CallToAction;
  bool FromClient = false;  // the game made it, not the backend

  explicit LocalNotificationNote(const engine::Json& table);
  LocalNotificationNote(std::string category, std::string name, std::string message, int badge, std::string action,
                        int when, std::string callToAction);

  int SecondsRemaining() const;  // -1 without a time
  void SetSecondsRemaining(int seconds);
  bool IsValid() const;  // it has something to say, and its time is still to come
  std::string UniqueName() const { return Category + "-" + Name; }  // a later note of that name takes its place
  engine::Json MetaData() const;
  std::string ToString() const;
};

// What comes from the studio's own service, by way of the device's.
struct RemoteNotificationNote {
  std::string Message;
  int Badge = 1;
  engine::Json UserData;

  explicit RemoteNotificationNote(const engine::Json& table);
  bool IsValid() const { return !Message.empty(); }
};

}  // namespace Hux::Zentro
