/*
 * Shows a hall's research window and keeps it in step with the game while it is open. Opening
 * begins with a request for the skill trees, and only an answer without an error leads to the
 * window itself. Setup copies the list of trees, and the position in that list then links a tab,
 * its button identifier and the tree shown in the embedded TechTreeUI. Later, node events refresh
 * the tree and the tab counts, while base updates also replace the building record on which the
 * upgrade button depends. Teardown clears the pointers that the other methods test.
 */
#include "client/economy/techtree/TechTreeWindow.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/economy/techtree/NoxSkillTreeManager.h"
#include "client/economy/techtree/TechTreeActions.h"
#include "client/economy/techtree/TechTreeUI.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/region/BaseManager.h"
#include "client/region/BuildingActions.h"
#include "client/region/BuildingWindow.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/sdk/rewards/SkillTreesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/ButtonIdentifier.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/view/Dispatcher.h"
#include "toolkit/input/Listener.h"

using Hux::Localizer;
using Hux::Zentro::SkillTree;
using Hux::Zentro::SkillTreesDB;

REGISTER_CLASS(TechTreeWindow, NoxPopup);

// Tapping the hall also activates finished research.
static void OpenHall(const std::shared_ptr<BuildingData>& building) {
  NoxSkillTreeManager& research = *NoxSkillTreeManager::Instance();
  if (research.HasResearchReady()) research.FinalizeSelectedNode({});
  TechTreeWindow::Open(building, /*debugMode=*/false, LocalPlayerUtils::Faction());
}
// Nothing calls OpenHall by name: this static object carries its address, together with the
// building type it serves.
static const BuildingWindow hall(BuildingConfig::TECH, GameElement::TECHTREE, &OpenHall);

// ---- Opening and closing

void TechTreeWindow::Open(const Building& building, bool debugMode, const std::string& faction) {
  // The lambda copies its captures because the answer can arrive after the caller's references
  // have ended. The copied shared pointer keeps the building record alive until then.
  NoxSkillTreeManager::Instance()->RequestGetSkillTree([=](const std::string& error, const SkillTreesDB*) {
    if (error.empty()) return InternalOpen(building, debugMode, faction);
    GenericModal::OpenSingle("ID_ERROR", Localizer::Substitute("ID_ERROR_WITH_TEXT", "text", error), "ID_UI_OKAY", {},
                             GenericModal::StyleColor::Primary);
  });
}

void TechTreeWindow::InternalOpen(const Building& building, bool debugMode, const std::string& faction) {
  // The values are matched to the fields of InitData by position, so the two orders must stay the
  // same.
  Show<TechTreeWindow>(InitData{debugMode, faction, building});
}

// Creates the tree view that SetupWindow uses without a null check, so this must run first. The
// view stays fully transparent until SetupWindow gives it a tree to show.
void TechTreeWindow::OnCreate() {
  m_techTree = Hux::Util::AddChild(ScrollContainer, TechTreeUIPrefab)->Get<TechTreeUI>();
  m_techTree->Owner().Get<toolkit::Widget>()->SetAlpha(0);
}

void TechTreeWindow::SetupWindow() {
  const auto* trees = Hux::Zentro::SkillTreesManager::Instance();
  // Copies shared pointers, so the index stored in each tab keeps its meaning even if the
  // database's own list changes while the window is open.
  if (trees) skillTreeList = trees->db.skillTrees;
  // front() below needs at least one tree. Throwing here, before m_instance is set, also keeps
  // Instance() from returning a window that was not set up.
  if (skillTreeList.empty()) {
    throw std::runtime_error("TechTreeWindow.SetupWindow failed -- no skill trees to display");
  }
  m_instance = this;
  m_building = Window::InitData<InitData>().buildingData;
  NoxPopup::SetupWindow();

  CenterOnChild->SetEnabled(false);
  m_techTree->Owner().Get<toolkit::Widget>()->SetAlpha(1);
  // Starts with the first tree, which has to agree with the tab selected below.
  m_techTree->Initialize(m_building, skillTreeList.front()->id, CenterOnMarker.Get(),
                         {this, &TechTreeWindow::OnTechTreePopupOpen}, {this, &TechTreeWindow::OnTechTreePopupClose});
  ShowUpgradeButton();
  InitTreeTabs();
  // Walks the tabs in the table, so it has to follow InitTreeTabs, which creates them.
  SetSelectedTab(0);
  PlaceTree();
  ScrollView->ResetPosition();

  Listen<BaseManager>(&BaseManager::onBaseUpdated, &TechTreeWindow::OnBaseUpdated);
  // One handler can serve all four events because it ignores the node id and refreshes everything.
  for (const auto event : {&NoxSkillTreeManager::OnNodeUnlocked, &NoxSkillTreeManager::OnNodeUpdated,
                           &NoxSkillTreeManager::OnNodeRushed, &NoxSkillTreeManager::OnNodeFinalized}) {
    Listen<NoxSkillTreeManager>(event, &TechTreeWindow::OnNodeChanged);
  }
}

// Updates the popup's countdown, which stops while another screen covers this one.
void TechTreeWindow::WindowReEntry() {
  NoxPopup::WindowReEntry();
  if (m_techTree) m_techTree->RefreshAll();
}

void TechTreeWindow::TeardownWindow() {
  NoxPopup::TeardownWindow();
  // A tree view that still exists means that the closing has not been announced yet. Clearing the
  // pointer below makes a second teardown silent and lets WindowReEntry skip its refresh.
  if (m_techTree) ReactiveViewLayer::Dispatcher::Dispatch(TechTreeWindowClosed{});
  m_techTree = nullptr;
  m_instance = nullptr;
}

// ---- A tab for each tree

void TechTreeWindow::InitTreeTabs() {
  // The tab already in the table serves as the template and counts as the first: with three trees,
  // two copies are added. Surplus tabs are not removed.
  engine::SceneObject* firstTab = TabTable->Find("TabButton");
  while (TabTable->Children().size() < skillTreeList.size()) Hux::Util::AddChild(TabTable, firstTab);
  ShowProgress();
}

// Runs again after each node change, so whatever it does to a tab must bear repeating. It relies
// on InitTreeTabs having made at least as many tabs as there are trees.
void TechTreeWindow::ShowProgress() {
  std::int32_t index = 0;
  for (const auto& tree : skillTreeList) {
    InitTabButton(*TabTable->Children()[index], *tree, index);
    ++index;
  }
}

void TechTreeWindow::InitTabButton(engine::SceneObject& tab, const SkillTree& tree, std::int32_t index) {
  // A node counts once, however high its level: active levels of 0, 1 and 3 give 2 learned nodes
  // out of 3.
  const auto learned =
      std::ranges::count_if(tree.nodes, [](const auto& node) { return node->GetHighestActiveLevel(); });
  Hux::Util::FindComponent<toolkit::Label>(&tab, "TabTitle")->SetText(tree.localizedName);
  Hux::Util::FindComponent<toolkit::Label>(&tab, "TabSubtext")
      ->SetText(Localizer::Substitute(
          "ID_BASIC_RATIO", {{"number1", std::to_string(learned)}, {"number2", std::to_string(tree.nodes.size())}}));
  // OnTreeTab reads this index back. GetOrAdd and the plain assignment of onClick keep one
  // identifier and one handler on the tab, even after many refreshes.
  tab.GetOrAdd<ButtonIdentifier>().value = index;
  toolkit::Listener::Get(tab).onClick = AudioClick::Add({this, &TechTreeWindow::OnTreeTab});
}

void TechTreeWindow::SetSelectedTab(std::int32_t index) {
  std::int32_t position = 0;
  for (const auto& tab : TabTable->Children()) {
    // A tab without a highlight is skipped but still counted, so that position keeps matching the
    // index of the tree.
    if (engine::SceneObject* highlight = tab->Find("Highlight")) highlight->SetActive(position == index);
    ++position;
  }
}

void TechTreeWindow::OnTreeTab(engine::SceneObject* tab) {
  const auto* identifier = tab->Get<ButtonIdentifier>();
  if (!identifier) return;
  // The cast turns a negative value into a huge one, so a single comparison covers both ends: with
  // two trees, -1 is refused just as 2 is.
  if (static_cast<std::size_t>(identifier->value) >= skillTreeList.size()) {
    return WylCommon::WylLogger::GetLogger<TechTreeWindow>().Error("Skill tree index is out of bounds");
  }
  SetSelectedTab(identifier->value);
  m_techTree->SetTreeId(skillTreeList[identifier->value]->id);
  // Without this, the new tree would appear at the scroll offset left by the previous one.
  ScrollView->ResetPosition();
}

// ---- The tree

// Places the tree to the right of the tabs, at the same height.
void TechTreeWindow::PlaceTree() {
  constexpr float kGap = 20;
  engine::SceneObject& tree = m_techTree->Owner();
  const auto width = static_cast<float>(TabTable->Find("TabButton")->Get<toolkit::Widget>()->Width());
  // The table and the tree can have different parents, so the height is converted into the space
  // of the tree's parent.
  const engine::Vector3 position = tree.Parent()->ToLocal(TabTable->Position());
  // With the table at x 100 and tabs 200 wide, the tree starts at 100 + 600 + 20 = 720.
  tree.SetLocalPosition({TabTable->LocalPosition().x + 3 * width + kGap, position.y, position.z});
}

// The popup opens at the marker, so the view centers on it.
void TechTreeWindow::OnTechTreePopupOpen(const engine::Vector3& nodePosition, engine::SceneObject* container) {
  constexpr float kRight = 170;
  CenterOnChild->SetEnabled(true);
  // The node's position is relative to its container, while the marker is placed relative to its
  // own parent, so the conversion goes through world space.
  const engine::Vector3 position = CenterOnMarker->Parent()->ToLocal(container->ToWorld(nodePosition));
  // A node at x 300 puts the marker at 470. The height is fixed at 0, so the row of the node makes
  // no difference to the centering.
  CenterOnMarker->SetLocalPosition({position.x + kRight, 0, position.z});
  CenterOnChild->CenterOn(CenterOnMarker.Get());
}

void TechTreeWindow::OnTechTreePopupClose() { CenterOnChild->SetEnabled(false); }

// Also runs shortly after the window opens, if the tap that opened it has activated finished research.
void TechTreeWindow::OnNodeChanged(const std::string&) {
  m_techTree->RefreshAll();
  ShowProgress();
}

// ---- The hall

void TechTreeWindow::ShowUpgradeButton() { m_upgradeBtn->SetActive(LocalBuildingUtils::IsUpgradable(*m_building)); }

void TechTreeWindow::OnBaseUpdated(const std::shared_ptr<BaseData>& base) {
  // Updates of other bases are ignored; the comparison is by pointer.
  if (base != LocalPlayerUtils::HomeBase()) return;
  // An update can bring new records, so the hall is looked up again by its id. If it is gone, the
  // window closes and m_building keeps its old value, which the other methods can still
  // dereference.
  const Building building = base->BuildingDataForEntityId(m_building->entityId);
  if (!building) return CloseWindow();
  m_building = building;
  ShowUpgradeButton();
  m_techTree->RefreshAll();
}

void TechTreeWindow::OnUpgradeClick() {
  AudioClick::Play();
  // Research that is still running blocks the upgrade too, and the player then gets a floating
  // text instead of the upgrade window.
  if (NoxSkillTreeManager::Instance()->HasAnyFinalizing()) {
    return FloatingTextManager::SpawnTextUI("ID_TECHTREE_CANTUPGRADEBLDG_FINALIZING");
  }
  ReactiveViewLayer::Dispatcher::Dispatch(ShowBuildingUpgradeUI{m_building->entityId});
}
