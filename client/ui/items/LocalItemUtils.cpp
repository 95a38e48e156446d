/*
 * Answers questions about goods by id: how many the player holds, which icon to show, where more
 * can be found and which packs could cover a shortage. Rules come from RulesFacade and amounts
 * from LocalPlayerUtils, and nothing is cached here, so repeated calls look the values up again.
 * The pack functions build on one another: ItemNames lists inventory ids, GetResourcePackItems
 * keeps the packs, GetPackItemsFor narrows them to those that hold a given good, and
 * GetFirstItemPackFor picks one.
 */
#include "client/ui/items/LocalItemUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "client/economy/crafting/LocalRecipeUtils.h"
#include "client/region/data/StorageUtils.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/LocalizerFacade.h"
#include "client/rules/data/WorldRulesIndexer.h"
#include "client/rules/goods/ItemAttributes.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

bool LocalItemUtils::IsValidItemId(std::string_view id) { return RulesFacade::Instance().GetItemConfig(id); }

std::vector<std::string> LocalItemUtils::GetItemIdsForType(Item::ItemType type) {
  std::vector<std::string> ids;
  for (const Item* item : RulesFacade::Instance().GetAllItemConfigs()) {
    if (item->type == type) ids.push_back(item->id);
  }
  return ids;
}

std::int32_t LocalItemUtils::GetItemCount(std::string_view id) {
  static constexpr std::array<std::string_view, 8> kResources = {"hc",    "sp", "pvp",  "pve",
                                                                 "rally", "ac", "cpvp", "camp"};
  // These ids are balances rather than inventory entries, so they are matched before the item and
  // unit rules are asked. The amount is clamped to the int32 range: 3,000,000,000 would come back
  // as 2,147,483,647 instead of wrapping.
  if (engine::Contains(kResources, id)) {
    return engine::Saturate<std::int32_t>(LocalPlayerUtils::GetResourceAmount(id));
  }
  if (IsValidItemId(id) || RulesFacade::Instance().GetUnitConfig(id)) return LocalPlayerUtils::GetInventoryCount(id);
  throw std::invalid_argument(fmt::format("ItemID: {} not recognized.", id));
}

std::int32_t LocalItemUtils::GetItemCap(std::string_view id) { return StorageUtils::GetMaxStorage(id); }

std::vector<std::string> LocalItemUtils::ItemNames() {
  const auto* hub = Hux::Zentro::Hub::Instance();
  // Until the hub and its inventory manager exist the list is empty, so the pack functions below
  // find nothing instead of failing.
  return hub && hub->InventoryManager ? hub->InventoryManager->ItemIDs() : std::vector<std::string>();
}

bool LocalItemUtils::HasAttribute(const Item& item, std::string_view attribute) {
  return ::HasAttribute(item, attribute);
}

float LocalItemUtils::GetResupplyAmount(const Item& item) {
  // The config is looked up only for consumables, so a null pointer means either another item type
  // or a consumable without config. Both end in the first exception.
  const ConsumableConfigData* consumable =
      item.type == Item::ItemType::Consumable ? RulesFacade::Instance().GetConsumableConfigData(item.id) : nullptr;
  if (!consumable) throw std::invalid_argument("item " + item.id + " is not a consumable");
  if (!consumable->Contains(METHOD_RESUPPLY)) {
    throw std::invalid_argument("consumable " + item.id + " is not resupply");
  }
  return consumable->dataValue;
}

std::string LocalItemUtils::GetConsumableTypeIconPath(const ConsumableConfigData& consumable) {
  return fmt::format("Bundles/UITextures/{}", std::string_view(consumable.typeIcon));
}

std::string LocalItemUtils::GetItemIconPath(std::string_view id) {
  if (const Item* item = LocalRecipeUtils::GetItem(id)) return GetItemIconPath(*item);
  throw std::invalid_argument(fmt::format("no item with id={}", id));
}

std::string LocalItemUtils::GetItemIconPath(const Item& item) { return item.IconPath(LocalPlayerUtils::Faction()); }

bool LocalItemUtils::IsWorldItem(std::string_view id) {
  const WorldRulesIndexer& index = *RulesFacade::Instance().worldRulesIndexer;
  return index.worldHarvestableItemIds.contains(id) || index.worldNPCItemIds.contains(id);
}

bool LocalItemUtils::UseFinderOverride(std::string_view id) {
  static constexpr std::array<std::string_view, 9> kFinderItems = {
      "sc",         "base_wood",        "base_kovant_a",     "markWarrior",    "markGatherer",
      "markHunter", "markRallyWarrior", "markRallyGatherer", "markRallyHunter"};
  return engine::Contains(kFinderItems, id);
}

std::vector<const Item*> LocalItemUtils::GetResourcePackItems() {
  std::vector<const Item*> packs;
  for (const std::string& id : ItemNames()) {
    const Item* item = RulesFacade::Instance().GetItemConfig(id);
    if (item && item->isPack) packs.push_back(item);
  }
  return packs;
}

std::vector<const Item*> LocalItemUtils::GetPackItemsFor(std::string_view id) {
  std::vector<const Item*> packs = GetResourcePackItems();
  // A pack stays only if one of its redeemers carries this id, the player owns at least one, and
  // it has the offer_pack_flow attribute. The ownership test is needed because ItemNames also
  // returns ids of items that the player no longer has.
  std::erase_if(packs, [id](const Item* pack) {
    return !engine::Contains(pack->packRedeemers, id, &RedeemerObject::data) ||
           LocalPlayerUtils::GetInventoryCount(pack->id) < 1 || !HasAttribute(*pack, "offer_pack_flow");
  });
  return packs;
}

std::int64_t LocalItemUtils::GetQuantity(const Item& pack) {
  std::int64_t quantity = 0;
  for (const RedeemerObject& redeemer : pack.packRedeemers) quantity += redeemer.quantity;
  return quantity;
}

// For a deficit of 100 and packs of 30, 80 and 150, the loop settles on 80. For a deficit of 20
// none fits, so the pack with the fewest redeemers is returned, whatever its size. In both steps
// the earlier pack wins a tie. Sizes come from GetQuantity, which adds up all redeemers, so other
// goods in a mixed pack count towards the deficit too.
const Item* LocalItemUtils::GetFirstItemPackFor(std::string_view id, std::int64_t deficit) {
  const std::vector<const Item*> packs = GetPackItemsFor(id);
  const Item* largest = nullptr;
  for (const Item* pack : packs) {
    if (GetQuantity(*pack) <= deficit && (!largest || GetQuantity(*pack) > GetQuantity(*largest))) largest = pack;
  }
  if (largest || packs.empty()) return largest;
  return *std::ranges::min_element(packs,
                                   [](const Item* x, const Item* y) { return SortLessRedeemersFirst(*x, *y) < 0; });
}

std::int32_t LocalItemUtils::SortLessRedeemersFirst(const Item& x, const Item& y) {
  return static_cast<std::int32_t>(std::ssize(x.packRedeemers) - std::ssize(y.packRedeemers));
}

std::string LocalItemUtils::GetProtectedString(std::int32_t owned, std::int32_t protectedAmount) {
  std::string amount = StyleGuide::FormatInt(owned, /*abbreviate=*/true);
  // Red marks an owned amount above the protected one: 500 owned with 300 protected is coloured,
  // 300 with 300 is not.
  if (protectedAmount < owned) amount = StyleGuide::FormatStringWithColor(amount, StyleGuide::red());
  return LocalizerFacade::Substitute("ID_OWNED", "number", amount) + "\n" +
         LocalizerFacade::Substitute("ID_PROTECTED_NUMBER", "number",
                                     StyleGuide::FormatInt(protectedAmount, /*abbreviate=*/true));
}
