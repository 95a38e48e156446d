// The steps ("beats") of the results. Once the player hurries them, tweens have a duration of 0 and end immediately.
#include "client/combat/hud/CombatActions.h"
#include "client/combat/hud/results/CombatResultsWidget.h"
#include "client/combat/hud/results/HealthFeedbackWidget.h"
#include "client/fx/AudioEventHandler.h"
#include "client/fx/AudioManager.h"
#include "client/fx/CurveManager.h"
#include "client/fx/VFXManager.h"
#include "client/kernel/WylLogger.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/screens/AvESelectBuffView.h"
#include "client/progression/levelups/WorldCombatRewardsManager.h"
#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/sdk/hub/Hub.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Time.h"
#include "toolkit/motion/Tweens.h"

using engine::Routine;
using engine::Seconds;
using toolkit::AlphaTween;
using toolkit::PositionTween;
using toolkit::RotationTween;
using toolkit::ScaleTween;
using toolkit::Tween;
using WylGameplay::AudioManager;

// The quick fade is also used as a waiting time after fades, so the parts are gone before the next
// step starts.
static constexpr float kQuickFadeSeconds = 0.2f, kPromptFadeSeconds = 1.5f;
static constexpr float kPromptAlpha = 0.66f;

// Uses the seconds as given. Callers that want the fade to be skippable pass them through
// CheckHurry.
static void FadePart(toolkit::Widget& part, float alpha, float seconds) {
  AlphaTween::Begin(part.Owner(), seconds, alpha);
}

// Sets the start scale at once, so the object is not seen at its old size. The tween is returned
// for callers to add a curve, a method or a sound.
static ScaleTween* Grow(engine::SceneObject& object, float from, float to, float seconds) {
  object.SetLocalScale(engine::Vector3(from));
  return ScaleTween::Begin(object, seconds, engine::Vector3(to));
}

// ---- Timing

engine::Wait CombatResultsWidget::Beat(float seconds) {
  // There is one duration for the whole widget, so two beats must not wait at the same time.
  // Routines running beside AnimCor, like the one for stars, wait with Seconds instead.
  m_beatDur = seconds;
  return engine::Until([this] { return BeatComplete(); });
}

engine::Wait CombatResultsWidget::Tap() {
  // Forgets an earlier tap that hurried the animation; otherwise the wait would be over
  // immediately and the rewards would leave unseen.
  m_hurry = false;
  return engine::Until([this] { return m_hurry; });
}

// Runs the whole sequence, one step after the other. Each step starts its tweens and returns; the
// beat after it gives them time. The steps up to the winner need no rewards, which can therefore
// still arrive meanwhile.
Routine CombatResultsWidget::AnimCor() {
  const CombatOutroConfig& config = *m_config;
  // Waits with Seconds instead of a beat, so hurrying does not shorten it.
  co_await Seconds(config.IntroDelay);
  co_await Beat(config.BeatBackgroundDur);
  ShowNames();
  co_await Beat(config.BeatNamesDur);
  ShowVersus();
  co_await Beat(config.BeatVsDur);
  ShowTowerGroups();
  co_await Beat(config.BeatTowerGroupDur);
  // Awaited one after the other, so the opponent's towers are not touched until the player's own
  // are done.
  co_await CrossOffLeft();
  co_await CrossOffRight();
  co_await Beat(config.CrossOffEndDur);
  ShowWinner();
  co_await Beat(config.WinLabelDur);
  co_await Beat(config.BeatWinDur);
  while (m_pendingResults && engine::time::Game() < m_rewardsTimeout && !m_hurry) co_await engine::NextFrame();
  // These two seconds are a fixed wait as well, so the healing stays visible even if the player
  // hurries.
  if (ShowHealthBack()) co_await Seconds(2);
  // Not ready means that the wait timed out or was hurried, or that the outcome carried no
  // rewards.
  if (!m_rewardsReady) {
    co_await AnimateExitNoRewards();
  } else if (m_rewardListLeft && !m_rewardListLeft->empty()) {
    // Two rows are chosen by the left list alone. A missing or empty one leads to the single row,
    // which also handles an empty list.
    co_await AnimMultiRewardsCor();
  } else {
    co_await AnimRewardsCor();
  }
  IsDoneAnimating = true;
  // If a choice of a reward is open, the background stays and OnAvEBuffModalClosed dispatches
  // instead.
  if (!m_persistBG) DispatchOnCollect();  // must be last, because the battle's mode soon closes all windows
}

// ---- Two commanders clash

void CombatResultsWidget::ShowNames() {
  // The position from the layout is the end of the movement. It is read before the player is moved
  // aside; just x changes at the start.
  const auto smashIn = [this](SceneObject& player, float from) {
    const Vector3 position = player.LocalPosition();
    player.SetLocalPosition({from, position.y, position.z});
    PositionTween::Begin(player, m_config->NamesIntroDur, position)->curve = m_config->CommanderSmashCurve;
  };
  // When hurried, the players are not moved at all and simply appear in place.
  if (!m_hurry) {
    smashIn(PlayerLeft->Owner(), -m_config->CommanderSmashDist);
    smashIn(PlayerRight->Owner(), m_config->CommanderSmashDist);
  }
  for (const auto& player : {PlayerLeft, PlayerRight}) FadePart(*player, 1, CheckHurry(m_config->NamesFadeInDur));
}

void CombatResultsWidget::ShowVersus() {
  // Set in the same step that shows the prompt for skipping.
  m_canHurry = true;
  FadePart(*LabelTapToSkip, kPromptAlpha, 1);
  const float seconds = CheckHurry(m_config->VsIntroDur);
  FadePart(*VsWidget, 1, seconds);
  Grow(VsWidget->Owner(), m_config->VsScaleStart, m_config->VsScaleEnd, seconds);
  // The glow, the sound and the shockwave are left out when hurried. The label has been started
  // above, so it still reaches its final size.
  if (m_hurry) return;
  SceneObject& glow = SmashGlow->Owner();
  SmashGlow->SetAlpha(1);
  Grow(glow, m_config->SmashGlowScaleMin, m_config->SmashGlowScaleMax, m_config->SmashGlowDur)->curve =
      m_config->SmashGlowScaleCurve;
  RotationTween::Begin(glow, m_config->SmashGlowDur, {0, 0, m_config->SmashGlowRotRate});
  AudioManager::Play("ui_combat_postgame_commander_clash");
  // The sound of the clash is already playing, so the effect stays silent.
  ShockwaveVfx(VsWidget->Owner().Position(), m_config->VsShockwaveScale, /*delay=*/0, /*disableAudio=*/true);
}

// ---- Towers

void CombatResultsWidget::ShowTowerGroups() {
  // Opposite signs let the two groups come in from their own sides.
  SlideIn(*LeftTowerGroup, -m_config->TowerGroupMoveDist);
  SlideIn(*RightTowerGroup, m_config->TowerGroupMoveDist);
  FadePart(*Background, m_config->BackgroundFadeInAlpha, CheckHurry(m_config->BackgroundFadeInDur));
  // The filled stars are hidden before CrossOffRight fades in their container; each appears when
  // its tower has fallen.
  for (const auto& star : {Star1Active, Star2Active, Star3Active}) star->SetAlpha(0);
}

// The group ends where the layout has put it, so that position is read before the group is moved
// by the distance.
void CombatResultsWidget::SlideIn(Widget& group, float distance) {
  const float seconds = CheckHurry(m_config->TowerGroupIntroDur);
  const Vector3 position = group.Owner().LocalPosition();
  group.Owner().SetLocalPosition(position + Vector3(distance, 0, 0));
  PositionTween::Begin(group.Owner(), seconds, position)->method = Tween::Method::EaseOut;
  FadePart(group, 1, seconds);
}

Routine CombatResultsWidget::CrossOffLeft() {
  const CombatResultsWidgetInfo& info = *m_initInfo;
  const float side = m_config->SideTowerShockwaveScale, middle = m_config->MidTowerShockwaveScale;
  // The order of this table is the order on screen: both side towers first, the middle one last
  // with its own shockwave scale.
  const Tower towers[] = {{info.leftTopDead, *LeftCrossOutTop, LeftTowerTop->Owner(), side},
                          {info.leftBotDead, *LeftCrossOutBot, LeftTowerBot->Owner(), side},
                          {info.leftMidDead, *LeftCrossOutMid, LeftTowerMid->Owner(), middle}};
  bool isAnyDead = false;
  for (const Tower& tower : towers) {
    if (!tower.isDead) continue;
    isAnyDead = true;
    TickUp(tower);
    co_await Beat(m_config->BeatCrossOff);
  }
  // The pause before the other side is skipped when no tower was crossed out.
  if (isAnyDead) co_await Beat(m_config->CrossOffTeamSwitchDelay);
}

// Crosses out the enemy's fallen towers. In the campaign, a star flies out of each side tower, and all remaining stars
// out of the middle one.
Routine CombatResultsWidget::CrossOffRight() {
  const CombatResultsWidgetInfo& info = *m_initInfo;
  const float side = m_config->SideTowerShockwaveScale;
  const Tower sides[] = {{info.rightTopDead, *RightCrossOutTop, RightTowerTop->Owner(), side},
                         {info.rightBotDead, *RightCrossOutBot, RightTowerBot->Owner(), side}};
  // Without stars, as outside the campaign or after a defeat, the container is not faded in.
  if (m_numStars > 0) FadePart(*StarsContainer, 1, CheckHurry(m_config->TowerGroupIntroDur));
  m_currentStar = 0;
  for (const Tower& tower : sides) {
    if (!tower.isDead) continue;
    // The star's routine first waits for the duration of the cross, so the star comes out once the
    // tower is crossed out, although it is started before TickUp.
    AnimateNextStar(tower.picture);
    TickUp(tower);
    co_await Beat(m_config->BeatCrossOff);
  }
  if (!info.rightMidDead) co_return;
  TickUp({/*isDead=*/true, *RightCrossOutMid, RightTowerMid->Owner(), m_config->MidTowerShockwaveScale});
  // Runs until the third star. If one side tower fell, m_currentStar is 1 and two stars come from
  // the middle; if none fell, all three do. AnimateNextStar raises the counter, which ends the
  // loop. m_numStars merely switches the stars on: how many fly depends on the fallen towers.
  while (m_numStars >= 1 && m_currentStar <= 2) {
    AnimateNextStar(RightTowerMid->Owner());
    co_await Beat(m_config->BeatCrossOff);
  }
}

// Shrinks or grows the cross into place while it fades in. The shockwave is delayed by the same
// seconds, so it starts when the cross lands.
void CombatResultsWidget::TickUp(const Tower& tower) {
  const float seconds = CheckHurry(m_config->CrossOffAnimDur);
  tower.cross.SetColor(m_config->CrossOffColor);
  tower.cross.SetAlpha(0);
  FadePart(tower.cross, 1, seconds);
  Grow(tower.cross.Owner(), m_config->CrossOffStartScale, m_config->CrossOffEndScale, seconds)->method =
      Tween::Method::EaseIn;
  ShockwaveVfx(tower.cross.Owner().Position(), tower.shockwaveScale, seconds, /*disableAudio=*/false);
}

// ---- Stars

void CombatResultsWidget::AnimateNextStar(SceneObject& sourceTower) {
  // The second condition keeps the index within the three stars below.
  if (m_numStars == 0 || m_currentStar > 2) return;
  const Ref<Widget> stars[] = {Star1Active, Star2Active, Star3Active};
  // Started and not awaited, so the star flies while further towers are crossed out. The routine
  // holds its own references to star and tower, as it outlives this call.
  StartRoutine(AnimateNextStarCor(&stars[m_currentStar]->Owner(), &sourceTower));
  ++m_currentStar;
}

Routine CombatResultsWidget::AnimateNextStarCor(Ref<SceneObject> star, Ref<SceneObject> sourceTower) {
  constexpr float kHover = 0.5f, kShockwaveScale = 0.35f;
  // The place and size from the layout are kept before StarUp changes both, because the star has
  // to return to them.
  const Vector3 position = star->LocalPosition();
  const Vector3 scale = star->LocalScale();
  co_await Seconds(m_config->CrossOffAnimDur);
  StarUp(*star, *sourceTower, 0.5f, 2);
  // StarUp takes CrossOffAnimDur; the rest is the time the star hovers beside the tower.
  co_await Seconds(CheckHurry(m_config->CrossOffAnimDur + kHover));
  const float seconds = CheckHurry(m_config->RewardsMotionDur);
  // Flies home while scale and rotation go back as well, undoing what StarUp did. The sound is
  // tied to the end of the flight.
  auto* motion = PositionTween::Begin(*star, seconds, position);
  motion->method = Tween::Method::EaseIn;
  motion->onFinished += [] { AudioManager::Play("ui_combat_postgame_star_hit"); };
  ScaleTween::Begin(*star, seconds, scale);
  RotationTween::Begin(*star, seconds, Vector3(0));
  co_await Seconds(seconds);
  ShockwaveVfx(star->Position(), kShockwaveScale, /*delay=*/0, /*disableAudio=*/false);
}

// Lets the star appear at the tower, growing and turning, and drift to its side. It only starts
// the tweens; the caller has to wait for them.
void CombatResultsWidget::StarUp(SceneObject& star, const SceneObject& sourceTower, float startScale, float endScale) {
  constexpr float kDegrees = 72;
  const float seconds = CheckHurry(m_config->CrossOffAnimDur);
  star.Get<Widget>()->SetAlpha(0);
  AlphaTween::Begin(star, seconds, 1);
  RotationTween::Begin(star, seconds, {0, 0, kDegrees});
  auto* growth = Grow(star, startScale, endScale, seconds);
  growth->method = Tween::Method::EaseIn;
  growth->curve = CurveManager::Instance().BuildingIntroCurve;
  // Tower and star have different parents, so the tower's position is converted into the space in
  // which the star moves.
  const Vector3 position = UIHelper::LocalToLocal(sourceTower.LocalPosition(), *sourceTower.Parent(), *star.Parent());
  star.SetLocalPosition(position);
  PositionTween::Begin(star, seconds, position - Vector3(100, 0, 0))->method = Tween::Method::EaseInOut;
}

// ---- Winner

void CombatResultsWidget::ShowWinner() {
  // Uses the final state, not victoryStateOriginal, so a tie that was decided shows its winner.
  const auto outcome = m_initInfo->victoryState;
  const bool isWon = outcome == SimBridge::kVS_PlayerWon, isTie = outcome == SimBridge::kVS_PlayersTied;
  // Everything that is neither a victory nor a tie counts as a win for the right side, including
  // kVS_None.
  const bool isLost = !isWon && !isTie;
  // All three pairs of labels are written each time, with an empty text for those that do not
  // apply.
  for (const auto& label : {LeftScoreResult, LeftScoreResultShadow}) label->SetText(isWon ? "ID_WINNER" : "");
  for (const auto& label : {RightScoreResult, RightScoreResultShadow}) label->SetText(isLost ? "ID_WINNER" : "");
  for (const auto& label : {TieLabel, TieLabelShadow}) label->SetText(isTie ? "ID_COMBAT_TIE" : "");
  // Starts with the opponent as the winner; the branches below replace the group to animate and
  // the label where the effect appears.
  Ref<Widget> group = RightScoreWidget;
  Ref<Label> label = RightScoreResult;
  if (isWon) {
    group = LeftScoreWidget;
    label = LeftScoreResult;
  } else if (isTie) {
    group = TieGroup;
    label = TieLabel;
  }

  const float seconds = CheckHurry(m_config->WinLabelDur);
  // TopLabel may have been emptied by InitCampaignRewardsView; its group then stays hidden.
  if (!TopLabel->Text().empty()) FadePart(*TopGroup, 1, m_config->TowerGroupIntroDur);
  AlphaTween::Begin(group->Owner(), seconds, 1)->method = Tween::Method::EaseOut;
  auto* scaleTween = Grow(group->Owner(), m_config->WinLabelScaleStart, m_config->WinLabelScaleEnd, seconds);
  scaleTween->method = Tween::Method::EaseOut;
  scaleTween->onFinished += [] { AudioManager::Play("ui_combat_postgame_winner"); };
  WinnerVfx(label->Owner().Position(), m_config->WinShockwaveScale, seconds);
}

// Shows how much health the commander gets back. Returns false if there is nothing to show.
bool CombatResultsWidget::ShowHealthBack() {
  // Gains up to this are treated as none: from 0.5 to 0.5005 is 0.0005, so nothing is shown.
  constexpr float kMinGain = 0.001f;
  // No healing was reported, so the label of the rewards is left alone, unlike below.
  if (m_healthBackId.empty()) return false;
  const auto& healing = BalanceDataFacade::Instance().Section(&BalanceData::commanderHealing);
  const auto* refund = healing.GetHealthBackData(m_healthBackId);
  if (!refund || refund->HealthRefund <= 0 || m_healthBackHealth - m_commanderHealth <= kMinGain) {
    // ShowRow reads this and then leaves out the label above the rewards.
    m_hideRewardsLabel = true;
    return false;
  }
  HealthFeedbackWidget* feedback = HealthFeedbackWidget::Create(PlayerLeft->Owner());
  feedback->Owner().SetLocalPosition({0, -122, 0});  // above the towers
  feedback->Animate(m_commanderHealth, m_healthBackHealth, "ID_HEALTH_BACK_REASON_" + m_healthBackId);
  return true;
}

// ---- Rewards

Routine CombatResultsWidget::AnimRewardsCor() {
  // The list can be known and still be empty, for example after a defeat, and then the same exit
  // applies as for missing rewards.
  if (!m_rewardList || m_rewardList->empty()) {
    co_await AnimateExitNoRewards();
    co_return;
  }
  const RewardRow row = SingleRow();
  // ShowRow goes through the cards, so they have to exist before it.
  InitRewards(row);
  co_await ShowRow(row, m_config->BeatGlowDur);
  FadePart(*LabelTapToSkip, 0, kQuickFadeSeconds);
  co_await WaitForCollect("ID_COMBAT_TAP_TO_COLLECT");
  // In a replay or a campaign battle the cards fade out where they are instead of flying to the
  // player's goods.
  if (m_initInfo->simContextType == SimBridge::SIMCTXT_Combat_Replay || IsCampaign()) {
    FadePart(*RewardsContainer, 0, kQuickFadeSeconds);
    co_await Seconds(kQuickFadeSeconds);
  } else {
    // AnimateCollectRewards starts all tweens at once and returns how long they take, which is the
    // time to wait here.
    co_await Seconds(AnimateCollectRewards());
  }
}

Routine CombatResultsWidget::AnimMultiRewardsCor() {
  const RewardRow leftRow = LeftRow();
  const RewardRow rightRow = RightRow();
  // Both rows are prepared before the first is shown, so no cards have to be created between the
  // two.
  InitRewards(leftRow);
  InitRewards(rightRow);
  co_await ShowRow(leftRow, m_config->BeatGlowDur);
  FadePart(*LabelTapToSkip, 0, kQuickFadeSeconds);
  // The second row follows its glow without the extra pause that the first one has.
  co_await ShowRow(rightRow, 0);
  co_await WaitForCollect("ID_COMBAT_TAP_TO_COLLECT");
  for (const auto& container : {RewardsContainerLeft, RewardsContainerRight})
    FadePart(*container, 0, kQuickFadeSeconds);
  co_await Seconds(kQuickFadeSeconds);
}

// Shows the label, then the glow, then card after card. The row is passed by value, so the
// coroutine keeps its own copy across its waits; InitRewards must have filled the cards.
Routine CombatResultsWidget::ShowRow(RewardRow row, float secondsAfterGlow) {
  // The container can become visible at once, because each card in it is still transparent.
  row.container.SetAlpha(1);
  if (!m_hideRewardsLabel) FadePart(row.label, 1, CheckHurry(m_config->RewardsLabelDur));
  co_await Beat(m_config->BeatRewardsLabel);
  FadePart(row.glow, 1, m_config->RewardsGlowDur);
  row.glow.Owner().SetLocalScale(m_config->RewardsGlowScaleStart);
  ScaleTween::Begin(row.glow.Owner(), m_config->RewardsGlowDur, m_config->RewardsGlowScaleEnd);
  co_await Beat(secondsAfterGlow);
  // Goes through all cards, but those without a place return 0 seconds and stay hidden.
  for (int i = 0; i < static_cast<int>(row.cards.size()); ++i) {
    const float seconds = AnimateReward(row, i);
    co_await Beat(seconds);
    AudioManager::Play("ui_combat_postgame_reward");
  }
}

// Reached from AnimCor when no rewards are ready and from AnimRewardsCor when the list is empty,
// so the checks below separate the two.
Routine CombatResultsWidget::AnimateExitNoRewards() {
  // Warns just when FindRewards had set a deadline and it passed. A player who hurried past the
  // wait causes no warning.
  if (m_pendingResults && m_rewardsTimeout > 0 && engine::time::Game() > m_rewardsTimeout) {
    WylCommon::WylLogger::GetLogger<CombatResultsWidget>().Warn("Rewards Timed Out");
  }
  // With the id released, rewards that arrive later are no longer held back by this screen.
  if (!m_rewardsReady) WorldCombatRewardsManager::RemoveFromIgnoredCombatResults(m_initInfo->battleKnobId);
  ReactiveViewLayer::Dispatcher::Dispatch(CombatResultsNoRewards{});
  FadePart(*LabelTapToSkip, 0, kQuickFadeSeconds);
  if (!m_autoClose && !TipLabel->Text().empty()) FadePart(*TipLabel, 1, kPromptFadeSeconds);
  if (!m_autoClose && IsLostCampaign()) FadePart(*UpgradeCTAGroup, 1, kPromptFadeSeconds);
  co_await WaitForCollect(IsLostCampaign() ? "" : "ID_COMBAT_TAP_TO_CONTINUE");  // lost campaign battles have buttons
}

// Waits for a tap, or for a fixed delay when closing automatically, then clears the screen. An
// empty prompt still waits; OnStackChanged ends that wait by setting m_hurry.
Routine CombatResultsWidget::WaitForCollect(std::string_view prompt) {
  if (m_autoClose) {
    co_await Seconds(m_config->ExitDelay);
  } else {
    LabelTapToCollect->SetText(prompt);
    FadePart(*LabelTapToCollect, kPromptAlpha, kPromptFadeSeconds);
    co_await Tap();
    FadePart(*LabelTapToCollect, 0, kQuickFadeSeconds);
  }
  // Must come before the fade, which reads m_persistBG to decide about the background.
  m_persistBG = OpenRewardChoice();
  FadeOutEverythingButRewards(kQuickFadeSeconds);
  co_await Seconds(kQuickFadeSeconds);
}

// Lists the parts of every variant, one row, two rows or none, so it need not know which was
// shown. The containers with the cards are missing because the callers fade or fly those
// afterwards.
void CombatResultsWidget::FadeOutEverythingButRewards(float fadeOutDur) {
  const std::initializer_list<Ref<Widget>> parts{
      TopGroup,         PlayerLeft,      PlayerRight,       VsWidget,         LeftScoreWidget, TieGroup,
      RightScoreWidget, LeftTowerGroup,  RightTowerGroup,   RewardsLabel,     RewardsGlow,     StarsContainer,
      RewardsLabelLeft, RewardsGlowLeft, RewardsLabelRight, RewardsGlowRight, TipLabel,        UpgradeCTAGroup};
  for (const auto& part : parts) FadePart(*part, 0, fadeOutDur);
  // The background remains behind an open choice of a reward.
  if (!m_persistBG) FadePart(*Background, 0, fadeOutDur);
}

void CombatResultsWidget::DispatchOnCollect() {
  // Lets the first call through and stops later ones. Both AnimCor and the closing of the reward
  // choice can get here, in either order.
  if (std::exchange(m_dispatchedOnCollect, true)) return;
  // Rewards that were not shown here are shown on the map.
  if (m_rewardCards.empty() && m_rewardCardsLeft.empty()) {
    WorldCombatRewardsManager::RemoveFromIgnoredCombatResults(m_initInfo->battleKnobId);
  }
  m_initInfo->NotifyCollected();
}

// ---- Choice of a reward after an AvE battle

bool CombatResultsWidget::OpenRewardChoice() {
  // Each lookup depends on the one before, so a null anywhere ends in returning false; options
  // that are not null imply that runs is not null either.
  const auto* runs = m_initInfo->combatType == CombatType::AvE ? Hux::Zentro::Hub::Find<AvEManager>() : nullptr;
  const auto options = runs ? runs->ActiveCombatRewardOptions() : nullptr;
  const auto instance = options ? runs->GetInstanceData(options->instanceId) : nullptr;
  // The open options can belong to another battle, and then this screen must not offer them.
  if (!instance || options->combatId != m_initInfo->battleKnobId) return false;
  AvESelectBuffProperties choice;
  choice.instanceData = instance;
  choice.options = options->rewardOptions;
  choice.onRewardSelected = {this, &CombatResultsWidget::OnAvEBuffSelected};
  choice.onClosed = {this, &CombatResultsWidget::OnAvEBuffModalClosed};
  AvESelectBuffView::Open(std::move(choice));
  // The result goes into m_persistBG and hands the duty to finish over to the callbacks set above.
  return true;
}

void CombatResultsWidget::OnAvEBuffSelected(int rewardIndex) {
  // While quitting, the manager is not looked up, so nothing is selected.
  auto* runs = isQuitting ? nullptr : Hux::Zentro::Hub::Find<AvEManager>();
  if (const auto options = runs ? runs->ActiveCombatRewardOptions() : nullptr) {
    runs->ClearActiveCombatRewardOptions();
    ReactiveViewLayer::Dispatcher::Dispatch(AvE::SelectReward{options->instanceId, options->nodeId, rewardIndex});
  }
  // Finishes the results even if the options have disappeared in the meantime, so the player is
  // not left on this screen.
  OnAvEBuffModalClosed();
}

// Runs after a selection and when the view reports its closing. If both happen, DispatchOnCollect
// still notifies once.
void CombatResultsWidget::OnAvEBuffModalClosed() {
  if (isQuitting) return;
  // If AnimCor has not reached its end yet, it now dispatches too, which the check in
  // DispatchOnCollect makes harmless.
  m_persistBG = false;
  DispatchOnCollect();
}

// ---- Effects

static Routine PlayAt(std::string effect, engine::Vector3 position, float scale, float delay, bool isSilent) {
  constexpr int kMaxEffects = 1000;
  // Effect name and position are taken by value, because after this wait the caller's own values
  // may be gone.
  if (delay > 0) co_await Seconds(delay);
  engine::SceneObject* effectObject =
      VFXManager::CreateFX(effect, position, engine::kNoRotation, engine::Vector3(scale), {}, kMaxEffects);
  // The effect may not have been created, and not every effect has a sound. The search includes
  // inactive children, so a handler that is not active yet is found as well.
  auto* sound = effectObject ? effectObject->GetInChildren<AudioEventHandler>(engine::Inactive::Included) : nullptr;
  if (sound) sound->SetEnabled(!isSilent);
}

void CombatResultsWidget::ShockwaveVfx(const Vector3& worldPos, float scale, float delay, bool disableAudio) {
  // Hurrying is checked when the effect is requested; one that is already waiting for its delay
  // still plays.
  if (!m_hurry) StartRoutine(PlayAt("ui_shockWaveFastVFX", worldPos, scale, delay, disableAudio));
}

void CombatResultsWidget::WinnerVfx(const Vector3& worldPos, float scale, float delay) {
  // Unlike a shockwave, this effect also plays when the player hurries, then without a delay.
  StartRoutine(PlayAt("ui_buildMenuCTAVFX", worldPos, scale, delay, /*isSilent=*/false));
}
