#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "client/sdk/chat/UserTitle.h"
#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// Holds all available titles, and the titles that the player has earned.
class UserTitleManager : public SubSystem {
 public:
  static constexpr std::string_view LEGEND_RANK = "legend";

  UserTitleManager();
  ~UserTitleManager() override;
  static UserTitleManager* Instance();  // null if the hub has none

  std::map<std::string, UserTitleData, std::less<>> TitleData;  // by title id
  std::map<std::string, UserRankData, std::less<>> RankData;
  std::vector<UserTitle> LocalTitles;
  Action<> OnNewTitle;
  Action<const std::string&> OnNewRank;  // the player's new highest rank

  static UserTitle GetTitle(const std::string& id) { return {id}; }
  static std::string GetLocalizedTitle(const std::string& id) { return GetTitle(id).title(); }
  static bool RankIsLegend(std::string_view rankId) { return rankId == LEGEND_RANK; }

  // The callbacks get an error text for the player, or "". SetActiveTitle also reports the active title and the id of
  // the player's highest rank.
  void SetActiveTitle(const std::string& titleId, Action<const std::string&, const UserTitle&, const std::string&> cb);
  void clearTitle(Action<const std::string&> cb);
  void getUserTitles(Id uid, Action<const std::string&, const std::vector<UserTitle>&> cb);

  // ---- For the hub
  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override {}

 private:
  std::vector<UserTitle> ReadTitles(const Json& data) const;
  void OnTitle(const Json& payload);
};

}  // namespace Hux::Zentro
