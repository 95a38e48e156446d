#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct BuildingData;
struct CraftData;

// The crafting queues of buildings in the home base, by the rules in client/rules/economy/CraftQueue.h. Times are in
// milliseconds. Buildings that do not craft have no queues. Do not keep pointers to queues, because pushes from the
// backend replace the queues. Main thread.
struct CraftUtils {
  // ---- Queues of a building
  static void InitCraftData(BuildingData& building);  // adds missing queues for the recipes of its level
  static bool HasCraftData(const BuildingData& building);
  static CraftData* GetCraftData(BuildingData& building, std::string_view recipeId);           // null if there is none
  static std::int32_t GetCraftIndex(const BuildingData& building, std::string_view recipeId);  // -1: none
  static std::int32_t AddCraftData(BuildingData& building, std::string_view recipeId);         // the new index, or -1
  static void CatchUpToNow(BuildingData& building, std::int64_t now);  // marks orders finished by `now` as ready
  static void SetCraftDone(CraftData& queue, std::int32_t count, std::string_view entityId);  // finishes `count` orders
  static std::int32_t GetNumReady(const BuildingData& building);
  static std::int32_t GetNumPending(const BuildingData& building);    // orders that are not finished
  static std::int32_t GetNumReadyRedeemable(const CraftData& queue);  // 0 if the recipe no longer exists
  static std::int32_t GetNumQueuedRedeemable(const CraftData& queue);
  static bool CanCollectReadyCrafts(const BuildingData& building);

  // ---- Time
  static std::int32_t GetCraftDurationMS(std::string_view recipeId, std::string_view entityId);  // for a single order
  // Returns the seconds until all orders are done. A negative `now` stands for the current time.
  static std::int32_t GetCraftTimeLeft(const CraftData& queue, std::int64_t now);
  static std::int64_t GetAllCraftsCompleteTimestamp(const CraftData& queue);  // 0 if nothing is being crafted
  static std::int64_t GetAllCraftsCompleteTimestamp(const BuildingData& building);
  // Returns how many orders are finished if the remaining time is reduced by `reduction`. `timeLeft` receives the part
  // of the reduction left for the next order; negative: the time that the first order still needs.
  static std::int32_t GetNumCompletedByReduction(const CraftData& queue, std::int64_t reduction, std::int64_t now,
                                                 std::int64_t& timeLeft);

  // ---- Limits
  static std::int32_t GetMaxCraftCount(const BuildingData& building, std::string_view recipeId);
  static std::int32_t GetMaxStorage(std::string_view recipeId);
  static std::int32_t GetStorageRemaining(std::string_view recipeId);
  static bool IsCraftStorageFull(std::string_view recipeId) { return GetStorageRemaining(recipeId) == 0; }
  static bool CanCraft(const BuildingData& building, std::string_view recipeId, std::int32_t amount, bool& canQueue,
                       bool& canStore);
  static bool CanCraft(const BuildingData& building, std::string_view recipeId, std::int32_t amount);
  // Returns the size of the largest order that fits and that the player can afford; below 1 if there is none.
  static std::int32_t GetMaxPossibleCraftTillLimit(const BuildingData& building, std::string_view recipeId);

  // ---- Recipes by building level
  struct Option {
    std::string recipeId;
    std::int32_t level;
  };
  static std::vector<std::string> GetUnlockList(const BuildingData& building);
  // Returns the new recipes of the next level that has any. `level` receives that level, or -1 if there is none.
  static std::vector<std::string> GetPreviewListAndLevel(const BuildingData& building, std::int32_t& level);
  // Returns the recipes of all levels, each with its level. Throws if the faction has no building of this type.
  static std::vector<Option> GetAllCraftOptions(std::string_view buildingType, std::string_view faction);
};
