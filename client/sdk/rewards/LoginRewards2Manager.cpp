/*
 * Reads login reward calendars and the player's progress in them into Boards. The login data and
 * the reply to a fetch both go through UpdateFrom, which rebuilds all boards, while
 * UpdateBoardsProgress changes existing boards in place. HasNewPrizes is only ever raised here, so
 * it outlasts later updates without prizes.
 */
#include "client/sdk/rewards/LoginRewards2Manager.h"

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/rewards/RewardGrid.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

namespace Hux::Zentro {

LoginRewards2TileData::LoginRewards2TileData(std::int32_t x, std::int32_t y, const engine::Json& cell)
    : x(x),
      y(y),
      type(Dot::Enum<TileType>("type", cell)),
      data(Dot::String("data", cell)),
      prizes(Dot::List<RedeemerItem>("prizes", cell)) {}

// Combines the calendar's definition, which is the same shape for every source, with the player's
// own step and flags. Without an end time `endTimestamp` is -1, and without an order `order` is 1.
// The awarded prizes are not part of either table; ReadBoards adds them afterwards.
LoginRewards2BoardData::LoginRewards2BoardData(const engine::Json& definition, const engine::Json& progressData)
    : rows(Dot::Integer("rows", definition)),
      columns(Dot::Integer("columns", definition)),
      progress(Dot::Integer("step", progressData)),
      category(Dot::String("category", definition)),
      name(Dot::String("name", definition)),
      calendarName(Dot::Loc("calendar_name", definition)),
      calendarDescription(Dot::Loc("calendar_description", definition)),
      endTimestamp(Dot::Integer("endTimestamp", definition, -1)),
      isNew(Dot::Bool("isNew", progressData)),
      isReset(Dot::Bool("resetConsecutive", progressData)),
      order(Dot::Integer("order", definition, 1)),
      tabIcon_img_s3(Dot::Bool("tabIcon_img_s3", definition)),
      topLeft_img_s3(Dot::Bool("topLeft_img_s3", definition)),
      topRight_img_s3(Dot::Bool("topRight_img_s3", definition)),
      bottomLeft_img_s3(Dot::Bool("bottomLeft_img_s3", definition)),
      bottomRight_img_s3(Dot::Bool("bottomRight_img_s3", definition)),
      tabIcon_img(Dot::Loc("tabIcon_img", definition)),
      topLeft_img(Dot::Loc("topLeft_img", definition)),
      topRight_img(Dot::Loc("topRight_img", definition)),
      bottomLeft_img(Dot::Loc("bottomLeft_img", definition)),
      bottomRight_img(Dot::Loc("bottomRight_img", definition)) {
  // The grid gives row before column, but a tile takes x, the column, first. Swapping them would
  // mirror the calendar.
  for (const auto& [row, column, cell] : ReadRewardGrid(definition)) tiles.emplace_back(column, row, cell);
}

void LoginRewards2Manager::Connect() {
  const Json& loginSection = Hub().LoginManager->LoginData()["loginrewards2"];
  // Runs before the state becomes Connected, so on a first connect UpdateFrom fills the boards
  // without notifying listeners.
  if (loginSection.IsTable()) UpdateFrom(loginSection);
  SetState(SubSystemState::Connected);
}

void LoginRewards2Manager::RequestLoginRewardsStatus(const Action<const std::string&>& requestCallback) {
  Hub().ApiEndPoint()->Post("/loginrewards2/fetch", {},
                            RawError(InSession([this, requestCallback](const std::string& error, const Json& result) {
                              if (error.empty()) {
                                UpdateFrom(result);
                              } else {
                                engine::log::Info("ExecuteLoginRewardStep Error: {}", error);
                                engine::log::Error("Error Fetching Login Rewards: {}", error);
                              }
                              // Called after success and failure alike, and on success only once
                              // the boards are up to date. OnSync passes an empty callback, hence
                              // the test.
                              if (requestCallback) requestCallback(error);
                            })));
}

void LoginRewards2Manager::UpdateFrom(const Json& data) {
  // Missing numbers become -1, which sets them apart from a real 0.
  endOfDay_ = Dot::Integer("endOfDayTimestamp", data, -1);
  currentMonth = Dot::Integer("currentMonth", data, -1);
  daysInCurrentMonth = Dot::Integer("daysInCurrentMonth", data, -1);
  cdn = Dot::String("cdn", data);
  initdata = {Dot::Bool("loginrewards2_enabled", data), Dot::Bool("loginrewards2_auto", data),
              Dot::Bool("loginrewards2_atlogin", data)};
  // Unlike the values above, the last login is kept if `data` is not a table.
  if (data.IsTable()) lastLoginTimestamp = Dot::Integer("loginRewardsUser.last", data, -1);
  ReadBoards(data);
  // Comes last, so that listeners see the complete new data.
  if (State() == SubSystemState::Connected)
    engine::NotifyAll("LoginRewards2Manager.OnLoginRewardsUpdate", OnLoginRewardsUpdate);
}

// Reads only the boards that the player takes part in.
void LoginRewards2Manager::ReadBoards(const Json& data) {
  // Invalidates references to the old boards, so don't hold one across an update.
  Boards.clear();
  // The player's sources decide which boards exist: a calendar without progress is left out, and
  // so is progress without a definition.
  for (const auto& [key, progress] : data["loginRewardsUser"]["sources"].Members()) {
    const Json& definition = data["sources"][key];
    if (!definition.IsTable()) continue;
    LoginRewards2BoardData& board = Boards.emplace_back(definition, progress);
    board.prizesAwarded = ReadPrizes(data["prizesAwarded"][key]);
    board.HasPrizes = !board.prizesAwarded.empty();
    // Adds to the flag instead of assigning it, or a later board without prizes would hide an
    // earlier one with them.
    HasNewPrizes |= board.HasPrizes;
  }
}

// Unlike UpdateFrom, this neither adds nor removes boards and does not call OnLoginRewardsUpdate.
void LoginRewards2Manager::UpdateBoardsProgress(const Json& data) {
  // The reply has one list of prizes, which goes to each board whose step changed.
  const auto prizes = Dot::List<RedeemerItem>("result.prizesAwarded", data);
  const Json& sources = Dot::Find("result.loginRewardsUser.sources", data);
  for (LoginRewards2BoardData& board : Boards) {
    // Looks boards up by name, whereas ReadBoards uses the source's key, so the two must agree for
    // progress to arrive.
    const Json& source = sources[board.name];
    const std::int32_t step = Dot::Integer("step", source);
    // An unchanged step means nothing new was reached, so the board keeps the prizes it has.
    if (!source.IsTable() || step == board.progress) continue;
    board.progress = step;
    board.prizesAwarded = prizes;
    board.HasPrizes = !prizes.empty();
    HasNewPrizes |= board.HasPrizes;
  }
}

// Advances by at most one day per call.
std::int32_t LoginRewards2Manager::endOfDayTimestamp() {
  // With an end of 100000, a call at 100000 changes nothing, and one at 100001 moves the end to
  // 186400. beginningOfDayTimestamp goes through here too, so it can also advance the day.
  if (endOfDay_ < Time::Now()) endOfDay_ += kOneDayInSeconds;
  return endOfDay_;
}

}  // namespace Hux::Zentro
