#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/economy/CraftData.h"
#include "client/rules/PlayerFacts.h"

struct ConsumableConfigData;

// The production of a building. Each recipe that its level offers has a queue. The orders in a queue are processed one
// after the other, while queues run in parallel. Nothing happens by itself: call CatchUp before reading or changing
// queues. The caller charges the costs and gives the results. Times are in milliseconds.
struct CraftQueue {
  using Queues = std::vector<CraftData>;

  // A player's building at a point in time.
  struct Workshop {
    const BuildingConfig& building;
    const PlayerFacts& player;
    std::int64_t now;
  };
  enum class Obstacle { None, NotOffered, AtLimit, StorageFull };

  static void AddMissingQueues(Queues& queues, const BuildingConfig& building);   // keeps all orders
  static const CraftData* Find(const Queues& queues, std::string_view recipeId);  // or null
  static CraftData* Find(Queues& queues, std::string_view recipeId);              // or null
  static std::int64_t TotalCount(const CraftData* queue);                         // ready and queued; 0 for null
  static bool IsUnlocked(std::string_view recipeId, const Workshop& workshop);
  static std::int32_t OrderDurationMS(std::string_view recipeId, const Workshop& workshop);  // with buffs
  // Returns the maximum number of orders, ready and queued.
  static std::int32_t QueueLimit(std::string_view recipeId, const BuildingConfig& building);
  static std::int32_t CapOf(std::string_view recipeId, const PlayerFacts& player, std::int64_t now);  // storage limit
  static std::vector<RedeemerObject> CostOf(std::string_view recipeId, std::int32_t amount);
  static RedeemerObject ResultOf(std::string_view recipeId, std::int32_t amount);
  static std::int64_t SpeedupMS(const ConsumableConfigData& item);  // 0 if it does not speed up crafting

  // ---- Time
  static void CatchUp(Queues& queues, const Workshop& workshop);
  static void Finish(CraftData& queue, std::int32_t count, const Workshop& workshop);  // completes `count` orders
  static std::int64_t EndTime(const CraftData& queue);                                 // end of the last order; 0: none
  static std::int32_t SecondsLeft(const CraftData& queue, std::int64_t now);           // until the last order ends
  struct Reduction {
    std::int32_t completed;  // orders that the reduction finishes
    std::int64_t left;       // reduction left for the next order; negative: time that the first order still needs
  };
  static Reduction CalculateReduction(const CraftData& queue, std::int64_t reduction, std::int64_t now);

  // ---- Player actions
  static Obstacle ObstacleToStart(const Queues& queues, std::string_view recipeId, std::int32_t amount,
                                  const Workshop& workshop);
  static void Start(Queues& queues, std::string_view recipeId, std::int32_t amount, const Workshop& workshop);
  // Shortens the time left by `reduction`. Returns how many orders this finishes; the player receives them immediately.
  static std::int32_t ApplyReduction(CraftData& queue, std::int64_t reduction, std::int64_t now);
  static std::int32_t TakeReady(CraftData& queue);   // 0 if the recipe no longer exists
  static std::int32_t TakeQueued(CraftData& queue);  // removes and counts all unfinished orders
};
