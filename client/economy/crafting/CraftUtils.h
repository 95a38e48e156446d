#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct BuildingData;
struct CraftData;

// The queues of the home base's buildings that craft, by the rules in client/rules/economy/CraftQueue.h. Times are in
// milliseconds. Keep no queue for longer than a call: pushes replace them. Main thread.
struct CraftUtils {
  // ---- The queues of a building. One that does not craft has none.
  static void InitCraftData(BuildingData& building);  // one for each recipe of its level; those there are stay
  static bool HasCraftData(const BuildingData& building);
  static CraftData* GetCraftData(BuildingData& building, std::string_view recipeId);           // or null
  static std::int32_t GetCraftIndex(const BuildingData& building, std::string_view recipeId);  // -1: none
  static std::int32_t AddCraftData(BuildingData& building, std::string_view recipeId);         // likewise
  static void CatchUpToNow(BuildingData& building, std::int64_t now);  // what is finished by then is ready
  static void SetCraftDone(CraftData& queue, std::int32_t count, std::string_view entityId);  // its first orders
  static std::int32_t GetNumReady(const BuildingData& building);
  static std::int32_t GetNumPending(const BuildingData& building);    // orders that are not finished
  static std::int32_t GetNumReadyRedeemable(const CraftData& queue);  // 0 where the recipe has gone
  static std::int32_t GetNumQueuedRedeemable(const CraftData& queue);
  static bool CanCollectReadyCrafts(const BuildingData& building);

  // ---- Time
  static std::int32_t GetCraftDurationMS(std::string_view recipeId, std::string_view entityId);  // of one order
  static std::int32_t GetCraftTimeLeft(const CraftData& queue, std::int64_t now);  // of all, in seconds; now < 0: today
  static std::int32_t GetRushCost(std::int32_t secondsLeft);  // to end that now, in "hc"; 0 where the tutorial does
  static std::int64_t GetAllCraftsCompleteTimestamp(const CraftData& queue);       // 0: nothing runs
  static std::int64_t GetAllCraftsCompleteTimestamp(const BuildingData& building);
  // How many orders that finishes, and what is left of it for the next one.
  static std::int32_t GetNumCompletedByReduction(const CraftData& queue, std::int64_t reduction, std::int64_t now,
                                                 std::int64_t& timeLeft);

  // ---- What fits
  static std::int32_t GetMaxCraftCount(const BuildingData& building, std::string_view recipeId);
  static std::int32_t GetMaxStorage(std::string_view recipeId);
  static std::int32_t GetStorageRemaining(std::string_view recipeId);
  static bool IsCraftStorageFull(std::string_view recipeId) { return GetStorageRemaining(recipeId) == 0; }
  static bool CanCraft(const BuildingData& building, std::string_view recipeId, std::int32_t amount, bool& canQueue,
                       bool& canStore);
  static bool CanCraft(const BuildingData& building, std::string_view recipeId, std::int32_t amount);
  // The largest order that he can pay, too; below 1: none.
  static std::int32_t GetMaxPossibleCraftTillLimit(const BuildingData& building, std::string_view recipeId);

  // ---- What its levels teach
  struct Option {
    std::string recipeId;
    std::int32_t level;
  };
  static std::vector<std::string> GetUnlockList(const BuildingData& building);
  // What the next level with more recipes adds, and which one that is; -1: there is none.
  static std::vector<std::string> GetPreviewListAndLevel(const BuildingData& building, std::int32_t& level);
  // Of all levels after the first. Throws for a type that the faction does not build.
  static std::vector<Option> GetAllCraftOptions(std::string_view buildingType, std::string_view faction);
};
