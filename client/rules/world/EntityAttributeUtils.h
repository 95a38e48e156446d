#pragma once

#include <span>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

namespace WorldShared {

// Reads and changes the attributes of an entity. No timer ends them: whoever reads with a context first takes off those
// that have expired. Where tags of an action are given, attributes that are limited to other actions do not count.
struct EntityAttributeUtils {
  using Tags = std::span<const std::string>;

  static void AddAttribute(EntityData& entity, EntityAttribute attribute);
  static void UpdateAttribute(EntityData& entity, EntityAttribute attribute);  // in place of all of its type

  // These tell whether there was one.
  static bool RemoveByType(EntityData& entity, std::string_view type);
  static bool RemoveBySource(EntityData& entity, std::string_view source);
  static bool RemoveByTypeAndData(EntityData& entity, std::string_view type, double data);
  static void RemoveExpiredAttributes(std::int64_t currentTime, EntityData& entity);

  static bool ContainsType(const EntityData& entity, std::string_view type);  // expired or not
  static bool ContainsType(const ContinentContext& context, EntityData& entity, std::string_view type);

  // Adds the attributes of the type to `result`; percentages are taken of what it was. False when there are none.
  static bool GetModifiedValue(const ContinentContext& context, EntityData& entity, std::string_view type,
                               double& result, Tags actionTags = {});
  static std::int32_t GetValueAsInt(const ContinentContext& context, EntityData& entity, std::string_view type);
  static std::vector<double> GetValues(const ContinentContext& context, EntityData& entity, std::string_view type,
                                       Tags actionTags = {});

  // Values by source or type; of two, the later one.
  static Table<double> GetValuesSourceLookup(const ContinentContext& context, EntityData& entity,
                                             std::string_view type);
  static Table<double> GetValuesTypeLookup(const ContinentContext& context, EntityData& entity, Tags actionTags,
                                           std::string_view requiredTag);
  static Table<double> GetBySource(const ContinentContext& context, EntityData& entity, std::string_view source);

  // When the last one of the type expires; -1 without one, and 0 where none ever does.
  static std::int64_t GetMaxExpireTS(const ContinentContext& context, EntityData& entity, std::string_view type,
                                     Tags actionTags = {});
  // The milliseconds until then. False when there is no such time ahead.
  static bool GetRemainingTime(const ContinentContext& context, EntityData& entity, std::string_view type,
                               std::int64_t& resultMS, Tags actionTags = {});
  // Those of the first one with this value. One that never expires has some, and they are negative.
  static bool GetRemainingTime(const ContinentContext& context, EntityData& entity, std::string_view type, double data,
                               std::int64_t& resultMS);

  // Whether an attribute counts for an action: the action must have all of its tags, unless it has none itself. With a
  // required tag only attributes that bear it count.
  static bool DoTagsMatch(Tags attrTags, Tags actionTags, std::string_view requiredTag = {});
};

}  // namespace WorldShared
