#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

struct StoreData;

// Has the player's device tell him, while he is away, what has ended, filled up or come back. The notes are made anew
// whenever he leaves, and taken back when he returns.
//
// A note about something in the game has a name that leads there: "1001:BuildingEntityId:b12", "1001:OpenUI:TradePost".
class NotificationManager {
 public:
  static NotificationManager& Instance();

  void Init();                    // there is a session; bears being called again
  void RegionInit();              // the home base is seen
  void UpdateItemRequestNotif();  // the player has asked his alliance for goods

  // `when` is in seconds of the server's clock. A moment that has passed makes no note.
  static void ScheduleLocalNotif(const std::string& name, const std::string& message, std::int64_t when);
  static void UnScheduleLocalNotif(const std::string& name);

 private:
  void ScheduleAll();
  void ClearAll();
  void ScheduleStore() const;
  void RefreshStoreTime();
  void OnStoreChanged(const std::shared_ptr<const StoreData>&) { RefreshStoreTime(); }
  void OnStoreData(const std::shared_ptr<const StoreData>& store);

  std::int64_t storeDataRefreshTime = 0;  // 0: not known yet
  std::optional<int> askedIn_;            // the session in which the store is asked for
};
