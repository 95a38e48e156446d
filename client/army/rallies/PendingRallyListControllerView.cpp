/*
 * Builds the popup that lists an alliance's rallies, together with the HUD button that leads to it
 * and the counts for its badges. Static objects at file scope describe the button and the counts.
 * Once the popup is open, Render picks the rallies of the current tab from the store, Sort puts
 * them in order of urgency, and each one becomes a row. A tab click changes modeIndex and causes a
 * new render, which goes through the same steps with the other list.
 */
#include "client/army/rallies/PendingRallyListControllerView.h"

#include <algorithm>
#include <compare>
#include <limits>

#include "client/army/march/MarchBuilderControllerView.h"
#include "client/army/rallies/ActiveRallyListEntryView.h"
#include "client/army/rallies/RallyListConfig.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/alliance/AllianceCreateOrJoinView.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/kit/NoxTabsView.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/world/data/WorldManager.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityData;
using WorldShared::HarvestUtils;
using WorldShared::MovementUtils;

// Does not check for an alliance; OpenFromHUD makes that check before it calls this.
void PendingRallyListControllerView::Open() {
  ReactPopup::Open<PendingRallyListControllerView>("ID_UI_ALLIANCE_RALLIES", "", HUDVisibilityFlags::Minimal,
                                                   HUDCurrencyFlags::Minimal);
}

// ---- HUD button

static void OpenFromHUD() {
  ReactPopup::Close<MarchBuilderControllerView>();  // the rally list can lead to another march
  if (AllianceUtils::IsInAlliance()) {
    PendingRallyListControllerView::Open();
  } else {
    // Without an alliance there are no rallies to list, so the player is offered a way into one
    // instead.
    AllianceCreateOrJoinView::Open();
  }
}

// Built during static initialization, so it passes the addresses of functions rather than calling
// them. The badge uses the same DisplayValue as the first entry of rallyCounts, so the two must
// change together.
static const HUDScreen ralliesScreen({.name = "RalliesButton",
                                      .flag = HUDVisibilityFlags::RalliesButton,
                                      .feature = FeatureKillManager::PENDING_RALLIES,
                                      .element = GameElement::PENDING_RALLIES,
                                      .isWanted = &NUEUtils::IsNUEIslandComplete,
                                      .badge = NotificationJewel::DisplayValue::Rallies,
                                      .badgeX = 48,
                                      .badgeY = 32,
                                      .badgeDepth = 5,
                                      .open = &OpenFromHUD});

// The getter comes in as a member pointer so that both counts share the test for a missing
// continent, which counts as zero rallies.
static int CountRallies(RallyState::Rallies (RallyState::*getRallies)(const RallyState::Context&) const) {
  const auto context = WorldManager::PrimaryContinentContext();
  if (!context) return 0;
  const auto state = RallyStore::Instance().GetState();
  return static_cast<int>(((*state).*getRallies)(*context).size());
}

// The first entry also ties its jewel to the store's onChanged; the second leaves that function
// out.
static const JewelCount rallyCounts[] = {
    {NotificationJewel::DisplayValue::Rallies, [] { return CountRallies(&RallyState::GetJoinableRallies); },
     [](NotificationJewel& jewel) { jewel.Watch(RallyStore::Instance().onChanged); }},
    {NotificationJewel::DisplayValue::WatchableRallies, [] { return CountRallies(&RallyState::GetWatchableRallies); }},
};

// ---- Sorting by urgency

namespace {

using ActiveState = ActiveRallyUtils::ActiveRallyState;

// The defaulted comparison goes through the fields in the order of declaration, so rank must stay
// first. Lower is more urgent: {1, 300} comes before {2, 5}, and the seconds decide only between
// equal ranks, as with {4, 20} before {4, 90}.
struct Urgency {
  int rank = 0;
  std::int64_t secondsLeft = 0;
  auto operator<=>(const Urgency&) const = default;
};

// An attack or a fight outranks the kind of rally, so a defense rally under IncomingAttack gets 1
// and not 5. Rank 4 is what remains after the other tests, yet it sorts ahead of 5 to 7.
int GetSortRank(const ClientContinentContext& context, const ActiveRallyUtils::Rally& rally, ActiveState state) {
  switch (state) {
    case ActiveState::IncomingAttack: return 1;
    case ActiveState::PendingAttack: return 2;
    case ActiveState::Combat: return 3;
    default: break;
  }
  if (rally.IsDefenseRally()) return 5;
  // The leader must already be harvesting. A rally that is still on its way to its object, with no
  // target entity, falls through to rank 4.
  if (rally.targetObject && HarvestUtils::IsHarvesting(context, *rally.leaderEntity)) return 6;
  return rally.targetEntity && WorldShared::CombatUtils::IsNPCBase(*rally.targetEntity) ? 7 : 4;
}

std::int64_t GetRallyTimeLeft(const ClientContinentContext& context, const EntityData& leader, ActiveState state,
                              const EntityData* attacker) {
  const auto untilArrival = [&](const EntityData& army) {
    return static_cast<std::int64_t>(MovementUtils::GetSecondsRemaining(context, army));
  };
  if (attacker && state == ActiveState::IncomingAttack) return untilArrival(*attacker);
  if (attacker && state == ActiveState::PendingAttack) {
    // stateTS and the clock are in milliseconds, the result in seconds: 90500 ms left gives 90.
    return (attacker->groupData->stateTS - context.clock().GetTime()) / 1000;
  }
  if (state == ActiveState::Moving) return untilArrival(leader);
  const bool isHarvesting = state == ActiveState::Harvesting && HarvestUtils::IsHarvesting(context, leader);
  // A rally with no countdown gets the largest 32-bit value, which puts it behind those of the
  // same rank that have one.
  return isHarvesting ? HarvestUtils::GetSecondsRemaining(context, leader) : std::numeric_limits<std::int32_t>::max();
}

}  // namespace

// Works out each urgency once, before sorting, instead of at every comparison. The rallies are
// moved out and back, so the vector keeps its size but holds empty pointers in between.
void PendingRallyListControllerView::Sort(const ClientContinentContext& context, RallyState::Rallies& rallies) {
  std::vector<std::pair<Urgency, RallyState::Rally>> sorted;
  sorted.reserve(rallies.size());
  for (RallyState::Rally& rally : rallies) {
    // Declared inside the loop, so that no rally inherits the attacker of the one before.
    ActiveRallyUtils::Entity attacker;
    const ActiveState state = ActiveRallyUtils::GetActiveRallyState(context, *rally, attacker);
    const Urgency urgency{GetSortRank(context, *rally, state),
                          GetRallyTimeLeft(context, *rally->leaderEntity, state, attacker.get())};
    sorted.emplace_back(urgency, std::move(rally));
  }
  // A stable sort keeps the store's order between rallies of equal urgency, so they don't swap
  // places from one render to the next.
  std::ranges::stable_sort(sorted, {}, [](const auto& entry) { return entry.first; });
  std::ranges::transform(sorted, rallies.begin(), [](auto& entry) { return std::move(entry.second); });
}

// ---- Rendering

void PendingRallyListControllerView::OnTabClicked(int tabIndex) {
  // modeIndex is a plain int that nothing observes, hence the explicit MarkDirty after it.
  modeIndex = tabIndex;
  MarkDirty();
}

void PendingRallyListControllerView::AddTabs(ReactiveViewLayer::ViewElement& root) {
  const RallyListConfig& config = RallyListConfig::Instance();
  const float top = ScreenRatioManager::Instance().Top();
  // The position is the middle of the bar. With a top of 400, a height of 60 and an offset of 20,
  // y is 400 - (30 + 20) = 350.
  const auto y = top - static_cast<float>(config.TabHeight / 2 + config.TabBarOffsetFromTop);
  NoxTabsProperties tabs;
  // The order matters: a tab's index becomes modeIndex, and Render takes 1 to mean watching.
  tabs.tabInfos = {{"Pending", "ID_UI_JOIN_RALLIES"}, {"Active", "ID_UI_WATCH_RALLIES"}};
  tabs.tabInfos[1].notificationJewel = NotificationJewel::DisplayValue::WatchableRallies;
  tabs.onClickTab = {this, &PendingRallyListControllerView::OnTabClicked};
  tabs.tabWidth = static_cast<float>(config.TabWidth);
  tabs.tabHeight = static_cast<float>(config.TabHeight);
  tabs.margin = static_cast<float>(config.TabMargin);
  tabs.fontSize = config.TabFontSize;
  tabs.style = TabsStyle::HorizontalBar;
  tabs.bgWidth = config.TabBarWidth;
  root.Add(Group("TabContainer", GOP().SetLocalPosition({0, y, 0})))->Add(NoxTabsView::Element("TabsView", tabs));
}

// Adds the list below the tabs.
static ElementPtr AddList(ReactiveViewLayer::ViewElement& root, const std::string& contentID) {
  constexpr int kGap = 12;
  const RallyListConfig& config = RallyListConfig::Instance();
  const int height = config.ScrollViewHeight;
  // Also a middle. With the numbers from AddTabs and a height of 500, y is 400 - (20 + 60 + 12 +
  // 250) = 58. The list then starts at 308, which is kGap below the bar's lower edge at 320.
  const float y = ScreenRatioManager::Instance().Top() -
                  static_cast<float>(config.TabBarOffsetFromTop + config.TabHeight + kGap + height / 2);
  const auto container = root.Add(ReactiveViewLayer::ViewContext::Group(
      "ListContainer", ReactiveViewLayer::ViewContext::GOP().SetLocalPosition({0, y, 0})));
  return SimpleScrollViewComponent::AddVerticalScrollingGrid(container, config.ScrollerViewWidth, height,
                                                             PendingRallyListControllerView::kEntryHeight, contentID,
                                                             toolkit::Pivot::Top);
}

ElementPtr PendingRallyListControllerView::Render() {
  const bool isWatching = modeIndex == 1;
  auto root = GetComponentRoot();
  AddTabs(*root);
  const auto& context = *continentContext;
  RallyState::Rallies rallies;
  // Without a continent the list stays empty and the status branch returns, so the code below can
  // dereference context.
  if (context) rallies = isWatching ? store->GetWatchableRallies(*context) : store->GetJoinableRallies(*context);
  if (rallies.empty()) {
    const char* text = isWatching ? "ID_UI_NO_ACTIVE_RALLIES" : "ID_UI_NO_PENDING_RALLIES";
    root->Add(Prefab("StatusView", kStatusPrefab))->Add(Bind("StatusLabel", GOP().SetLabelText(text)));
    return root;
  }

  Sort(*context, rallies);
  auto grid = AddList(*root, isWatching ? "Active" : "Pending");
  for (std::size_t i = 0; i < rallies.size(); ++i) {
    RallyListEntryProperties row;
    row.entry = std::move(rallies[i]);
    // The ID is the place in the sorted list, not the rally, so the same ID can stand for another
    // rally after the next sort.
    const std::string id = std::to_string(i);
    grid->Add(isWatching ? Element<ActiveRallyListEntryView>(id, std::move(row))
                         : Element<PendingRallyListEntryView>(id, std::move(row)));
  }
  return root;
}
