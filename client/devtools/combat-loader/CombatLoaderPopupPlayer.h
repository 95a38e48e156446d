#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "toolkit/text/Label.h"

class CombatLoaderPopup;

// A number with arrows to decrease and increase it. Its value is stored on the device.
class CombatLoaderPopupSpinner : public engine::Component {
 public:
  void init(int startValue, std::string prefId, int id);
  int Value() const { return m_value; }

  static void describe(auto& type) {
    using Self = CombatLoaderPopupSpinner;
    Fields<&Self::LeftButton, &Self::RightButton, &Self::Label>(type);
  }

 private:
  void Change(int by);
  void OnLeftClicked(engine::SceneObject*) { Change(-1); }
  void OnRightClicked(engine::SceneObject*) { Change(1); }

  engine::Ref<engine::SceneObject> LeftButton, RightButton;
  engine::Ref<toolkit::Label> Label;
  std::string m_prefId;
  int m_value = 0;
  int m_id = 0;  // the player's number, 1 or 2
};

// The settings of one of the two players in CombatLoaderPopup: faction, human or computer, commander, army and levels.
// Each choice is stored on the device immediately, and offered again the next time.
class CombatLoaderPopupPlayer : public engine::Component {
 public:
  using Names = std::vector<std::string>;
  using SceneObject = engine::SceneObject;

  static constexpr const char* kNoLayout = "None";  // stands for the commander's own layout

  static constexpr const char* PREF_FACTION = "fac";
  static constexpr const char* PREF_TYPE = "typ";
  static constexpr const char* PREF_LAYOUT = "lay";
  static constexpr const char* PREF_COMMANDER = "cmd";
  static constexpr const char* PREF_LOADOUT = "lod";
  static constexpr const char* PREF_LEVEL = "lvl";
  static constexpr const char* PREF_SKILL_LEVEL = "skl";
  static constexpr const char* PREF_UNIT_LEVEL = "unl";
  static constexpr const char* PREF_DEBUGDECK = "ddk";
  static constexpr const char* PREF_GATE = "gt";

  void init(CombatLoaderPopup& parent, int id, const std::string& faction, const std::string& type);

  const std::string& CommanderId() const { return m_commanderId; }
  const std::string& FactionName() const { return m_faction; }
  const std::string& LayoutName() const { return m_layout; }
  int PlayerType() const;  // a PLAYER_TYPE_ value of PlayerManager
  int PlayerLevel() const { return Level->Value(); }
  int PlayerSkillLevel() const { return SkillLevel->Value(); }
  bool UseDebugDeck() const { return m_useDebugDeck; }  // whether the debug deck replaces the chosen army
  void SetUseDebugDeck(bool use);
  bool UseGate() const { return m_useGate; }
  void SetUseGate(bool use);
  std::string BaseLayout() const;  // empty if the player has no gate

  // Returns the ids of the chosen units, separated by commas. With `final`, returns the units for the battle in the
  // form "id|level": the debug deck if it is in use, otherwise the chosen units.
  std::string getLoadout(bool final) const;
  void setLoadout(const std::string& loadout);
  void setLoadout(std::size_t index, const std::string& id);
  bool setCommander(const std::string& name);  // by display name; also resets the army to the faction's starting army
  static Names GetLayoutNames(std::string_view faction);

  static void describe(auto& type) {
    using Self = CombatLoaderPopupPlayer;
    Fields<&Self::Faction, &Self::Type, &Self::Layout, &Self::Commander, &Self::FactionButton, &Self::TypeButton,
           &Self::LayoutButton, &Self::CommanderButton, &Self::ArmyButton, &Self::GateButton, &Self::GateIcon,
           &Self::Level, &Self::SkillLevel, &Self::UnitLevel, &Self::MainBuilding, &Self::DefensiveBuilding,
           &Self::Skills>(type);
  }

 private:
  void getCommanderNames();
  std::string ReadStored(const char* tag) const;
  void Store(const char* tag, const std::string& value) const;
  void Store(const char* tag, bool value) const;

  void OnFactionClicked(SceneObject*);
  void OnTypeClicked(SceneObject*);
  void OnLayoutClicked(SceneObject*);
  void OnCommanderClicked(SceneObject*);
  void OnArmyClicked(SceneObject*);
  void OnGateClicked(SceneObject*) { SetUseGate(!m_useGate); }
  void onFactionPicked(const std::string& faction);
  void onTypePicked(const std::string& type);
  void onLayoutPicked(const std::string& layout);
  void onCommanderPicked(const std::string& name);

  engine::Ref<toolkit::Label> Faction, Type, Layout, Commander, MainBuilding, DefensiveBuilding, Skills;
  engine::Ref<SceneObject> FactionButton, TypeButton, LayoutButton, CommanderButton, ArmyButton, GateButton, GateIcon;
  engine::Ref<CombatLoaderPopupSpinner> Level, SkillLevel, UnitLevel;

  engine::Ref<CombatLoaderPopup> m_parent;
  Names m_loadout;         // the unit id of each card
  Names m_commanderNames;  // commanders to choose from
  std::string m_faction, m_layout, m_commanderId, m_type;
  int m_id = 0;  // 1 or 2
  bool m_useDebugDeck = false;
  bool m_useGate = false;
};
