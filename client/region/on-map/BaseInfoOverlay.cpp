/*
 * Draws the panel for a selected base and fills it with goods that arrive later from WorldManager.
 * Mounting, or switching to another entity, clears the list and sends a request; the reply is
 * stored and MarkDirty has the panel drawn again. Until then the empty list makes Render choose
 * the low layout and the label for a base without stealable goods.
 */
#include "client/region/on-map/BaseInfoOverlay.h"

#include "client/army/harvest/HarvestableGridView.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/bookmarks/BookmarkOptionsView.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/objects/WorldViewUtils.h"

using ReactiveViewLayer::ElementPtr;

ElementPtr BaseInfoOverlay::CreateElement(const HexOverlayProperties& props) {
  return Element<BaseInfoOverlay>("PlayerBaseInfo", props);
}

ElementPtr BaseInfoOverlay::Render() {
  constexpr int kMaxCentered = 4, kHeight = 196, kHeightWithoutGoods = 84;
  auto root = GetComponentRoot();
  const auto panel =
      root->Add(Prefab("HexInfo", "UI/SharedComponents/Widgets/ui_generalHexOverlay_01_pre",
                       GOP().SetWidgetHeight(lootList.empty() ? kHeightWithoutGoods : kHeight), Flags::PooledUI));
  // Before the island is complete, the title is always that of the player's own base and the loot
  // label stays blank.
  const bool isOffIsland = NUEUtils::IsNUEIslandComplete();
  const char* loot = lootList.empty() ? "ID_NO_STEALABLE_RESOURCES" : "ID_STEALABLE_RESOURCES";
  panel->Add(Bind("ContentFrame/Title", GOP().SetLabelText(isOffIsland ? GetTitle() : "ID_NUE_YOUR_BASE")));
  panel->Add(Bind("ContentFrame/LootLabel", GOP().SetLabelText(isOffIsland ? loot : "")));
  panel->Add(
      BookmarkOptionsView::ShareButton("ContentFrame/ShareButton", props->entity->playerName, props->entity->pos.next));
  if (!lootList.empty()) {
    panel->Add(Bind("ContentFrame/Grid"))
        ->Add(HarvestableGridView::Element(lootList, kMaxCentered, CostButton::LabelStyle::Reward));
  }
  return root;
}

std::string BaseInfoOverlay::GetTitle() const {
  return props->entity->uid == LocalPlayerUtils::uid() ? "ID_NUE_YOUR_BASE"
                                                       : WorldViewUtils::GetDisplayName(*props->entity);
}

// ---- Stealable goods

void BaseInfoOverlay::ComponentDidMount() {
  PinnedView::ComponentDidMount();
  RequestStealableGoods(props->entity->uid);
}

void BaseInfoOverlay::ComponentWillUpdate(const Properties& newProps) {
  // The member props still holds the old entity here. An update for the same entity keeps the
  // goods that were already received.
  if (newProps.entity->eid != props->entity->eid) RequestStealableGoods(newProps.entity->uid);
}

void BaseInfoOverlay::RequestStealableGoods(std::int64_t uid) {
  lootList.clear();
  // Set before the request goes out, so that even an immediate reply matches. After a switch from
  // player 7 to player 9, a late reply for 7 is dropped.
  requestedUid_ = uid;
  Hux::Zentro::Hub::Find<WorldManager>()->GetStealableGoods(uid, {this, &BaseInfoOverlay::OnStealableGoodsReceived});
}

void BaseInfoOverlay::OnStealableGoodsReceived(const std::shared_ptr<const std::vector<RedeemerObject>>& goods,
                                               std::int64_t uid) {
  if (uid != requestedUid_) return;  // another base has been selected since
  lootList = WorldViewUtils::GetStealableResourcesForDisplay(goods.get());
  MarkDirty();
}
