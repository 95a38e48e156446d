#pragma once

#include <string>
#include <vector>

#include "client/rules/ave/AvEData.h"
#include "client/ui/view/TransitionSlideOutIn.h"
#include "engine/anim/Curve.h"
#include "engine/assets/Asset.h"
#include "engine/core/Class.h"
#include "engine/core/Math.h"
#include "engine/render/Material.h"

struct AvEBriefingRoomConfig {
  float DifficultySelectTransitionDuration = 0;
  engine::Vector3 BossGridOffsetDefault{0};           // position of the bosses on the first page
  engine::Vector3 BossGridOffsetDifficultySelect{0};  // position of the bosses on the second page

  static void describe(auto& type) {
    Fields<&AvEBriefingRoomConfig::DifficultySelectTransitionDuration, &AvEBriefingRoomConfig::BossGridOffsetDefault,
           &AvEBriefingRoomConfig::BossGridOffsetDifficultySelect>(type);
  }
};

// The animation after the player has chosen a reward.
struct AvEBuffSelectConfig {
  float FloatingTextOffset = 0.5f;  // vertical position of the message, as a fraction of the screen's height
  int FloatingTextSize = 40;
  float FadeOutDelay = 0;     // seconds before the other options fade out
  float FadeOutDuration = 0;  // seconds that the fade takes
  float CloseDelay = 0;       // seconds from the start of the fade until the window closes

  static void describe(auto& type) {
    Fields<&AvEBuffSelectConfig::FloatingTextOffset, &AvEBuffSelectConfig::FloatingTextSize,
           &AvEBuffSelectConfig::FadeOutDelay, &AvEBuffSelectConfig::FadeOutDuration, &AvEBuffSelectConfig::CloseDelay>(
        type);
  }
};

// Settings for islands of one type. Offsets are from the island, in world units unless noted otherwise.
struct AvENodeUIConfig {
  std::string Name;
  engine::Vector3 PlayerOffset{0};  // position of the participant's tent
  engine::Vector3 OverlayOffset{0};
  float OverlayOffsetStrat = 0;  // UI units upward, in the strategy view
  engine::Vector3 GuitarPickOffset{0};
  engine::Vector3 SelectionOffset{0};
  engine::Vector2 OverlayInfoOffset{0};  // in UI units
  engine::Vector3 ReticleScale{1};
  std::string PrimaryLabel, SecondaryLabel;  // text IDs for the island's card

  static void describe(auto& type) {
    Fields<&AvENodeUIConfig::Name, &AvENodeUIConfig::PlayerOffset, &AvENodeUIConfig::OverlayOffset,
           &AvENodeUIConfig::OverlayOffsetStrat, &AvENodeUIConfig::GuitarPickOffset, &AvENodeUIConfig::SelectionOffset,
           &AvENodeUIConfig::OverlayInfoOffset, &AvENodeUIConfig::ReticleScale, &AvENodeUIConfig::PrimaryLabel,
           &AvENodeUIConfig::SecondaryLabel>(type);
  }
};

// Look and timing of the mode that the members of an alliance play together. Times are in seconds, sizes in screen
// units; offsets are in world units unless their name contains "UI" or "HUD".
class AvEUIConfig : public engine::Asset {
 public:
  using Vector3 = engine::Vector3;
  using Color = engine::Color;

  AvEBriefingRoomConfig BriefingRoomConfig;
  AvEBuffSelectConfig BuffSelectConfig;

  // ---- Replay
  float baseTimePerMoment = 0.5f;
  float maxReplayTime = 5;
  float initialReplayDelay = 0.5f, endReplayDelay = 1;
  // Maps a moment's fraction of the full replay time to its fraction of the shortened replay.
  engine::Curve replayTimeCurve = engine::Curve::Linear(0, 0, 1, 1);

  // ---- Fog
  float FogRevealSpeed = 0.5f;             // transitions per second
  float FogRevealTowerDelayFactor = 0.5f;  // delay per hex of distance from a tower, in transition durations
  engine::Curve FogRevealTowerAnimationCurve = engine::Curve::Linear(0, 0, 1, 1);

  // ---- Choosing commanders
  int CommanderSelectSlotWidth = 170;
  int CommanderSelectSlotCount = 3;
  int CommanderSelectFeaturedTroopsCardSize = 128;
  int CommanderSelectFeaturedTroopsMinRows = 4;
  int CommanderSelectFeaturedTroopsPerRow = 4;

  // ---- HUD
  int HUDBossGridSpacing = 80;
  float HUDBossScale = 0.5f;
  int CommanderSidebarCardSize = 80;
  int HUDCommanderSidebarViewHeightOffset = -84;
  float HUDUndiscoveredBossAlpha = 0.5f;
  float BookmarkOffset = 0;
  float PlayerNameOffset = 0, PlayerNameOffsetUI = 0, CombatPlayerNameOffsetUI = 0;
  float StratIconZoomThreshold = 0;  // zoom from which icons shrink
  float StratIconScaleMin = 1, StratIconScaleMax = 1;

  // ---- Random variation of islands
  float IslandOffsetMin = 1, IslandOffsetMax = 10;
  float IslandScaleMin = 0.8f, IslandScaleMax = 1.5f;
  float IslandStretchMax = 1.5f;
  float TowerAdjacentNodeOffset = 10;

  // ---- Vines between islands
  Vector3 VineScale{1};
  float VineHeightOffset = 0, VineHeightOffsetForTower = 0;
  float VineAnchorOffsetForTower = 0;  // distance between a tower and the end of a vine

  // ---- The rest of the map
  float NPCPartialAnimSpeed = 0.4f;  // animation speed of enemies that cannot be attacked yet
  float AttackRadiusScale = 25;
  Color AttackValidColor, AttackInvalidColor, MoveColor, PersistentRadiusColor;
  engine::Held<engine::Material> OutlineMaterial;
  Vector3 GlowOffset{0}, ReticleOffset{0};
  float PostCombatRevealDelay = 0.6f;  // seconds after the return to the map until it shows the battle's outcome
  float BossNodeInfoOverlayIconScale = 0.85f;

  // ---- Bobbing of islands: see VFXBobController
  float IslandBobTemporalOffsetMax = 0;
  float IslandBobPeriod = 0;
  float IslandBobMagnitude = 0;
  Vector3 IslandBobRotationMultiplier{0};
  float TowerBobMagnitude = 0;
  Vector3 TowerBobRotationMultiplier{0};

  // ---- Briefing room
  int BriefingRoomBossGridSpacing = 80;
  int BriefingRoomLeaderboardWidth = 400, BriefingRoomLeaderboardHeight = 464;
  int BriefingRoomLeaderboardModalHeight = 360;
  int BriefingRoomLeaderboardEntryHeight = 90;
  float BriefingRoomBossGridScale = 1, DifficultySelectBossGridScale = 1;

  // ---- Reward details
  int RewardDetailsScrollerWidth = 1050, RewardDetailsScrollerHeight = 450;
  int RewardDetailsEntryHeight = 110;
  int RewardDetailsTabWidth = 250, RewardDetailsTabHeight = 64;
  int RewardDetailsTabFontSize = 32;
  int RewardDetailsTabMargin = 10;
  int RewardDetailsTabBarWidth = 1120;
  std::string RewardDetailsTabSprite;
  ReactiveViewLayer::TransitionSlideOutInConfig RewardDetailsTransitionConfig;

  // ---- Other windows
  int NodeLogScrollerWidth = 720, NodeLogScrollerHeight = 380;
  int NodeLogEntryHeight = 125;
  int FeaturedTroopsCardSize = 128;
  int FeaturedTroopsPerRow = 4, FeaturedTroopsMinRows = 4;

  std::vector<AvENodeUIConfig> NodeConfigs;  // in the order of AvE::NodeType
  // Returns the settings for a type of island, or the defaults if it has no entry.
  const AvENodeUIConfig& GetNodeConfig(AvE::NodeType type) const;

  // ---- Intro cinematic
  Vector3 worldOffset{0, 80, 0};  // offset of the portraits from their bosses
  engine::Vector2 uiOffset{0, 18};
  Vector3 geoOffset{-916, -40, -809};  // the scene's offset from the camera

  // ---- Overview
  int OverviewTabWidth = 165, OverviewTabHeight = 64;
  int OverviewTabFontSize = 32;
  int OverviewTabMargin = 6;
  int OverviewTabBarWidth = 1084;
  int OverviewBossGridSpacing = 80;
  float OverviewBossGridScale = 1;
  int OverviewGridRowHeight = 52, OverviewGridColumnWidth = 98;
  std::string myTeamTabSprite;

  // ---- Explanation of the mode
  int AvETextInfoScrollerViewWidth = 1000, AvETextInfoScrollViewHeight = 550;

  static const AvEUIConfig& Instance();

  static void describe(auto& type) {
    Fields<&AvEUIConfig::BriefingRoomConfig, &AvEUIConfig::BuffSelectConfig, &AvEUIConfig::baseTimePerMoment,
           &AvEUIConfig::maxReplayTime, &AvEUIConfig::initialReplayDelay, &AvEUIConfig::endReplayDelay,
           &AvEUIConfig::replayTimeCurve, &AvEUIConfig::FogRevealSpeed, &AvEUIConfig::FogRevealTowerDelayFactor,
           &AvEUIConfig::FogRevealTowerAnimationCurve, &AvEUIConfig::CommanderSelectSlotWidth,
           &AvEUIConfig::CommanderSelectSlotCount, &AvEUIConfig::CommanderSelectFeaturedTroopsCardSize,
           &AvEUIConfig::CommanderSelectFeaturedTroopsMinRows, &AvEUIConfig::CommanderSelectFeaturedTroopsPerRow,
           &AvEUIConfig::HUDBossGridSpacing, &AvEUIConfig::HUDBossScale, &AvEUIConfig::CommanderSidebarCardSize,
           &AvEUIConfig::HUDCommanderSidebarViewHeightOffset, &AvEUIConfig::HUDUndiscoveredBossAlpha,
           &AvEUIConfig::BookmarkOffset, &AvEUIConfig::PlayerNameOffset, &AvEUIConfig::PlayerNameOffsetUI,
           &AvEUIConfig::CombatPlayerNameOffsetUI, &AvEUIConfig::StratIconZoomThreshold,
           &AvEUIConfig::StratIconScaleMin, &AvEUIConfig::StratIconScaleMax, &AvEUIConfig::IslandOffsetMin,
           &AvEUIConfig::IslandOffsetMax, &AvEUIConfig::IslandScaleMin, &AvEUIConfig::IslandScaleMax,
           &AvEUIConfig::IslandStretchMax, &AvEUIConfig::TowerAdjacentNodeOffset, &AvEUIConfig::VineScale,
           &AvEUIConfig::VineHeightOffset, &AvEUIConfig::VineHeightOffsetForTower,
           &AvEUIConfig::VineAnchorOffsetForTower, &AvEUIConfig::NPCPartialAnimSpeed, &AvEUIConfig::AttackRadiusScale,
           &AvEUIConfig::AttackValidColor, &AvEUIConfig::AttackInvalidColor, &AvEUIConfig::MoveColor,
           &AvEUIConfig::PersistentRadiusColor, &AvEUIConfig::OutlineMaterial, &AvEUIConfig::GlowOffset,
           &AvEUIConfig::ReticleOffset, &AvEUIConfig::PostCombatRevealDelay, &AvEUIConfig::BossNodeInfoOverlayIconScale,
           &AvEUIConfig::IslandBobTemporalOffsetMax, &AvEUIConfig::IslandBobPeriod, &AvEUIConfig::IslandBobMagnitude,
           &AvEUIConfig::IslandBobRotationMultiplier, &AvEUIConfig::TowerBobMagnitude,
           &AvEUIConfig::TowerBobRotationMultiplier, &AvEUIConfig::BriefingRoomBossGridSpacing,
           &AvEUIConfig::BriefingRoomLeaderboardWidth, &AvEUIConfig::BriefingRoomLeaderboardHeight,
           &AvEUIConfig::BriefingRoomLeaderboardModalHeight, &AvEUIConfig::BriefingRoomLeaderboardEntryHeight,
           &AvEUIConfig::BriefingRoomBossGridScale, &AvEUIConfig::DifficultySelectBossGridScale,
           &AvEUIConfig::RewardDetailsScrollerWidth, &AvEUIConfig::RewardDetailsScrollerHeight,
           &AvEUIConfig::RewardDetailsEntryHeight, &AvEUIConfig::RewardDetailsTabWidth,
           &AvEUIConfig::RewardDetailsTabHeight, &AvEUIConfig::RewardDetailsTabFontSize,
           &AvEUIConfig::RewardDetailsTabMargin, &AvEUIConfig::RewardDetailsTabBarWidth,
           &AvEUIConfig::RewardDetailsTabSprite, &AvEUIConfig::RewardDetailsTransitionConfig,
           &AvEUIConfig::NodeLogScrollerWidth, &AvEUIConfig::NodeLogScrollerHeight, &AvEUIConfig::NodeLogEntryHeight,
           &AvEUIConfig::FeaturedTroopsCardSize, &AvEUIConfig::FeaturedTroopsPerRow,
           &AvEUIConfig::FeaturedTroopsMinRows, &AvEUIConfig::NodeConfigs, &AvEUIConfig::worldOffset,
           &AvEUIConfig::uiOffset, &AvEUIConfig::geoOffset, &AvEUIConfig::OverviewTabWidth,
           &AvEUIConfig::OverviewTabHeight, &AvEUIConfig::OverviewTabFontSize, &AvEUIConfig::OverviewTabMargin,
           &AvEUIConfig::OverviewTabBarWidth, &AvEUIConfig::OverviewBossGridSpacing,
           &AvEUIConfig::OverviewBossGridScale, &AvEUIConfig::OverviewGridRowHeight,
           &AvEUIConfig::OverviewGridColumnWidth, &AvEUIConfig::myTeamTabSprite,
           &AvEUIConfig::AvETextInfoScrollerViewWidth, &AvEUIConfig::AvETextInfoScrollViewHeight>(type);
  }
};
