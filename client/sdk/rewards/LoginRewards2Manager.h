#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// A day in a calendar.
struct LoginRewards2TileData {
  enum class TileType { Empty = 0, Prize = 1, Mystery = 2, Special = 3 };

  std::int32_t x = 0, y = 0;  // column and row
  TileType type = TileType::Empty;
  std::string data;
  std::vector<RedeemerItem> prizes;

  LoginRewards2TileData(std::int32_t x, std::int32_t y, const engine::Json& cell);
};

// A calendar, and how far the player is in it. Times are in seconds.
struct LoginRewards2BoardData {
  std::int32_t rows = 0, columns = 0;
  std::vector<LoginRewards2TileData> tiles;  // row by row
  std::vector<RedeemerItem> prizesAwarded;
  bool HasPrizes = false;  // whether there are any in `prizesAwarded`
  std::int32_t progress = 0;
  std::string category, name;
  std::string calendarName, calendarDescription;  // in the player's language
  std::int32_t endTimestamp = -1;
  bool isNew = false, isReset = false;  // isReset: the player has missed a day
  std::int32_t order = 1;
  // Whether the pictures below are loaded from the manager's `cdn`.
  bool tabIcon_img_s3, topLeft_img_s3, topRight_img_s3, bottomLeft_img_s3, bottomRight_img_s3;
  std::string tabIcon_img, topLeft_img, topRight_img, bottomLeft_img, bottomRight_img;  // localized picture names

  LoginRewards2BoardData(const engine::Json& definition, const engine::Json& progressData);
  std::int32_t TotalDays() const { return rows * columns; }
};

struct LoginRewards2InitData {
  bool loginrewards2_enabled = false, loginrewards2_auto = false, loginrewards2_atlogin = false;
};

// Holds the month's calendars of rewards for logging in.
class LoginRewards2Manager : public SubSystem, public Updatable {
 public:
  static constexpr std::int32_t kOneDayInSeconds = 86400;

  LoginRewards2Manager() { On<Json>("sync", &LoginRewards2Manager::OnSync); }

  std::vector<LoginRewards2BoardData> Boards;
  LoginRewards2InitData initdata;
  std::int32_t currentMonth = 0, daysInCurrentMonth = 0, lastLoginTimestamp = 0;
  std::string cdn;
  bool HasNewPrizes = false;  // whether there were new prizes since the game started
  Action<> OnLoginRewardsUpdate;

  std::int32_t endOfDayTimestamp();  // advances by a day when the day is over
  std::int32_t beginningOfDayTimestamp() { return endOfDayTimestamp() - kOneDayInSeconds; }
  void RequestLoginRewardsStatus(const Action<const std::string&>& requestCallback);  // called with an error or ""
  void UpdateBoardsProgress(const Json& data);  // `data`: a reply with the progress

  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override {}
  void Update() override {}

 private:
  void OnSync(const Json&) { RequestLoginRewardsStatus({}); }
  void UpdateFrom(const Json& data);
  void ReadBoards(const Json& data);

  std::int32_t endOfDay_ = 0;
};

}  // namespace Hux::Zentro
