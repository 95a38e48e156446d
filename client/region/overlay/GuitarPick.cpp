/*
 * Draws the bubble in one of two forms, a shelf with goods or a single icon on a background, and
 * hides both when there is no config. SetState looks up the config of the new state, and the
 * background named there decides the form. For the shelf, the ready goods are ranked by value and
 * compared with those shown last, and the slots are filled again only if something differs. State,
 * goods and depth are all cached, so callers may set them as often as they like.
 */
#include "client/region/overlay/GuitarPick.h"

#include <algorithm>

#include "client/fx/rewards/DooberManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RegionRows.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/core/Enum.h"

REGISTER_CLASS(GuitarPick, engine::Component);

namespace {

// Limits how many goods are shown and also decides when the shelf gets its double width and its
// sign for more goods.
constexpr std::size_t kShelfSlots = 2;

// Returns the goods that are ready in the building, the most valuable first. Each kind is listed once.
std::vector<const Item*> RankReadyItems(const BuildingData& building) {
  std::vector<const Item*> items;
  const auto addItem = [&](std::string_view id) {
    // An ID without an item config is left out, so the pointers in the list are never null.
    if (const Item* item = WorldRulesFacade::Instance().GetItemConfig(id)) items.push_back(item);
  };
  const BuildingConfig& config = *building.Config();
  // A harvester offers its one good whatever its stock, because the caller has already chosen the
  // state. Other buildings list only crafts with at least one finished piece.
  if (config.BuildingClass == BuildingConfig::HARVESTER) {
    const std::int32_t level = std::max(1, building.level);
    if (const auto* harvester = RulesFacade::Instance().GetHarvesterConfig(config.BuildingType, level)) {
      addItem(harvester->Item);
    }
  } else if (building.craftList) {
    for (const CraftData& craft : *building.craftList) {
      if (craft.numReady >= 1) addItem(craft.craftRecipeId);
    }
  }
  // The sort is stable, so goods of equal value keep their order in the craft list and do not swap
  // places between updates.
  std::ranges::stable_sort(items, std::greater(), &Item::calculatedValue);
  return items;
}

void ShowItem(engine::SceneObject& slot, const Item& item) {
  const std::string& faction = LocalPlayerUtils::Faction();
  const std::string spriteName = item.SkinnedSpriteName(faction);
  const bool hasSprite = DooberManager::HasSprite(spriteName);
  // A slot is reused for different goods, so both widgets are set each time: one gets the picture,
  // and the other is switched off and loses its old one.
  if (auto* sprite = slot.GetInChildren<toolkit::Sprite>(engine::Inactive::Included)) {
    sprite->SetSpriteName(hasSprite ? spriteName : "blank");
    sprite->SetRendering(hasSprite);
  }
  if (auto* texture = slot.GetInChildren<Hux::UITextureRef>(engine::Inactive::Included)) {
    texture->SetRendering(!hasSprite);
    texture->SetBaseTexturePath(hasSprite ? std::string() : item.IconPath(faction));
  }
}

}  // namespace

void GuitarPick::SetState(GuitarPickState state) {
  // The cached state starts as Uninitialized, so even a first None gets past this line and hides
  // both forms.
  if (state == cachedState) return;
  cachedState = state;
  gpConfig =
      state == GuitarPickState::None ? nullptr : RulesFacade::Instance().GetGuitarPickConfig(engine::EnumName(state));
  ShelfParent->SetActive(IsCraftShelf());
  PickBackgound->Owner().SetActive(gpConfig && !IsCraftShelf());
  if (gpConfig && !IsCraftShelf()) InitPick();
}

void GuitarPick::SetState(GuitarPickState state, const BuildingData& building) {
  SetState(state);
  // Runs even if the state has not changed, because the goods can change while it stays the same.
  if (IsCraftShelf()) UpdateCraftShelf(building);
}

bool GuitarPick::IsCraftShelf() const { return gpConfig && gpConfig->background == "CraftShelf"; }

void GuitarPick::InitPick() {
  PickIcon->SetSpriteName(gpConfig->icon);
  PickBackgound->SetSpriteName(gpConfig->background);
  PickIcon->SetColorLookupName(gpConfig->iconColorLookup);
  // An empty lookup name does not bring back the plain color, so a tint from the last state has to
  // be removed here.
  if (gpConfig->iconColorLookup.empty()) PickIcon->SetColor(engine::Color(1));
  const float scale = gpConfig->scale > 0 ? gpConfig->scale : 1;
  PickBackgound->Owner().SetLocalScale({scale, scale, 1});
  GlowBorder->SetActive(gpConfig->glow);
}

void GuitarPick::UpdateCraftShelf(const BuildingData& building) {
  const std::vector<const Item*> rankedReady = RankReadyItems(building);
  // Compares IDs in order, so a new ranking of the same goods also counts as a change.
  if (std::ranges::equal(rankedReady, cachedRankedReady, {}, &Item::id)) return;
  cachedRankedReady.clear();
  for (const Item* item : rankedReady) cachedRankedReady.push_back(item->id);
  CreateShelfItems(rankedReady);
}

void GuitarPick::CreateShelfItems(const std::vector<const Item*>& rankedReady) {
  constexpr int kHeight = 92, kWidthOfTwo = 134;
  const auto& slots = ShelfGrid->Owner().Children();
  for (std::size_t i = 0; i < std::min(kShelfSlots, slots.size()); ++i) {
    slots[i]->SetActive(i < rankedReady.size());
    if (i < rankedReady.size()) ShowItem(*slots[i], *rankedReady[i]);
  }
  ShelfStack->SetActive(rankedReady.size() > kShelfSlots);
  ShelfGrid->Reposition();
  // One good gives a square of 92 by 92. Two goods or more give 134 by 92, since further goods add
  // only the stack sign.
  Shelf->SetDimensions(rankedReady.size() >= kShelfSlots ? kWidthOfTwo : kHeight, kHeight);
  Shelf->Owner().SetLocalPosition(engine::Vector3(0));
}

void GuitarPick::SetDepthLayer(int depth) {
  if (depth == cachedDepth) return;
  cachedDepth = depth;
  UIUtils::SetDepthLayer("GuitarPick", &Owner(), depth);
}
