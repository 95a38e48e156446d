/*
 * Fills in, plays and replays the result banner. OnCreate records the resting positions and
 * gathers the tweens, which Initialize and Play rely on, so it has to run first. Initialize sets
 * the look and the winner; Play restarts the tweens and a timer that reports the end through
 * OnComplete. The sample routine drives the same two methods in a loop.
 */
#include "client/fx/rewards/VFXUI_CombatResult.h"

#include <array>

#include "engine/core/Random.h"

REGISTER_CLASS(VFXUI_CombatResult, engine::Component);

void VFXUI_CombatResult::OnCreate() {
  m_initialLeftPos = LeftContainer->LocalPosition();
  m_initialRightPos = RightContainer->LocalPosition();
  Owner().GetAllInChildren(Tweens, engine::Inactive::Included);
  ResetAndStop();
}

void VFXUI_CombatResult::ResetAndStop() {
  for (toolkit::Tween* tween : Tweens) {
    tween->ResetToBeginning();
    tween->SetEnabled(false);
  }
}

const engine::Color& VFXUI_CombatResult::GetStyleColor(Style style) const {
  return style == Style::Good ? GoodColor : style == Style::Bad ? BadColor : NeutralColor;
}
const engine::Color& VFXUI_CombatResult::GetStyleSecondaryColor(Style style) const {
  return style == Style::Good ? GoodSecondaryColor : style == Style::Bad ? BadSecondaryColor : NeutralSecondaryColor;
}

void VFXUI_CombatResult::Initialize(std::string_view primaryMsg, std::string_view secondaryMsg, Style style,
                                    Winner winner, const Side& left, const Side& right) {
  m_winner = winner;
  PrimaryLabel->SetColor(GetStyleColor(style));
  PrimaryLabel->SetText(primaryMsg);
  SecondaryLabel->SetColor(GetStyleSecondaryColor(style));
  SecondaryLabel->SetText(secondaryMsg);
  for (const auto& icon : {LeftIcon, LeftIconGray}) icon->SetBaseTexturePath(left.iconPath);
  for (const auto& icon : {RightIcon, RightIconGray}) icon->SetBaseTexturePath(right.iconPath);
  LeftOutline->SetColor(left.outlineColor);
  RightOutline->SetColor(right.outlineColor);
  // Marks the loser: if Right wins, the icon goes to where the left container started, and in a
  // tie to the local origin.
  DefeatIcon->Owner().SetLocalPosition(winner == Winner::Right  ? m_initialLeftPos
                                       : winner == Winner::Left ? m_initialRightPos
                                                                : engine::Vector3(0));
}

void VFXUI_CombatResult::DebugInitialize(Style style) {
  struct Sample {
    const char *primary, *secondary;
    Winner winner;
  };
  constexpr std::array<Sample, 3> kSamples{
      {{"VICTORY", "+200", Winner::Left}, {"DEFEAT", "-200", Winner::Right}, {"TIE", "Zero Gain", Winner::None}}};
  // kSamples is in the order of Style, so Style::Bad, with the value 1, picks "DEFEAT". A new
  // style needs a sample here, or at() throws.
  const Sample& sample = kSamples.at(static_cast<std::size_t>(style));
  const auto pickIcon = [this] {
    return DebugIconPaths.at(
        static_cast<std::size_t>(engine::random::Range(0, static_cast<int>(DebugIconPaths.size()))));
  };
  Initialize(sample.primary, sample.secondary, style, sample.winner, {pickIcon(), {0, 0, 1, 1}},
             {pickIcon(), {1, 0, 0, 1}});
}

void VFXUI_CombatResult::UnitTest() { StartRoutine(UnitTestCor()); }

engine::Routine VFXUI_CombatResult::UnitTestCor() {
  while (true) {
    for (const Style style : {Style::Good, Style::Bad, Style::Neutral}) {
      // Plays are 4 s apart, so the 2.1 s until OnComplete are over before the next sample
      // replaces the texts.
      co_await engine::Seconds(3);
      DebugInitialize(style);
      co_await engine::Seconds(1);
      Play();
    }
  }
}

void VFXUI_CombatResult::Play() {
  for (const auto& tween : SmashMotionTweens) tween->curve = SmashMotionCurve;
  for (toolkit::Tween* tween : Tweens) {
    tween->PlayForward();
    tween->ResetToBeginning();
  }
  // Has to come after the loop, which starts the tweens: the winner's defeat tween is switched off
  // again, so only the loser's runs. In a tie, both run.
  if (m_winner == Winner::Left) LeftDefeatTween->SetEnabled(false);
  if (m_winner == Winner::Right) RightDefeatTween->SetEnabled(false);
  // Drops the pending notification of an earlier Play, so that a replay within 2.1 s reports once,
  // counted from the last start.
  StopRoutine(m_ending);
  m_ending = StartRoutine(NotifyWhenDone());
}

engine::Routine VFXUI_CombatResult::NotifyWhenDone() {
  co_await engine::Seconds(2.1f);
  if (OnComplete) OnComplete(this);
}
