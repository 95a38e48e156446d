/*
 * Shows one good or building as a card with a picture and, where labels are given, a name and a
 * count. Initialize resolves the id through ShowGood, hooks up taps and swipes, and then writes
 * the count. Taps go to the hint overlay on the picture, and swipes lead to a source of the good.
 */
#include "client/ui/items/DisplayableItem.h"

#include "client/region/data/StorageUtils.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/ItemHintOverlay.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(DisplayableItem, engine::Component);

void DisplayableItem::Initialize(std::string_view id, Hux::UITextureRef* image, toolkit::Label* countLbl,
                                 toolkit::Label* nameLbl) {
  // The widgets must be set before the other Initialize runs, since it uses the picture at once.
  ItemImage = image;
  ItemCountText = countLbl;
  ItemNameText = nameLbl;
  Initialize(id);
}

void DisplayableItem::Initialize(std::string_view id, bool wantsSwipe, std::string_view countOverride) {
  m_id = id;
  ItemHintOverlay& overlay = ShowGood();
  overlay.OnSwipe = wantsSwipe ? Hux::Action<const engine::Value&>(this, &DisplayableItem::OnFind) : nullptr;
  toolkit::Listener& card = toolkit::Listener::Get(Owner());
  // Removing the handler first keeps a single one when a card is initialized again for another
  // good.
  card.onClick -= {this, &DisplayableItem::OnClick};
  card.onClick += {this, &DisplayableItem::OnClick};
  // Has to follow ShowGood, which may replace `m_id`, and precede the override, which would be
  // overwritten otherwise.
  UpdateCount();
  if (ItemCountText && !countOverride.empty()) ItemCountText->SetText(countOverride);
}

ItemHintOverlay& DisplayableItem::ShowGood() {
  const RulesFacade& rules = RulesFacade::Instance();
  // Buildings are tried first; an id that is not a building type goes on to the goods.
  if (const BuildingConfig* building = rules.GetBuildingConfigForType(m_id, 0, /*allowFail=*/true)) {
    Show(PlayerFaction::IconTexturePathForFaction(building->Faction, building->spriteName), building->FlavorName());
    return ItemHintOverlay::Add(*ItemImage, *building);
  }
  for (const auto& [itemId, consumable] : rules.worldRules->Consumables) {
    if (!consumable.Contains(m_id)) continue;
    // An id contained in a consumable is replaced by that consumable's own id, so the count and
    // the finder use it too. The first match wins.
    m_id = itemId;
    break;
  }
  const DisplayableGood& good = *rules.GetDisplayableGoodById(m_id, {});
  Show(good.IconPath(LocalPlayerUtils::Faction()), good.FlavorName());
  return ItemHintOverlay::Add(*ItemImage, good, 0);
}

void DisplayableItem::Show(const std::string& iconPath, const std::string& name) {
  ItemImage->SetBaseTexturePath(iconPath);
  if (ItemNameText) ItemNameText->SetText(name);
}

void DisplayableItem::UpdateCount() {
  if (!ItemCountText) return;
  const Item* item = RulesFacade::Instance().GetItemConfig(m_id);
  std::string text = item ? std::to_string(LocalItemUtils::GetItemCount(m_id)) : "";  // buildings are not counted
  if (item && RulesFacade::Instance().GetStorageConfigForType(item->type)) {
    const std::int32_t cap = LocalItemUtils::GetItemCap(m_id);
    // 120 owned with a cap of 500 gives "120/500"; at UNCAPPED_VALUE or above, just "120".
    if (cap < StorageUtils::UNCAPPED_VALUE()) text += "/" + std::to_string(cap);
  }
  ItemCountText->SetText(text);
}

// A tap anywhere on the card works like a tap on its picture.
void DisplayableItem::OnClick(engine::SceneObject*) {
  if (ItemHintOverlay* overlay = ItemHintOverlay::Get(*ItemImage)) overlay->OpenModal();
}

void DisplayableItem::OnFind(const engine::Value&) {
  // A handler set by the owner replaces the default search on the home map.
  if (OnGotoButton) return OnGotoButton(m_id);
  HomeMapController::RegionFindItem(m_id, "Collect");
}

void DisplayableItem::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(OnGotoButton, m_id);
}
