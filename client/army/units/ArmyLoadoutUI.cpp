/*
 * Runs the deck editor window: it looks up the parts of its template, builds the deck and the unit
 * list, and keeps both in step with the player's data. Armies are read through `m_dataProvider`,
 * which is replaced when the player pages to another commander, and `m_currentArmyIndex` picks the
 * deck within it. Data changes go through `OnUnitListChanged`, which puts the redraw off to the
 * end of the frame, while a switch of deck or commander redraws at once. `SetupWindow` sets the
 * provider first, then finds the parts, and only then fills them, because each step uses the
 * results of the ones before.
 */
#include "client/army/units/ArmyLoadoutUI.h"

#include <algorithm>
#include <climits>
#include <utility>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/select/CommanderSelectViews.h"
#include "client/army/units/PlayerArmyDataProvider.h"
#include "client/army/units/UnitSlotCard.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Culture.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/region/BuildingWindow.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitData.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/EntityStore.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "engine/physics/Collider.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(ArmyLoadoutUI, NoxPopup);

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewStateTracker;

// ---- Opening and closing

static const BuildingWindow trainingHall(BuildingConfig::TRAINING, GameElement::ARMY,
                                         [](const auto& building) { ArmyLoadoutUI::Open(building); });

Hux::WindowInfoPtr ArmyLoadoutUI::Open(const std::shared_ptr<::BuildingData>& buildingData,
                                       const std::shared_ptr<BasePlayerArmyDataProvider>& dataProvider,
                                       const std::string& commanderId,
                                       const std::shared_ptr<const ArmySelect::TargetInfo>& targetInfo) {
  // The old window may finish closing after the new one is set up, which is why `TeardownWindow`
  // checks `m_instance` before it clears it.
  if (ArmyLoadoutUI* openWindow = Instance()) openWindow->CloseWindow();
  const auto init = std::make_shared<InitData>();
  init->sourceName = "ArmyLoadoutUI.Open";
  init->BuildingData = buildingData;
  init->DataProvider = dataProvider;
  init->CommanderId = commanderId;
  init->TargetInfo = targetInfo;
  // `Target()` dereferences this pointer without a check, so it must not stay null.
  if (!targetInfo) {
    init->TargetInfo =
        std::make_shared<ArmySelect::TargetInfo>(ArmySelect::TargetInfo{.type = ArmySelect::TargetType::ViewOnly});
  }
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "ArmyLoadoutUI", init);
}

// Returns a sum that reveals changed levels, because pushes can change units without an event, for example when the
// backend refuses an upgrade.
static std::int32_t SumUnitLevels() {
  // Levels 3, 5 and 2 give 10. If the player upgrades the 5 to 6 and the backend refuses, the sum
  // goes from 11 back to 10, and `OnUpdate` sees the difference.
  std::int32_t sum = 0;
  for (const auto& unit : LocalPlayerUtils::UnitData()) sum += unit.row.upgradeLevel;
  return sum;
}

void ArmyLoadoutUI::SetupWindow() {
  m_initData = InitInfo<InitData>();
  if (!m_initData) throw std::invalid_argument("ArmyLoadoutUI > SetupWindow > initData is missing.");
  m_instance = this;
  SetProvider(m_initData->DataProvider ? m_initData->DataProvider
                                       : std::make_shared<PlayerArmyDataProvider>(m_initData->CommanderId));
  // Fixed for the life of the window: `TeardownWindow` relies on it to unregister exactly the
  // handlers that are registered below.
  m_canPage = m_dataProvider->ShowArmy() && CommanderInfoWindow3::CommanderIds.size() > 1;
  if (m_canPage) {
    Dispatcher::RegisterHandler(this, &ArmyLoadoutUI::OnPreviousCommander);
    Dispatcher::RegisterHandler(this, &ArmyLoadoutUI::OnNextCommander);
  }
  ShowHeader();
  FindParts();
  SetUpPlacement();
  SetUpReserves();
  if (m_dataProvider->ShowArmy()) {
    SetUpDeck();
  } else {
    // There is no deck to leave room for, so the units start at x = 0; height and depth stay as in
    // the template.
    const engine::Vector3 position = m_unitGrid->LocalPosition();
    m_unitGrid->SetLocalPosition({0, position.y, position.z});
  }
  PopulateUnitList();
  // Set once the cards are filled, so that the first `OnUpdate` compares with the levels on show
  // and does not refresh for nothing.
  m_unitLevels = SumUnitLevels();
  // Has to follow `SetUpDeck`, because it also sets the width of the deck's container.
  ResetScroll();
  // With a deck the buttons start hidden and `OnUpdate` fades them in as the player scrolls to the
  // units. Without one they are visible from the start.
  FadeListButtons(m_dataProvider->ShowArmy() ? 0 : 1);
  if (auto* views = ViewStateTracker::Instance()) {
    m_viewState = views->Push(ReactiveViewLayer::ViewState::ViewMode::ArmyLoadoutUI);
  }
  NoxPopup::SetupWindow();
}

void ArmyLoadoutUI::WindowReEntry() {
  NoxPopup::WindowReEntry();
  CompleteReplace();  // another window may have interrupted the animation
  DeactivateTapTroopPlacementMode();
  RefreshUnitList();
}

void ArmyLoadoutUI::OnOutroTransitionBegin() {
  engine::NotifyAll("ArmyLoadoutUI.OnOutroTransitionBeginEvent", OnOutroTransitionBeginEvent);
  NoxPopup::OnOutroTransitionBegin();
}

void ArmyLoadoutUI::TeardownWindow() {
  engine::NotifyAll("ArmyLoadoutUI.OnCloseArmyLoadout", OnCloseArmyLoadout);
  if (m_canPage) {
    Dispatcher::UnregisterHandler(this, &ArmyLoadoutUI::OnPreviousCommander);
    Dispatcher::UnregisterHandler(this, &ArmyLoadoutUI::OnNextCommander);
  }
  // The provider can belong to the caller and outlive this window, so the listener must not stay
  // behind.
  if (m_dataProvider) m_dataProvider->onDataChanged -= {this, &ArmyLoadoutUI::OnUnitListChanged};
  if (m_instance == this) m_instance = nullptr;  // otherwise a newer window has already replaced this one
  CalloutUI::HidePointer(m_pointerKey);
  NoxPopup::TeardownWindow();
  if (auto* views = ViewStateTracker::Instance()) views->Pop(m_viewState);
}

// A missing part throws here with its path, so a changed template fails at setup and not later
// through a null reference.
void ArmyLoadoutUI::FindParts() {
  const auto find = [this](const char* path) {
    SceneObject* found = Owner().Find(path);
    if (!found) throw std::invalid_argument(std::string("ArmyLoadoutUI > its template lacks ") + path);
    return found;
  };
  const auto listenerOf = [](const Ref<SceneObject>& object) -> toolkit::Listener& {
    return toolkit::Listener::Get(*object);
  };
  SceneObject* scrollView = find("UnitGridPanel/UnitGridScrollView");
  m_contentContainer = find("UnitGridPanel/UnitGridScrollView/ContentContainer");
  m_unitGrid = find("UnitGridPanel/UnitGridScrollView/UnitGrid");
  m_centerTarget = find("UnitGridPanel/UnitGridScrollView/CenterTarget");
  m_dragScrollView = find("UnitGridPanel/DragScrollView");
  m_overlayPanel = find("OverlayPanel");
  m_listButtons = find("ListButtons");
  m_scrollView = scrollView->Get<toolkit::ScrollView>();
  m_customMovement = m_scrollView->customMovement;
  m_centerOnChild = scrollView->Get<toolkit::CenterOnChild>();
  m_centerOnChild->SetEnabled(false);
  m_overlayPanel->Get<engine::BoxCollider>()->SetEnabled(false);

  // Numbers the states from 0 in the order of the texts: for the filter, 0 is all, 1 is ground and
  // 2 is air. Reordering a list therefore changes what a stored state value means.
  const auto setStates = [](MultiStateButton& button, std::initializer_list<const char*> texts) {
    for (int value = 0; const char* text : texts) {
      button.AddState(value, text);
      ++value;
    }
    button.setState(0);
  };
  m_filterButton = find("ListButtons/FilterButton")->Get<MultiStateButton>();
  m_sortButton = find("ListButtons/SortButton")->Get<MultiStateButton>();
  setStates(*m_filterButton, {"ID_ARMY_FILTER_ALL", "ID_ARMY_FILTER_GROUND", "ID_ARMY_FILTER_AIR"});
  setStates(*m_sortButton, {"ID_ARMY_SORT_BY_RARITY", "ID_ARMY_SORT_BY_ENERGY", "ID_ARMY_SORT_BY_LEVEL"});
  // The configured default is a state value of the sort button, so 1 would select the sort by
  // energy. Before this point in the game the button stays at 0, by rarity.
  if (NUEUtils::IsNUEIslandComplete()) {
    m_sortButton->setState(
        BalanceDataFacade::Instance().Section(&BalanceData::client_config).TroopTrainingGroundsDefaultSort);
  }
  listenerOf(&m_filterButton->Owner()).onClick = AudioClick::Add({this, &ArmyLoadoutUI::OnClickFilter});
  listenerOf(&m_sortButton->Owner()).onClick = AudioClick::Add({this, &ArmyLoadoutUI::OnClickSort});
  listenerOf(find("BackgroundTrap")).onClick = {this, &ArmyLoadoutUI::OnClickBackground};
  listenerOf(m_dragScrollView).onClick = {this, &ArmyLoadoutUI::OnClickScrollView};
  listenerOf(m_dragScrollView).onPress = {this, &ArmyLoadoutUI::PressScrollView};
}

// ---- The header

void ArmyLoadoutUI::ShowHeader() {
  const auto flags =
      HUDVisibilityFlags::Minimal | (m_canPage ? HUDVisibilityFlags::TitleNavigation : HUDVisibilityFlags::None);
  // With a building, the header is made from the building, and neither the title nor the
  // commander's icon is passed.
  if (m_initData->BuildingData) return SetHudState(flags, HUDCurrencyFlags::Minimal, m_initData->BuildingData);
  engine::Value extras;
  // Passes the method and not its result, so that the icon can be built from the `CommanderId` of
  // the moment after the player has paged.
  if (m_canPage) extras = WindowHeader::PropertyProvider(this, &ArmyLoadoutUI::GetHeaderProperties);
  SetHudState(flags, HUDCurrencyFlags::Minimal, m_dataProvider->Title(), "", WindowHeaderMode::Title, -1, 1, extras);
}

WindowHeader::PopupProperties ArmyLoadoutUI::GetHeaderProperties() {
  ProfileSelectCommanderIconProperties icon;
  icon.commanderInfo = {.commanderId = m_initData->CommanderId,
                        .recommendationType = ArmySelect::RecommendationType::None};
  icon.showRarity = true;
  icon.SetLocalScale(engine::Vector3(0.3f)).SetLocalPosition({-180, 0, 0});
  return {ProfileSelectCommanderIconView::Element("CommanderIcon", std::move(icon)), {40, 0, 0}};
}

// ---- The commander

void ArmyLoadoutUI::SetProvider(std::shared_ptr<BasePlayerArmyDataProvider> provider) {
  // An equal action built anew is enough to remove the earlier one, because actions are matched by
  // object and method. Replace the provider only through this method, or the old one would go on
  // calling this window.
  const Hux::Action<> listener(this, &ArmyLoadoutUI::OnUnitListChanged);
  if (m_dataProvider) m_dataProvider->onDataChanged -= listener;
  m_dataProvider = std::move(provider);
  m_dataProvider->onDataChanged += listener;
}

void ArmyLoadoutUI::ShowNextCommander(int step) {
  const auto& ids = CommanderInfoWindow3::CommanderIds;
  const auto count = static_cast<int>(ids.size());
  int index = static_cast<int>(std::ranges::find(ids, m_initData->CommanderId) - ids.begin());
  // With 4 ids, an unknown commander has index 4. Going forward, -1 + 1 leads to 0, the first.
  // Going back, 4 stays, and (4 - 1 + 4) % 4 gives 3, the last.
  if (index == count && step > 0) index = -1;  // not in the list: start with the first or the last one
  // Tries each id at most once. From index 1 of 4 going forward, the order is 2, 3, 0, 1, so the
  // current commander comes last, and if all are locked nothing changes.
  for (int tried = 0; tried < count; ++tried) {
    // Adding `count` keeps the left side from going negative, for which `%` would give a negative
    // index: from 0 going back, 0 - 1 + 4 is 3.
    index = (index + step + count) % count;
    if (!CommanderUtils::IsCommanderUnlocked(ids[index])) continue;
    // Ends the placement while the old commander's deck and provider are still in place.
    DeactivateTapTroopPlacementMode();
    m_initData->CommanderId = ids[index];
    SetProvider(std::make_shared<PlayerArmyDataProvider>(m_initData->CommanderId));
    // The player stays on the same deck number if the new commander has it. Index 4 with only 3
    // decks falls back to 0. This must precede `InitializeLoadout`, which reads the deck at this
    // index.
    if (m_currentArmyIndex >= m_dataProvider->GetArmyCount()) m_currentArmyIndex = 0;
    UpdateTitle(m_dataProvider->Title());
    InitializeLoadout();
    CreateDeckSlots();
    UpdateLockedState();
    return RefreshUnitList();
  }
}

void ArmyLoadoutUI::UpdateLockedState() {
  const bool isLocked = m_dataProvider->IsLocked();
  // The marker itself stores the last known state. Entity changes that leave the lock as it was
  // stop here, as they would otherwise close and reopen the menu each time.
  if (m_lockedMarker->IsActive() == isLocked) return;
  m_lockedMarker->SetActive(isLocked);
  if (isLocked) DeactivateTapTroopPlacementMode();
  if (!m_reservesContextMenuCard) return;
  // The card is taken out first, because closing the menu clears `m_reservesContextMenuCard`.
  UnitSlotCard& card = *m_reservesContextMenuCard;  // reopen its menu, because its options have changed
  CloseReservesContextMenu(/*isInstant=*/true);
  OpenReservesContextMenu(card);
}

// ---- The deck

std::shared_ptr<BaseArmyDataProvider> ArmyLoadoutUI::CurrentArmy() const {
  return m_dataProvider->GetArmyDataAtIndex(m_currentArmyIndex);
}

void ArmyLoadoutUI::SetUpDeck() {
  Listen(EntityStore::Instance().onChanged, &ArmyLoadoutUI::UpdateLockedState);
  Listen<CommanderManager>(&CommanderManager::OnCommandersChange, &ArmyLoadoutUI::OnCommandersChange);
  SceneObject* deck = Hux::Util::AddChild(m_contentContainer, LoadoutContainerPrefab);
  deck->SetName("ArmyDeck");
  m_loadoutContainer = deck->Get<ArmyLoadoutContainer>();
  m_currentArmyIndex = m_dataProvider->GetDefaultArmyIndex();
  auto& slots = toolkit::Listener::Get(*Hux::Util::GetObjectExactMatch(deck, "UnitSlotCards"));
  slots.onClick = {this, &ArmyLoadoutUI::OnClickGrid};
  slots.onPress = {this, &ArmyLoadoutUI::OnPressGrid};
  m_slotTabs = Hux::Util::GetObjectExactMatch(deck, "SlotTabs");
  m_averageEnergyLabel = Hux::Util::FindComponent<toolkit::Label>(deck, "AverageEnergyCost/Label2");
  m_armyPowerLabel = Hux::Util::FindComponent<toolkit::Label>(deck, "ArmyPower/Label2");
  m_lockedMarker = Hux::Util::GetObjectExactMatch(deck, "Locked");
  // The calls from here on use the container, labels, marker and tab parent without null checks,
  // so all of them must have been found above.
  InitializeLoadout();
  CreateDeckSlots();
  UpdateLockedState();
  m_slotTabs->SetActive(m_dataProvider->ShowDeckTabs());
}

// Call this after each change of the deck index or the provider. It also takes the container out
// of placement mode, because the container's own `Initialize` ends with that.
void ArmyLoadoutUI::InitializeLoadout() {
  m_loadoutContainer->Initialize(CurrentArmy(), m_dataProvider, Target());
  UpdateSelectedArmyLookup();
}

// Empty slots count as 0 in the average cost.
void ArmyLoadoutUI::UpdateSelectedArmyLookup() {
  m_selectedArmyLookup.clear();
  const auto army = CurrentArmy();
  const std::vector<std::string> units = army ? army->units() : std::vector<std::string>();
  float cost = 0;
  for (const std::string& unit : units) {
    if (unit.empty()) continue;
    m_selectedArmyLookup.insert(unit);
    const auto* config = RulesFacade::Instance().rules->EntityConfigs.Find(unit);
    // A unit that the rules do not know adds no cost but stays in the lookup.
    if (config) cost += config->DeployCost;
  }
  // Costs of 4, 3 and 5 in a deck of 8 slots give 12 / 8 = 1.5. A deck without slots gives 0
  // instead of a division by zero.
  const float average = units.empty() ? 0 : cost / static_cast<float>(units.size());
  m_averageEnergyLabel->SetText(Localizer::GetCultureInfo().FormatNumber(average, "N1"));
  m_armyPowerLabel->SetText(std::to_string(m_dataProvider->GetArmyPower(m_currentArmyIndex, Target())));
}

void ArmyLoadoutUI::CreateDeckSlots() {
  constexpr std::int32_t kMaxTabs = 6;
  // The number of decks can differ between commanders, so the tabs are built anew instead of being
  // adjusted.
  if (m_deckTabs) Hux::Util::Destroy(&m_deckTabs->Owner());
  std::vector<TabInfo> tabs;
  // Names count from 0 and labels from 1, so "Deck_2" reads "3". With 9 decks, only the first 6
  // get a tab.
  for (std::int32_t i = 0; i < std::min(m_dataProvider->GetArmyCount(), kMaxTabs); ++i) {
    tabs.emplace_back("Deck_" + std::to_string(i), std::to_string(i + 1));
  }
  m_deckTabs = tabs.empty() ? nullptr
                            : TabsWidget::CreateTabs(tabs, *m_slotTabs, /*tabWidth=*/48, /*tabHeight=*/48,
                                                     /*margin=*/16, /*fontSize=*/32, TabsWidget::Alignment::Right,
                                                     TabsWidget::Style::HorizontalButtons, INT_MAX);
  if (!m_deckTabs) return;
  // The selection is made before the handler is attached, so setting up the tabs does not count as
  // a tap.
  m_deckTabs->SetSelected(m_currentArmyIndex, /*force=*/false);
  m_deckTabs->OnClickTab = {this, &ArmyLoadoutUI::OnClickDeckTab};
  ShowDeckSlots(true);
}

void ArmyLoadoutUI::ShowDeckSlots(bool isShown) {
  if (m_deckTabs) m_deckTabs->Owner().SetActive(isShown && m_deckTabs->GetTabCount() > 1);
}

void ArmyLoadoutUI::OnClickDeckTab(NoxTab* tab) {
  // A tap on the current tab must not go on, because `RefreshUnitList` would end a placement and
  // `ResetScroll` would move the strip.
  if (tab->Info().index == m_currentArmyIndex) return;
  m_currentArmyIndex = tab->Info().index;
  InitializeLoadout();
  RefreshUnitList();
  ResetScroll();
}

void ArmyLoadoutUI::OnClickCancel() {
  AudioClick::Play();
  // Cancel does the same as a tap on the background. There is no tapped object to pass, so that
  // handler has to cope with null.
  OnClickBackground(nullptr);
}

// ---- Scrolling

// Makes the strip wide enough for the units to reach the left edge, even if there are only a few. During a placement,
// the strip is centered so that the deck is at its normal position.
void ArmyLoadoutUI::ResetScroll() {
  constexpr int kDeckWidth = 1100;
  // The difference of `z` and `x` serves as the visible width. With -800 and 800 it is 1600, so
  // the deck's container becomes 1100 + 1600 = 2700 wide and the center target goes to x = 800.
  const engine::Vector4 region = m_scrollView->Region();
  if (m_loadoutContainer) {
    m_loadoutContainer->Owner().Get<toolkit::Widget>()->SetWidth(kDeckWidth + static_cast<int>(region.z - region.x));
  }
  m_scrollView->ResetPosition();
  m_centerTarget->SetLocalPosition({(region.z - region.x) / 2, 0, 0});
}

void ArmyLoadoutUI::OnUpdate() {
  constexpr float kVisibleFrom = -660, kAlphaStep = 0.1f;
  if (!m_dataProvider) return;  // not set up yet
  const std::int32_t levels = SumUnitLevels();
  // The new sum is stored in the same step, so one change causes one refresh and not one in every
  // frame.
  if (engine::SetIfChanged(m_unitLevels, levels)) OnUnitListChanged();
  if (!m_loadoutContainer) return;  // without a deck, the list buttons are always visible
  // The position moves towards negative x as the player scrolls to the units: at -700 the buttons
  // fade in, at -600 they fade out.
  const bool isShown = m_scrollView->Owner().LocalPosition().x < kVisibleFrom;
  // A full fade takes about ten frames. The clamp makes the value come to rest at exactly 0 or 1,
  // after which the check below skips the work.
  const float alpha = engine::Clamp01(m_listButtonAlpha + (isShown ? kAlphaStep : -kAlphaStep));
  if (alpha != m_listButtonAlpha) FadeListButtons(alpha);
}

void ArmyLoadoutUI::FadeListButtons(float alpha) {
  m_listButtonAlpha = alpha;
  m_listButtons->Get<toolkit::Widget>()->SetAlpha(alpha);
  // At 0 the buttons are switched off and not just transparent, so that they cannot be tapped
  // unseen.
  m_listButtons->SetActive(alpha > 0);
}

// ---- Changes of units and decks

void ArmyLoadoutUI::OnUnitListChanged() {
  // While the window is inactive, the change is only noted, and no routine is started. `OnEnable`
  // calls this method again, which clears the flag and refreshes.
  m_pendingUnitListChange = !Owner().IsActiveInHierarchy();
  if (m_pendingUnitListChange) return;
  // Restarting the routine merges several changes in one frame into a single refresh at its end.
  StopRoutine("UnitListChangeCor");
  StartRoutine(UnitListChangeCor(), "UnitListChangeCor");
}

// Refreshes the deck if the backend has a different version.
void ArmyLoadoutUI::OnCommandersChange(const CommanderManager::CommanderList&) {
  // Only `SetUpDeck` registers this handler, so the container exists. The check matters because a
  // refresh closes the context menu and ends a placement, which should not happen when the cards
  // already match.
  if (!m_loadoutContainer->IsUpToDate()) OnUnitListChanged();
}

void ArmyLoadoutUI::OnEnable() {
  NoxPopup::OnEnable();
  if (m_pendingUnitListChange) OnUnitListChanged();
}

engine::Routine ArmyLoadoutUI::UnitListChangeCor() {
  co_await engine::EndOfFrame();
  if (m_dataProvider->ShowArmy()) {
    // Redraws the cards only; the deck's name, default mark and buttons stay as they are.
    m_loadoutContainer->RefreshUnitSlots(Target());
    UpdateSelectedArmyLookup();
  }
  RefreshUnitList();
}

engine::Routine ArmyLoadoutUI::DelayedRefreshCor() {
  co_await engine::EndOfFrame();
  // Goes further than `UnitListChangeCor`: the container is given the current deck again, so its
  // name and default mark are updated as well.
  if (m_dataProvider->ShowArmy()) InitializeLoadout();
  RefreshUnitList();
}

// ---- For developers and the tutorial

void ArmyLoadoutUI::OpenDebugScreen(const std::string& title) {
  SceneObject* screen = Hux::Util::GetObjectExactMatch(&Owner(), "DebugWindow");
  screen->SetActive(true);
  Hux::Util::FindComponent<toolkit::Label>(screen, "Label")->SetText(title);
}

void ArmyLoadoutUI::CloseDebugScreen() { Hux::Util::GetObjectExactMatch(&Owner(), "DebugWindow")->SetActive(false); }

const UnitSlotCard* ArmyLoadoutUI::FindCard(const std::string& unitId) const {
  // With a deck, only its slots are searched, so a unit that is just in the list below counts as
  // not shown.
  const auto& cards = m_dataProvider->ShowArmy() ? m_loadoutContainer->Slots() : m_unitsAvailable;
  // The id alone is not enough, because a card that was deactivated for a shorter deck can still
  // hold the id of its earlier unit.
  return engine::FindIf(cards, [&](const auto& card) { return card->Owner().IsActive() && card->ItemId == unitId; });
}

std::string ArmyLoadoutUI::GetSlotName(const std::string& unitId) const {
  const UnitSlotCard* card = FindCard(unitId);
  return card ? card->ObjectName() : "";
}

std::string ArmyLoadoutUI::PointAtUnit(const std::string& unitId, float duration, const std::string& iconPath) {
  const UnitSlotCard* card = FindCard(unitId);
  if (!card) return {};
  // Shifts the arrow up from the card's position by half its height: 100 for a card 200 high.
  const float halfHeight = static_cast<float>(card->Widget()->Height()) / 2;
  // The key is kept so that `TeardownWindow` can hide an arrow that is still showing.
  m_pointerKey = CalloutUI::PointToUI(card->Owner(), {0, halfHeight, 0}, 0, duration, iconPath);
  return m_pointerKey;
}
