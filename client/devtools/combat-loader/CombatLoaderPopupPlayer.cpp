/*
 * Connects the setup controls of one player to stored preferences and to the rules tables that
 * supply commanders, armies and layouts. On startup init restores the saved choices; after that a
 * click opens a selector, whose callback updates the member, its label and the preference
 * together. Faction drives the rest: it filters the commander names, and applying a commander
 * replaces the army. Because of that chain, the faction must be set before the names are gathered,
 * and a custom army must be set after its commander. Preference keys are built from a short tag
 * and the player's number.
 */
#include "client/devtools/combat-loader/CombatLoaderPopupPlayer.h"

#include "client/combat/session/PlayerManager.h"
#include "client/core/data/ArrayUtils.h"
#include "client/core/data/StringUtil.h"
#include "client/devtools/combat-loader/CombatLoaderPopup.h"
#include "client/devtools/combat-loader/CombatLoaderUtils.h"
#include "client/fx/AudioClick.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/Factions.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(CombatLoaderPopupSpinner, engine::Component);
REGISTER_CLASS(CombatLoaderPopupPlayer, engine::Component);

using toolkit::Listener;

namespace preferences = engine::preferences;

// Both texts serve as button label, stored preference and comparison value, so changing one leaves
// previously stored choices unmatched.
static constexpr const char* kHuman = "Human";
static constexpr const char* kComputer = "AI";

// ---- Numbers

void CombatLoaderPopupSpinner::init(int startValue, std::string prefId, int id) {
  m_prefId = std::move(prefId);
  m_id = id;
  // The default of -1 marks a missing entry. A stored 0 is a valid value and still wins over
  // startValue.
  const int storedValue = preferences::Integer(CombatLoaderPopup::prefName(m_prefId, m_id), -1);
  m_value = storedValue >= 0 ? storedValue : startValue;
  Label->SetText(std::to_string(m_value));
  Listener::Get(*LeftButton).onClick = AudioClick::Add({this, &CombatLoaderPopupSpinner::OnLeftClicked});
  Listener::Get(*RightButton).onClick = AudioClick::Add({this, &CombatLoaderPopupSpinner::OnRightClicked});
}

// Refuses a step that would go below zero, leaving label and preference untouched: at 0 a left
// click does nothing. There is no upper limit.
void CombatLoaderPopupSpinner::Change(int by) {
  if (m_value + by < 0) return;
  m_value += by;
  preferences::SetInteger(CombatLoaderPopup::prefName(m_prefId, m_id), m_value);
  Label->SetText(std::to_string(m_value));
}

// ---- Stored choices

std::string CombatLoaderPopupPlayer::ReadStored(const char* tag) const {
  return preferences::Text(CombatLoaderPopup::prefName(tag, m_id));
}

void CombatLoaderPopupPlayer::Store(const char* tag, const std::string& value) const {
  preferences::SetText(CombatLoaderPopup::prefName(tag, m_id), value);
}

// Flags are stored as the integers 1 and 0, and init counts only 1 as on. Pass text to the other
// overload as a std::string: a bare string literal would convert to bool and end up here.
void CombatLoaderPopupPlayer::Store(const char* tag, bool value) const {
  preferences::SetInteger(CombatLoaderPopup::prefName(tag, m_id), value);
}

// Restores the saved choices over the given defaults. The order matters, since applying a
// commander overwrites the army, both in memory and in the preferences.
void CombatLoaderPopupPlayer::init(CombatLoaderPopup& parent, int id, const std::string& faction,
                                   const std::string& type) {
  using Self = CombatLoaderPopupPlayer;
  m_parent = &parent;
  m_faction = faction;
  m_layout = kNoLayout;
  m_type = type;
  m_id = id;
  m_useDebugDeck = false;
  // Buttons are optional: one that is not assigned is skipped. The spinners and labels are used
  // without such a check and must be assigned.
  const auto bind = [this](const engine::Ref<SceneObject>& button, void (Self::*onClick)(SceneObject*)) {
    if (button) Listener::Get(*button).onClick = AudioClick::Add({this, onClick});
  };
  bind(FactionButton, &Self::OnFactionClicked);
  bind(LayoutButton, &Self::OnLayoutClicked);
  bind(TypeButton, &Self::OnTypeClicked);
  bind(CommanderButton, &Self::OnCommanderClicked);
  bind(ArmyButton, &Self::OnArmyClicked);
  bind(GateButton, &Self::OnGateClicked);
  Level->init(1, PREF_LEVEL, id);
  SkillLevel->init(1, PREF_SKILL_LEVEL, id);
  UnitLevel->init(1, PREF_UNIT_LEVEL, id);

  // Keeps the default already in the member when nothing is stored.
  const auto restore = [this](const char* tag, std::string& value) {
    if (std::string storedValue = ReadStored(tag); !storedValue.empty()) value = std::move(storedValue);
  };
  restore(PREF_FACTION, m_faction);
  restore(PREF_LAYOUT, m_layout);
  // Needs the restored faction, because the names are filtered by m_faction.
  getCommanderNames();
  const std::string commander = ReadStored(PREF_COMMANDER);
  // Must be read before setCommander, which stores the starting army under this same tag. Read
  // later, the player's own army would already be lost.
  const std::string loadout = ReadStored(PREF_LOADOUT);
  const bool isOffered = engine::Contains(m_commanderNames, commander);
  // Falls back to the first commander offered when the stored one is absent from this faction's
  // list or can't be applied. The fallback is not written to PREF_COMMANDER.
  if ((!isOffered || !setCommander(commander)) && !m_commanderNames.empty()) setCommander(m_commanderNames.front());
  restore(PREF_TYPE, m_type);
  // Puts the saved army back over the starting army that setCommander has just set.
  if (!loadout.empty()) setLoadout(loadout);
  m_useDebugDeck = preferences::Integer(CombatLoaderPopup::prefName(PREF_DEBUGDECK, id)) == 1;
  // Assigned directly rather than through SetUseGate, so nothing is written back; the icon
  // therefore has to be updated here.
  m_useGate = preferences::Integer(CombatLoaderPopup::prefName(PREF_GATE, id)) == 1;
  if (GateIcon) GateIcon->SetActive(m_useGate);
  Faction->SetText(m_faction);
  Layout->SetText(m_layout);
  Type->SetText(m_type);
}

// ---- Values for the battle

int CombatLoaderPopupPlayer::PlayerType() const {
  using WylGameplay::PlayerManager;
  // Any text other than kComputer counts as human.
  return m_type == kComputer ? PlayerManager::PLAYER_TYPE_AI : PlayerManager::PLAYER_TYPE_HUMAN;
}

std::string CombatLoaderPopupPlayer::BaseLayout() const {
  if (!m_useGate) return {};
  // Reads the faction from the label and ignores case. Every faction other than Kovant gets the
  // Tehlani base.
  return engine::ToUpper(Faction->Text()) == engine::ToUpper(Factions::Kovant) ? "Kovant_Base_0" : "Tehlani_Base_0";
}

void CombatLoaderPopupPlayer::SetUseDebugDeck(bool use) {
  if (engine::SetIfChanged(m_useDebugDeck, use)) Store(PREF_DEBUGDECK, use);
}

void CombatLoaderPopupPlayer::SetUseGate(bool use) {
  if (!engine::SetIfChanged(m_useGate, use)) return;
  Store(PREF_GATE, use);
  if (GateIcon) GateIcon->SetActive(use);
}

// ---- The army

std::string CombatLoaderPopupPlayer::getLoadout(bool final) const {
  if (!final) return Hux::ArrayUtils::Join(m_loadout, ',');
  Names units = m_useDebugDeck ? CombatLoaderUtils::GetEntities(m_faction) : m_loadout;
  for (std::string& unit : units) unit += "|" + std::to_string(UnitLevel->Value());
  return Hux::ArrayUtils::Join(units, ',');
}

void CombatLoaderPopupPlayer::setLoadout(const std::string& loadout) {
  m_loadout = Hux::StringUtil::Split(loadout, ',');
  Store(PREF_LOADOUT, getLoadout(false));
}

// Replaces one card and stores the whole list again. An index past the end is ignored, so this
// can't lengthen the army.
void CombatLoaderPopupPlayer::setLoadout(std::size_t index, const std::string& id) {
  if (index >= m_loadout.size()) return;
  m_loadout[index] = id;
  Store(PREF_LOADOUT, getLoadout(false));
}

// ---- Commanders

void CombatLoaderPopupPlayer::getCommanderNames() {
  m_commanderNames.clear();
  for (const auto& [id, commander] : WorldRulesFacade::Instance().worldRules->Commanders) {
    if (commander.combatLayout.empty() || commander.faction != m_faction) continue;
    ExtensionMethods::ListExtensions::AddUnique(m_commanderNames, commander.FlavorName());
  }
}

// Returns false and changes nothing if no commander has this name. Otherwise it refreshes the
// dependent labels and stores the faction's starting army. It leaves PREF_COMMANDER to
// onCommanderPicked, so that init can apply a fallback without replacing the stored choice.
bool CombatLoaderPopupPlayer::setCommander(const std::string& name) {
  const CommanderConfig* commander = CombatLoaderUtils::FindCommander(name);
  if (!commander) return false;
  m_commanderId = commander->id;
  Commander->SetText(name);
  MainBuilding->SetText(CombatLoaderUtils::GetBuilding(m_commanderId, /*main=*/true));
  DefensiveBuilding->SetText(CombatLoaderUtils::GetBuilding(m_commanderId, /*main=*/false));
  Skills->SetText(CombatLoaderUtils::GetLocalizedTalentDescriptions(m_commanderId));
  m_loadout.clear();
  setLoadout(CombatLoaderUtils::GetStartingArmy(m_commanderId, m_faction));
  return true;
}

// ---- Choices

CombatLoaderPopupPlayer::Names CombatLoaderPopupPlayer::GetLayoutNames(std::string_view faction) {
  const std::string upperFaction = engine::ToUpper(faction);
  Names names;
  for (const auto& [name, layout] : config::CommanderLayoutConfigManager::Instance()->Data) {
    const std::string upperName = engine::ToUpper(name);
    // Tehlani layouts may carry the short form "TL" instead of the full faction name. Both tests
    // ignore case and match anywhere in the name, so "tl_fort" is listed for Tehlani.
    const bool isAbbreviated = Factions::IsTehlani(faction) && engine::ContainsText(upperName, "TL");
    if (isAbbreviated || engine::ContainsText(upperName, upperFaction)) names.push_back(name);
  }
  return names;
}

void CombatLoaderPopupPlayer::OnFactionClicked(SceneObject*) {
  m_parent->setSelector(*m_parent->SelectorGrid, {this, &CombatLoaderPopupPlayer::onFactionPicked},
                        {Factions::Tehlani, Factions::Kovant});
}

// Picking the current faction again returns early, which keeps the chosen commander and army from
// being reset.
void CombatLoaderPopupPlayer::onFactionPicked(const std::string& faction) {
  if (faction == m_faction) return;
  m_faction = faction;
  Faction->SetText(faction);
  getCommanderNames();
  // Goes through onCommanderPicked so that the new commander is stored too, along with the
  // starting army. The old commander would not belong to the new faction.
  if (!m_commanderNames.empty()) onCommanderPicked(m_commanderNames.front());
  Store(PREF_FACTION, faction);
}

void CombatLoaderPopupPlayer::OnTypeClicked(SceneObject*) {
  m_parent->setSelector(*m_parent->SelectorGrid, {this, &CombatLoaderPopupPlayer::onTypePicked}, {kHuman, kComputer});
}

void CombatLoaderPopupPlayer::onTypePicked(const std::string& type) {
  if (type == m_type) return;
  Store(PREF_TYPE, type);
  m_type = type;
  Type->SetText(type);
}

void CombatLoaderPopupPlayer::OnLayoutClicked(SceneObject*) {
  Names layouts = GetLayoutNames(m_faction);
  // Put first so that the player can always return to the commander's own layout.
  layouts.insert(layouts.begin(), kNoLayout);
  m_parent->setSelector(*m_parent->SelectorGridWide, {this, &CombatLoaderPopupPlayer::onLayoutPicked}, layouts);
}

void CombatLoaderPopupPlayer::onLayoutPicked(const std::string& layout) {
  if (layout == m_layout) return;
  m_layout = layout;
  Layout->SetText(layout);
  Store(PREF_LAYOUT, layout);
}

void CombatLoaderPopupPlayer::OnCommanderClicked(SceneObject*) {
  getCommanderNames();
  m_parent->Commanders->setCommanders(m_commanderNames, {this, &CombatLoaderPopupPlayer::onCommanderPicked});
}

void CombatLoaderPopupPlayer::onCommanderPicked(const std::string& name) {
  setCommander(name);
  Store(PREF_COMMANDER, name);
}

// Passes plain ids without levels, the same form that setLoadout accepts.
void CombatLoaderPopupPlayer::OnArmyClicked(SceneObject*) { m_parent->setArmy(getLoadout(false), *this); }
