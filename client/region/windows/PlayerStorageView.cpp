/*
 * Sorts the player's goods into tabs and draws the selected one. CreateStates filters the item
 * configs into m_availableStates; Render takes the current tab from there and passes it to
 * AddResources or AddByRarity, which stack their groups downwards through AddGroup and the shared
 * m_nextGroup. An inventory change merely sets m_inventoryChanged. The next change of the window
 * stack then marks the view dirty, and the following Render rebuilds the tabs before it draws.
 */
#include "client/region/windows/PlayerStorageView.h"

#include <array>

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/items/ItemPackUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/NoxTabsView.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"

using ReactiveViewLayer::ElementPtr;
using WYL::NoxInventoryListener;
using StorageTab = PlayerStorageView::State;

// ---- Contents of the tabs

// Orders packs by name, but a pack with over 2000 more goods than the other comes last. This is not the strict weak
// ordering that std::sort needs: three packs can form a cycle.
static std::int64_t ComparePacks(const Item& a, const Item& b) {
  // Negative puts a first. With 9 and 1 goods, "ash" against "zinc" gives -2000 + 9 - 1 = -1992,
  // so the name decides; "oak" with 9000 against "zinc" gives -2000 + 8999 = 6999, so oak goes
  // last. A cycle: a, b and c with 3000, 1500 and 0 goods give a before b (-500), b before c
  // (-500), but c before a (1000).
  return 2000 * ((a.id > b.id) - (a.id < b.id)) + LocalItemUtils::GetQuantity(a) - LocalItemUtils::GetQuantity(b);
}

// An insertion sort ends and stays within bounds even if the comparison has a cycle, where
// std::sort would be undefined behaviour. In a cycle the result depends on the order of the input.
static void SortPacks(std::vector<const Item*>& packs) {
  for (std::size_t i = 1; i < packs.size(); ++i) {
    for (std::size_t j = i; j > 0 && ComparePacks(*packs[j], *packs[j - 1]) < 0; --j) std::swap(packs[j], packs[j - 1]);
  }
}

static bool IsIn(const StorageTab& tab, const Item& item) {
  if (item.type != tab.ItemType || item.isPack != tab.IsPack) return false;
  // Packs are exempt, which is why AddByRarity has a currency group: packs without a rarity of
  // their own land there.
  if (!tab.IsPack && item.rarity == ItemRarity::currency) return false;
  // Harvested goods have their place in the first tab, where AddResources lists them.
  if (LocalItemUtils::HasAttribute(item, "harvester")) return false;
  // Boosts and packs share the type Consumable. A boost must also have a consumable config to be
  // listed; a pack need not.
  const bool needsUse = !tab.IsPack && item.type == Item::ItemType::Consumable;
  if (needsUse && !RulesFacade::Instance().GetConsumableConfigData(item.id)) return false;
  return LocalItemUtils::GetItemCount(item.id) >= 1;
}

static std::vector<const Item*> ItemsOf(const StorageTab& tab) {
  std::vector<const Item*> items;
  // The resources tab gathers its goods while rendering, so its list stays empty here.
  if (tab.ItemType == Item::ItemType::None) return items;
  for (const std::string& id : LocalItemUtils::ItemNames()) {
    const Item* item = RulesFacade::Instance().GetItemConfig(id);
    if (item && IsIn(tab, *item)) items.push_back(item);
  }
  if (tab.IsPack) SortPacks(items);
  return items;
}

// The order of the entries is the order of the tabs on screen. At least one entry must not be
// hidden when empty, because CurrentState falls back on the front of the list.
void PlayerStorageView::CreateStates() {
  using enum State::StateType;
  using Type = Item::ItemType;
  m_availableStates = {
      {Resources, "ID_RESOURCES_TAB", "ID_STORAGE_RESOURCE_BODY", Type::None},
      {Loot, "ID_LOOT_TAB", "ID_STORAGE_LOOT_BODY", Type::RawMaterial, /*HideIfEmpty=*/true},
      {Crafts, "ID_CRAFTS_TAB", "ID_STORAGE_CRAFTS_BODY", Type::Processed, true},
      {Boosts, "ID_BOOSTS_TAB", "ID_STORAGE_BOOSTS_BODY", Type::Consumable, true},
      {Packs, "ID_PACK_TAB", "ID_STORAGE_PACKS_BODY", Type::Consumable, /*HideIfEmpty=*/false, /*IsPack=*/true},
  };
  // The lists must be filled before the next line asks which of them are empty.
  for (State& tab : m_availableStates) tab.Items = ItemsOf(tab);
  std::erase_if(m_availableStates, [](const State& tab) { return tab.HideIfEmpty && tab.Items.empty(); });
}

// The selection is kept as a type, not an index, because tabs come and go. If Loot is selected and
// the last loot is used up, its tab is erased and Resources is shown instead; m_currentState still
// says Loot, so that tab is selected again once there is loot.
const StorageTab& PlayerStorageView::CurrentState() const {
  const State* state = engine::Find(m_availableStates, m_currentState, &State::Type);
  return state ? *state : m_availableStates.front();
}

// ---- Rendering

ElementPtr PlayerStorageView::Render() {
  // Must precede CurrentState, whose reference points into the vector that CreateStates replaces.
  if (std::exchange(m_inventoryChanged, false)) CreateStates();
  const State& tab = CurrentState();
  auto root = GetComponentRoot();
  auto storage = root->Add(Prefab("PlayerStorageView", "UI/SharedComponents/PlayerStorage/PlayerStorageWidget"));
  AddTabs(storage->Add(Bind("TabContainer")));
  storage->Add(Bind("Content/ProtectedContainer/ProtectedDescription", GOP().SetLabelText(tab.Description)));
  storage->Add(Bind("Content/ProtectedContainer/InfoButton", GOP().SetOnClick(this, &PlayerStorageView::OnInfoTapped)));

  auto list =
      storage->Add(Bind("Content/StorageContainer"))
          ->Add(Element<SimpleScrollViewComponent>(
              "StorageScroller" + std::string(engine::EnumName(tab.Type)),
              {.contentID = "StorageScroller", .width = kStorageScrollViewWidth, .height = kStorageScrollViewHeight}));
  if (tab.Type == State::StateType::Resources) {
    AddResources(list);
  } else {
    AddByRarity(list, tab.Items);
  }
  return root;
}

void PlayerStorageView::AddTabs(const ElementPtr& container) {
  NoxTabsProperties tabs;
  for (const State& tab : m_availableStates) {
    // Comparing addresses works because CurrentState returns an element of this same vector. The
    // size before the push is the index of the tab about to be added.
    if (&tab == &CurrentState()) tabs.activeIndex = static_cast<int>(tabs.tabInfos.size());
    tabs.tabInfos.emplace_back(tab.TabLoca, tab.TabLoca);
  }
  tabs.onClickTab = {this, &PlayerStorageView::OnTabTapped};
  tabs.tabWidth = StyleGuide::TAB_WIDTH;
  tabs.tabHeight = StyleGuide::TAB_HEIGHT;
  tabs.margin = StyleGuide::TAB_SPACING;
  tabs.fontSize = 21;
  container->Add(NoxTabsView::Element("Tabs", std::move(tabs)));
}

void PlayerStorageView::AddResources(const ElementPtr& list) {
  const RulesFacade& rules = RulesFacade::Instance();
  StorageGroupViewProps group;
  group.maxPerLine = 4;
  group.elementWidth = 210;
  group.elementHeight = 150;
  group.gridOffset = {40, 0, 0};
  group.displayProtected = false;
  group.perItemProtection = true;
  // Starts again at the top for each rendering. The 105 is half a cell of 210, so the first column
  // is centred at -432 + 105 = -327.
  m_nextGroup = {kContentXOffset + 105, kContentYOffset, 0};

  StorageGroupViewProps currencies = group;
  currencies.Title = Hux::Localizer::GetString("ID_STORAGE_RESOURCES_SUBSECTION1");
  // Currencies are listed whether owned or not. StorageGroupView leaves out the cells of those the
  // player lacks, so the title can stand alone.
  for (const std::string& id : BalanceDataFacade::Instance().Section(&BalanceData::client_config).StorageCurrencies) {
    currencies.Items.push_back(rules.GetDisplayableGoodById(id, {}));
  }
  AddGroup(list, "currencies", std::move(currencies));

  group.Title = Hux::Localizer::GetString("ID_STORAGE_RESOURCES_SUBSECTION2");
  for (const Item* item : rules.GetAllItemConfigs()) {
    const bool isOwnFaction = item->faction == LocalPlayerUtils::Faction();
    if (isOwnFaction && LocalItemUtils::HasAttribute(*item, "harvester")) group.Items.push_back(item);
  }
  AddGroup(list, "harvested", std::move(group));
}

void PlayerStorageView::AddByRarity(const ElementPtr& list, const std::vector<const Item*>& items) {
  using enum ItemRarity;
  m_nextGroup = {kContentXOffset + 87.5f, kContentYOffset, 0};
  // This is the order of the groups from top to bottom. Commodities are shown among the common
  // goods, and within a group the items keep the order they have in the tab.
  for (const ItemRarity rarity : {currency, common, uncommon, rare, epic, legendary}) {
    StorageGroupViewProps group;
    group.Title = StyleGuide::GetRarityString(rarity, /*colorize=*/true);
    group.ProtectedCount = 0;
    group.maxPerLine = 5;
    group.elementWidth = 175;
    group.elementHeight = 155;
    group.OnItemPackSelected = {this, &PlayerStorageView::OnItemPackSelected};
    group.displayProtected = false;
    for (const Item* item : items) {
      if (item->rarity == rarity || (rarity == common && item->rarity == commodity)) group.Items.push_back(item);
    }
    AddGroup(list, engine::EnumName(rarity), std::move(group));
  }
}

void PlayerStorageView::AddGroup(const ElementPtr& list, std::string_view id, StorageGroupViewProps group) {
  constexpr int kHeightOfTitle = 60;
  // An empty group takes up no height, so the next one moves up into its place.
  if (group.Items.empty()) return;
  // Rounds up: 6 items at 5 per line give (6 + 4) / 5 = 2 lines. With cells 155 high that makes
  // 155 * 2 + 60 = 370, and the next group starts 370 lower.
  const int lineCount = (static_cast<int>(group.Items.size()) + group.maxPerLine - 1) / group.maxPerLine;
  const int height = group.elementHeight * lineCount + kHeightOfTitle;
  group.SetLocalPosition(m_nextGroup);
  m_nextGroup.y -= static_cast<float>(height);
  list->Add(Element<StorageGroupView>("StorageGroupView_" + std::string(id), std::move(group)));
}

// ---- Updates and taps

void PlayerStorageView::ComponentDidMount() {
  Hux::WindowManager::Instance()->StackChangeNotification += {this, &PlayerStorageView::OnStackChange};
  Listen(NoxInventoryListener::OnInventoryChange, &PlayerStorageView::OnInventoryChange);
}

void PlayerStorageView::ComponentWillUnmount() {
  // The window manager may already be gone when the view is unmounted.
  if (auto* windows = Hux::WindowManager::Instance()) {
    windows->StackChangeNotification -= {this, &PlayerStorageView::OnStackChange};
  }
}

// Nobody sees the list while packs are opened, so it is refreshed when the player returns to it.
void PlayerStorageView::OnStackChange(const Hux::WindowLayer*) {
  if (m_inventoryChanged) MarkDirty();
}

void PlayerStorageView::OnTabTapped(int index) {
  // The index counts the tabs as last drawn. It still fits m_availableStates, because that list
  // changes in Render alone.
  if (index < 0 || index >= static_cast<int>(m_availableStates.size())) return;
  m_currentState = m_availableStates[index].Type;
  MarkDirty();
}

void PlayerStorageView::OnInfoTapped() {
  AudioClick::Play();
  GenericModal::OpenWithSprite("ID_STORAGE_PROTECTION_TITLE", "ID_STORAGE_PROTECTION_DESC",
                               "ui_01_icn_protectedResource_01", {48, 48});
}

void PlayerStorageView::OnItemPackSelected(const ItemViewProperties& cell) {
  // Goods that are not items, such as some currencies, have no item in their cell and open
  // nothing.
  if (cell.initData.item) ItemPackUtils::OpenSelector(*cell.initData.item, 0, refGameObject->Position());
}
