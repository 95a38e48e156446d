#pragma once

#include "engine/anim/Curve.h"
#include "engine/assets/Asset.h"
#include "engine/core/Math.h"

// How the results of a battle are shown, step by step: colors, durations in seconds, and scales. Curves map the time of
// an animation to its progress.
struct CombatOutroConfig : engine::Asset {
  using Color = engine::Color;
  using Curve = engine::Curve;

  bool AutoClose = true;
  Color LeftColorTop{1, 1, 1, 1}, LeftColorBase{0, 0, 1, 1}, RightColorTop{1, 1, 1, 1}, RightColorBase{1, 0, 0, 1};
  Color NeutralColorTop{1, 1, 1, 1}, NeutralColorBase{0.5f, 0.5f, 0.5f, 1};
  float IntroDelay = 0, RewardsTimeout = 3, BackgroundFadeInDur = 0.2f, BackgroundFadeInAlpha = 1;
  float BeatBackgroundDur = 0.2f, NamesIntroDur = 0.2f, NamesFadeInDur = 0.1f, CommanderSmashDist = 150;
  float BeatNamesDur = 0.5f;
  Curve CommanderSmashCurve = Curve::Linear(0, 0, 1, 1);
  float VsIntroDur = 0.2f, VsScaleStart = 3, VsScaleEnd = 1, VsShockwaveScale = 1, SmashGlowScaleMin = 0;
  float SmashGlowScaleMax = 3, SmashGlowRotRate = 20, SmashGlowDur = 1;
  Curve SmashGlowScaleCurve = Curve::Linear(0, 0, 1, 1);
  float BeatVsDur = 0.2f, TowerGroupMoveDist = 30, TowerGroupIntroDur = 0.2f, BeatTowerGroupDur = 1;
  float CrossOffAnimDur = 0.2f, CrossOffStartScale = 3, CrossOffEndScale = 1;
  Color CrossOffColor{1, 1, 1, 1};
  float SideTowerShockwaveScale = 1, MidTowerShockwaveScale = 2, BeatCrossOff = 0.3f, CrossOffTeamSwitchDelay = 0.5f;
  float CrossOffEndDur = 0.5f, WinLabelDur = 0.2f, WinLabelScaleStart = 3, WinLabelScaleEnd = 1;
  float WinShockwaveScale = 1, BeatWinDur = 1, BeatRewardsLabel = 0.2f, RewardsLabelDur = 0.2f, BeatGlowDur = 0.2f;
  float RewardsGlowDur = 0.2f;
  engine::Vector3 RewardsGlowScaleStart{1}, RewardsGlowScaleEnd{1};
  float RewardsStartScale = 3, RewardsScale = 1, RewardsStartScaleMulti = 3, RewardsScaleMulti = 1;
  float RewardsSpacing = 60, RewardsDropDist = 40, RewardsSpreadFactor = 1, RewardsDropDur = 0.5f;
  float RewardsShowDelay = 0.15f, RewardsCollectDelay = 0.15f, RewardsMotionDur = 0.7f;
  int RewardsMax = 7, RewardsMaxMulti = 4;
  float ExitDelay = 0.5f;
  Curve RewardsFadeOutCurve = Curve::Linear(0, 0, 1, 1);
  Curve RewardsOverflowFadeInOutCurve = Curve::Linear(0, 0, 1, 1);

  static void describe(auto& type) {
    Fields<&CombatOutroConfig::AutoClose, &CombatOutroConfig::LeftColorTop, &CombatOutroConfig::LeftColorBase,
           &CombatOutroConfig::RightColorTop, &CombatOutroConfig::RightColorBase, &CombatOutroConfig::NeutralColorTop,
           &CombatOutroConfig::NeutralColorBase, &CombatOutroConfig::IntroDelay, &CombatOutroConfig::RewardsTimeout,
           &CombatOutroConfig::BackgroundFadeInDur, &CombatOutroConfig::BackgroundFadeInAlpha,
           &CombatOutroConfig::BeatBackgroundDur, &CombatOutroConfig::NamesIntroDur, &CombatOutroConfig::NamesFadeInDur,
           &CombatOutroConfig::CommanderSmashDist, &CombatOutroConfig::BeatNamesDur,
           &CombatOutroConfig::CommanderSmashCurve, &CombatOutroConfig::VsIntroDur, &CombatOutroConfig::VsScaleStart,
           &CombatOutroConfig::VsScaleEnd, &CombatOutroConfig::VsShockwaveScale, &CombatOutroConfig::SmashGlowScaleMin,
           &CombatOutroConfig::SmashGlowScaleMax, &CombatOutroConfig::SmashGlowRotRate,
           &CombatOutroConfig::SmashGlowDur, &CombatOutroConfig::SmashGlowScaleCurve, &CombatOutroConfig::BeatVsDur,
           &CombatOutroConfig::TowerGroupMoveDist, &CombatOutroConfig::TowerGroupIntroDur,
           &CombatOutroConfig::BeatTowerGroupDur, &CombatOutroConfig::CrossOffAnimDur,
           &CombatOutroConfig::CrossOffStartScale, &CombatOutroConfig::CrossOffEndScale,
           &CombatOutroConfig::CrossOffColor, &CombatOutroConfig::SideTowerShockwaveScale,
           &CombatOutroConfig::MidTowerShockwaveScale, &CombatOutroConfig::BeatCrossOff,
           &CombatOutroConfig::CrossOffTeamSwitchDelay, &CombatOutroConfig::CrossOffEndDur,
           &CombatOutroConfig::WinLabelDur, &CombatOutroConfig::WinLabelScaleStart,
           &CombatOutroConfig::WinLabelScaleEnd, &CombatOutroConfig::WinShockwaveScale, &CombatOutroConfig::BeatWinDur,
           &CombatOutroConfig::BeatRewardsLabel, &CombatOutroConfig::RewardsLabelDur, &CombatOutroConfig::BeatGlowDur,
           &CombatOutroConfig::RewardsGlowDur, &CombatOutroConfig::RewardsGlowScaleStart,
           &CombatOutroConfig::RewardsGlowScaleEnd, &CombatOutroConfig::RewardsStartScale,
           &CombatOutroConfig::RewardsScale, &CombatOutroConfig::RewardsStartScaleMulti,
           &CombatOutroConfig::RewardsScaleMulti, &CombatOutroConfig::RewardsSpacing,
           &CombatOutroConfig::RewardsDropDist, &CombatOutroConfig::RewardsSpreadFactor,
           &CombatOutroConfig::RewardsDropDur, &CombatOutroConfig::RewardsShowDelay,
           &CombatOutroConfig::RewardsCollectDelay, &CombatOutroConfig::RewardsMotionDur,
           &CombatOutroConfig::RewardsMax, &CombatOutroConfig::RewardsMaxMulti, &CombatOutroConfig::ExitDelay,
           &CombatOutroConfig::RewardsFadeOutCurve, &CombatOutroConfig::RewardsOverflowFadeInOutCurve>(type);
  }
};
