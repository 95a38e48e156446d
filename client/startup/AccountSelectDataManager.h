#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/sdk/hub/SubSystem.h"
#include "client/session/PlayerDataAPI.h"

// The summary of a player's account in a faction, for the loading screen.
struct AccountSelectData {
  struct GameStats {
    int cul = 0;  // the level of the stronghold
    static void describe(auto& type) { Fields<&GameStats::cul>(type); }
  };
  struct Experience {
    int last_awarded_level = 0;
    static void describe(auto& type) { Fields<&Experience::last_awarded_level>(type); }
  };
  struct LevelRewards {
    Experience xp;
    static void describe(auto& type) { Fields<&LevelRewards::xp>(type); }
  };

  std::string name;
  std::string cid;  // id of the continent where the base stands
  GameStats gameStats;
  LevelRewards levelrewards;

  static void describe(auto& type) {
    Fields<&AccountSelectData::name, &AccountSelectData::cid, &AccountSelectData::gameStats,
           &AccountSelectData::levelrewards>(type);
  }
};

// Holds a summary of the player's account in each faction.
class AccountSelectDataManager : public Hux::Zentro::SubSystem {
 public:
  using Summary = std::shared_ptr<const AccountSelectData>;  // null: no account there, or no answer yet

  const Summary& TehlaniData() const { return tehlaniData; }
  const Summary& KovantData() const { return kovantData; }
  void Sync(const Hux::Action<const Json&>& callback = {});  // `callback` gets the reply, or null after a failure

  void Initialize(const Hux::Zentro::Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;

 private:
  void OnFetchedAccountData(const Hux::Action<const Json&>& callback, const std::string& error, const Json& reply);

  std::optional<PlayerDataAPI> _api;
  Summary tehlaniData, kovantData;
};
