#pragma once

#include "engine/anim/Curve.h"
#include "engine/assets/Asset.h"
#include "engine/core/Math.h"

// How the outcome of a battle is shown, beat by beat: colors, seconds, and how large things are. A curve says how much
// of the way is done.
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
  Curve RewardsFadeOutCurve = Curve::Linear(0, 0, 1, 1), RewardsOverflowFadeInOutCurve = Curve::Linear(0, 0, 1, 1);

  static void describe(auto& type) {
    type.field("AutoClose", &CombatOutroConfig::AutoClose);
    type.field("LeftColorTop", &CombatOutroConfig::LeftColorTop);
    type.field("LeftColorBase", &CombatOutroConfig::LeftColorBase);
    type.field("RightColorTop", &CombatOutroConfig::RightColorTop);
    type.field("RightColorBase", &CombatOutroConfig::RightColorBase);
    type.field("NeutralColorTop", &CombatOutroConfig::NeutralColorTop);
    type.field("NeutralColorBase", &CombatOutroConfig::NeutralColorBase);
    type.field("IntroDelay", &CombatOutroConfig::IntroDelay);
    type.field("RewardsTimeout", &CombatOutroConfig::RewardsTimeout);
    type.field("BackgroundFadeInDur", &CombatOutroConfig::BackgroundFadeInDur);
    type.field("BackgroundFadeInAlpha", &CombatOutroConfig::BackgroundFadeInAlpha);
    type.field("BeatBackgroundDur", &CombatOutroConfig::BeatBackgroundDur);
    type.field("NamesIntroDur", &CombatOutroConfig::NamesIntroDur);
    type.field("NamesFadeInDur", &CombatOutroConfig::NamesFadeInDur);
    type.field("CommanderSmashDist", &CombatOutroConfig::CommanderSmashDist);
    type.field("BeatNamesDur", &CombatOutroConfig::BeatNamesDur);
    type.field("CommanderSmashCurve", &CombatOutroConfig::CommanderSmashCurve);
    type.field("VsIntroDur", &CombatOutroConfig::VsIntroDur);
    type.field("VsScaleStart", &CombatOutroConfig::VsScaleStart);
    type.field("VsScaleEnd", &CombatOutroConfig::VsScaleEnd);
    type.field("VsShockwaveScale", &CombatOutroConfig::VsShockwaveScale);
    type.field("SmashGlowScaleMin", &CombatOutroConfig::SmashGlowScaleMin);
    type.field("SmashGlowScaleMax", &CombatOutroConfig::SmashGlowScaleMax);
    type.field("SmashGlowRotRate", &CombatOutroConfig::SmashGlowRotRate);
    type.field("SmashGlowDur", &CombatOutroConfig::SmashGlowDur);
    type.field("SmashGlowScaleCurve", &CombatOutroConfig::SmashGlowScaleCurve);
    type.field("BeatVsDur", &CombatOutroConfig::BeatVsDur);
    type.field("TowerGroupMoveDist", &CombatOutroConfig::TowerGroupMoveDist);
    type.field("TowerGroupIntroDur", &CombatOutroConfig::TowerGroupIntroDur);
    type.field("BeatTowerGroupDur", &CombatOutroConfig::BeatTowerGroupDur);
    type.field("CrossOffAnimDur", &CombatOutroConfig::CrossOffAnimDur);
    type.field("CrossOffStartScale", &CombatOutroConfig::CrossOffStartScale);
    type.field("CrossOffEndScale", &CombatOutroConfig::CrossOffEndScale);
    type.field("CrossOffColor", &CombatOutroConfig::CrossOffColor);
    type.field("SideTowerShockwaveScale", &CombatOutroConfig::SideTowerShockwaveScale);
    type.field("MidTowerShockwaveScale", &CombatOutroConfig::MidTowerShockwaveScale);
    type.field("BeatCrossOff", &CombatOutroConfig::BeatCrossOff);
    type.field("CrossOffTeamSwitchDelay", &CombatOutroConfig::CrossOffTeamSwitchDelay);
    type.field("CrossOffEndDur", &CombatOutroConfig::CrossOffEndDur);
    type.field("WinLabelDur", &CombatOutroConfig::WinLabelDur);
    type.field("WinLabelScaleStart", &CombatOutroConfig::WinLabelScaleStart);
    type.field("WinLabelScaleEnd", &CombatOutroConfig::WinLabelScaleEnd);
    type.field("WinShockwaveScale", &CombatOutroConfig::WinShockwaveScale);
    type.field("BeatWinDur", &CombatOutroConfig::BeatWinDur);
    type.field("BeatRewardsLabel", &CombatOutroConfig::BeatRewardsLabel);
    type.field("RewardsLabelDur", &CombatOutroConfig::RewardsLabelDur);
    type.field("BeatGlowDur", &CombatOutroConfig::BeatGlowDur);
    type.field("RewardsGlowDur", &CombatOutroConfig::RewardsGlowDur);
    type.field("RewardsGlowScaleStart", &CombatOutroConfig::RewardsGlowScaleStart);
    type.field("RewardsGlowScaleEnd", &CombatOutroConfig::RewardsGlowScaleEnd);
    type.field("RewardsStartScale", &CombatOutroConfig::RewardsStartScale);
    type.field("RewardsScale", &CombatOutroConfig::RewardsScale);
    type.field("RewardsStartScaleMulti", &CombatOutroConfig::RewardsStartScaleMulti);
    type.field("RewardsScaleMulti", &CombatOutroConfig::RewardsScaleMulti);
    type.field("RewardsSpacing", &CombatOutroConfig::RewardsSpacing);
    type.field("RewardsDropDist", &CombatOutroConfig::RewardsDropDist);
    type.field("RewardsSpreadFactor", &CombatOutroConfig::RewardsSpreadFactor);
    type.field("RewardsDropDur", &CombatOutroConfig::RewardsDropDur);
    type.field("RewardsShowDelay", &CombatOutroConfig::RewardsShowDelay);
    type.field("RewardsCollectDelay", &CombatOutroConfig::RewardsCollectDelay);
    type.field("RewardsMotionDur", &CombatOutroConfig::RewardsMotionDur);
    type.field("RewardsMax", &CombatOutroConfig::RewardsMax);
    type.field("RewardsMaxMulti", &CombatOutroConfig::RewardsMaxMulti);
    type.field("ExitDelay", &CombatOutroConfig::ExitDelay);
    type.field("RewardsFadeOutCurve", &CombatOutroConfig::RewardsFadeOutCurve);
    type.field("RewardsOverflowFadeInOutCurve", &CombatOutroConfig::RewardsOverflowFadeInOutCurve);
  }
};
