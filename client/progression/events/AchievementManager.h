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

// There are bundles of goals, and something may have changed in them. For the stores of all families.
struct AchievementsReady {};

namespace Wyl::Shared::Managers {

// Follows the player's bundles of goals: tells him of each goal that he reaches, and claims what he has won.
class AchievementManager : public WylCommon::Cog<AchievementManager> {
 public:
  // How far something with a prize is: a bundle, one of its goals, or a place in an event.
  enum class State { None, Pending, Running, Claimable, Claimed, NeedsContribution, Inactive };

  struct SubAchievementInfo {
    State state = State::None;
    const AchievementConfig* Achievement = nullptr;
    AchievementProgress Progress;
    std::int64_t DisplayPriority = 0;  // the lowest stands first
  };
  // A bundle as screens show it.
  struct OTAInfo {
    State state = State::None;  // None while it goes on
    double Solved = 0, Total = 0;
    AchievementLog Log;
    const AchievementBundleConfig* Ota = nullptr;
    std::vector<SubAchievementInfo> SubAchievements;
  };
  static std::optional<OTAInfo> GetOtaInfo(std::string_view otaId);  // none for what the player has not begun

  void Init();  // the game is about to begin for this player

  // The prize of a bundle, or of one of its goals. It counts as claimed from now on, unless the backend refuses; what
  // cannot be claimed is not asked for.
  using OnClaimed = Hux::Action<bool, const std::vector<Hux::Zentro::RedeemerItem>&>;
  void ClaimAchievement(const std::string& aid, const OnClaimed& cb) { Claim({aid, {}}, cb); }
  void ClaimSubAchievement(const std::string& aid, const std::string& said, const OnClaimed& cb) {
    Claim({aid, said}, cb);
  }

 private:
  using Player = std::shared_ptr<PlayerData>;
  struct Prize {
    std::string aid, said;  // without a goal it is that of the bundle
    bool operator==(const Prize&) const = default;
  };

  void OnPlayerDataChanged(const Player& data);
  void BeginAnew(const Player& data);
  static void CompareProgress(const AchievementLog& oldOta, const AchievementLog& newOta,
                              const AchievementBundleConfig& cfg);
  void Claim(const Prize& prize, const OnClaimed& cb);
  void SetClaimed(const Prize& prize, bool isClaimed);

  Table<AchievementLog> m_oldLog;  // all that was ever heard of them, so that no goal is told of twice
  std::vector<Prize> m_claims;     // on their way
};

}  // namespace Wyl::Shared::Managers
