/*
 * Declares the popup that shows research trees as tabs, together with the data it is opened with
 * and the table that binds its prefab. Callers go through the static Open, and InitData carries
 * their arguments to the instance. The overridden methods follow the life of the popup: OnCreate
 * builds the tree view, SetupWindow fills it and TeardownWindow lets go of it. Between the last
 * two, Instance() gives access to the open window.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/region/data/BuildingData.h"
#include "client/rules/Factions.h"
#include "client/ui/kit/NoxPopup.h"
#include "toolkit/scroll/CenterOnChild.h"

class TechTreeUI;
struct BaseData;
namespace Hux::Zentro {
struct SkillTree;
}

// The window of a research hall: one skill tree at a time, and a button to upgrade the hall.
class TechTreeWindow : public NoxPopup {
 public:
  using Building = std::shared_ptr<BuildingData>;
  // InternalOpen fills these fields by position, so reordering them means changing it as well.
  // SetupWindow reads only the building.
  struct InitData {
    bool IsDebugMode = false;
    std::string faction = Factions::Tehlani;
    Building buildingData;
  };

  // Opens the window once the trees are loaded, or tells the player why they are not.
  static void Open(const Building& building, bool debugMode, const std::string& faction);
  static TechTreeWindow* Instance() { return m_instance.Get(); }  // null while it is not open

  void SetupWindow() override;
  void WindowReEntry() override;
  void TeardownWindow() override;

  // The object must carry the ButtonIdentifier that InitTabButton put on it; without one the tap
  // has no effect.
  void OnTreeTab(engine::SceneObject* tab);
  void OnUpgradeClick();
  void OnClickClose() { CloseWindow(); }

  static void describe(auto& type) {
    Fields<&TechTreeWindow::TechTreeUIPrefab, &TechTreeWindow::ScrollView, &TechTreeWindow::ScrollContainer,
           &TechTreeWindow::CenterOnChild, &TechTreeWindow::CenterOnMarker, &TechTreeWindow::TabTable>(type);
    // Bound under the name UpgradeButton, which differs from the name of the field.
    type.field("m_upgradeBtn", &TechTreeWindow::m_upgradeBtn).ref("UpgradeButton");
    type.method("OnUpgradeClick", &TechTreeWindow::OnUpgradeClick);
    type.method("OnClickClose", &TechTreeWindow::OnClickClose);
  }

 protected:
  void OnCreate() override;

 private:
  static void InternalOpen(const Building& building, bool debugMode, const std::string& faction);
  void InitTreeTabs();
  void ShowProgress();
  void InitTabButton(engine::SceneObject& tab, const Hux::Zentro::SkillTree& tree, std::int32_t index);
  void SetSelectedTab(std::int32_t index);
  void PlaceTree();
  void OnBaseUpdated(const std::shared_ptr<BaseData>& base);
  void ShowUpgradeButton();
  void OnNodeChanged(const std::string& nodeId);
  void OnTechTreePopupOpen(const engine::Vector3& nodePosition, engine::SceneObject* container);
  void OnTechTreePopupClose();

  // Set once SetupWindow has found trees to show, and cleared in TeardownWindow.
  static inline engine::Ref<TechTreeWindow> m_instance;

  engine::Ref<engine::SceneObject> TechTreeUIPrefab, ScrollContainer, CenterOnMarker, TabTable;
  engine::Ref<toolkit::ScrollView> ScrollView;
  engine::Ref<toolkit::CenterOnChild> CenterOnChild;
  // Null before OnCreate and after TeardownWindow.
  engine::Ref<TechTreeUI> m_techTree;
  engine::Ref<engine::SceneObject> m_upgradeBtn;

  // Replaced when the home base is updated. A missing building closes the window instead of being
  // stored here as null.
  Building m_building;
  std::vector<std::shared_ptr<Hux::Zentro::SkillTree>> skillTreeList;  // in the order of the tabs
};
