/*
 * Shows the two sides of a group battle with progress, timer and buttons, and plays an intro and
 * an outcome. Render builds the parts from `rally`, with the opponent group on the left and
 * `Entity` on the right, and the animations then work on those bound parts. After mounting, the
 * intro runs first, and MaybeAnimOutcome holds the outcome back until it has ended. The outcome
 * celebrates the winner, claims the player's rewards and finally lets the player tap to continue.
 * `isPlayingIntroAnim`, `hasShownOutcome` and `hasShownTapToContinue` keep these steps in order
 * across updates.
 */
#include "client/army/rallies/CombatRallySummaryControllerView.h"

#include <algorithm>

#include "client/army/rallies/RallySummaryConfig.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/text/Localizer.h"
#include "client/fx/CurveManager.h"
#include "client/fx/VFXManager.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/progression/levelups/ProgressBasedRewardsView.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/logs/LogManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/details/RallySummaryDetailsView.h"
#include "client/world/details/WorldDetailsPopup.h"
#include "client/world/map/objects/WorldTargetView.h"
#include "engine/core/Log.h"
#include "toolkit/motion/Tweens.h"

using engine::Vector3;
using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;
using toolkit::AlphaTween;
using toolkit::PositionTween;
using toolkit::ScaleTween;
using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::ParticipantData;
using WorldShared::RallyUtils;

// Covers a missing side as well as one without a group, so that callers can read `groupData`
// afterwards without further checks.
static bool HasGroup(const RallySummaryState::Side& side) { return side && side->groupData; }

CombatRallySummaryControllerView::CombatRallySummaryControllerView() {
  Listen<CombatManager>(&CombatManager::OnCombatAdded, &CombatRallySummaryControllerView::OnCombatAdded);
  Listen<CombatManager>(&CombatManager::OnCombatRemoved, &CombatRallySummaryControllerView::OnCombatRemoved);
  // Keeps the countdown going between renders: UpdateTimer writes straight to the labels and needs
  // no new render.
  Listen(NoxTimeManager::Instance().OnHuxTick, &CombatRallySummaryControllerView::UpdateTimer);
}

ElementPtr CombatRallySummaryControllerView::Render() {
  auto root = GetComponentRoot();
  // AddProgress reads the entity without a check, so without one the root has to stay empty.
  if (!rally->Entity) return root;
  root->Add(Header());
  root->Add(Layout());
  return root;
}

// ---- Header

ElementPtr CombatRallySummaryControllerView::Header() {
  auto header = Prefab("Header", "UI/SharedComponents/HUD/RallySummaryHeader");
  auto anchor = header->Add(Bind("Anchor"));
  anchor->Add(Bind("IconVS"));
  AddSide(*anchor, "Left", rally->OpponentGroup);
  AddSide(*anchor, "Right", rally->Entity);
  return header;
}

void CombatRallySummaryControllerView::AddSide(ReactiveViewLayer::ViewElement& header, const std::string& side,
                                               const Side& entity) {
  auto container = header.Add(Bind("Header" + side + "Container", GOP().SetIsRendering(entity != nullptr)));
  // Bound before the check for a group, so that a side without one still has the banner and label
  // that CelebrateWinner uses.
  container->Add(Bind(side + "WinnerGroup"))->Add(Bind(side + "ResultLabel"));
  if (!HasGroup(entity)) return;
  // The `playerName` of an outpost is a text key and has to be translated. Other sides show the
  // name of their alliance.
  const bool isOutpost = CombatUtils::IsNPCBase(*entity);
  container->Add(
      Bind("Label1", GOP().SetLabelText(isOutpost ? Localizer::GetString(entity->playerName)
                                                  : AllianceStore::Instance().GetAllianceName(entity->aid))));
  const auto participantCount = static_cast<std::int32_t>(entity->groupData->participants.size());
  // Participants still standing out of all: with 5 participants, 2 of them done, the text gets 3
  // and 5.
  const std::string standingRatio =
      Localizer::Substitute("ID_BASIC_RATIO")
          .Param("number1", std::to_string(participantCount - RallyUtils::CountDone(*entity)))
          .Param("number2", std::to_string(participantCount))
          .Build();
  container->Add(Bind("Label2", GOP().SetLabelText(rally->HasOutcome() ? "" : standingRatio)));
  const auto* commander = isOutpost ? WorldRulesFacade::Instance().GetCommanderConfig(entity->configId) : nullptr;
  auto picture = container->Add(
      Bind("Texture", GOP().SetTexturePath(commander ? Hux::UIUtils::GetUITexturePath(commander->spriteName) : "")));
  if (!isOutpost) picture->Add(AllianceBadgeView::Element({.aid = entity->aid}));
}

// ---- Details

ElementPtr CombatRallySummaryControllerView::Layout() {
  auto layout = Prefab("Layout", "UI/SharedComponents/WorldDetails/RallySummaryLayoutWidget");
  layout->Add(Bind("TimerDescLabel"));
  layout->Add(Bind("RoundTimerLabel"));
  layout->Add(
      Bind("TapToContinueLabel", GOP()
                                     .SetActive(rally->HasOutcome())
                                     .SetOnClick(this, &CombatRallySummaryControllerView::OnTapToContinueClicked)));
  AddDetails(*layout, "Left", rally->OpponentGroup);
  AddButton(*layout->Add(Bind("PlayButtonContainer")));
  AddProgress(*layout);
  AddDetails(*layout, "Right", rally->Entity);
  return layout;
}

void CombatRallySummaryControllerView::AddDetails(ReactiveViewLayer::ViewElement& layout, const std::string& side,
                                                  const Side& entity) {
  if (!HasGroup(entity)) return;
  const bool isBeaten = rally->HasOutcome() && entity->eid != rally->WinnerEid;
  layout.Add(Bind(side + "Container"))
      ->Add(RallySummaryDetailsView::Element(side + "Details", entity, rally->Mode, isBeaten));
}

void CombatRallySummaryControllerView::AddButton(ReactiveViewLayer::ViewElement& container) {
  const bool canPlay = rally->CanPlayNow;
  // `canPlay` is tested first, so the participants are searched for battles only if the player has
  // none to enter.
  if (rally->HasOutcome() || (!canPlay && !AreBattlesAvailableToWatch())) return;
  CTAButtonProperties button;
  button.height = 88;
  // Stands out only if the battle that the player can enter is already running.
  button.color =
      canPlay && rally->IsCombatInProgress ? CTAButton::StyleColor::Primary : CTAButton::StyleColor::Secondary;
  if (canPlay) {
    button.label1 = rally->IsObserving ? "ID_RALLY_SUMMARY_WATCH_NOW" : "ID_RALLY_SUMMARY_PLAY_NOW";
    button.onClick = {this, &CombatRallySummaryControllerView::OnPlayNow};
  } else {
    button.label1 = "ID_RALLY_SUMMARY_WATCH_BATTLES";
    button.onClick = {this, &CombatRallySummaryControllerView::OnWatchBattles};
  }
  container.Add(CTAButtonView::Element(canPlay ? "PlayButton" : "WatchBattlesButton", std::move(button)));
}

void CombatRallySummaryControllerView::AddProgress(ReactiveViewLayer::ViewElement& layout) {
  const EntityData& target = *rally->Entity;
  const bool hasRewards = target.groupData && !target.rewardData.empty();
  auto rewards = layout.Add(Bind("RewardsContainer"));
  auto bar = layout.Add(Bind("ProgressBar", GOP().SetIsRendering(hasRewards)));
  if (hasRewards) {
    ProgressBasedRewardsProperties milestones = ProgressBasedRewardsView::MakeProperties(target);
    milestones.hasOutcome = rally->HasOutcome();
    const bool isBeaten = rally->HasOutcome() && rally->WinnerEid != target.eid;
    // Has to be computed before `milestones` is moved into the element below.
    const std::int32_t defeatedCount = milestones.progress + (isBeaten ? 1 : 0);  // the target itself counts, too
    rewards->Add(Element<ProgressBasedRewardsView>("ProgressBasedRewardsView", std::move(milestones)));
    // The 1 added to the participants is the target: with 4 participants and a progress of 3 the
    // bar stands at 3/5, and it reaches 5/5 only when all 4 and the target are beaten. It also
    // keeps the divisor above zero.
    bar->Placement->SetProgressBar(static_cast<float>(defeatedCount) /
                                   static_cast<float>(target.groupData->participants.size() + 1));
    bar->Add(
        Bind("Label", GOP().SetLabelText(Localizer::Substitute("ID_UI_ENEMIES_DEFEATED", "number", defeatedCount))));
  } else if (target.type == EntityType::SacredSite || target.type == EntityType::ControlPoint) {
    rewards->Add(WorldTargetView::Element("TargetView", rally->Entity, /*scale=*/2, /*isRendering=*/true));
  }
}

bool CombatRallySummaryControllerView::AreBattlesAvailableToWatch() const {
  if (!HasGroup(rally->Entity) || !HasGroup(rally->OpponentGroup)) return false;
  const std::int64_t me = LocalPlayerUtils::uid();
  bool hasBattle = !rally->Entity->combatId.empty();
  if (hasBattle && rally->Entity->uid == me) return false;
  // The search cannot stop at the first battle it finds, since a later participant may be the
  // player in a battle of their own, which turns the answer to false.
  for (const Side& side : {rally->Entity, rally->OpponentGroup}) {
    for (const ParticipantData& participant : side->groupData->participants) {
      const auto army = (*continentContext)->continent().TryGetEntity(participant.eid);
      if (!army || army->combatId.empty()) continue;
      if (participant.uid == me) return false;
      hasBattle = true;
    }
  }
  return hasBattle;
}

void CombatRallySummaryControllerView::UpdateTimer() {
  // A tick can arrive while the labels are not there, and the last branch below reads `groupData`
  // without a check.
  if (!HasGroup(rally->Entity) || !timerDescLabel || !roundTimerLabel) return;
  std::string description, time;
  // The first condition that holds decides, so an outcome takes precedence over a combat still
  // marked as in progress.
  if (rally->HasOutcome()) {
    description = "ID_RALLY_SUMMARY_RALLY_COMPLETE";
  } else if (rally->IsCombatInProgress) {
    description = "ID_RALLY_SUMMARY_COMBAT_IN_PROGRESS";
  } else if (rally->CanPlayNow) {
    description = "ID_RALLY_SUMMARY_COMBAT_STARTS_IN";
  } else if (rally->ShowNextRoundTimer) {
    const ParticipantData* participant = RallyUtils::FindParticipant(*rally->Entity, LocalPlayerUtils::uid());
    // A player who takes no part, or is already done, is told about the next round. One who is
    // still in the rally is told to wait for an opponent.
    description = !participant || RallyUtils::IsParicipantDone(*participant) ? "ID_RALLY_SUMMARY_NEXT_ROUND_IN"
                                                                             : "ID_RALLY_SUMMARY_AWAITING_MATCHUP";
    const std::int64_t millisLeft = rally->Entity->groupData->stateTS - (*continentContext)->clock().GetTime();
    // The time may already have passed: a `stateTS` of 10'000 at clock time 12'500 gives -2500,
    // which is shown as 0.
    time = TimeUtils::GameFormatMS(std::max<std::int64_t>(millisLeft, 0));
  }
  timerDescLabel->SetText(description);
  roundTimerLabel->SetText(time);
}

// ---- Buttons

// Closes the summary, so that the battle's HUD is visible again. If the computer has played for the player so far, lets
// the player take over.
void CombatRallySummaryControllerView::OnPlayNow() {
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Popup());
  const auto& knob = WylCombatSim::SimulacrumDepot::GetInstance()->GetCurrentKnob();
  // Without a current simulation, or in an observer's, no player is replaced, and closing the
  // window is all that happens.
  if (!knob || knob->simContextType == SimBridge::SIMCTXT_Combat_SimObserver) return;
  WylGameplay::PlayerManager::GetInstance()->ReplaceSimPlayer(
      *knob, LocalPlayerUtils::uid(), static_cast<std::int32_t>(CombatPlayerType::PLAYER_TYPE_HUMAN));
}

void CombatRallySummaryControllerView::OnWatchBattles() {
  WorldDetailsPopup::Open(WorldDetailsPopup::Mode::GroupBattles, rally->MatchmakerEID);
}

void CombatRallySummaryControllerView::OnTapToContinueClicked() {
  using WylGameplay::GameModeCog;
  // The label is active as soon as there is an outcome, even while it is still transparent. Taps
  // are ignored until AnimOutcome has finished the claims, because leaving earlier would cut them
  // off.
  if (hasShownTapToContinue) GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_WORLD, WorldModeInitData{});
}

// ---- Intro

static void FadeIn(const engine::Ref<toolkit::Widget>& part, float delay, float seconds) {
  if (!part) return;
  // Set at once and not left to the tween, so that the part is already hidden during `delay`.
  part->SetAlpha(0);
  auto* fade = AlphaTween::Begin(part->Owner(), seconds, 1);
  fade->method = toolkit::Tween::Method::EaseOut;
  fade->delay = delay;
}

static void SlideIn(const engine::Ref<toolkit::Widget>& part, float offset, float delay, float seconds) {
  if (!part) return;
  // The current position is the goal: a part at x 100 with an offset of -300 jumps to -200 and
  // slides back to 100. Call this only for a part at rest, since a call during a slide would take
  // the shifted position as the goal.
  const Vector3 position = part->Owner().LocalPosition();
  part->Owner().SetLocalPosition(position + Vector3(offset, 0, 0));
  auto* slide = PositionTween::Begin(part->Owner(), seconds, position);
  slide->method = toolkit::Tween::Method::EaseOut;
  slide->delay = delay;
}

void CombatRallySummaryControllerView::ComponentDidMount() {
  // Hides what only the outcome may reveal: CelebrateWinner fades in one of the banners, and
  // AnimOutcome the label.
  for (const auto* part : {&leftWinnerGroup, &rightWinnerGroup, &tapToContinueLabel}) {
    if (*part) (*part)->SetAlpha(0);
  }
  // Has to come before MaybeAnimOutcome, because it sets `isPlayingIntroAnim`. Otherwise, a battle
  // that is already decided on opening would play both animations at once.
  if (HasGroup(rally->Entity) && HasGroup(rally->OpponentGroup)) AnimIntro();
  MaybeAnimOutcome();
  UpdateTimer();
}

void CombatRallySummaryControllerView::ComponentDidUpdate() {
  MaybeAnimOutcome();
  UpdateTimer();
}

// One handle is enough for both animations, as the outcome takes over `animation_` only when the
// intro has run out. The routines use this object after their waits, so they must not outlive it.
void CombatRallySummaryControllerView::ComponentWillUnmount() { Hux::Coroutines::Stop(animation_); }

// Skips missing parts, so that the player can still leave.
void CombatRallySummaryControllerView::AnimIntro() {
  const auto check = [](const Part& part, const char* name) {
    if (!part) engine::log::Error("CombatRallySummaryControllerView AnimIntro {} == null", name);
  };
  check(leftHeaderContainer, "leftHeaderContainer");
  check(leftContainer, "leftContainer");
  check(playButtonContainer, "playButtonContainer");
  const RallySummaryConfig& times = RallySummaryConfig::Instance();
  // The delays add up from start to start. With 0.5 seconds before the intro, 0.3 from headers to
  // panels and 0.4 from panels to fades, the three steps begin at 0.5, 0.8 and 1.2 seconds.
  const float headerDelay = times.SecondsBeforeIntro;
  SlideIn(leftHeaderContainer, -times.IntroHeaderOffset, headerDelay, times.IntroHeaderDur);
  SlideIn(rightHeaderContainer, times.IntroHeaderOffset, headerDelay, times.IntroHeaderDur);
  const float panelsDelay = headerDelay + times.SecondsBetweenHeaderAndPanels;
  SlideIn(leftContainer, -times.IntroPanelOffset, panelsDelay, times.IntroPanelDur);
  SlideIn(rightContainer, times.IntroPanelOffset, panelsDelay, times.IntroPanelDur);
  const float fadeDelay = panelsDelay + times.SecondsBetweenPanelsAndFades;
  for (const Part* part : {&playButtonContainer, &iconVS, &rewardsContainer, &progressBar}) {
    FadeIn(*part, fadeDelay, times.IntroFadeElementsDur);
  }
  FadeIn(timerDescLabel, fadeDelay, times.IntroFadeElementsDur);
  FadeIn(roundTimerLabel, fadeDelay, times.IntroFadeElementsDur);
  isPlayingIntroAnim = true;
  // Waits for the end of the fades: if they start at 1.2 seconds and take 0.5, the intro is over
  // after 1.7.
  animation_ = Hux::Coroutines::Run(EndIntro(fadeDelay + times.IntroFadeElementsDur));
}

engine::Routine CombatRallySummaryControllerView::EndIntro(float seconds) {
  co_await engine::Seconds(seconds);
  isPlayingIntroAnim = false;
  // An outcome that arrived during the intro was turned away by MaybeAnimOutcome. Without this
  // call it would not be shown until the next update.
  MaybeAnimOutcome();
}

// ---- Outcome

void CombatRallySummaryControllerView::MaybeAnimOutcome() {
  if (!rally->HasOutcome() || hasShownOutcome || isPlayingIntroAnim) return;
  // Set before the routine starts, since updates during the animation call this method again and
  // must not start a second one.
  hasShownOutcome = true;
  animation_ = Hux::Coroutines::Run(AnimOutcome());
}

engine::Routine CombatRallySummaryControllerView::AnimOutcome() {
  const RallySummaryConfig& times = RallySummaryConfig::Instance();
  const std::string eid = rally->Entity->eid;  // a copy: `rally` may refer to another battle later in this routine
  const bool isRightSide = rally->WinnerEid == eid;
  // The celebration is skipped only if the right side has won and is an NPC.
  if (!isRightSide || !CombatUtils::IsNPC(*rally->Entity)) co_await CelebrateWinner(isRightSide);
  co_await engine::Seconds(times.SecondsBeforeClaims);
  co_await ClaimRewards(eid);
  co_await engine::Seconds(times.FadeContinueDelay);
  FadeIn(tapToContinueLabel, 0, times.IntroFadeElementsDur);
  // FadeIn does not wait for its tween, so taps count from the start of the fade.
  hasShownTapToContinue = true;
}

engine::Routine CombatRallySummaryControllerView::CelebrateWinner(bool isRightSide) {
  const CombatOutroConfig& outro = *CurveManager::Instance().CombatOutro;
  // A reference to the member, so that the check after the waits sees whether the label is still
  // there.
  const auto& label = isRightSide ? rightResultLabel : leftResultLabel;
  const engine::Ref<toolkit::Widget> banner = isRightSide ? rightWinnerGroup : leftWinnerGroup;
  if (!label || !banner) co_return;
  label->SetGradient(true);
  label->SetGradientTop(isRightSide ? outro.RightColorTop : outro.LeftColorTop);
  label->SetGradientBottom(isRightSide ? outro.RightColorBase : outro.LeftColorBase);
  co_await engine::Seconds(RallySummaryConfig::Instance().SecondsBeforeWinnerText);
  if (!banner) co_return;
  FadeIn(banner, 0, outro.WinLabelDur);
  banner->Owner().SetLocalScale(Vector3(outro.WinLabelScaleStart));
  ScaleTween::Begin(banner->Owner(), outro.WinLabelDur, Vector3(outro.WinLabelScaleEnd))->method =
      toolkit::Tween::Method::EaseOut;
  // Lets the fade and the scaling, which both take WinLabelDur, finish before the effect appears
  // at the label.
  co_await engine::Seconds(outro.WinLabelDur);
  if (!label) co_return;
  VFXManager::CreateFX("ui_buildMenuCTAVFX", label->Owner().Position(), engine::kNoRotation,
                       Vector3(outro.WinShockwaveScale));
}

// Claims the player's rewards from this rally, one after the other.
engine::Routine CombatRallySummaryControllerView::ClaimRewards(std::string eid) {
  const auto* log = Hux::Zentro::Hub::Find<LogManager>();
  if (!log) co_return;
  // A copy, because the log can change during the waits between claims, which could break a loop
  // over the original.
  const auto entries = log->Data().logEntries;
  for (const LogData::Entry& entry : entries) {
    const auto reward = std::dynamic_pointer_cast<ProgressRewardLogData>(entry);
    // Passes over other kinds of entries, rewards from other rallies, and rewards that cannot be
    // claimed now.
    if (!reward || reward->eid != eid || !reward->CanClaim(nullptr)) continue;
    reward->Claim(Vector3(0));
    // The wait follows each claim, including the last: 3 claims give 3 waits, and without a claim
    // there is none.
    co_await engine::Seconds(RallySummaryConfig::Instance().SecondsBetweenClaims);
  }
}
