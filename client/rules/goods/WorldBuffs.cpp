/*
 * Turns world buffs into a factor for one attribute of a map action. GetMultiplier collects the
 * player's world buffs, drops those that Grants rejects, and sums the rest.
 */
#include "client/rules/goods/WorldBuffs.h"

#include "client/rules/goods/BuffRules.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/sdk/rewards/BuffLists.h"
#include "engine/core/Text.h"

using Hux::Zentro::BuffLists;

std::vector<std::string> WorldBuffs::TagsOf(const Hux::Zentro::Buff& buff) {
  std::vector<std::string> tags;
  for (const std::string_view tag : engine::Split(buff.GetParamValue("tags"), ',')) tags.emplace_back(tag);
  return tags;
}

// Checks type, attribute and tags but not expiry, so a caller that uses this alone must check the
// time itself.
bool WorldBuffs::Grants(const Hux::Zentro::Buff& buff, std::string_view attribute, Tags actionTags) {
  if (buff.buffType != "world" || buff.GetParamValue("type") != attribute) return false;
  return WorldShared::EntityAttributeUtils::DoTagsMatch(TagsOf(buff), actionTags);
}

float WorldBuffs::GetMultiplier(const PlayerFacts& player, std::string_view attribute, Tags actionTags,
                                std::int64_t now) {
  Hux::Zentro::BuffList worldBuffs;
  BuffLists::Find(player.Buffs(), "world", {}, {}, worldBuffs);
  std::erase_if(worldBuffs, [&](const auto& buff) { return !Grants(*buff, attribute, actionTags); });
  // With a base of 100 the added amount is a percentage: 50 gives (50 + 100) / 100 = 1.5. Buff
  // times are in seconds, hence the conversion.
  const std::int32_t addedPercent = BuffLists::GetAmount(worldBuffs, 100, BuffRules::ToSeconds(now));
  return (static_cast<float>(addedPercent) + 100) / 100;
}
