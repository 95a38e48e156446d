/*
 * Converts text to a source type by exact name or by number; whatever leads to no named member
 * becomes None.
 */
#include "client/ui/items/ItemSourceInfo.h"

#include "engine/core/Enum.h"

ItemSourceInfo::ItemSourceType ItemSourceInfo::GetSourceTypeFromString(std::string_view text) {
  const auto value = engine::ParseEnum(engine::EnumMembers<ItemSourceType>(), text, /*isCaseSensitive=*/true);
  const auto type = static_cast<ItemSourceType>(value.value_or(-1));
  return engine::EnumName(type).empty() ? ItemSourceType::None : type;
}
