/*
 * Wraps a CostButton for use in reactive views and builds grids of such cards. New properties are
 * first turned into completed data and a display type; Render picks the prefab by that type, and
 * once the button exists it is initialized from the same data. Each later update initializes it
 * again and renews the tap listener. Position updates come from the global time manager, so they
 * are cancelled on unmount.
 */
#include "client/ui/items/ItemView.h"

#include <array>

#include "client/fx/AudioClick.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/view/GridViewComponent.h"
#include "engine/physics/Collider.h"
#include "toolkit/input/Listener.h"

using ReactiveViewLayer::ElementPtr;

// Also the cell size of the grids and the tap area, so that neighbouring cards touch without
// overlapping.
static constexpr int kCardSize = 100;

// ---- Creation

ElementPtr ItemView::Element(std::string id, CostButton::InitData data) {
  return ViewContext::Element<ItemView>(std::move(id), {.initData = std::move(data)});
}

ElementPtr ItemView::ElementAsReward(std::string id, const RedeemerObject& reward) {
  return Element(std::move(id), {reward, CostButton::LabelStyle::Reward});
}

ElementPtr ItemView::ElementWithBanner(std::string id, const RedeemerObject& reward, BannerStyle bannerStyle) {
  // Indexed by BannerStyle, so the order must match the enum and a new style needs an entry. The
  // empty first entry is not used, because None is skipped below.
  static constexpr std::array<const char*, 4> kBannerPrefabs = {"", "UI/SharedComponents/BannerFirstTimeReward",
                                                                "UI/SharedComponents/BannerCompleted",
                                                                "UI/SharedComponents/BannerUnclaimedReward"};
  CostButton::InitData data(reward, CostButton::LabelStyle::Reward);
  // Has to be determined before `data` is moved into the element.
  const bool isCommander = CostItemFactory::DetermineDisplayType(data) == CostButton::ResourceType::CommanderShard;
  auto group = Group(std::move(id));
  group->Add(ViewContext::Element<ItemView>("ItemView", {.initData = std::move(data), .hideCTA = true}));
  if (bannerStyle != BannerStyle::None) {
    group->Add(Prefab("Banner", kBannerPrefabs[static_cast<std::size_t>(bannerStyle)],
                      GOP().SetLocalPosition({isCommander ? -56 : -45, 51, 0})));
  }
  return group;
}

// ---- Lifecycle

ItemView::ItemView(const Properties& props) { ApplyProperties(props); }

void ItemView::ApplyProperties(const Properties& newProps) {
  data_ = newProps.initData;
  // Needs the fresh copy in `data_`, which the factory completes; InitializeItem passes on this
  // copy and not the raw properties.
  resourceType = CostItemFactory::GetDisplayType(data_);
  const Hux::Action<> notifyPosition(this, &ItemView::NotifyPosition);
  // Removing before adding keeps a single subscription however often the properties change, and
  // drops it once the callback is gone.
  NoxTimeManager::Instance().OnUpdate -= notifyPosition;
  if (newProps.onPositionChanged) NoxTimeManager::Instance().OnUpdate += notifyPosition;
}

ElementPtr ItemView::Render() {
  auto root = GetComponentRoot();
  // The name must equal the one that `costItem` is declared with, or the button would not be
  // found.
  root->Add(Prefab("CostItem", CostItemFactory::PrefabFor(resourceType)));
  return root;
}

// A null item means that there is no button to fill.
void ItemView::OnCostItemChanged(CostButton* item) {
  if (item) InitializeItem();
}

void ItemView::InitializeItem() {
  // ComponentDidUpdate calls this too, whether or not the button exists yet.
  if (!costItem) return;
  const bool isHeavy = CostItemFactory::PrefabFor(resourceType) == CostItemFactory::COST_ITEM_ALL_TYPES;
  // With an override the card's own reaction to taps is switched off, since ListenToTaps installs
  // the replacement.
  costItem->Factory_Initialize(resourceType, data_, !props->OverrideOnSelected, props->hideCTA, isHeavy);
  costItem->OnGotoButton = {this, &ItemView::OnGoto};
  if (props->disableFinder) costItem->DisableFinderButton();
}

void ItemView::ComponentDidUpdate() {
  InitializeItem();
  ListenToTaps();
}

void ItemView::ListenToTaps() {
  const auto onClick = AudioClick::Add({this, &ItemView::OnSelected});
  // Runs after mounting and after every update, so the old handler goes first. Otherwise one tap
  // would call the override several times, or still call it after it was removed.
  if (auto* listener = refGameObject ? refGameObject->Get<toolkit::Listener>() : nullptr) listener->onClick -= onClick;
  if (!props->OverrideOnSelected) return;
  // A tap needs a collider to hit; an existing one keeps its size.
  if (!refGameObject->Get<engine::Collider>()) {
    refGameObject->Add<engine::BoxCollider>()->SetSize({kCardSize, kCardSize, 0});
  }
  toolkit::Listener::Get(*refGameObject).onClick += onClick;
}

// The time manager outlives this view and would otherwise call into a destroyed object.
void ItemView::ComponentWillUnmount() { NoxTimeManager::Instance().OnUpdate -= {this, &ItemView::NotifyPosition}; }

void ItemView::NotifyPosition() {
  if (costItem && props->onPositionChanged) props->onPositionChanged(costItem->Owner().Position());
}

// ---- Taps

void ItemView::OnSelected(engine::SceneObject*) {
  if (props->OverrideOnSelected) props->OverrideOnSelected(*props);
}

// Leads the player to a source of the good in the base. Does nothing for items that are found on the map.
void ItemView::OnGoto(CostButton* item) {
  const std::string& id = item->m_gotoItem;
  // Items found on the map also fail this test and fall through to the next one, which matches a
  // single id.
  if (WorldRulesFacade::Instance().GetItemConfig(id) && !LocalItemUtils::IsWorldItem(id)) {
    HomeMapController::RegionFindItem(id, item->m_gotoType);
  } else if (id == "cpvp") {
    HomeMapController::RegionFindItem("pvp", "Tags");
  }
}

// ---- Grids

static ElementPtr MakeGoodsGrid(int maxPerRow, toolkit::Pivot pivot) {
  return ReactiveViewLayer::ViewContext::Element<ReactiveViewLayer::GridViewComponent>(
      "GridView", {.maxPerLine = maxPerRow, .elementWidth = kCardSize, .elementHeight = kCardSize, .pivot = pivot});
}

ElementPtr CostItemGridView::CreateElement(const Properties& properties) {
  auto grid = MakeGoodsGrid(properties.maxPerRow, properties.pivot);
  for (const RedeemerObject& redeemer : properties.lootList) {
    // The name is the number of cards so far, read before this one is added: "0", "1" and so on.
    // That keeps names unique within the grid, even for equal rewards.
    grid->Add(ItemView::ViewContext::Element<ItemView>(
        std::to_string(grid->Children.size()),
        {.initData = {redeemer, properties.style}, .hideCTA = properties.hideCTA}));
  }
  return grid;
}

ElementPtr DisplayableGoodGridView::CreateElement(const Properties& properties) {
  auto grid = MakeGoodsGrid(properties.maxPerRow, properties.pivot);
  for (const DisplayableGoodObject& good : properties.goods) {
    // Goes through Element, so hideCTA keeps its default and the explanation has its buttons.
    grid->Add(ItemView::Element(std::to_string(grid->Children.size()), {good, properties.style}));
  }
  return grid;
}
