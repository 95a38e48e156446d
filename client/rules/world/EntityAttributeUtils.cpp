/*
 * Works directly on the attribute list of an entity, which may hold several attributes of the same
 * type. Reading functions with a context go through PresentAttributes, which erases expired
 * entries from the entity itself, and then filter the rest by type, source or tags. Reading can
 * therefore change the entity, which is why these functions take it as non-const. DoTagsMatch is
 * the shared rule for tags, and the remaining time without a value builds on GetMaxExpireTS.
 */
#include "client/rules/world/EntityAttributeUtils.h"

#include <algorithm>
#include <cmath>

#include "client/rules/world/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

namespace WorldShared {
namespace {

// Returns the entity's own list, not a copy, so the reference must not be held while attributes
// are added or removed. The clock is not read if the list is empty.
std::vector<EntityAttribute>& PresentAttributes(const ContinentContext& context, EntityData& entity) {
  if (!entity.attributes.empty()) {
    EntityAttributeUtils::RemoveExpiredAttributes(context.clock().GetTime(), entity);
  }
  return entity.attributes;
}

}  // namespace

// Does not look for duplicates: attributes of the same type stand side by side and add up in
// GetModifiedValue.
void EntityAttributeUtils::AddAttribute(EntityData& entity, EntityAttribute attribute) {
  entity.attributes.push_back(std::move(attribute));
}

void EntityAttributeUtils::UpdateAttribute(EntityData& entity, EntityAttribute attribute) {
  // Must come before adding, or it would remove the new attribute too. The type is read here,
  // before the attribute is moved from.
  RemoveByType(entity, attribute.type);
  AddAttribute(entity, std::move(attribute));
}

bool EntityAttributeUtils::RemoveByType(EntityData& entity, std::string_view type) {
  return std::erase_if(entity.attributes, [&](const auto& attribute) { return attribute.type == type; }) > 0;
}

bool EntityAttributeUtils::RemoveBySource(EntityData& entity, std::string_view source) {
  return std::erase_if(entity.attributes, [&](const auto& attribute) { return attribute.source == source; }) > 0;
}

// Compares the value exactly, without tolerance: an attribute holding 0.1 + 0.2 is not found by
// 0.3.
bool EntityAttributeUtils::RemoveByTypeAndData(EntityData& entity, std::string_view type, double data) {
  const auto matches = [&](const auto& attribute) { return attribute.type == type && attribute.data == data; };
  return std::erase_if(entity.attributes, matches) > 0;
}

// An expireTS of 0 means that the attribute never expires. At time 1000, an expiry of 1000 is
// already removed while 1001 stays.
void EntityAttributeUtils::RemoveExpiredAttributes(std::int64_t currentTime, EntityData& entity) {
  std::erase_if(entity.attributes,
                [&](const auto& attribute) { return attribute.expireTS != 0 && attribute.expireTS <= currentTime; });
}

bool EntityAttributeUtils::ContainsType(const EntityData& entity, std::string_view type) {
  return engine::Contains(entity.attributes, type, &EntityAttribute::type);
}

bool EntityAttributeUtils::ContainsType(const ContinentContext& context, EntityData& entity, std::string_view type) {
  PresentAttributes(context, entity);
  return ContainsType(entity, type);
}

bool EntityAttributeUtils::GetModifiedValue(const ContinentContext& context, EntityData& entity, std::string_view type,
                                            double& result, Tags actionTags) {
  // Percentages use this saved value, so they do not compound: 100 with +20%, +50% and a flat 10
  // becomes 100 + 20 + 50 + 10 = 180 in any order.
  const double base = result;
  bool isModified = false;
  for (const EntityAttribute& attribute : PresentAttributes(context, entity)) {
    if (attribute.type != type || !DoTagsMatch(attribute.tags, actionTags)) continue;
    result += attribute.stackType == StackType::Percent ? base * attribute.data / 100 : attribute.data;
    isModified = true;
  }
  return isModified;
}

std::int32_t EntityAttributeUtils::GetValueAsInt(const ContinentContext& context, EntityData& entity,
                                                 std::string_view type) {
  // With a base of 0, percentages add nothing, so only flat attributes count.
  double value = 0;
  GetModifiedValue(context, entity, type, value);
  // In the default rounding mode, halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes
  // 4.
  return engine::Saturate<std::int32_t>(std::nearbyint(value));
}

std::vector<double> EntityAttributeUtils::GetValues(const ContinentContext& context, EntityData& entity,
                                                    std::string_view type, Tags actionTags) {
  std::vector<double> values;
  for (const EntityAttribute& attribute : PresentAttributes(context, entity)) {
    if (attribute.type == type && DoTagsMatch(attribute.tags, actionTags)) values.push_back(attribute.data);
  }
  return values;
}

Table<double> EntityAttributeUtils::GetValuesSourceLookup(const ContinentContext& context, EntityData& entity,
                                                          std::string_view type) {
  Table<double> values;
  for (const EntityAttribute& attribute : PresentAttributes(context, entity)) {
    // Attributes without a source are skipped; otherwise they would all share one entry under an
    // empty key.
    if (attribute.type == type && !attribute.source.empty()) values[attribute.source] = attribute.data;
  }
  return values;
}

// Returns the raw data, so a percentage cannot be told from a flat value in the result.
Table<double> EntityAttributeUtils::GetValuesTypeLookup(const ContinentContext& context, EntityData& entity,
                                                        Tags actionTags, std::string_view requiredTag) {
  Table<double> values;
  for (const EntityAttribute& attribute : PresentAttributes(context, entity)) {
    if (DoTagsMatch(attribute.tags, actionTags, requiredTag)) values[attribute.type] = attribute.data;
  }
  return values;
}

Table<double> EntityAttributeUtils::GetBySource(const ContinentContext& context, EntityData& entity,
                                                std::string_view source) {
  Table<double> values;
  for (const EntityAttribute& attribute : PresentAttributes(context, entity)) {
    if (attribute.source == source) values[attribute.type] = attribute.data;
  }
  return values;
}

std::int64_t EntityAttributeUtils::GetMaxExpireTS(const ContinentContext& context, EntityData& entity,
                                                  std::string_view type, Tags actionTags) {
  std::int64_t last = -1;
  for (const EntityAttribute& attribute : PresentAttributes(context, entity)) {
    // A permanent attribute counts as 0 here and loses to any timed one: expiries of 0 and 5000
    // give 5000.
    if (attribute.type == type && DoTagsMatch(attribute.tags, actionTags)) last = std::max(last, attribute.expireTS);
  }
  return last;
}

bool EntityAttributeUtils::GetRemainingTime(const ContinentContext& context, EntityData& entity, std::string_view type,
                                            std::int64_t& resultMS, Tags actionTags) {
  const std::int64_t last = GetMaxExpireTS(context, entity, type, actionTags);
  // At time 1000, an expiry of 1500 gives 500 and true. A result of 0, for permanent attributes,
  // gives -1000 and false, and no match gives 0 and false.
  resultMS = last < 0 ? 0 : last - context.clock().GetTime();
  return last >= 0 && resultMS >= 0;
}

bool EntityAttributeUtils::GetRemainingTime(const ContinentContext& context, EntityData& entity, std::string_view type,
                                            double data, std::int64_t& resultMS) {
  const std::vector<EntityAttribute>& attributes = PresentAttributes(context, entity);
  // Leaves resultMS untouched, so callers must not read it after a false result.
  if (attributes.empty()) return false;
  const auto matches = [&](const auto& attribute) { return attribute.type == type && attribute.data == data; };
  const EntityAttribute* found = engine::FindIf(attributes, matches);
  // The first match in list order counts, even if a later one lasts longer. Without a match, -1
  // makes the function return false.
  const std::int64_t expireTS = found ? found->expireTS : -1;
  resultMS = expireTS - context.clock().GetTime();
  return expireTS >= 0;
}

bool EntityAttributeUtils::DoTagsMatch(Tags attrTags, Tags actionTags, std::string_view requiredTag) {
  // An attribute without tags applies to every action, but it cannot satisfy a required tag.
  if (attrTags.empty()) return requiredTag.empty();
  if (!requiredTag.empty() && !engine::Contains(attrTags, requiredTag)) return false;
  // An attribute tagged "a" and "b" matches an action with "a", "b" and "c", but not one with "a"
  // alone. An action without tags restricts nothing.
  return actionTags.empty() ||
         std::ranges::all_of(attrTags, [&](const std::string& tag) { return engine::Contains(actionTags, tag); });
}

}  // namespace WorldShared
