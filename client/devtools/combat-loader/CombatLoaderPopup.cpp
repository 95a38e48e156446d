/*
 * Runs the window in which a developer picks a map or biome and edits the armies of two players.
 * Choices go through one shared list: setSelector stores a callback and fills a grid, and
 * OnGridItem passes the clicked entry's text to that callback. Army editing starts in setArmy,
 * which sets m_editablePlayer; the handlers for units, decks and saved armies rely on it until
 * OnArmyBackgroundClicked clears it. SetupWindow restores the stored choice and starts a timer
 * that looks for battles to join, and TeardownWindow stops the timers.
 */
#include "client/devtools/combat-loader/CombatLoaderPopup.h"

#include <algorithm>

#include "client/core/data/ArrayUtils.h"
#include "client/core/data/StringUtil.h"
#include "client/core/runtime/Util.h"
#include "client/devtools/combat-loader/CombatLoaderUtils.h"
#include "client/devtools/combat-loader/CombatStressTester.h"
#include "client/fx/AudioClick.h"
#include "client/modes/GameModeCog.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/Factions.h"
#include "client/rules/MapConfigManager.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Text.h"
#include "engine/gui/DevMenu.h"
#include "engine/platform/Preferences.h"
#include "toolkit/input/Listener.h"
#include "toolkit/scroll/ScrollView.h"

REGISTER_CLASS(CombatLoaderPopup, Hux::Window);

using engine::Color;
using engine::SceneObject;
using Hux::Coroutines;
using toolkit::Label;
using toolkit::Listener;
using WylCombatSim::MapConfigManager;
using WylGameplay::GameModeCog;

namespace preferences = engine::preferences;

static const engine::DevMenu battleMenu("Battle/Start one",
                                        [] { GameModeCog::TransitionIfPossible(GameModeCog::MODE_COMBAT_LOADER); });

// Tags of the preferences that keep the latest choice; see prefName().
static constexpr const char* kMapTag = "map";
static constexpr const char* kBiomeTag = "bio";

static constexpr const char* kNone = "None";  // shown for the map if a biome is chosen, and the other way around

static const Rules& UnitRules() { return *RulesFacade::Instance().rules; }

// ---- Opening and closing

void CombatLoaderPopup::Open() {
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "CombatLoaderPopup",
                                       std::make_shared<Hux::WindowInitInfo>());
}

void CombatLoaderPopup::Close() {
  Hux::WindowManager& windows = *Hux::WindowManager::Instance();
  const auto* layer = QueltWindowLayer::Popup();
  // Asks first whether the popup is in the layer's stack, so callers need not know if it is open.
  if (windows.IsInStack(layer, "CombatLoaderPopup")) windows.Close(layer, "CombatLoaderPopup");
}

// Player 0 stands for a choice that belongs to neither player and adds no suffix: the tag "map"
// gives "clp_map", and with player 2 it would give "clp_map2".
std::string CombatLoaderPopup::prefName(std::string_view tag, int playerId) {
  return fmt::format("clp_{}{}", tag, playerId == 0 ? "" : std::to_string(playerId));
}

void CombatLoaderPopup::SetupWindow() {
  constexpr int kPollDelayMS = 1000;
  Window::SetupWindow();
  Listen<CombatManager>(&CombatManager::OnCombatAdded, &CombatLoaderPopup::OnCombatManagerCombatAdded);
  for (const auto& hidden : {Selector, Army, AvailableBattlesGrid}) hidden->SetActive(false);
  m_battlesToJoin.clear();
  m_loadOutMemory = {};
  useComSim = true;
  Player1->init(*this, 1, Factions::Tehlani, "Human");
  Player2->init(*this, 2, Factions::Kovant, "AI");
  const std::string map = preferences::Text(prefName(kMapTag));
  const std::string biome = preferences::Text(prefName(kBiomeTag));
  // A stored map wins over a stored biome. With neither, the first biome is used but not stored,
  // so it stays a mere default until the developer picks something.
  if (!map.empty()) {
    setMap(map);
  } else if (!biome.empty()) {
    setBiome(biome);
  } else if (!MapConfigManager::Biomes().empty()) {
    setBiome(MapConfigManager::Biomes().begin()->key);
  }
  m_useLongTime = false;
  BindButtons();
  // The flag lives in DeveloperSettings and so can still be on from an earlier window. It is
  // switched off first because the click handler flips it: true becomes false here, then true
  // again there, which also creates the tester and shows the icon.
  if (std::exchange(USING_STRESS_TEST, false)) OnStressTestClicked(nullptr);
  // OnGetCombats sets the timer again by itself, so this only has to start the chain.
  m_poll = Coroutines::SetTimeout({this, &CombatLoaderPopup::OnGetCombats}, kPollDelayMS);
}

void CombatLoaderPopup::BindButtons() {
  using Self = CombatLoaderPopup;
  // Single buttons may be missing from the layout and are then skipped. The three rows used by
  // bindAll must exist.
  const auto bind = [this](const engine::Ref<SceneObject>& button, void (Self::*onClick)(SceneObject*)) {
    if (button) Listener::Get(*button).onClick = AudioClick::Add({this, onClick});
  };
  bind(LongTimeButton, &Self::OnLongTimeClicked);
  bind(StressTestButton, &Self::OnStressTestClicked);
  bind(SaveForLoadTestButton, &Self::OnSaveForLoadTestClicked);
  const auto bindAll = [&](const engine::Ref<SceneObject>& row, void (Self::*onClick)(SceneObject*)) {
    for (const auto& button : row->Children()) bind(button.get(), onClick);
  };
  bindAll(DeckButtons, &Self::OnSetDeckPressed);
  bindAll(SaveButtons, &Self::OnSaveDeckSelected);
  bindAll(RecallButtons, &Self::OnRecallDeckSelected);
}

// The timers call methods of this window, so they are cleared before it goes away. The stress test
// flag is not reset here; SetupWindow reads it when a window is next set up.
void CombatLoaderPopup::TeardownWindow() {
  Coroutines::ClearTimeout(m_poll);
  Coroutines::ClearTimeout(m_monitor);
  CombatStressTester::deinit();
  StopListening();
  Window::TeardownWindow();
}

void CombatLoaderPopup::OnClose() {
  // Stops the search for battles before the mode changes, so that no further poll starts while the
  // window is closing.
  Coroutines::ClearTimeout(m_poll);
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_MODE_SELECT);
  CloseWindow();
}

// ---- Map and biome

void CombatLoaderPopup::OnMap() {
  Names maps;
  for (const auto& [biome, mapsOfBiome] : MapConfigManager::Biomes()) {
    Names sorted;
    MapConfigManager::GetSortedAvailableMapNames(biome, sorted);
    // A map can belong to several biomes but is listed once, at its first appearance. The list is
    // ordered biome by biome, not sorted as a whole.
    for (const std::string& name : sorted) ExtensionMethods::ListExtensions::AddUnique(maps, name);
  }
  setSelector(*SelectorGridWide, {this, &CombatLoaderPopup::onMapPicked}, maps);
}

void CombatLoaderPopup::OnBiome() {
  Names biomes;
  for (const auto& [biome, maps] : MapConfigManager::Biomes()) biomes.push_back(biome);
  setSelector(*SelectorGridWide, {this, &CombatLoaderPopup::onBiomePicked}, biomes);
}

void CombatLoaderPopup::onMapPicked(const std::string& name) {
  preferences::SetText(prefName(kMapTag), name);
  // Map and biome exclude each other, in the preferences as well as in the fields.
  preferences::Delete(prefName(kBiomeTag));
  setMap(name);
}

void CombatLoaderPopup::onBiomePicked(const std::string& name) {
  preferences::SetText(prefName(kBiomeTag), name);
  // Needed because SetupWindow looks for a map first: a map left in the preferences would hide the
  // biome chosen here the next time.
  preferences::Delete(prefName(kMapTag));
  setBiome(name);
}

void CombatLoaderPopup::setMap(const std::string& name) {
  m_mapName = name;
  // ChooseMap takes the map if there is one and otherwise the biome, so the name not in use has to
  // be empty.
  m_biomeName.clear();
  ShowMapOrBiome(true);
}

void CombatLoaderPopup::setBiome(const std::string& name) {
  m_biomeName = name;
  m_mapName.clear();
  ShowMapOrBiome(false);
}

void CombatLoaderPopup::ShowMapOrBiome(bool isMap) {
  MapIcon->SetActive(isMap);
  BiomeIcon->SetActive(!isMap);
  MapLabel->SetText(isMap ? m_mapName : kNone);
  BiomeLabel->SetText(isMap ? kNone : m_biomeName);
}

// ---- Options

static void Flip(bool& option, const engine::Ref<SceneObject>& icon) {
  // The option is a reference, so the caller's own flag changes; for the stress test this is the
  // shared developer setting. The icon is optional and follows the new value.
  option = !option;
  if (icon) icon->SetActive(option);
}

void CombatLoaderPopup::OnLongTimeClicked(SceneObject*) { Flip(m_useLongTime, LongTimeIcon); }
void CombatLoaderPopup::OnSaveForLoadTestClicked(SceneObject*) { Flip(m_saveForLoadTest, SaveForLoadTestIcon); }
// Also switches how battles are made: while the flag is on, commanders and armies are drawn at
// random and the list of battles to join is no longer refreshed.
void CombatLoaderPopup::OnStressTestClicked(SceneObject*) {
  Flip(USING_STRESS_TEST, StressTestIcon);
  if (USING_STRESS_TEST) {
    CombatStressTester::create(*this);
  } else {
    CombatStressTester::deinit();
  }
}

// ---- Selection list

static Label* LabelOf(SceneObject& item, const char* name) { return Hux::Util::FindComponent<Label>(&item, name); }

// Shows a unit's state of development, which is part of its name.
static void ShowState(SceneObject& item, const std::string& entry) {
  static const struct {
    const char *mark, *text;
    Color color;
  } kStates[] = {{"(OUTPOST)", "OUTPOST", {1, 0, 0, 1}},
                 {"(PROTO)", "PROTO", {1, 0.92f, 0.016f, 1}},
                 {"(READY)", "READY", {0, 1, 0, 1}}};
  SceneObject* overlay = Hux::Util::GetObjectExactMatch(&item, "GridItemOverlay");
  // The marks are compared in upper case, so an entry such as "Tank (proto)" matches "(PROTO)" and
  // shows PROTO in yellow. If an entry holds several marks, the first in the table wins.
  const std::string upperEntry = engine::ToUpper(entry);
  const auto state =
      std::ranges::find_if(kStates, [&](const auto& it) { return engine::ContainsText(upperEntry, it.mark); });
  overlay->SetActive(state != std::end(kStates));
  // Without a match there is no table row to read, and the overlay stays hidden.
  if (state == std::end(kStates)) return;
  LabelOf(*overlay, "Type")->SetText(state->text);
  LabelOf(*overlay, "Type")->SetColor(state->color);
}

static void ShowPicture(SceneObject& item, const std::string& path) {
  auto* picture = Hux::Util::FindComponent<Hux::UITextureRef>(&item, "GridItemIcon");
  picture->SetBaseTexturePath(Hux::UIUtils::GetUITexturePath(path));
  picture->Owner().SetActive(true);
}

static void ShowValue(SceneObject& item, const std::string& value) {
  LabelOf(item, "Value")->SetText(value);
  // The label's parent is switched on because setSelector hides that parent, not the label itself.
  LabelOf(item, "Value")->Owner().Parent()->SetActive(true);
}

// Reuses the rows that the grid already has and never adds any. With 30 rows and 12 entries, rows
// 12 to 29 are hidden; with 40 entries, the last 10 are not shown. Icons and values belong to the
// entry at the same index, and may be shorter than the entries.
void CombatLoaderPopup::setSelector(SceneObject& grid, const OnCallback& callback, const Names& entries,
                                    const Names& icons, const Names& values) {
  Selector->SetActive(true);
  SelectorGrid->SetActive(false);
  SelectorGridWide->SetActive(false);
  grid.SetActive(true);
  m_onGridClickedCallback = callback;
  Listener::Get(*SelectorBackground).onClick = {this, &CombatLoaderPopup::OnSelectorBackgroundClicked};
  for (std::size_t i = 0; i < grid.ChildCount(); ++i) {
    SceneObject& item = *grid.Child(i);
    item.SetActive(i < entries.size());
    if (i >= entries.size()) continue;
    LabelOf(item, "GridItemName")->SetText(entries[i]);
    ShowState(item, entries[i]);
    // The row may still show the picture and value of an earlier list, so both are hidden first
    // and shown again only if this list supplies them.
    Hux::Util::GetObjectExactMatch(&item, "GridItemIcon")->SetActive(false);
    LabelOf(item, "Value")->Owner().Parent()->SetActive(false);
    if (i < icons.size()) ShowPicture(item, icons[i]);
    if (i < values.size()) ShowValue(item, values[i]);
    Listener::Get(item).onClick = AudioClick::Add({this, &CombatLoaderPopup::OnGridItem});
  }
  constexpr int kFramesUntilPlaced = 2;
  auto* list = Selector->GetInChildren<toolkit::ScrollView>(engine::Inactive::Included);
  // The rows were only just switched on, so scrolling back to the start waits two frames until
  // they are in place.
  Coroutines::WaitFrames(kFramesUntilPlaced, {list, &toolkit::ScrollView::ResetPosition});
}

void CombatLoaderPopup::OnGridItem(SceneObject* item) {
  // Takes the callback out of the field before calling it. The callback can then open another list
  // and store its own callback without having it erased here, and a second click on the old list
  // does nothing.
  const OnCallback callback = std::exchange(m_onGridClickedCallback, {});
  Selector->SetActive(false);  // the callback may open it again
  if (callback) callback(LabelOf(*item, "GridItemName")->Text());
}

void CombatLoaderPopup::OnSelectorBackgroundClicked(SceneObject*) {
  m_onGridClickedCallback = {};
  Selector->SetActive(false);
  // An army being edited was hidden by ChooseUnit to make room for this list, so cancelling has to
  // bring it back. For a map or biome list there is no such player and nothing returns.
  if (m_editablePlayer) Army->SetActive(true);
}

// ---- The army of one player

static std::string getName(const std::string& id, const std::string& displayName) {
  // "N/A" marks a missing display name, so the id is shown instead. IdOf applies the same rule in
  // reverse, and the two must stay in step.
  return displayName == "N/A" ? id : displayName;
}

static std::string getName(const std::string& id) {
  const EntityConfig* entity = UnitRules().EntityConfigs.Find(id);
  return getName(id, entity ? entity->FlavorName() : "N/A");
}

// Expects plain unit ids separated by commas, since setArmyItem looks up each piece as it stands.
// Makes this player the one that the army handlers change, and forgets any slot chosen before.
void CombatLoaderPopup::setArmy(const std::string& loadout, CombatLoaderPopupPlayer& player) {
  Army->SetActive(true);
  m_currentLoadoutIndex = -1;
  m_editablePlayer = &player;
  MainBuilding->SetText(CombatLoaderUtils::GetBuilding(player.CommanderId(), /*main=*/true));
  DefensiveBuilding->SetText(CombatLoaderUtils::GetBuilding(player.CommanderId(), /*main=*/false));
  Skill->SetText(CombatLoaderUtils::GetLocalizedTalentDescriptions(player.CommanderId()));
  const Names units = Hux::StringUtil::Split(loadout, ',');
  SetRowCount(*ArmyGrid, units.size());
  for (std::size_t i = 0; i < units.size(); ++i) setArmyItem(*ArmyGrid->Child(i), units[i]);
  ArmyUseDebugIcon->SetActive(player.UseDebugDeck());
  Listener::Get(*ArmyBackground).onClick = {this, &CombatLoaderPopup::OnArmyBackgroundClicked};
}

void CombatLoaderPopup::setArmyItem(SceneObject& slot, const std::string& id) {
  const auto& entities = UnitRules().EntityConfigs;
  const auto& setups = UnitRules().EntitySetupConfigs;
  std::string shownId = id;
  // A unit needs a row in both tables. Otherwise the slot shows the first setup row, which
  // requires that table not to be empty. This affects the display only; the player's loadout is
  // not changed here.
  if (!entities.Find(id) || !setups.Find(id)) {
    engine::log::Error("Invald id={} reassigning", id);
    shownId = setups.begin()->key;
  }
  const EntityConfig* entity = entities.Find(shownId);
  LabelOf(slot, "GridItemName")->SetText(getName(shownId));
  Hux::Util::GetObjectExactMatch(&slot, "GridItemOverlay")->SetActive(false);
  ShowPicture(slot, setups.At(shownId).PortraitUrl);
  // The substitute id comes from the setup table and may have no entity row, in which case the
  // cost shown is 0.
  ShowValue(slot, engine::NumberToText(entity ? entity->DeployCost : 0));
  Listener::Get(slot).onClick = AudioClick::Add({this, &CombatLoaderPopup::OnArmyItemClicked});
}

void CombatLoaderPopup::PutInSlot(std::size_t index, const std::string& id) {
  // Lets callers pass more units than there are slots; the surplus is dropped. An index of -1 cast
  // to size_t becomes the largest value and is dropped too.
  if (index >= ArmyGrid->ChildCount()) return;
  m_editablePlayer->setLoadout(index, id);
  setArmyItem(*ArmyGrid->Child(index), id);
}

int CombatLoaderPopup::getLoadoutIndex(const SceneObject& slot) const {
  // A sibling index means a loadout position only for direct children of the army grid.
  if (slot.Parent() != ArmyGrid.Get()) throw engine::RecordError("can't find index");
  return slot.SiblingIndex();
}

// Offers the units of the player's faction, with their icons and costs.
void CombatLoaderPopup::ChooseUnit(void (CombatLoaderPopup::*onSelected)(const std::string&)) {
  const std::string& faction = m_editablePlayer->FactionName();
  Names names;
  for (const std::string& id : CombatLoaderUtils::GetEntities(faction)) names.push_back(getName(id));
  Army->SetActive(false);
  // Names, icons and costs are matched by position, so the three helper lists have to be in the
  // same order. The callback receives a displayed name, which IdOf turns back into an id.
  setSelector(*SelectorGrid, {this, onSelected}, names, CombatLoaderUtils::GetEntityIcons(faction),
              CombatLoaderUtils::GetEntityCosts(faction));
}

static const std::string& IdOf(const std::string& name) {
  // Searches the units of all factions, and the first row wins if two share a name.
  const EntityConfig* entity = UnitRules().EntityConfigs.FindFirst(
      [&](const EntityConfig& row) { return getName(row.id, row.FlavorName()) == name; });
  if (!entity) throw engine::RecordError("unknown unit " + name);
  return entity->id;
}

void CombatLoaderPopup::OnArmyItemClicked(SceneObject* slot) {
  // Remembered until OnEntitySelected, because the list reports only the chosen name and not the
  // slot it was chosen for.
  m_currentLoadoutIndex = getLoadoutIndex(*slot);
  ChooseUnit(&CombatLoaderPopup::OnEntitySelected);
}

void CombatLoaderPopup::OnEntitySelected(const std::string& name) {
  Army->SetActive(true);
  PutInSlot(static_cast<std::size_t>(m_currentLoadoutIndex), IdOf(name));
}

void CombatLoaderPopup::OnSetAllPressed() { ChooseUnit(&CombatLoaderPopup::OnSetAllSelected); }

void CombatLoaderPopup::OnSetAllSelected(const std::string& name) {
  Army->SetActive(true);
  const std::string& id = IdOf(name);
  for (std::size_t i = 0; i < kCards; ++i) PutInSlot(i, id);
}

void CombatLoaderPopup::OnSetDeckPressed(SceneObject* button) {
  // The button's name is the deck number itself: "3" selects deck 3. A name that is not a number
  // counts as deck 0.
  OnSetDeckSelected(engine::TextToInteger(button->Name()).value_or(0));
}

void CombatLoaderPopup::OnSetDeckSelected(int deck) {
  Names units;
  // An unknown deck leaves the army as it is. A deck shorter than the army replaces just the first
  // slots.
  if (!CombatLoaderUtils::GetDeck(deck, units)) return;
  for (std::size_t i = 0; i < units.size(); ++i) PutInSlot(i, units[i]);
}

// Reads the slot from a name such as "Save1": a word of four letters and a number.
static std::size_t MemorySlotOf(const SceneObject& button) {
  constexpr std::size_t kPrefixLength = 4;
  const std::string& name = button.Name();
  // "Save1" gives slot 1. A bare "Save" or a name without a number after the fourth letter gives
  // SIZE_MAX, which both callers reject as out of range. There are two slots, so 0 and 1 are
  // accepted and "Save2" is ignored.
  return name.size() > kPrefixLength ? engine::TextToInteger<std::size_t>(name.substr(kPrefixLength)).value_or(SIZE_MAX)
                                     : SIZE_MAX;
}

void CombatLoaderPopup::OnSaveDeckSelected(SceneObject* button) {
  const std::size_t slot = MemorySlotOf(*button);
  if (slot >= m_loadOutMemory.size()) return;
  m_loadOutMemory[slot] = m_editablePlayer->getLoadout(false);
  std::vector<Label*> labels;
  button->GetAllInChildren(labels, engine::Inactive::Included);
  // Turns the button's second label green to show that the slot is filled. The saved armies last
  // until SetupWindow clears them.
  if (labels.size() > 1) labels[1]->SetColor({0, 1, 0, 1});
}

void CombatLoaderPopup::OnRecallDeckSelected(SceneObject* button) {
  const std::size_t slot = MemorySlotOf(*button);
  if (slot >= m_loadOutMemory.size() || m_loadOutMemory[slot].empty()) return;
  // The player's loadout is replaced first, then the rows are drawn again from the same text.
  m_editablePlayer->setLoadout(m_loadOutMemory[slot]);
  setArmy(m_loadOutMemory[slot], *m_editablePlayer);
}

void CombatLoaderPopup::OnSetArmyToCommanderPressed() {
  const Names units = CombatLoaderUtils::GetEntitiesForCommander(m_editablePlayer->CommanderId());
  // Slots beyond the commander's own units keep what they had.
  for (std::size_t i = 0; i < units.size(); ++i) PutInSlot(i, units[i]);
}

void CombatLoaderPopup::OnUseDebugDeckPressed() {
  m_editablePlayer->SetUseDebugDeck(!m_editablePlayer->UseDebugDeck());
  ArmyUseDebugIcon->SetActive(m_editablePlayer->UseDebugDeck());
}

void CombatLoaderPopup::OnArmyBackgroundClicked(SceneObject*) {
  Army->SetActive(false);
  m_currentLoadoutIndex = -1;
  // Marks that no army is being edited, so cancelling a later map or biome list does not open this
  // view again.
  m_editablePlayer = nullptr;
}
