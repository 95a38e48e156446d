#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/kernel/Cog.h"
#include "client/rules/data/AchievementLog.h"
#include "client/sdk/goods/RedeemerItem.h"

struct AchievementBundleConfig;
struct AchievementConfig;
struct PlayerData;

// Dispatched when the player's bundles of goals have arrived, or may have changed.
struct AchievementsReady {};

namespace Wyl::Shared::Managers {

// Tracks the player's bundles of goals: announces each goal that is reached, and claims rewards.
class AchievementManager : public WylCommon::Cog<AchievementManager> {
 public:
  // The state of anything with a prize: a bundle, one of its goals, or a rank in an event.
  enum class State { None, Pending, Running, Claimable, Claimed, NeedsContribution, Inactive };

  struct SubAchievementInfo {
    State state = State::None;
    const AchievementConfig* Achievement = nullptr;
    AchievementProgress Progress;
    std::int64_t DisplayPriority = 0;  // the lowest comes first
  };
  // A bundle as screens show it.
  struct OTAInfo {
    State state = State::None;  // None while the bundle is running
    double Solved = 0, Total = 0;
    AchievementLog Log;
    const AchievementBundleConfig* Ota = nullptr;
    std::vector<SubAchievementInfo> SubAchievements;
  };
  static std::optional<OTAInfo> GetOtaInfo(std::string_view otaId);  // none if the player has not started it

  void Init();  // call for each session

  // Claims the prize of a bundle, or of one of its goals. The prize counts as claimed immediately; if the backend
  // refuses, it becomes claimable again. Does nothing if the prize is unknown or already claimed.
  using OnClaimed = Hux::Action<bool, const std::vector<Hux::Zentro::RedeemerItem>&>;
  void ClaimAchievement(const std::string& aid, const OnClaimed& cb) { Claim({aid, {}}, cb); }
  void ClaimSubAchievement(const std::string& aid, const std::string& subAid, const OnClaimed& cb) {
    Claim({aid, subAid}, cb);
  }

 private:
  using Player = std::shared_ptr<PlayerData>;
  struct Prize {
    std::string aid, said;  // `said` is empty for the prize of the bundle
    bool operator==(const Prize&) const = default;
  };

  void OnPlayerDataChanged(const Player& data);
  void ResetForSession(const Player& data);
  static void CompareProgress(const AchievementLog& oldOta, const AchievementLog& newOta,
                              const AchievementBundleConfig& cfg);
  void Claim(const Prize& prize, const OnClaimed& cb);
  void SetClaimed(const Prize& prize, bool isClaimed);

  Table<AchievementLog> m_oldLog;  // everything received so far, so that no goal is announced twice
  std::vector<Prize> m_claims;     // waiting for the backend's reply
};

}  // namespace Wyl::Shared::Managers
