#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class RulesFacade;
struct QuestData;
struct QuestLog;
struct QuestsConfig;

// What quests of a type ask for.
struct QuestType {
  // What must reach the required count of an item. EachCounter: the quest's own counter. EachItem: what the player has
  // or has reached, such as an amount or a level. FirstItem: like EachItem, but only for the first item.
  enum class Measure { EachCounter, EachItem, FirstItem };
  // Where the quest's counters start. AtReachedValue: at what the player reached before the quest started.
  enum class CounterStart { None, AtZero, AtReachedValue };

  std::string_view name;  // in the rules
  Measure measure;
  CounterStart counterStart;
  // Whether the rules contain an item that a quest of this type names. Null if no table lists such items. Not for
  // "ANY", which is always valid.
  bool (*exists)(const RulesFacade& rules, std::string_view item, std::string_view faction) = nullptr;

  static const QuestType* Find(std::string_view name);  // or null
};

// How quests start, advance and complete. Client and backend both change their quest logs by these rules.
struct QuestRules {
  // Returns how far the player has come with an item, such as its amount or level, regardless of the quest's own
  // counters.
  using ValueLookup = std::function<std::int32_t(std::string_view item)>;
  struct ProgressStep {  // progress of one requirement
    std::string questId, item;
    std::int32_t count = 0;
  };

  static const QuestData* FindActive(const QuestLog& log, std::string_view questId);  // or null
  static QuestData* FindActive(QuestLog& log, std::string_view questId);

  // Whether all regular prerequisites are complete, or all alternative ones.
  static bool MeetsPrerequisites(const QuestLog& log, const QuestsConfig& config);
  // Starts a quest; returns null if it is already active. Earlier progress counts, such as orders in workshops and
  // commander levels, which `reachedValue` returns.
  static QuestData* Add(QuestLog& log, const QuestsConfig& config, std::string_view giverId, std::int64_t nowMS,
                        const ValueLookup& reachedValue);
  static void RemoveActive(QuestLog& log, std::string_view questId);
  static void CountCompletion(QuestLog& log, std::string_view questId, std::int64_t nowMS);
  // Removes the quest, and counts the completion of it and of its twin quest.
  static void Complete(QuestLog& log, std::string_view questId, const QuestsConfig* config, std::int64_t nowMS);

  // Whether quests of this type count the player's actions themselves, instead of asking a ValueLookup.
  static bool HasOwnCounters(std::string_view type);
  // Whether the quest's own requirements are met, without its sub-quests. If a counter is missing, the quest was
  // started with an older version of its row and counts as fulfilled.
  static bool IsFulfilled(const QuestsConfig& config, const QuestData& quest, const ValueLookup& reachedValue);
  // Whether each sub-quest is complete, or is active and passes `isMet`.
  using IsMet = std::function<bool(const QuestData& quest)>;
  static bool AreSubQuestsFulfilled(const QuestLog& log, const QuestsConfig& config, const IsMet& isMet);

  // Counts an action of the player that goes by several names, such as "wmh_reeds", "GatherAny" and "ANY". Advances
  // each active quest of the type that counts one of these names; of trade quests only the first.
  static std::vector<ProgressStep> CountAction(QuestLog& log, std::string_view faction, std::string_view type,
                                               std::span<const std::string> names, std::int32_t count = 1);
};
