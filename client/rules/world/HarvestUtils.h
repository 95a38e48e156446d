#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/ObjectData.h"

struct WorldHarvestableConfig;
namespace CommanderRewards {
struct MarkInfo;
}
namespace WorldHarvesting {
struct HarvestStatTier;
}

namespace WorldShared {

// Rules of harvesting: who can harvest what, how fast, and the yield. Functions that take an object or the id of a
// harvestable require its row in the rules, unless stated otherwise. If a joiner's stat is given, results are as if the
// joiner were already in the group. Functions about the progress of a harvest throw if there is no harvest.
struct HarvestUtils {
  // Returns the type of harvest that a faction gets, such as "Wood".
  static const std::string& GetHarvestableType(const WorldHarvestableConfig& config, EntityFaction faction);
  static std::string GetHarvestableType(const ObjectData* harvestable, EntityFaction faction);
  static std::string GetHarvestableTypeAtPos(const ContinentContext& context, HexPos pos, EntityFaction faction);
  // Returns the type of the army's current harvest; empty if there is none.
  static std::string GetHarvestableTypeAtEntity(const ContinentContext& context, const EntityData& entity);
  static bool IsHarvestableRally(const ContinentContext& context, const ObjectData& harvestable);
  static std::string GetHarvestTypeVerbText(std::string_view harvestableType);
  static std::string GetHarvestTypeVerbText(const ContinentContext& continentContext, HexPos pos);
  static std::string GetHarvestTypeTimeText(std::string_view harvestableType);
  static const WorldHarvestableConfig* FindHarvestableConfigWithItem(std::string_view itemId);  // or null

  static bool CanHarvest(const ContinentContext& context, const EntityData& entity, const ObjectData& harvestable);
  static bool QualifiedForHarvest(const ContinentContext& context, const EntityData& entity,
                                  const ObjectData& harvestable);
  static bool PassAllianceProtection(const ContinentContext& context, const EntityData& entity,
                                     const ObjectData& harvestable);
  static bool IsUnlocked(const WorldHarvestableConfig& config, std::int32_t commonsLevel, EntityFaction faction);
  // Returns whether to show the harvest as unlocked. `reqLevel` receives the required level, which is at least the
  // row's own level, even for objects that rallies can harvest.
  static bool IsUnlocked(const WorldHarvestableConfig& config, std::int32_t commonsLevel, EntityFaction faction,
                         std::int32_t& reqLevel);
  static std::int32_t MaxHarvestTierForCommander(const EntityData& cmdrEntity);

  static std::int32_t GetInitialQuantity(const WorldHarvestableConfig& harvestableConfig, std::int32_t tier);
  static std::int32_t GetInitialQuantityIncludingBonus(const ObjectData& harvestable, std::int32_t bonusQuantityStat);
  static std::int32_t GetSecondsPerLoot(const WorldHarvestableConfig& harvestableConfig, std::int32_t tier);
  static float GetHarvestDurationScaler(float speed);
  static float GetHarvestDurationScaler(const ContinentContext& context, EntityData& entity,
                                        const WorldHarvestableConfig& harvestableConfig,
                                        std::optional<float> joinerSpeed = {});
  static std::int64_t GetHarvestDurationMS(const ContinentContext& context, const ObjectData& harvestable, float speed);
  static std::int64_t GetHarvestDurationMS(const ContinentContext& context, const ObjectData& harvestable,
                                           EntityData& entity);

  // Returns the action tags of a harvest, which decide the bonuses that EntityAttributeUtils applies.
  static std::vector<std::string> GetHarvestTags(std::string_view commanderId, EntityFaction faction,
                                                 const WorldHarvestableConfig& harvestableConfig);
  static std::vector<std::string> GetHarvestTags(const EntityData& entity, const WorldHarvestableConfig& config);

  // ---- Stats of an army or a group
  static float GetArmyHarvestStat(const ContinentContext& context, EntityData& entity, std::string_view statID,
                                  const WorldHarvestableConfig& harvestableConfig);
  // Returns the best value among the group's armies.
  static float GetHarvestStat(const ContinentContext& context, EntityData& entity, std::string_view statID,
                              const WorldHarvestableConfig& harvestableConfig, std::optional<float> joinerStat = {});
  // Returns what the group's other armies add to the best value.
  static float GetAdditionalHarvestStat(const ContinentContext& context, EntityData& groupEntity,
                                        std::string_view harvestStatID, const WorldHarvestableConfig& harvestableConfig,
                                        const std::vector<WorldHarvesting::HarvestStatTier>& costTiers,
                                        std::optional<float> joinerStatAmount = {});
  static float GetParticipantStatContribution(float particiapntStat,
                                              const std::vector<WorldHarvesting::HarvestStatTier>& costTiers);
  static float GetHarvestSpeed(const ContinentContext& context, EntityData& entity,
                               const WorldHarvestableConfig& harvestableConfig, std::optional<float> joinerSpeed = {});
  static std::int32_t GetHarvestSkill(const ContinentContext& context, EntityData& entity,
                                      const WorldHarvestableConfig& harvestableConfig,
                                      std::optional<float> joinerSkill = {});
  static std::int32_t GetHarvestQuantityBonus(const ContinentContext& context, EntityData& entity,
                                              const WorldHarvestableConfig& harvestableConfig,
                                              std::optional<float> joinerQuantityBonus = {});

  // ---- The current harvest
  static bool IsHarvesting(const ContinentContext&, const EntityData& entity) { return entity.harvestData.has_value(); }
  static bool IsHarvestComplete(const ContinentContext& context, const EntityData& entity);
  static std::int32_t GetSecondsRemaining(const ContinentContext& context, const EntityData& entity);
  static std::int32_t GetQuantityCollected(const ContinentContext& context, const EntityData& entity);
  // Returns how long the completed part would have taken without speed bonuses.
  static std::int32_t GetPartialRewardSeconds(const ContinentContext& context, EntityData& entity);

  // Which units yield a bonus, in up to eight qualities. This is not random, so it is known in advance.
  struct PredictableBonusLoot {
    std::vector<std::uint8_t> data;  // per unit, with a bit for each quality

    std::int32_t RollCount() const { return static_cast<std::int32_t>(data.size()); }
    std::int32_t GetYieldAtRoll(std::int32_t qualityIndex, std::int32_t rollIndex) const;
    std::int32_t GetTotalYield(std::int32_t qualityIndex, std::int32_t startIndex, std::int32_t endIndex) const;
  };
  static PredictableBonusLoot CalcPredictableBonusLoot(const ContinentContext& context, const HarvestData& harvestData);
  static PredictableBonusLoot CalcPredictableBonusLoot(float skill, std::int32_t rollCount, std::int32_t bonusFlags,
                                                       const std::vector<std::int32_t>& skillReqs);
  static bool ShouldYieldBonusItem(float& accumulator, float skillLevel, std::int32_t skillReq);
  static std::vector<std::int32_t> GetBonusLootCollected(const ContinentContext& context, const EntityData& entity);
  // Returns the highest quality that has been collected, counted from 1; also 1 if there is none.
  static std::int32_t GetHighestBonusQuality(const ContinentContext& context, const EntityData& entity);

  static std::vector<RedeemerObject> CalcLootRedeems(const ContinentContext& context, const EntityData& entity,
                                                     EntityFaction lootFaction);
  static std::vector<RedeemerObject> CalcLootRedeems(const ContinentContext& context, const EntityData& entity);
  // Splits each quantity: `listInPercent` gets the fraction `percent`, rounded up, and `remaining` the rest.
  static void SplitRedeemers(const std::vector<RedeemerObject>& input, float percent,
                             std::vector<RedeemerObject>& listInPercent, std::vector<RedeemerObject>& remaining);
  static void SplitRedeemers(const std::vector<RedeemerObject>& input, float percent,
                             std::vector<RedeemerObject>& listInPercent);

  // ---- What an object offers to a faction
  static const RedeemerObject* GetCommonLoot(const ObjectData& harvestable, EntityFaction faction);  // or null
  // Returns nothing if the object's row is missing.
  static std::vector<RedeemerObject> GetAvailableBonusLoot(const ContinentContext& context,
                                                           const ObjectData& harvestable, EntityFaction faction);
  static void GetAvailableBonusLoot(const ContinentContext& context, const ObjectData& harvestable,
                                    EntityFaction faction, std::vector<RedeemerObject>& outBonusLoot);
  static bool HasRewardsForFaction(const ContinentContext& context, const ObjectData& harvestable,
                                   EntityFaction faction);

  // Adds the marks that a commander earns for `secondsCompleted` of harvesting.
  static void CalcHarvestMarkRewards(float buffMultiplier, std::int32_t secondsCompleted,
                                     const CommanderRewards::MarkInfo& markInfo, std::string_view harvestableType,
                                     std::vector<RedeemerObject>& redeems);
};

}  // namespace WorldShared
