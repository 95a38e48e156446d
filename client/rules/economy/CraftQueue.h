#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/economy/CraftData.h"
#include "client/rules/PlayerFacts.h"

struct ConsumableConfigData;

// What a building makes. Each recipe that its level teaches has a queue: orders in one are worked one after the other,
// and queues side by side. Nothing happens by itself: who looks at them, or changes them, catches up first. Times are
// in milliseconds.
struct CraftQueue {
  using Queues = std::vector<CraftData>;

  // A building of the player's, at the moment of which is asked.
  struct Workshop {
    const BuildingConfig& building;
    const PlayerFacts& player;
    std::int64_t now;
  };
  enum class Obstacle { None, NotOffered, AtLimit, StorageFull };

  static void Align(Queues& queues, const BuildingConfig& building);  // a queue for each recipe; orders stay
  static const CraftData* Find(const Queues& queues, std::string_view recipeId);  // or null
  static CraftData* Find(Queues& queues, std::string_view recipeId);              // likewise
  static std::int64_t CountOf(const CraftData* queue);  // ready and queued; 0 for null
  static bool IsUnlocked(std::string_view recipeId, const Workshop& workshop);
  static std::int32_t DurationOf(std::string_view recipeId, const Workshop& workshop);    // of one order, with buffs
  static std::int32_t MostOf(std::string_view recipeId, const BuildingConfig& building);  // ready and queued together
  static std::int32_t CapOf(std::string_view recipeId, const PlayerFacts& player, std::int64_t now);  // he can keep
  static std::vector<RedeemerObject> CostOf(std::string_view recipeId, std::int32_t amount);
  static RedeemerObject ResultOf(std::string_view recipeId, std::int32_t amount);
  static std::int64_t SkippedBy(const ConsumableConfigData& item);  // 0 for what hurries no workshop

  // ---- Time
  static void CatchUp(Queues& queues, const Workshop& workshop);
  static void Finish(CraftData& queue, std::int32_t count, const Workshop& workshop);  // the first ones
  static std::int64_t EndOf(const CraftData& queue);                                   // of all orders; 0 without any
  static std::int32_t SecondsLeft(const CraftData& queue, std::int64_t now);           // likewise
  struct Reduction {
    std::int32_t completed;  // orders that so much less time finishes
    std::int64_t left;       // for the next one; below 0: what the first one still takes
  };
  static Reduction Reduce(const CraftData& queue, std::int64_t reduction, std::int64_t now);

  // ---- What the player does. He has paid, or has nothing to pay.
  static Obstacle ToStart(const Queues& queues, std::string_view recipeId, std::int32_t amount,
                          const Workshop& workshop);
  static void Start(Queues& queues, std::string_view recipeId, std::int32_t amount, const Workshop& workshop);
  // How many orders it finishes, which are his at once.
  static std::int32_t Skip(CraftData& queue, std::int64_t reduction, std::int64_t now);
  static std::int32_t TakeReady(CraftData& queue);   // none where the recipe has gone
  static std::int32_t TakeQueued(CraftData& queue);  // all that is not finished yet
};
