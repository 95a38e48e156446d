#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct QuestData;
struct QuestLog;
struct QuestsConfig;

// How quests begin, go on and end. Both sides change their logs by this.
struct QuestRules {
  // How far the player is with what a quest asks for, without its counters.
  using Reached = std::function<std::int32_t(std::string_view item)>;
  struct Step {  // of one requirement
    std::string questId, item;
    std::int32_t count = 0;
  };

  static const QuestData* FindActive(const QuestLog& log, std::string_view questId);  // or null
  static QuestData* FindActive(QuestLog& log, std::string_view questId);

  // Whether what the quest wants done before it is done.
  static bool MeetsPrerequisites(const QuestLog& log, const QuestsConfig& config);
  // Null where it runs already. What is under way by then counts: `reached` knows of orders in workshops, and of
  // levels.
  static QuestData* Add(QuestLog& log, const QuestsConfig& config, std::string_view giverId, std::int64_t nowMS,
                        const Reached& reached);
  static void Complete(QuestLog& log, std::string_view questId, const QuestsConfig* config, std::int64_t nowMS);

  static bool IsCounted(std::string_view type);  // by what the player does from its start on
  // What the quest itself asks for. One whose counter is missing is of an older row, and holds nobody up.
  static bool IsFulfilled(const QuestsConfig& config, const QuestData& quest, const Reached& reached);
  // Also its sub-quests. `isMet` judges each running one.
  using IsMet = std::function<bool(const QuestData& quest)>;
  static bool AreSubQuestsFulfilled(const QuestLog& log, const QuestsConfig& config, const IsMet& isMet);

  // The player has done something that goes by these names: "wmh_reeds", "GatherAny", "ANY". Each running quest of the
  // type that counts one of them goes on by as much; of those about trade only the first.
  static std::vector<Step> Count(QuestLog& log, std::string_view faction, std::string_view type,
                                 std::span<const std::string> names, std::int32_t count = 1);
};
