/*
 * Puts a button with a badge on the HUD and builds the popup that it opens. The popup's state is a
 * copy of the entry list in LogManager, and it is copied again when either log event fires or when
 * the entity lookup of the continent changes. Render walks that copy backwards, and CreateCard
 * chooses a card by the dynamic type of the entry. Claiming all goes through LogManager, whose
 * reply reaches a static callback that shows the rewards. The badge and the claim button share one
 * test for what is claimable.
 */
#include "client/progression/levelups/LogPopupControllerView.h"

#include <algorithm>

#include "client/army/loot/HarvestLogEntryView.h"
#include "client/army/loot/RallyLogEntryView.h"
#include "client/combat/reports/log/CombatLogEntryView.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/progression/levelups/ProgressLogEntryView.h"
#include "client/rules/world/LootUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/logs/LogManager.h"
#include "client/store/GachaModal.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/hud/NotificationJewel.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/kit/ScrollViewComponent.h"
#include "client/world/data/EntityStore.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Class.h"

using Hux::Localizer;
using Hux::Zentro::Hub;
using ReactiveViewLayer::ElementPtr;

static const HUDScreen logScreen({.name = "OrderBoard",
                                  .icon = "pic_log",
                                  .text = "ID_LOG_TITLE",
                                  .order = 60,
                                  .flag = HUDVisibilityFlags::LogButton,
                                  .feature = FeatureKillManager::LOG,
                                  .element = GameElement::LOG_UI,
                                  .waitsForSurfaces = false,
                                  .badge = NotificationJewel::DisplayValue::Claimable,
                                  .badgeDepth = 5,
                                  .open = &LogPopupControllerView::Open});

// Entries for which IsRewardEntry() holds are left out even if they could be claimed, so they
// neither raise the badge nor enable the claim-all button.
static bool CanClaimEntry(const LogEntryData& entry, const ClientContinentContext* context) {
  return !entry.IsRewardEntry() && entry.CanClaim(context);
}

// Counts claimable rewards, and attacks that the player has not seen yet.
static int CountNews() {
  const auto* log = Hub::Find<LogManager>();
  const auto context = WorldManager::PrimaryContinentContext();
  int count = 0;
  // The null test is part of the loop condition, so a missing LogManager simply gives a count of
  // 0.
  for (std::size_t i = 0; log && i < log->Data().logEntries.size(); ++i) {
    const LogEntryData& entry = *log->Data().logEntries[i];
    const auto* battle = dynamic_cast<const CombatLogData*>(&entry);
    // Each bool adds 0 or 1. Two claimable entries and one unseen attack on the player, for
    // example, give 3.
    count += CanClaimEntry(entry, context.get());
    count += battle && !battle->bAttacker && !battle->HasSeen();
  }
  return count;
}

// Feeds the display value that logScreen names as its badge. Whether an entry can be claimed
// depends on the continent as well as on the log, so the jewel watches both sources.
static const JewelCount logNews(NotificationJewel::DisplayValue::Claimable, &CountNews, [](NotificationJewel& jewel) {
  jewel.Watch(&LogManager::OnLogChanged);
  jewel.Watch(EntityStore::Instance().onLocalEntitiesChanged);
});

void LogPopupControllerView::Open() {
  ReactPopup::Open<LogPopupControllerView>("ID_LOG_TITLE", "", HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal);
}

// Render dereferences the state without a null check, so it has to be filled before the first
// render.
LogPopupControllerView::LogPopupControllerView() { state = std::make_shared<const State>(GetState()); }

// Copies the vector of shared pointers, not the entries behind them. Without a LogManager the list
// is empty, and the popup opens without cards.
LogPopupState LogPopupControllerView::GetState() {
  const auto* log = Hub::Find<LogManager>();
  return log ? State{log->Data().logEntries} : State();
}

// ---- Rendering

ElementPtr LogPopupControllerView::Render() {
  auto root = GetComponentRoot();
  auto background = root->Add(Prefab("LogWidget", "UI/SharedComponents/LogWidget"))->Add(Bind("BG"));
  background->Add(
      Bind("ClaimAllButton", GOP().SetButtonEnabled(CanClaim()).SetOnClick(this, &LogPopupControllerView::OnClaimAll)));
  auto scroller =
      background->Add(Bind("ScrollContainer"))
          ->Add(Element<ScrollViewComponent>(
              "Scroller", {.elementSize = kElementHeight, .width = kScrollerViewWidth, .height = kScrollViewHeight}));
  // The last element of the list becomes the first card.
  for (auto entry = state->logEntries.rbegin(); entry != state->logEntries.rend(); ++entry) {
    // CreateCard returns null for a kind of entry that it does not know, and such an entry takes
    // up no row.
    if (ElementPtr card = CreateCard(*entry)) scroller->Add(std::move(card));
  }
  return root;
}

// Builds a card for any of the entry views. The element is named by the id of the entry and not by
// its position, so the name stays with the entry when newer ones push it down.
template <class View, class Entry>
static ElementPtr NewCard(const char* prefab, const std::shared_ptr<Entry>& entry,
                          const ClientContinentContext* context) {
  typename View::Properties properties;
  properties.logEntry = entry;
  // Resolved at compile time: a view whose properties have no canClaim, such as
  // ProgressLogEntryView, skips the assignment and still compiles.
  if constexpr (requires { properties.canClaim; }) properties.canClaim = entry->CanClaim(context);
  using Flags = ReactiveViewLayer::ViewElementFlags;
  return ReactiveViewLayer::ViewContext::Element<View>(entry->id, prefab, std::move(properties), Flags::PooledUI);
}

ElementPtr LogPopupControllerView::CreateCard(const LogData::Entry& entry) const {
  const ClientContinentContext* context = continentContext->get();
  if (const auto harvest = std::dynamic_pointer_cast<HarvestLogData>(entry)) {
    return NewCard<HarvestLogEntryView>("UI/SharedComponents/LogHarvestItem", harvest, context);
  }
  if (const auto combat = std::dynamic_pointer_cast<CombatLogData>(entry)) {
    // Building the card counts as seeing the battle, even if the card lies outside the visible
    // part of the scroller.
    combat->MarkSeen();
    return NewCard<CombatLogEntryView>("UI/SharedComponents/LogCombatItem", combat, context);
  }
  if (const auto rally = std::dynamic_pointer_cast<RallyLogData>(entry)) {
    return NewCard<RallyLogEntryView>("UI/SharedComponents/LogRallyItem", rally, context);
  }
  if (const auto progress = std::dynamic_pointer_cast<ProgressRewardLogData>(entry)) {
    return NewCard<ProgressLogEntryView>("UI/SharedComponents/LogProgressItem", progress, context);
  }
  return nullptr;
}

// ---- Mounting

void LogPopupControllerView::ComponentDidMount() {
  if (auto* log = Hub::Find<LogManager>()) {
    log->OnLogChanged += {this, &LogPopupControllerView::OnLogChanged};
    log->OnLogEntryUpdated += {this, &LogPopupControllerView::OnLogEntryUpdated};
  }
  // Keeps the context that was subscribed to, so that unmounting detaches from this one even if
  // continentContext holds another by then.
  watched_ = *continentContext;
  if (watched_) watched_->caches().entityLookup.onChanged += {this, &LogPopupControllerView::UpdateState};
}

void LogPopupControllerView::ComponentWillUnmount() {
  if (auto* log = Hub::Find<LogManager>()) {
    log->OnLogChanged -= {this, &LogPopupControllerView::OnLogChanged};
    log->OnLogEntryUpdated -= {this, &LogPopupControllerView::OnLogEntryUpdated};
  }
  if (watched_) watched_->caches().entityLookup.onChanged -= {this, &LogPopupControllerView::UpdateState};
}

// ---- Claiming all

bool LogPopupControllerView::CanClaim() const {
  const auto* log = Hub::Find<LogManager>();
  return log && std::ranges::any_of(log->Data().logEntries, [&](const LogData::Entry& entry) {
           return CanClaimEntry(*entry, continentContext->get());
         });
}

void LogPopupControllerView::OnClaimAll() {
  // Claimability may have changed since the button was last rendered. The test also proves that
  // LogManager exists, which the call below relies on.
  if (!CanClaim()) return;
  AudioClick::Play();
  // The callback is static and holds no pointer to the view, so the popup may be closed before the
  // reply arrives.
  Hub::Find<LogManager>()->ClaimAllRewards("progress", &LogPopupControllerView::OnClaimed);
}

void LogPopupControllerView::OnClaimed(bool /*isGranted*/, const engine::Json& reply) {
  // The list of redeemed rewards decides, not the granted flag. With an empty list no window
  // opens.
  if (reply["redeemed"].Size() == 0) return;
  const auto rewards = engine::ReadRecord<std::vector<RedeemerObject>>(reply["redeemed"], "redeemed");
  GachaModal::ShowRewards(WorldShared::LootUtils::CoalesceLootRedeems(rewards, /*includeSource=*/true),
                          Localizer::GetString("ID_UI_GACHASPIN_TITLE"),
                          Localizer::GetString("ID_UI_GACHASPIN_SOURCE_GENERIC"));
}
