/*
 * Looks up a unit's attributes and passes them through the conditions of a filter one after the
 * other; the first that fails rejects the unit. Attribute lists are split at each use, and whole
 * names are compared.
 */
#include "client/rules/army/ObjectFilterUtils.h"

#include <functional>

#include "client/rules/data/EntityRows.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Text.h"

namespace {

// `list` contains names separated by periods.
bool AnyAttribute(std::string_view list, const std::function<bool(std::string_view)>& matches) {
  for (const std::string_view attribute : engine::Split(list, '.')) {
    if (matches(attribute)) return true;
  }
  return false;
}

bool HasAttribute(std::string_view list, std::string_view attribute) {
  return AnyAttribute(list, [attribute](std::string_view each) { return each == attribute; });
}

}  // namespace

bool ObjectFilterUtils::Evaluate(const ObjectFilterConfig& filter, std::string_view unitId) {
  const EntityConfig* unit = RulesFacade::Instance().rules->EntityConfigs.Find(unitId);
  // An id without a row is rejected even by a filter that has no conditions.
  if (!unit) return false;
  const std::string_view attributes = unit->Attributes;
  const auto has = [attributes](std::string_view attribute) { return HasAttribute(attributes, attribute); };
  if (!filter.HasEntityName.empty() && filter.HasEntityName != unitId) return false;
  // Looks for a required attribute that the unit lacks: "Ground.Air" rejects a unit that has only
  // "Ground", because of "Air".
  if (AnyAttribute(filter.HasAttributes, std::not_fn(has))) return false;
  if (AnyAttribute(filter.ForbiddenAttributes, has)) return false;
  // Without this list there is nothing to match, so an empty one must pass explicitly.
  return filter.HasAttributesAny.empty() || AnyAttribute(filter.HasAttributesAny, has);
}

// Ignores the name and the forbidden attributes. An attribute in HasAttributesAny counts even if
// the list also offers others.
bool ObjectFilterUtils::RequiresAttribute(const ObjectFilterConfig& filter, std::string_view attribute) {
  return HasAttribute(filter.HasAttributes, attribute) || HasAttribute(filter.HasAttributesAny, attribute);
}
