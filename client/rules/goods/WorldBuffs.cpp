#include "client/rules/goods/WorldBuffs.h"

#include "client/rules/goods/BuffRules.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/sdk/rewards/BuffLists.h"
#include "engine/core/Text.h"

using Hux::Zentro::BuffLists;

bool WorldBuffs::Grants(const Hux::Zentro::Buff& buff, std::string_view attribute, Tags actionTags) {
  if (buff.buffType != "world" || buff.GetParamValue("type") != attribute) return false;
  const std::string_view tags = buff.GetParamValue("tags");
  if (tags.empty()) return true;
  std::vector<std::string> wanted;
  for (std::string_view rest = tags; !rest.empty();) wanted.emplace_back(engine::TakeUntil(',', rest));
  return WorldShared::EntityAttributeUtils::DoTagsMatch(wanted, actionTags);
}

float WorldBuffs::GetMultiplier(const PlayerFacts& player, std::string_view attribute, Tags actionTags,
                                std::int64_t now) {
  constexpr float kPercent = 100;
  Hux::Zentro::BuffList found;
  BuffLists::Find(player.Buffs(), "world", {}, {}, found);
  std::erase_if(found, [&](const auto& buff) { return !Grants(*buff, attribute, actionTags); });
  return (static_cast<float>(BuffLists::GetAmount(found, kPercent, BuffRules::Seconds(now))) + kPercent) / kPercent;
}
