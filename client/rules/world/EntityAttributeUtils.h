#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

namespace WorldShared {

// Reads and changes the attributes of an entity. Functions that take a context first remove expired attributes. If
// action tags are given, attributes that are limited to other actions are ignored.
struct EntityAttributeUtils {
  using Tags = std::span<const std::string>;

  static void AddAttribute(EntityData& entity, EntityAttribute attribute);
  static void UpdateAttribute(EntityData& entity, EntityAttribute attribute);  // replaces all attributes of its type

  // ---- Removing attributes
  static bool RemoveByType(EntityData& entity, std::string_view type);                      // whether any existed
  static bool RemoveBySource(EntityData& entity, std::string_view source);                  // whether any existed
  static bool RemoveByTypeAndData(EntityData& entity, std::string_view type, double data);  // whether any existed
  static void RemoveExpiredAttributes(std::int64_t currentTime, EntityData& entity);

  // ---- Reading attributes
  static bool ContainsType(const EntityData& entity, std::string_view type);  // also counts expired attributes
  static bool ContainsType(const ContinentContext& context, EntityData& entity, std::string_view type);

  // Adds the attributes of the type to `result`; percentages refer to its original value. Returns false if there are
  // none.
  static bool GetModifiedValue(const ContinentContext& context, EntityData& entity, std::string_view type,
                               double& result, Tags actionTags = {});
  static std::int32_t GetValueAsInt(const ContinentContext& context, EntityData& entity, std::string_view type);
  static std::vector<double> GetValues(const ContinentContext& context, EntityData& entity, std::string_view type,
                                       Tags actionTags = {});

  // Returns values by source. Of several from the same source, the last one counts.
  static Table<double> GetValuesSourceLookup(const ContinentContext& context, EntityData& entity,
                                             std::string_view type);
  // Returns values by type. Of several with the same type, the last one counts.
  static Table<double> GetValuesTypeLookup(const ContinentContext& context, EntityData& entity, Tags actionTags,
                                           std::string_view requiredTag);
  // Returns the values from a source, by type. Of several with the same type, the last one counts.
  static Table<double> GetBySource(const ContinentContext& context, EntityData& entity, std::string_view source);

  // ---- Expiry
  // Returns when the last attribute of the type expires; -1 if there is none, 0 if none ever expires.
  static std::int64_t GetMaxExpireTS(const ContinentContext& context, EntityData& entity, std::string_view type,
                                     Tags actionTags = {});
  // Gets the milliseconds until the last attribute of the type expires. Returns false if no expiry is ahead.
  static bool GetRemainingTime(const ContinentContext& context, EntityData& entity, std::string_view type,
                               std::int64_t& resultMS, Tags actionTags = {});
  // Gets the milliseconds until the first attribute with this type and value expires. Returns false if there is none.
  // If it never expires, returns true and sets a negative time.
  static bool GetRemainingTime(const ContinentContext& context, EntityData& entity, std::string_view type, double data,
                               std::int64_t& resultMS);

  // Whether an attribute applies to an action: the action must have all of the attribute's tags, or no tags at all. If
  // a required tag is given, the attribute must have it, too.
  static bool DoTagsMatch(Tags attrTags, Tags actionTags, std::string_view requiredTag = {});
};

}  // namespace WorldShared
