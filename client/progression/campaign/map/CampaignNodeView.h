#pragma once

#include <string>
#include <vector>

#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/campaign/map/CampaignMapParts.h"

struct CampaignConfig;

// Shows a battle of the campaign on one of the map's objects, which it can exchange for others as the map is dragged:
// who waits there, how many stars it has, and, while it is selected, what it pays and the button that begins it.
class CampaignNodeView {
 public:
  using NodeState = CampaignManager::NodeState;
  using OpenInfo = Hux::Action<engine::SceneObject*, const CampaignConfig&>;
  using Begin = Hux::Action<NodeState, const CampaignConfig&>;

  CampaignNodeView(OpenInfo openInfo, Begin begin) : m_openInfoCB(std::move(openInfo)), m_ctaCB(std::move(begin)) {}
  ~CampaignNodeView() { Dispose(); }
  CampaignNodeView(const CampaignNodeView&) = delete;
  void Dispose();  // it lets go of the object, and does not follow the player's progress any more

  const CampaignConfig* Config = nullptr;  // until it is bound
  engine::Ref<::CampaignNode> CampaignNode;
  std::vector<std::string> Next;  // the battles that follow
  NodeState State = NodeState::Locked;

  // From now on it shows that battle there, not selected.
  void init(::CampaignNode& node, const CampaignConfig& config, bool loadPortrait);
  void initForInfo();  // only who waits there
  void updateState();  // what the player has reached; seen at the next look
  void updateVisualState(bool isSelected);
  void selected(bool active);
  void AnimateStar(int starIndex);  // from 0: it comes in
  int calcStars() const;

 private:
  bool IsSpecial() const;
  bool IsDisabled() const { return State == NodeState::RequirementLocked || State == NodeState::Locked; }
  void FitToKind();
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
  engine::Ref<CampaignNodeState> m_nodeState;  // of the player's side
  bool m_adjustedDepth = false;                // of the button, once
};
