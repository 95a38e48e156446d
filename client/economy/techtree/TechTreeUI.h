#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/economy/techtree/TechTreeNodeView.h"
#include "client/sdk/rewards/SkillTreesDB.h"
#include "engine/scene/Component.h"
#include "toolkit/layout/Grid.h"

class CostButton;
class CTAButton;
struct Item;
struct BuildingData;

// Shows a skill tree: its nodes, the lines between them, and a popup for the tapped node.
class TechTreeUI : public engine::Component {
 public:
  using SkillTreeNode = Hux::Zentro::SkillTreeNode;
  using NodeLevel = Hux::Zentro::SkillTreeNodeLevel;
  using Nodes = std::vector<std::unique_ptr<TechTreeNode>>;  // row by row, each from left to right
  // The node's position, and the object it is relative to.
  using ShowPopupCallback = Hux::Action<const engine::Vector3&, engine::SceneObject*>;

  // `centerMarker`: the popup opens at its position.
  void Initialize(const std::shared_ptr<BuildingData>& building, const std::string& treeId,
                  engine::SceneObject* centerMarker, const ShowPopupCallback& onShowPopup,
                  const Hux::Action<>& onClosePopup);
  void SetTreeId(const std::string& treeId);  // shows another tree
  void RefreshAll();                          // call when the player's goods or research have changed
  void DebugCollectionsReport() const;        // logs how many nodes are shown
  static void DebugBuffsReport();             // logs the player's buffs for harvests

  // ---- The tree
  const Nodes& AllNodes() const { return m_allNodes; }
  const Nodes& BuildNodeTreeZentroByTreeId(const std::string& treeId);
  void LinkDependencies();
  const Nodes& BuildNodeTreeZentro();  // builds and links the nodes of the selected tree
  static void RefreshNodeStateZentro(TechTreeNode& node);
  static std::shared_ptr<Hux::Zentro::SkillTree> GetSkillTreeById(std::string_view treeId);  // null if unknown

  // ---- The selected node and its levels
  const SkillTreeNode* GetSelectedSkillTreeNode() const;  // null while no popup is open
  const NodeLevel* GetFirstLevelNodeData() const;         // or null
  const NodeLevel* GetHighestActiveNodeData() const;      // or null
  const NodeLevel* GetNextLevelNodeData() const;          // or null
  const NodeLevel* GetTargetNodeData() const;             // the level that can be researched next, or null

  // ---- Requirements of a level
  static bool IsLocked(const NodeLevel& level);
  static bool IsUnlockedAndUpgradable(const NodeLevel& level);
  static const std::vector<Hux::Zentro::RedeemerItem>& GetUpgradeCostForNodeLevel(const NodeLevel& level);
  static bool CanAffordCosts(const NodeLevel& level);
  static bool CanAffordNonSCCosts(const NodeLevel& level);  // ignores coins
  bool TechBuildingLevelSufficient(const NodeLevel& level) const;
  std::string GetBuildingLevelReqsWarning(const NodeLevel& level) const;  // empty if the level is sufficient
  static bool NodeBeingFinalized(const SkillTreeNode& node, std::int32_t& remaining);  // `remaining`: in seconds, or -1

  // ---- The popup
  void ShowPopup(TechTreeNodeView& view);
  void ClosePopup();
  void UpdatePopupContentsZentro();
  bool DoUpgradeZentro();  // performs the button's action; returns true if the backend was asked to complete research
  void OnClickUpgrade() { DoUpgradeZentro(); }
  void OnClickUseItem();
  void OnClickPopupBackground();

  static void describe(auto& type) {
    Fields<&TechTreeUI::TreeContainer, &TechTreeUI::PrefabPip, &TechTreeUI::PrefabLine, &TechTreeUI::ColorLocked,
           &TechTreeUI::ColorUnlocked, &TechTreeUI::ColorResearched, &TechTreeUI::ColWid, &TechTreeUI::TechWid,
           &TechTreeUI::PopupPanel, &TechTreeUI::TapCatcher, &TechTreeUI::PopupHeaderLabel,
           &TechTreeUI::PopupDescriptionLabel, &TechTreeUI::PopupDurationLabel, &TechTreeUI::PopupRequirementsLabel,
           &TechTreeUI::CostCardPrefab, &TechTreeUI::CostsContainer>(type);
    type.field("PopupUpgradeButton", &TechTreeUI::PopupUpgradeButton).ref("UpgradeButton");
    type.field("PopupUseItemButton", &TechTreeUI::PopupUseItemButton).ref("UseItemButton");
    type.method("OnClickUseItem", &TechTreeUI::OnClickUseItem);
    type.method("OnClickPopupBackground", &TechTreeUI::OnClickPopupBackground);
  }

 protected:
  void OnDestroy() override { DisposeViewNodes(); }

 private:
  std::shared_ptr<BuildingData> Building() const;  // the building's current record, or null
  void RenderTreeFromZentro();
  void RenderSingleNode(TechTreeNode& node);
  void RenderLine(TechTreeNodeView& from, const TechTreeNode& to);
  TechTreeNode* FindNode(std::string_view id) const;
  void DisposeViewNodes();
  void OnClickPipForZentro(engine::SceneObject* pip);

  engine::Ref<toolkit::Widget> TreeContainer;
  engine::Ref<engine::SceneObject> PrefabPip, PrefabLine;
  engine::Color ColorLocked, ColorUnlocked, ColorResearched;
  float ColWid = 100;  // twice the distance between columns
  float TechWid = 30;  // twice the distance between rows

  std::string selectedTreeId;
  Nodes m_allNodes;
  std::vector<std::unique_ptr<TechTreeNodeView>> m_views;  // in the order of m_allNodes
  std::string m_buildingId;
  engine::Ref<engine::SceneObject> centerMarkerRef;
  ShowPopupCallback OnShowPopup;
  Hux::Action<> OnClosePopup;

  // ---- The popup
  void SetPopupHeader(const std::string& text, const engine::Color& color);
  void SetPopupButton(std::string_view text, bool isPrimary, std::string_view icon = {});
  bool UpdateFinalizeState(const SkillTreeNode& node, bool& needsFurtherUpdates);
  engine::Routine UpdatePopupEachSecond();
  void UpdatePopupCosts(const NodeLevel* level);
  void MakeCostCard(const std::string& itemId, std::int64_t count);
  static std::int32_t RushPrice(std::int32_t seconds);
  void StartResearch(bool buyMissingSC);
  void OnUpgradeResult(const std::string& error, const Hux::Zentro::SkillTreesDB*);
  void OnFinalizeResult(const std::string& error, const Hux::Zentro::SkillTreesDB*) {
    EndTransaction("activate", error);
  }
  void OnRushResult(const std::string&) { RefreshAll(); }
  void EndTransaction(const char* action, const std::string& error);
  void OnDeficitPopupFindButton(CostButton* costButton);
  void OnDeficitGemRush();
  void OnItemUsed(const Item&, const engine::Value&, bool) { RefreshAll(); }
  bool onItemSelectorPopupBuyThrough(const engine::Value&) { return DoUpgradeZentro(); }

  engine::Ref<engine::SceneObject> PopupPanel, TapCatcher;
  engine::Ref<toolkit::Label> PopupHeaderLabel, PopupDescriptionLabel, PopupDurationLabel, PopupRequirementsLabel;
  engine::Ref<toolkit::Widget> PopupUpgradeButton, PopupUseItemButton;  // containers for the two buttons
  engine::Ref<CTAButton> m_upgradeButton;
  engine::Ref<engine::SceneObject> CostCardPrefab;
  engine::Ref<toolkit::Grid> CostsContainer;
  TechTreeNodeView* m_selectedNodeView = nullptr;  // null while no popup is open
  engine::RoutineHandle m_popupUpdater;            // runs while the popup shows a countdown
  bool m_pendingTransactionResponse = false;       // blocks further requests until the backend has replied
};
