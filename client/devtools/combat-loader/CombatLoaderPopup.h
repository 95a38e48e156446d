#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Coroutines.h"
#include "client/devtools/combat-loader/CombatLoaderCommanders.h"
#include "client/devtools/combat-loader/CombatLoaderPopupPlayer.h"
#include "client/ui/window/Window.h"
#include "client/world/render/DeveloperSettings.h"
#include "toolkit/text/Label.h"

// Lets developers set up a battle: its map, and two players with their armies, each controlled by a human or the
// computer. A battle of a human against the computer runs on the battle server, where others can join or watch. All
// other battles run on this device alone.
class CombatLoaderPopup : public Hux::Window {
 public:
  using OnCallback = Hux::Action<const std::string&>;  // receives the selected entry
  using SceneObject = engine::SceneObject;
  using Names = std::vector<std::string>;

  static inline bool& USING_STRESS_TEST = DeveloperSettings::Instance().isStressTest;  // plays battles in a loop

  static void Open();
  static void Close();                                                  // does nothing if it is not open
  static std::string prefName(std::string_view tag, int playerId = 0);  // preference key under which a choice is stored

  void SetupWindow() override;
  void TeardownWindow() override;

  // ---- Used by CombatLoaderPopupPlayer
  // Shows a list to choose from. `icons` and `values` hold a picture and a value for each entry, or are empty.
  void setSelector(SceneObject& grid, const OnCallback& callback, const Names& entries, const Names& icons = {},
                   const Names& values = {});
  void setArmy(const std::string& loadout, CombatLoaderPopupPlayer& player);

  // ---- Battles
  // Starts a battle, and returns its id: a new one for battles on the server, otherwise `battleKnobId`, if given. Does
  // nothing if the popup is already entering a battle.
  std::optional<std::string> StartCombat(const std::optional<std::string>& battleKnobId = {});
  void JoinCombat(const std::string& battleKnobId, bool observer);

  engine::Ref<SceneObject> SelectorGrid;      // selection list for short names
  engine::Ref<SceneObject> SelectorGridWide;  // selection list for long names
  engine::Ref<CombatLoaderCommanders> Commanders;

  static void describe(auto& type) {
    using Self = CombatLoaderPopup;
    Fields<&Self::MapLabel, &Self::BiomeLabel, &Self::MapIcon, &Self::BiomeIcon, &Self::LongTimeButton,
           &Self::LongTimeIcon, &Self::StressTestButton, &Self::StressTestIcon, &Self::SaveForLoadTestButton,
           &Self::SaveForLoadTestIcon, &Self::Selector, &Self::SelectorBackground, &Self::SelectorGrid,
           &Self::SelectorGridWide, &Self::Army, &Self::ArmyBackground, &Self::ArmyGrid, &Self::ArmyUseDebugIcon,
           &Self::DeckButtons, &Self::SaveButtons, &Self::RecallButtons, &Self::MainBuilding, &Self::DefensiveBuilding,
           &Self::Skill, &Self::AvailableBattlesGrid, &Self::Player1, &Self::Player2, &Self::Commanders>(type);
    type.method("OnClose", &Self::OnClose);
    type.method("OnMap", &Self::OnMap);
    type.method("OnBiome", &Self::OnBiome);
    type.method("OnStartCombat", &Self::OnStartCombat);
    type.method("OnSetAllPressed", &Self::OnSetAllPressed);
    type.method("OnSetArmyToCommanderPressed", &Self::OnSetArmyToCommanderPressed);
    type.method("OnUseDebugDeckPressed", &Self::OnUseDebugDeckPressed);
  }

 private:
  static constexpr std::size_t kCards = 8;  // units in an army

  void BindButtons();
  void OnClose();

  // ---- Map and biome
  void OnMap();
  void OnBiome();
  void onMapPicked(const std::string& name);
  void onBiomePicked(const std::string& name);
  void setMap(const std::string& name);
  void setBiome(const std::string& name);
  void ShowMapOrBiome(bool isMap);

  // ---- Options
  void OnLongTimeClicked(SceneObject*);
  void OnStressTestClicked(SceneObject*);
  void OnSaveForLoadTestClicked(SceneObject*);

  // ---- Selection list
  void OnGridItem(SceneObject* item);
  void OnSelectorBackgroundClicked(SceneObject*);

  // ---- The army of one player
  void setArmyItem(SceneObject& slot, const std::string& id);
  void PutInSlot(std::size_t index, const std::string& id);
  void ChooseUnit(void (CombatLoaderPopup::*onSelected)(const std::string&));
  int getLoadoutIndex(const SceneObject& slot) const;
  void OnArmyItemClicked(SceneObject* slot);
  void OnEntitySelected(const std::string& name);
  void OnSetAllPressed();
  void OnSetAllSelected(const std::string& name);
  void OnSetDeckPressed(SceneObject* button);
  void OnSetDeckSelected(int deck);
  void OnSaveDeckSelected(SceneObject* button);
  void OnRecallDeckSelected(SceneObject* button);
  void OnSetArmyToCommanderPressed();
  void OnUseDebugDeckPressed();
  void OnArmyBackgroundClicked(SceneObject*);

  // ---- A new battle
  void OnStartCombat() { StartCombat(); }
  std::string ChooseMap() const;
  static std::string getCommander(const CombatLoaderPopupPlayer& player);
  static std::string getLayout(const CombatLoaderPopupPlayer& player, const std::string& commanderId,
                               bool randomForStress);
  static std::string getLoadout(const CombatLoaderPopupPlayer& player);
  CombatInstanceData::Player MakePlayer(const CombatLoaderPopupPlayer& player, std::int64_t uid,
                                        bool randomForStress) const;
  void AddAndMonitorPendingCombat(const std::string& battleKnobId);
  void onStartDebugCombat(bool isStarted);
  void FailToStart();
  void OnCombatManagerCombatAdded(const CombatManager::Combat& combat);

  // ---- Existing battles
  void OnGetCombats();
  void updateCombatsToJoin();
  void onGetDebugCombats(const engine::Json& battles);
  bool isObserver(std::size_t index) const;
  void OnJoinCombat();

  engine::Ref<toolkit::Label> MapLabel, BiomeLabel, MainBuilding, DefensiveBuilding, Skill;
  engine::Ref<SceneObject> MapIcon, BiomeIcon;
  engine::Ref<SceneObject> LongTimeButton, LongTimeIcon, StressTestButton, StressTestIcon, SaveForLoadTestButton,
      SaveForLoadTestIcon;
  engine::Ref<SceneObject> Selector, SelectorBackground;
  engine::Ref<SceneObject> Army, ArmyBackground, ArmyGrid, ArmyUseDebugIcon;
  engine::Ref<SceneObject> DeckButtons, SaveButtons, RecallButtons;  // each child's name contains its deck or slot
  engine::Ref<SceneObject> AvailableBattlesGrid;
  engine::Ref<CombatLoaderPopupPlayer> Player1, Player2;

  OnCallback m_onGridClickedCallback;
  std::string m_mapName, m_biomeName;  // at most one of them is set
  bool m_useLongTime = false;
  bool m_saveForLoadTest = false;
  engine::Ref<CombatLoaderPopupPlayer> m_editablePlayer;  // the player whose army is shown
  int m_currentLoadoutIndex = -1;
  std::array<std::string, 2> m_loadOutMemory;

  std::vector<engine::Json> m_battlesToJoin;
  bool m_enteringCombat = false;
  bool useComSim = false;  // whether the server runs battles of a human against the computer; SetupWindow turns it on
  std::string pendingDebugCombatBattleId;  // id of a battle that the server has not announced yet; otherwise empty
  Hux::Coroutines::Handle m_poll, m_monitor;
};
