/*
 * Turns rarities into numbers, names, colors and sprites. GetRarityNum is the center: the
 * ItemRarity overloads go through it, so a new rarity must get its number there first. Names come
 * from the localizer and colors from the lookup table, each under a key that ends in the number.
 * Sprites come from lists of five, indexed by the number less one. The number 0 means no rarity
 * and ends in a null sprite or a transparent color.
 */
#include <array>

#include "client/kernel/WylLogger.h"
#include "client/rules/data/LocalizerFacade.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/text/UIColorLookupTable.h"

int StyleGuide::GetRarityNum(ItemRarity rarity) {
  switch (rarity) {
    // Commodity shares 1 with common, so converting to a number and back turns commodity into
    // common.
    case ItemRarity::commodity:
    case ItemRarity::common: return 1;
    case ItemRarity::uncommon: return 2;
    case ItemRarity::rare: return 3;
    case ItemRarity::epic: return 4;
    case ItemRarity::legendary: return 5;
    default: return 0;
  }
}

ItemRarity StyleGuide::GetRarityByInt(int rating) {
  // The cast relies on uncommon to legendary having the consecutive values 3 to 6: a rating of 5
  // becomes 6, legendary. Reordering the enum breaks this without a compile error.
  return rating >= 2 && rating <= 5 ? static_cast<ItemRarity>(rating + 1) : ItemRarity::common;
}

std::string StyleGuide::GetRarityString(int rarity, bool colorize) {
  const std::string name = LocalizerFacade::GetString("ID_RARITY_" + std::to_string(rarity));
  return colorize ? FormatStringWithRarityColor(name, rarity) : name;
}
std::string StyleGuide::GetRarityString(ItemRarity rarity, bool colorize) {
  // Fetched without color, so that the markup is added only once, by the next line.
  const std::string name = GetRarityString(GetRarityNum(rarity));
  return colorize ? FormatStringWithRarityColor(name, rarity) : name;
}

std::string StyleGuide::FormatStringWithRarityColor(std::string_view str, int rarity) {
  return FormatStringWithColor(str, GetRarityColor(rarity));
}
std::string StyleGuide::FormatStringWithRarityColor(std::string_view str, ItemRarity rarity) {
  return FormatStringWithColor(str, GetRarityColor(rarity));
}

engine::Color StyleGuide::GetRarityColor(int rarity) {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<StyleGuide>();
  constexpr Color kTransparent{0, 0, 0, 0};
  const auto* table = Hux::UI::UIColorLookupTable::Instance();
  if (!table) {
    log.Warn("UIColorLookupTable.Instance is null in GetRarityColor");
    return kTransparent;
  }
  const Hux::UI::ColorData* entry = table->GetColorData("rarity_" + std::to_string(rarity));
  // A missing entry is only logged; the caller still gets a usable, transparent color.
  if (!entry) log.Warn("GetRarityColor failed to find color for rarity: {0}", rarity);
  return entry ? entry->Color : kTransparent;
}
engine::Color StyleGuide::GetRarityColor(ItemRarity rarity) {
  const int number = GetRarityNum(rarity);
  // Stops at 0, which would otherwise look up "rarity_0".
  return number ? GetRarityColor(number) : Color{0, 0, 0, 0};
}

// ---- Sprites, from common to legendary

using RaritySprites = std::array<const char*, 5>;

// The list must run from common to legendary. Its fixed size of five covers the numbers 1 to 5,
// and a shorter list would leave null pointers at the end.
static const char* SpriteOfRarity(const RaritySprites& sprites, ItemRarity rarity) {
  const int number = StyleGuide::GetRarityNum(rarity);
  // Epic has the number 4 and so takes index 3.
  return number ? sprites[number - 1] : nullptr;
}

const char* StyleGuide::GetRarityRectSprite(ItemRarity rarity) {
  return SpriteOfRarity({RARITY_RECT_SPRITE_COMMON, RARITY_RECT_SPRITE_UNCOMMON, RARITY_RECT_SPRITE_RARE,
                         RARITY_RECT_SPRITE_EPIC, RARITY_RECT_SPRITE_LEGENDARY},
                        rarity);
}
const char* StyleGuide::GetRarityRingSprite(ItemRarity rarity) {
  return SpriteOfRarity({RARITY_RING_SPRITE_COMMON, RARITY_RING_SPRITE_UNCOMMON, RARITY_RING_SPRITE_RARE,
                         RARITY_RING_SPRITE_EPIC, RARITY_RING_SPRITE_LEGENDARY},
                        rarity);
}
const char* StyleGuide::GetRarityConsumableSprite(ItemRarity rarity) {
  return SpriteOfRarity(
      {RARITY_CONSUMABLE_SPRITE_COMMON, RARITY_CONSUMABLE_SPRITE_UNCOMMON, RARITY_CONSUMABLE_SPRITE_RARE,
       RARITY_CONSUMABLE_SPRITE_EPIC, RARITY_CONSUMABLE_SPRITE_LEGENDARY},
      rarity);
}
const char* StyleGuide::GetRarityBorderSprite(ItemRarity rarity) {
  return SpriteOfRarity(
      {RARITY_TROOP_RECT_SPRITE_COMMON, RARITY_TROOP_RECT_SPRITE_UNCOMMON, RARITY_TROOP_RECT_SPRITE_RARE,
       RARITY_TROOP_RECT_SPRITE_EPIC, RARITY_TROOP_RECT_SPRITE_LEGENDARY},
      rarity);
}
const char* StyleGuide::GetRarityCommanderShardSprite(ItemRarity rarity) {
  return SpriteOfRarity({RARITY_CMDR_RECT_SPRITE_COMMON, RARITY_CMDR_RECT_SPRITE_UNCOMMON, RARITY_CMDR_RECT_SPRITE_RARE,
                         RARITY_CMDR_RECT_SPRITE_EPIC, RARITY_CMDR_RECT_SPRITE_LEGENDARY},
                        rarity);
}
