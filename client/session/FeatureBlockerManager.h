#pragma once

#include <bitset>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The parts of the game that the tutorial switches off and on, step by step.
enum class GameElement {
  NONE,
  CRAFTING,
  HARVEST,
  TRADING,
  TECHTREE,
  TECHTREEORDER,
  GATE,
  HOSPITAL,
  STORAGE,
  COMMANDER,
  BUFFACTIVATOR,
  ARMY,
  QUESTS,
  CHALLENGES,
  COMMONS,
  LOG_UI,
  BUILD_UI,
  PLAYER_INFO,
  ALLIANCE_INFO,
  PENDING_RALLIES,
  DAILY_OBJECTIVES,
  AVE,
  BATTLE_DETAILS,
  SETTINGS,
  UNLOCK_UI,
  HUD_HC_STORE,
  ITEM_MODAL,
  LEADERBOARD,
  MAIN_STORE,
  CHASE_INFO,
  PVP_STORE,
  BOOKMARKS,
  UNLOCKABLE,
  RADIAL_TAP,
  ARMY_HUD_TAP,
  TO_WORLD,
  TO_REGION,
  TO_CAMPAIGN,
  CHAT,
  OFFERS,
  BUILDING_TAP,
  BUILDING_UPGRADE,
  CANCEL_BUILDING_PLACEMENT,
  MOVE_BUILDING,
  WM_MOVE_ARMY,
  WM_MOVE_BASE,
  WM_TAP,
  WM_CLEAR_SELECTION,
  WM_OFFSCREEN_INDICATOR,
  WM_NODE_DETAILS,
  WM_SHARE,
  WM_NODE_SELECT,
  REQUEST,
  HELP,
  SHARE_HEX,
  SHARE_COMBAT,
  COUNT
};

// Tracks which parts of the game are enabled. Accepts the names of GameElement's values, and ignores unknown names.
class FeatureBlockerManager {
 public:
  // A set bit means that the element is enabled.
  using Flags = std::bitset<static_cast<std::size_t>(GameElement::COUNT)>;

  static constexpr std::string_view ALL_ELEMENTS = "ALL_GAME_ELEMENTS";

  static FeatureBlockerManager& Instance();

  const Flags& GameFlags() const { return gameFlags; }
  bool IsGameFlagSet(GameElement element) const { return gameFlags.test(static_cast<std::size_t>(element)); }
  bool IsElementEnabled(GameElement element) const { return IsGameFlagSet(element); }
  bool IsElementDisabled(GameElement element) const { return !IsGameFlagSet(element); }

  void ClearAllFlags() { gameFlags.set(); }  // enables everything
  void ToggleGameElement(GameElement element, bool value) { gameFlags.set(static_cast<std::size_t>(element), value); }
  void ToggleElement(std::string_view name, bool value);
  void ToggleElements(const std::vector<std::string>& names, bool value);  // ALL_ELEMENTS stands for all elements
  static std::optional<GameElement> GameFlagFromString(std::string_view name);

 private:
  Flags gameFlags = Flags().set();
};
