#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

struct StoreData;

// Schedules notifications on the player's device about what will end, fill up or return while the player is away. The
// notifications are created whenever the player leaves the game, and canceled when the player returns.
//
// A notification about something in the game has a name that says what to open: "1001:BuildingEntityId:b12",
// "1001:OpenUI:TradePost".
class NotificationManager {
 public:
  static NotificationManager& Instance();

  void Init();                    // called once a session exists; may be called again
  void RegionInit();              // called when the home base is shown
  void UpdateItemRequestNotif();  // called after the player has requested items from their alliance

  // `when` is in seconds of the server's clock. Times in the past are ignored.
  static void ScheduleLocalNotif(const std::string& name, const std::string& message, std::int64_t when);
  static void UnScheduleLocalNotif(const std::string& name);

 private:
  void ScheduleAll();
  void ClearAll();
  void ScheduleStore() const;
  void RefreshStoreTime();
  void OnStoreChanged(const std::shared_ptr<const StoreData>&) { RefreshStoreTime(); }
  void OnStoreData(const std::shared_ptr<const StoreData>& store);

  std::int64_t storeDataRefreshTime = 0;    // 0: not known yet
  std::optional<int> storeRequestSession_;  // session of the pending request for the store's data; empty: none
};
