/*
 * Opens a popup that shows where an item can be found, with one card for each kind of place that
 * suits the item. Open decides between the popup and a tour, the constructor dispatches the search
 * to FinderStore, and Render follows the store's state: a search widget until there are results,
 * then the cards. The item in props picks the cards, not the search results, so a kind without a
 * result still gets its card. A click on a card comes back to OnGoToTargetClicked, which hands the
 * target to the store.
 */
#include "client/world/finder/FinderControllerView.h"

#include <span>

#include "client/core/text/Localizer.h"
#include "client/progression/quests/region/QuestViewUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/LayoutContainerComponent.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/finder/CombatTargetViews.h"
#include "client/world/finder/HarvestTargetViews.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"

namespace Finder {

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

// Whether the player's town is too small for the finder.
static bool IsSmallTown() {
  // The minimum itself is enough: with FinderMinSHLv at 5, level 4 counts as small and level 5
  // does not.
  return LocalPlayerUtils::GetCommonsLevel() < BalanceDataFacade::Instance().global_values().FinderMinSHLv;
}

void FinderControllerView::Open(std::string_view itemId) {
  // The override is consulted only for small towns, because && stops at the first false operand.
  if (IsSmallTown() && !LocalItemUtils::UseFinderOverride(itemId)) {
    NoxPopup::CloseAllPopups();
    return QuestViewUtils::StartTourToAttackableWithResource(itemId, LocalPlayerUtils::EntityFaction());
  }
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(itemId);
  // An item without a config still gets a title, with its raw id in place of the name.
  const std::string title =
      Hux::Localizer::Substitute("ID_UI_FINDER_TITLE", "itemName", item ? item->FlavorName() : std::string(itemId));
  ReactPopup::Close<FinderControllerView>();  // it may be open for another item
  ReactPopup::Open<FinderControllerView>(title, "", HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal,
                                         {.itemToFind = std::string(itemId)});
}

// ---- Searches and cards. For marks, the finder searches for any fight, or for a type of harvest that earns them.

FinderControllerView::FinderControllerView(const FinderProperties& props) {
  // Dispatching from the constructor puts the store back to Searching before this view first
  // renders, so results of an earlier search don't appear as cards for this item. A rally mark
  // starts the same search as its plain counterpart; the two differ only in the cards that
  // CardsFor picks.
  const std::string& item = props.itemToFind;
  if (item == "markWarrior" || item == "markRallyWarrior") {
    Dispatcher::Dispatch(FindAllCombats{});
  } else if (item == "markGatherer" || item == "markRallyGatherer") {
    // From here on the store's itemToFind is a harvest type such as "Forage", while props still
    // hold "markGatherer". Code that needs the item the player asked for must therefore read
    // props, as Render and RenderTargetView do.
    Dispatcher::Dispatch(SetItemToFind{BySide("Forage", "Mine")});
  } else if (item == "markHunter" || item == "markRallyHunter") {
    Dispatcher::Dispatch(SetItemToFind{BySide("Hunt", "Research")});
  } else {
    Dispatcher::Dispatch(SetItemToFind{item});
  }
}

// Gives the kinds of cards for an item, in the order in which Render adds them. Ids are compared
// exactly, and an id without a case of its own gets kOthers.
static std::span<const TargetType> CardsFor(std::string_view item) {
  using enum TargetType;
  // The arrays must be static: the returned span only points at them and would dangle if they were
  // locals of this call.
  static constexpr TargetType kBase[] = {WoodCollector, PlayerBase},
                              kMoney[] = {Patrol, TradingPost, Outpost, PlayerBase},
                              kFights[] = {Patrol, PlayerHarvesting, Outpost}, kRallyFights[] = {Outpost},
                              kHarvests[] = {Harvestable, RallyHarvestable}, kRallyHarvests[] = {RallyHarvestable},
                              kOthers[] = {Harvestable, Patrol, PlayerHarvesting, RallyHarvestable};
  if (item == "base_wood" || item == "base_kovant_a") return kBase;
  if (item == "sc") return kMoney;
  if (item == "markWarrior") return kFights;
  if (item == "markRallyWarrior") return kRallyFights;
  if (item == "markGatherer" || item == "markHunter") return kHarvests;
  if (item == "markRallyGatherer" || item == "markRallyHunter") return kRallyHarvests;
  return kOthers;
}

// ---- Rendering

ElementPtr FinderControllerView::Render() {
  // Three cards take 3 * 405 = 1215 and fit into the width of 1300. A fourth makes 1620, so the
  // four cards for "sc" have to be scrolled.
  constexpr int kScrollerViewWidth = 1300, kScrollViewHeight = 600, kCardWidthAndPadding = 405;
  auto root = GetComponentRoot();
  if (finder->searchState != SearchState::Results) {
    root->Add(RenderSearch());
    return root;
  }
  SimpleScrollViewComponentProps scrollProps;
  scrollProps.movement = toolkit::ScrollView::Movement::Horizontal;
  scrollProps.clipping = toolkit::Panel::Clipping::ConstrainButDontClip;
  scrollProps.width = kScrollerViewWidth;
  scrollProps.height = kScrollViewHeight;
  scrollProps.SetLocalPosition({0, 4, 0});  // between the header and the round button
  auto layout = root->Add(Element<SimpleScrollViewComponent>("Scroller", std::move(scrollProps)))
                    ->Add(LayoutContainerComponent::Element("Layout", toolkit::Cells::Arrangement::Horizontal,
                                                            kScrollerViewWidth));
  for (const TargetType type : CardsFor(props->itemToFind)) {
    const ElementPtr card = RenderTargetView(type);
    // The wrapper's ID derives from the card's, which comes from the target type. As no list in
    // CardsFor repeats a type, the IDs within the layout stay distinct.
    layout->Add(LayoutComponent::Element("Layout" + card->ID, kCardWidthAndPadding))->Add(card);
  }
  return root;
}

ElementPtr FinderControllerView::RenderSearch() const {
  // Render calls this for every state but Results, so what is not an error is a search in
  // progress. Exactly one of Spinner and Failed is active.
  const bool hasFailed = finder->searchState == SearchState::Error;
  auto searchWidget = Prefab("SearchWidget", "UI/SharedComponents/Finder/FinderSearchWidget");
  searchWidget->Add(
      Bind("StatusLabel", GOP().SetLabelText(hasFailed ? "ID_UI_FINDER_SEARCH_FAILED" : "ID_UI_FINDER_SEARCHING")));
  searchWidget->Add(Bind("Spinner", GOP().SetActive(!hasFailed)));
  searchWidget->Add(Bind("Failed", GOP().SetActive(hasFailed)));
  return searchWidget;
}

// Chooses the commander only now, because not every place that was found gets a card.
ElementPtr FinderControllerView::RenderTargetView(TargetType type) {
  TargetViewProperties card{.targetType = type,
                            .itemToFind = props->itemToFind,
                            .onGoToClicked = {this, &FinderControllerView::OnGoToTargetClicked}};
  // Without a result, targetInfo and commanderToUse stay unset and the card is created all the
  // same. That is the normal case for TradingPost and WoodCollector, which lie in the home base
  // and are not searched for.
  if (const auto* found = finder->GetSearchResult(type)) {
    card.targetInfo = *found;
    // The first * yields the shared pointer, which may be null; only then is the context itself
    // dereferenced.
    if (*continentContext) card.commanderToUse = FinderUtils::GetBestCommanderForTarget(**continentContext, *found);
  }
  const std::string id(engine::EnumName(type));
  switch (type) {
    case TargetType::Harvestable:
    case TargetType::RallyHarvestable: return Element<FinderHarvestableTargetView>(id, std::move(card));
    case TargetType::Patrol: return Element<FinderPatrolTargetView>(id, std::move(card));
    case TargetType::PlayerHarvesting: return Element<FinderPlayerHarvestingTargetView>(id, std::move(card));
    case TargetType::PlayerBase: return Element<FinderPlayerBaseTargetView>(id, std::move(card));
    case TargetType::Outpost: return Element<FinderOutpostTargetView>(id, std::move(card));
    case TargetType::TradingPost: return Element<FinderTradingPostTargetView>(id, std::move(card));
    case TargetType::WoodCollector: return Element<FinderCollectorTargetView>(id, std::move(card));
    // Count is not a kind of place. It leaves the switch for the error below, which returns an
    // empty group rather than null because Render reads the card's ID.
    case TargetType::Count: break;
  }
  engine::log::Error("sTargetTypeToViewMap does not contain entry for TargetType={}", id);
  return Group(id);
}

// ---- Actions

void FinderControllerView::OnGoToTargetClicked(TargetType type) {
  // The action takes its own copy of the item before the popups are closed, since this view is in
  // one of them and its props may not outlive it.
  const GoToTarget goToTarget{type, props->itemToFind};
  Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
  Dispatcher::Dispatch(goToTarget);
}

}  // namespace Finder
