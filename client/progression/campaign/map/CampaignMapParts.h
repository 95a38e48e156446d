#pragma once

#include <vector>

#include "client/ui/kit/CTAButton.h"
#include "client/ui/widgets/UIMaskedTextureRef.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/motion/Tween.h"

struct CampaignChapterConfig;

// Components in the templates of the campaign's map. They only hold the parts; the views of the map control them.

// The look of a battle for players of one faction.
class CampaignNodeState : public engine::Component {
 public:
  engine::Ref<toolkit::Widget> Root, Shared, Regular, Boss;  // either Regular or Boss is visible
  std::vector<engine::Ref<toolkit::Sprite>> Tintables, Locked;
  std::vector<engine::Ref<toolkit::Widget>> Selected;

  void ToggleIsRendering(bool on);
  void SetTint(const engine::Color& color, bool preserveAlpha);
  void ToggleSelected(bool on);
  void ToggleLocked(bool on);

  static void describe(auto& type) {
    Fields<&CampaignNodeState::Root, &CampaignNodeState::Shared, &CampaignNodeState::Regular, &CampaignNodeState::Boss,
           &CampaignNodeState::Tintables, &CampaignNodeState::Locked, &CampaignNodeState::Selected>(type);
  }
};

// A battle on the map. Those with `special` set in their config are bosses, and larger.
class CampaignNode : public engine::Component {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Vector3 = engine::Vector3;

  engine::Color ColorDisabled{1}, ColorEnabled{1}, ColorActive{1}, ColorCompleted{1};
  Vector3 ButtonFadeInStartRegular{0}, ButtonFadeInEndRegular{0}, RewardsFadeInStartRegular{0},
      RewardsFadeInEndRegular{0}, ButtonFadeInStartBoss{0}, ButtonFadeInEndBoss{0}, RewardsFadeInStartBoss{0},
      RewardsFadeInEndBoss{0};
  int ButtonFadeInTimeMSRegular = 0, RewardsFadeInTimeMSRegular = 0, ButtonFadeInTimeMSBoss = 0,
      RewardsFadeInTimeMSBoss = 0;
  Ref<toolkit::TextureWidget> CommanderMaskTexture;  // null: portraits are not masked
  Ref<Hux::UIMaskedTextureRef> CommanderIconTexture, CommanderIconDesaturatedTexture;
  std::vector<Ref<engine::SceneObject>> Stars;
  Ref<engine::SceneObject> StarsRoot, InfoButton, Rewards, FactionShared;
  Ref<::CTAButton> CTAButton;
  Ref<toolkit::Label> NodeName;
  Ref<toolkit::Sprite> WallPainting;
  Ref<toolkit::Grid> RewardsGrid;
  Ref<toolkit::Widget> SelectedRoot;
  Ref<CampaignNodeState> Tehlani, Kovant;
  std::vector<Ref<toolkit::Tween>> UIAnimations;

  static void describe(auto& type) {
    using Node = CampaignNode;
    Fields<&Node::ColorDisabled, &Node::ColorEnabled, &Node::ColorActive, &Node::ColorCompleted,
           &Node::ButtonFadeInStartRegular, &Node::ButtonFadeInEndRegular, &Node::RewardsFadeInStartRegular,
           &Node::RewardsFadeInEndRegular, &Node::ButtonFadeInStartBoss, &Node::ButtonFadeInEndBoss,
           &Node::RewardsFadeInStartBoss, &Node::RewardsFadeInEndBoss, &Node::ButtonFadeInTimeMSRegular,
           &Node::RewardsFadeInTimeMSRegular, &Node::ButtonFadeInTimeMSBoss, &Node::RewardsFadeInTimeMSBoss,
           &Node::CommanderMaskTexture, &Node::CommanderIconTexture, &Node::CommanderIconDesaturatedTexture,
           &Node::Stars, &Node::StarsRoot, &Node::CTAButton, &Node::InfoButton, &Node::Rewards, &Node::FactionShared,
           &Node::NodeName, &Node::WallPainting, &Node::RewardsGrid, &Node::SelectedRoot, &Node::Tehlani, &Node::Kovant,
           &Node::UIAnimations>(type);
  }
};

// The line between two battles.
class CampaignLine : public engine::Component {
 public:
  engine::Ref<toolkit::Widget> Enabled, Active, Disabled;  // looks for a completed, available or locked next battle
  engine::Ref<toolkit::ProgressBar> ProgressBar;

  static void describe(auto& type) {
    Fields<&CampaignLine::Enabled, &CampaignLine::Active, &CampaignLine::Disabled, &CampaignLine::ProgressBar>(type);
  }
};

// A tab that leads to a chapter.
class CampaignChapter : public engine::Component {
 public:
  engine::Ref<toolkit::Label> Label, SelectedLabel;
  engine::Ref<engine::SceneObject> Selected;
  const CampaignChapterConfig* Config = nullptr;

  void setState(const CampaignChapterConfig& chapter, int index, bool active);
  void select(bool active);

  static void describe(auto& type) {
    Fields<&CampaignChapter::Label, &CampaignChapter::SelectedLabel, &CampaignChapter::Selected>(type);
  }
};

// Shows how many battles have all their stars.
class CampaignMastery : public engine::Component {
 public:
  engine::Ref<toolkit::Label> Mastery;

  void updateState();

  static void describe(auto& type) { Fields<&CampaignMastery::Mastery>(type); }
};
