/*
 * Builds the popup that lists commanders, and registers the HUD button, its badge count and the
 * building that lead to it. Setup stores the options and calls Initialize, which works out the
 * ordered entries, publishes their ids for the info window and then fills the cards. A commander
 * change runs Initialize again; if another window covers the list, the cards wait until
 * WindowReEntry. The instance pointer, the tour flag and the published ids are static, so teardown
 * resets them only if no newer list has taken over.
 */
#include "client/army/commanders/CommanderListPopup.h"

#include <algorithm>
#include <cmath>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderActions.h"
#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/text/Localizer.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/region/BuildingWindow.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/hud/NotificationJewel.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/EntityStore.h"
#include "engine/core/Find.h"

using DetailMode = CommanderWidget::DetailMode;
using Hux::Zentro::Hub;
using ReactiveViewLayer::ViewStateTracker;

REGISTER_CLASS(CommanderListPopup, Hux::Window);

// Also true while no list is open. For an open list the answer does not change when a tour starts
// later, because SetupWindow reads the tour state once.
static const NUEStatus openedAlone("NotEnteredCommanderListPopupFromTour", [] {
  return !CommanderListPopup::Instance() || !CommanderListPopup::EnteredFromTour;
});

// Handles a tap on the commanders button: opens the list, unless the tutorial is to decide what the tap does.
static void OpenCommanders() {
  if (!NUEUtils::WantsSkipCommanderList()) {
    CommanderListPopup::Open();
    return;
  }
  // No window opens on this path; the tap is only announced to the dispatcher.
  ReactiveViewLayer::Dispatcher::Dispatch(CommanderListPopupIntended());
}
// Uses OpenCommanders, not CommanderListPopup::Open, so that the tutorial check applies to the
// button. The building registered below opens the list without that check.
static const HUDScreen commanders({.name = "Commanders",
                                   .icon = "pic_commanders",
                                   .text = "ID_UI_COMMANDER_COLLECTION_TITLE",
                                   .order = 40,
                                   .flag = HUDVisibilityFlags::CommandersButton,
                                   .feature = FeatureKillManager::COMMANDERS,
                                   .element = GameElement::COMMANDER,
                                   .badge = NotificationJewel::DisplayValue::CommanderUnlocksOrUpgrade,
                                   .open = &OpenCommanders});

// Returns true if the commander can be unlocked, upgraded or healed.
static bool NeedsAttention(const CommanderConfig& config, const CommanderManager& owned) {
  const auto commander = owned.GetFirstCommanderWithCommanderId(config.id);
  if (!commander) {
    // Rank 0 is the row for unlocking. A commander without it does not count, even if no shards
    // are missing; FindEntries leaves out the same commanders.
    const bool canUnlock = WorldRulesFacade::Instance().GetCommanderRankConfig(config.id, 0) != nullptr;
    return canUnlock && ClientCommanderUtils::GetUnlockDeficit(config.id) == 0;
  }
  if (CommanderUtils::CanImproveCommander(config.id)) return true;
  const auto* combats = Hub::Find<CombatManager>();
  // An upgrade has already counted above, even during combat, while a wound counts only outside
  // it. Without a CombatManager the commander is taken as not fighting.
  return ClientCommanderUtils::NeedsHealing(*commander) && !(combats && combats->IsLocalCommanderInCombat(config.id));
}

static const JewelCount commandersReady(
    NotificationJewel::DisplayValue::CommanderUnlocksOrUpgrade,
    [] {
      const auto* commanders = Hub::Find<CommanderManager>();
      int count = 0;
      for (const auto& [id, config] : WorldRulesFacade::Instance().worldRules->Commanders) {
        // Without a CommanderManager nothing counts, so the badge gets 0.
        if (commanders && CommanderUtils::CanUseCommander(config) && NeedsAttention(config, *commanders)) ++count;
      }
      return count;
    },
    [](NotificationJewel& jewel) {
      // These events cover what the count is computed from. If NeedsAttention starts to depend on
      // something else, that source needs a Watch here, or the badge can show an old number.
      jewel.Watch(WYL::NoxInventoryListener::OnInventoryChange);
      jewel.Watch(&CommanderManager::OnCommandersChange);
      jewel.Watch(&CombatManager::OnCombatAdded);
      jewel.Watch(&CombatManager::OnCombatRemoved);
      jewel.Watch(EntityStore::Instance().onLocalEntitiesChanged);
    });

static const BuildingWindow commandersHall(BuildingConfig::COMMANDER, GameElement::COMMANDER,
                                           [](const auto&) { CommanderListPopup::Open(); });

Hux::WindowInfoPtr CommanderListPopup::Open() { return Open(InitInfo()); }

Hux::WindowInfoPtr CommanderListPopup::Open(const InitInfo& options) {
  const auto info = std::make_shared<Hux::WindowInitInfo>();
  // SetupWindow reads this back as an InitInfo, so both places must use the same type.
  info->data = options;
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "CommanderListPopup", info);
}

// ---- The window

void CommanderListPopup::SetupWindow() {
  // Set before the remaining steps, so that code they call can already reach this list through
  // Instance().
  m_instance = this;
  Listen<CommanderManager>(&CommanderManager::OnCommandersChange, &CommanderListPopup::OnCommandersChange);
  EnteredFromTour = TourManager::Instance().HasTour();
  // Must precede Initialize, which takes the filters and the number of rows from initInfo. Without
  // data the defaults stay.
  if (const auto info = Window::InitInfo(); info && !info->data.IsEmpty()) initInfo = InitData<InitInfo>();
  TitleLabel->SetText(initInfo.title);
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, Hux::Localizer::GetString(initInfo.title));
  Initialize();
  m_viewState = ViewStateTracker::Instance()->Push(ViewStateTracker::ViewMode::CommanderList);
  NoxPopup::SetupWindow();
  // Runs last, when the cards exist, so the callback can already call PointAtCommander.
  if (initInfo.SetupCompleteCB) initInfo.SetupCompleteCB();
}

void CommanderListPopup::WindowReEntry() {
  // Runs the whole computation again because the entries were not kept. This also updates
  // m_areCardsOutdated.
  if (m_areCardsOutdated) Initialize();
  NoxPopup::WindowReEntry();
}

void CommanderListPopup::TeardownWindow() {
  CalloutUI::HidePointer(m_pointerKey);
  ViewStateTracker::Instance()->Pop(m_viewState);
  // In that case the newer list has set m_instance to itself and filled the shared ids, and
  // clearing them here would take away its order.
  if (m_instance == this) {  // another list may have opened already
    m_instance = nullptr;
    CommanderInfoWindow3::CommanderIds.clear();
    EnteredFromTour = false;
  }
  NoxPopup::TeardownWindow();
}

std::string CommanderListPopup::PointAtCommander(const std::string& commanderId, float duration,
                                                 const std::string& iconPath) {
  // Surplus cards are hidden but keep their last CommanderId, so without the IsActive test a
  // hidden card could match.
  auto* card = engine::FindIf(
      cards, [&](const auto& each) { return each->Owner().IsActive() && each->CommanderId == commanderId; });
  if (!card) return {};
  engine::SceneObject& target = card->Owner();
  UIUtils::MoveScrollToTarget(target, *scrollView);
  const float height = static_cast<float>(target.Get<toolkit::Widget>()->Height());
  // The offset is half the card's height: 120 for a height of 240. The key is kept so that
  // TeardownWindow can hide the arrow.
  m_pointerKey = CalloutUI::PointToUI(target, {0, height / 2, 0}, 0, duration, iconPath);
  return m_pointerKey;
}

// ---- List order

void CommanderListPopup::OnCommandersChange(const CommanderManager::CommanderList&) { Initialize(); }

// While another window covers the cards, only `CommanderIds` is updated, because that window steps through it.
void CommanderListPopup::Initialize() {
  const std::vector<Entry> entries = FindEntries();
  std::vector<std::string>& ids = CommanderInfoWindow3::CommanderIds;
  ids.clear();
  for (const Entry& entry : entries) ids.push_back(entry.commanderId);
  // Both conditions are needed: a list that is not in the Open state fills its cards even while
  // inactive.
  m_areCardsOutdated = GetState() == State::Open && !Info()->IsActive();
  if (!m_areCardsOutdated) ShowCards(entries);
}

// Order: commanders that can be unlocked now, the player's own, then all others.
std::vector<CommanderListPopup::Entry> CommanderListPopup::FindEntries() const {
  struct Locked {
    // Refers to the id in the world rules; the entries below make their own copies.
    std::string_view commanderId;
    std::int32_t deficit;  // missing shards
  };
  std::vector<Locked> locked;
  if (initInfo.shouldShowLockedCommanders) {
    const WorldRulesFacade& rules = WorldRulesFacade::Instance();
    for (const auto& [id, config] : rules.worldRules->Commanders) {
      if (!CommanderUtils::CanUseCommander(config) || CommanderUtils::IsCommanderUnlocked(id)) continue;
      // Without this row the commander cannot be unlocked.
      if (rules.GetCommanderRankConfig(id, 0)) locked.push_back({id, ClientCommanderUtils::GetUnlockDeficit(id)});
    }
    std::ranges::stable_sort(locked, {}, &Locked::deficit);
  }
  std::vector<Entry> entries;
  // The sort makes this a clean split. Deficits 0, 0, 5, 20 put two commanders before the owned
  // ones and two after. If locked commanders are not wanted, both loops run zero times.
  const auto firstWithDeficit = std::ranges::find_if(locked, [](const Locked& each) { return each.deficit > 0; });
  for (auto ready = locked.begin(); ready != firstWithDeficit; ++ready)
    entries.push_back({std::string(ready->commanderId), {}});
  AddOwned(entries);
  for (auto other = firstWithDeficit; other != locked.end(); ++other)
    entries.push_back({std::string(other->commanderId), {}});
  return entries;
}

// Wounded commanders come first, then those that can be upgraded.
void CommanderListPopup::AddOwned(std::vector<Entry>& entries) const {
  struct Owned {
    CommanderWidget::Commander commander;
    float health;
    bool isActionable;
  };
  std::vector<Owned> owned;
  for (const CommanderWidget::Commander& commander : LocalPlayerUtils::GetCommanders()) {
    const std::string& id = commander->commanderId;
    if (initInfo.shouldShowCommanderInstance && !initInfo.shouldShowCommanderInstance(commander->_id)) continue;
    owned.push_back({commander, ClientCommanderUtils::GetHealth(*commander), CommanderUtils::CanImproveCommander(id)});
  }
  // Health 0.4 comes before any full health; at equal health an upgradable level 2 comes before a
  // level 9 that is not. Health and upgradability are read once beforehand, so the comparison
  // stays consistent during the sort.
  std::ranges::stable_sort(owned, [](const Owned& a, const Owned& b) {
    if (a.health != b.health) return a.health < b.health;
    if (a.isActionable != b.isActionable) return a.isActionable;
    return a.commander->level > b.commander->level;
  });
  for (const Owned& each : owned) {
    DetailMode mode = DetailMode::None;
    // Tested first, so a wounded commander in a recovery slot shows its progress and not its
    // health.
    if (ClientCommanderUtils::IsInRecoverySlot(*each.commander)) {
      mode = DetailMode::RecoveryProgress;
    } else if (each.health < 1) {
      mode = DetailMode::ShowHealth;
    }
    entries.push_back({each.commander->commanderId, each.commander, mode});
  }
}

// ---- Cards

void CommanderListPopup::ShowCards(const std::vector<Entry>& entries) {
  for (std::size_t i = 0; i < entries.size(); ++i) {
    const Entry& entry = entries[i];
    CommanderWidget& card = GetCard(i);
    card.Owner().SetActive(true);
    if (entry.commander) {
      card.SetCommander(entry.commander, entry.mode, /*isEnabled=*/true, /*canShowUpgradeIndicator=*/true);
    } else {
      card.SetCommander(entry.commanderId, /*level=*/1, entry.mode, /*isEnabled=*/false);
    }
    // Captures a copy of the id, because the entries are gone by the time of a tap.
    card.onClick = [id = entry.commanderId] { CommanderInfoWindow3::Open(id); };
    card.SortIndex = static_cast<std::int32_t>(i);
  }
  // Surplus cards are hidden, not destroyed, and GetCard hands them out again when the list grows.
  for (std::size_t i = entries.size(); i < cards.size(); ++i) cards[i]->Owner().SetActive(false);
  ArrangeCards(static_cast<float>(entries.size()));
}

// If the cards leave room, widens and centers them.
void CommanderListPopup::ArrangeCards(float count) {
  constexpr float kAvailableWidth = 1286, kMaxWidening = 1.45f, kMinWideningForWideSprite = 1.3f, kGap = 12;
  const float defaultCellWidth = CommanderWidgetPrefab->Get<toolkit::Widget>()->Width() + kGap;
  // The minimum of 1 keeps an empty list from dividing by zero below. numRows must be positive.
  const float columns = std::ceil(std::max(count, 1.0f) / static_cast<float>(initInfo.numRows));
  // Each cell includes its gap, but the last column needs none, so one gap is added to the width.
  // With 7 cards in 2 rows there are 4 columns and 1298 / 4 = 324.5. If the default cell is 212,
  // the clamp gives 307.4, which is above 275.6 and selects the wide sprite. With 14 cards, 185.4
  // is raised to 212 and the content is aligned left.
  const float widestCell = (kAvailableWidth + kGap) / columns;
  GridCommanders->cellWidth = std::clamp(widestCell, defaultCellWidth, defaultCellWidth * kMaxWidening);
  const char* landscapeSprite =
      GridCommanders->cellWidth > defaultCellWidth * kMinWideningForWideSprite ? "pic_ownWide" : "pic_portrait";
  for (const auto& card : cards) {
    card->Owner().Get<toolkit::Widget>()->SetWidth(static_cast<int>(GridCommanders->cellWidth - kGap));
    card->Owner().Find("Landscape")->Get<toolkit::Sprite>()->SetSpriteName(landscapeSprite);
  }
  GridCommanders->maxPerLine = initInfo.numRows;
  scrollView->contentPivot = widestCell > defaultCellWidth ? toolkit::Pivot::Center : toolkit::Pivot::Left;
  scrollView->InvalidateBounds();
  // Comes after cellWidth and maxPerLine are set, so that the cards are placed with the new
  // values.
  GridCommanders->Reposition();
}

// Cards do not listen for changes themselves: the list refreshes them all together.
CommanderWidget& CommanderListPopup::GetCard(std::size_t index) {
  // Grows by one card at most, so index must not exceed cards.size(). ShowCards keeps to this by
  // counting up from 0.
  if (index == cards.size()) {
    cards.emplace_back(UIHelper::AddChild(&GridCommanders->Owner(), CommanderWidgetPrefab)->Get<CommanderWidget>());
    cards.back()->DisableZentroEvent();
  }
  return *cards[index];
}
