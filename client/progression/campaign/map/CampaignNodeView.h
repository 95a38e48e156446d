#pragma once

#include <string>
#include <utility>
#include <vector>

#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/campaign/map/CampaignMapParts.h"

struct CampaignConfig;

// Shows a battle of the campaign on the map: the enemy and the stars, and while it is selected also its rewards and the
// button that starts it. The map's objects are reused for other battles while the map is dragged.
class CampaignNodeView {
 public:
  using NodeState = CampaignManager::NodeState;
  using OpenInfo = Hux::Action<engine::SceneObject*, const CampaignConfig&>;
  using Begin = Hux::Action<NodeState, const CampaignConfig&>;

  CampaignNodeView(OpenInfo openInfo, Begin begin) : m_openInfoCB(std::move(openInfo)), m_ctaCB(std::move(begin)) {}
  ~CampaignNodeView() { Dispose(); }
  CampaignNodeView(const CampaignNodeView&) = delete;
  void Dispose();  // releases the object, and stops following the player's progress

  const CampaignConfig* Config = nullptr;  // null until init
  engine::Ref<::CampaignNode> CampaignNode;
  std::vector<std::string> Next;  // the battles that follow
  NodeState State = NodeState::Locked;

  // Shows the battle `config` on `node`, not selected, and keeps it up to date with the player's progress.
  void init(::CampaignNode& node, const CampaignConfig& config, bool loadPortrait);
  void initForInfo();  // shows only the enemy
  void updateState();  // reads the player's progress; updateVisualState shows it
  void updateVisualState(bool isSelected);
  void selected(bool active);
  void AnimateStar(int starIndex);  // lets a new star appear; the first one is 0
  int calcStars() const;

 private:
  bool IsSpecial() const;
  bool IsDisabled() const { return State == NodeState::RequirementLocked || State == NodeState::Locked; }
  void ApplyBossLayout();
  void LoadPortrait(bool loadPortrait);
  void ShowPortrait();
  void ShowPainting();
  void ShowStars();
  void InitRewards();
  void AddRewards(const std::vector<RedeemerObject>& rewards, bool isClaimed);
  void FadeInParts() const;
  static engine::Routine Sparkle(engine::Ref<engine::SceneObject> star, bool isSpecial);
  void OnCampaignChanged();
  void OnOpenInfo(engine::SceneObject*) { m_openInfoCB(&CampaignNode->Owner(), *Config); }
  void OnCTAClicked() { m_ctaCB(State, *Config); }

  OpenInfo m_openInfoCB;
  Begin m_ctaCB;
  engine::Ref<CampaignNodeState> m_nodeState;  // the part of CampaignNode for the player's faction
  bool m_adjustedDepth = false;                // whether the buttons have been raised
};
