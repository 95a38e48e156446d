#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// How far the player has come in a category, such as "xp".
struct LevelRewardsType {
  std::string Name;
  std::int32_t Level = 0;
  std::int64_t NextResourceThreshold = 0;
  std::int64_t PreviousResourceThreshold = 0;
};

struct LevelRewardsStatus {
  static constexpr std::string_view DefaultCategory = "xp";

  std::int32_t Level = 0;  // of the default category
  bool IsEnabled = false;  // whether data has come from the backend
  std::vector<LevelRewardsType> Types;

  LevelRewardsStatus() = default;
  explicit LevelRewardsStatus(const engine::Json& data);
  const LevelRewardsType* GetLevelRewardsType(std::string_view typeName) const;  // null if there is no such category
  std::int32_t GetLevel(std::string_view typeName) const;                        // 0 if there is no such category
};

// A level in the backend's numbering. The player only sees main levels, numbered by RealLevel. Sublevels share the
// number and the experience range of the main level before them.
struct SublevelData {
  std::int32_t LevelIndex = 0;
  bool IsSublevel = false;
  std::int32_t CurrentRequiredXP = 0;
  std::int32_t RealLevel = 0;  // as the player sees it
  std::int32_t TotalSublevelNum = 0;
  std::int32_t NextResourceThreshold = 0;
  std::int32_t PreviousResourceThreshold = 0;  // 0 for the last main level and its sublevels

  static std::vector<SublevelData> Read(const engine::Json& list);
};

// A level that the player has just reached.
struct LevelUpNode {
  std::vector<RedeemerItem> Rewards;
  std::int32_t NewLevel = 0;
  std::string Category;
  bool IsSublevel = false;

  explicit LevelUpNode(const engine::Json& data);
};

// A level with a notable reward.
struct LevelMilestone {
  std::string tag;
  std::string category;
  std::int32_t level = 0;
  std::optional<RedeemerItem> redeemer;

  explicit LevelMilestone(const engine::Json& data);
};

// Holds the player's levels, which only the backend raises, and the rewards of levels just reached.
class LevelRewardsManager : public SubSystem, public Updatable {
 public:
  std::int32_t Level = 0;  // of the default category
  Action<const LevelRewardsStatus&> OnLevelChange;
  std::vector<LevelUpNode> LevelUpQueue;  // level-ups that have not been shown yet, lowest level first

  const LevelRewardsStatus& Status() const { return _status; }
  const LevelRewardsType* GetLevelRewardsType(std::string_view typeName) const {
    return _status.GetLevelRewardsType(typeName);
  }
  std::int32_t GetLevel(std::string_view typeName) const { return _status.GetLevel(typeName); }
  std::optional<LevelUpNode> GetNextLevelUp(std::string_view typeName);  // removes it from the queue

  // Returns all levels of a category in order; null if there is no such category.
  const std::vector<SublevelData>* GetStaticLevelDataList(std::string_view category) const;
  // Returns the level at `levelIndex`, counted from 0; null if there is none.
  const SublevelData* GetStaticLevelData(std::string_view category, std::int32_t levelIndex) const;

  const std::vector<LevelMilestone>& MilestoneStatus() const { return _milestones; }
  // Returns the first level with this reward; -1 if there is none.
  std::int32_t GetMilestoneRedeemerLevel(std::string_view redeemerType, std::int32_t quantity,
                                         std::string_view category = LevelRewardsStatus::DefaultCategory) const;
  // Returns the first level above `ignoreLevel` with this reward; -1 if there is none.
  std::int32_t GetMilestoneRedeemerLevel(std::string_view redeemerType, std::string_view dataType,
                                         std::int32_t quantity, std::string_view category,
                                         std::int32_t ignoreLevel) const;
  std::int32_t GetMilestoneRedeemerLevel(std::string_view redeemerType, std::string_view dataType,
                                         std::string_view category, std::int32_t ignoreLevel) const;

  const std::vector<std::int32_t>& AdEvents() const { return _adEvents; }  // levels from the backend; -1: not a number
  static void PrintHashTable(std::string_view title, const Json& data);    // writes `data` to the log

  // ---- For the hub
  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override {}
  void Async(const std::string& message, const Json& payload) override;

 protected:
  void OnFetch(const std::string& error, const Json& data);

 private:
  void ReadAdEvents(const Json& events);
  void OnLevelUp(const Json& payload);
  void UpdateLevels(const Json& levels);
  std::int32_t FirstMilestone(std::string_view category, std::int32_t ignoreLevel,
                              const std::function<bool(const RedeemerItem&)>& matches) const;

  LevelRewardsStatus _status;
  std::vector<LevelMilestone> _milestones;
  std::map<std::string, std::vector<SublevelData>, std::less<>> _staticLevelData;
  std::vector<std::int32_t> _adEvents = {5};
  Id _owner;
};

// Holds the levels of an alliance, which come with the alliance's data.
class AllianceLevelRewardsManager : public LevelRewardsManager {
 public:
  void Connect() override { SetState(SubSystemState::Connected); }
  void AllianceConnect(const Json& alliance) {
    if (alliance["levelrewards"].IsTable()) OnFetch("", alliance);
  }
};

}  // namespace Hux::Zentro
