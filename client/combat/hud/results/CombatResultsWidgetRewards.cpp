// The rewards of a battle: where they come from, and the cards that show them.
#include <algorithm>

#include "client/army/commanders/CommanderInfoWindow2.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/units/ArmyLoadoutUI.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/combat/hud/results/CombatResultsWidget.h"
#include "client/combat/hud/results/CombatTransitionOverlay.h"
#include "client/combat/reports/log/CombatLogData.h"
#include "client/combat/session/CombatManager.h"
#include "client/fx/CurveManager.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/levelups/WorldCombatRewardsManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/logs/LogManager.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Time.h"
#include "toolkit/motion/Tweens.h"

using Hux::Zentro::Hub;
using toolkit::AlphaTween;
using toolkit::PositionTween;
using toolkit::ScaleTween;
using toolkit::Tween;

// ---- Finding the rewards

void CombatResultsWidget::FindRewards() {
  const std::string& id = m_initInfo->battleKnobId;
  // The comparison relies on the order of the enum: context types after SIMCTXT_Combat_SimClient
  // get no search for rewards.
  if (id.empty() || m_initInfo->simContextType > SimBridge::SIMCTXT_Combat_SimClient) return;
  // The outcome may have arrived before this widget existed, so the buffer is asked before
  // subscribing to later events.
  const auto outcome = WorldCombatRewardsManager::GetBufferedEvent(id);
  // Registers the battle as handled by this screen. AnimateExitNoRewards and DispatchOnCollect
  // take the id off again if no rewards were shown.
  WorldCombatRewardsManager::AddIgnoredCombatResults(id);
  const auto* logs = Hub::Find<LogManager>();
  const auto log = logs ? logs->GetCombatLog(id) : nullptr;
  // An outcome that this client reported itself contains no rewards.
  const bool isOwn = m_initInfo->simContextType == SimBridge::SIMCTXT_Combat_Local && outcome && !outcome->rewardsData;
  // The sources are tried in order: a buffered outcome, the combat log, the campaign's own rules,
  // and last a wait for the event. An own outcome is passed over in favour of the later ones.
  if (outcome && !isOwn) {
    SetRewardsFromCombatOutcome(*outcome);
  } else if (log) {
    SetRewardsFromCombatOutcome(*log);
  } else if (IsCampaign() && !IsPreview()) {
    SetRewardsFromCampaignOutcome();
  } else {
    // A point in game time, not a duration: at time 100 with a RewardsTimeout of 5 it is 105.
    // AnimCor stops waiting then, even if no CombatManager was found to subscribe to.
    m_rewardsTimeout = engine::time::Game() + CurveManager::Instance().CombatOutro->RewardsTimeout;
    if (auto* battles = Hub::Find<CombatManager>()) {
      battles->OnCombatOutcome += {this, &CombatResultsWidget::OnCombatOutcome};
    }
  }
}

void CombatResultsWidget::OnCombatOutcome(const CombatOutcomeEvent& outcome) {
  // The event can concern another battle, hence the comparison of ids.
  if (outcome.battleKnobId == m_initInfo->battleKnobId) SetRewardsFromCombatOutcome(outcome);
}

// Ends the wait in AnimCor by clearing m_pendingResults and keeps the health values for
// ShowHealthBack.
void CombatResultsWidget::SetRewardsFromCombatOutcome(const CombatOutcomeEvent& outcome) {
  m_pendingResults = false;
  m_healthBackId = outcome.healthBackId;
  m_healthBackHealth = outcome.healthBackHealth;
  m_commanderHealth = outcome.commanderHealth;
  // Without rewardsData m_rewardsReady is left as it was, so an outcome alone does not lead to the
  // reward cards.
  if (outcome.rewardsData) SetRewards(outcome.rewardsData->rewards);
}

// Takes the rewards from the log. The health values are reset, and the empty id makes
// ShowHealthBack return before it looks at them.
void CombatResultsWidget::SetRewardsFromCombatOutcome(const CombatLogData& log) {
  m_pendingResults = false;
  m_healthBackId.clear();
  m_healthBackHealth = m_commanderHealth = 0;
  SetRewards(log.rewards);
}

// Being ready means that the list is known, not that it contains something; AnimRewardsCor checks
// for an empty one.
void CombatResultsWidget::SetRewards(Rewards rewards) {
  m_rewardList = std::move(rewards);
  m_rewardsReady = true;
}

// Fills the two-row display. AnimCor chooses it by a left list that is not empty, so a caller with
// a single list must use SetRewards instead.
void CombatResultsWidget::SetRewardsMulti(Rewards left, Rewards right) {
  m_rewardListLeft = std::move(left);
  m_rewardListRight = std::move(right);
  m_rewardsReady = true;
}

// ---- Campaign: rewards for stars

void CombatResultsWidget::SetRewardsFromCampaignOutcome() {
  m_pendingResults = false;
  const std::string& node = m_initInfo->data;
  const auto* campaign = Hub::Find<CampaignManager>();
  // If the player has not won, the stars are from an earlier battle.
  const bool isWon = m_initInfo->victoryState == SimBridge::kVS_PlayerWon;
  // A defeat counts as 0 stars here even if the node has stars already. The same 0 keeps the
  // campaign pointer from being used below when it is null.
  const int stars = campaign && isWon ? CampaignRules::StarsOf(campaign->Data(), node) : 0;
  Rewards firstTime, mastery;
  if (stars > 0)
    campaign->GetRewards(node, campaign->GetNodeValue(node), stars, firstTime, mastery, /*displayableOnly=*/true);
  // Also called with 0 stars, because it adds the upgrade buttons after a defeat. It sets
  // TopLabel, so the offline text has to follow it.
  InitCampaignRewardsView(stars, firstTime, mastery);
  // The battle does not count if it has ended without a connection. It then remains the active one.
  if (isWon && campaign && !campaign->ActiveNID().empty()) TopLabel->SetText("ID_CAMPAIGN_OFFLINE");
}

// Turns stars and rewards into texts and lists: two rows if both lists have rewards, one row if
// just one has, otherwise a tip after a victory. A score of 0 means that the battle was not won.
void CombatResultsWidget::InitCampaignRewardsView(int newScore, const Rewards& firstTimeRewards,
                                                  const Rewards& masteryRewards) {
  constexpr int kAllStars = 3;
  constexpr const char* kVictory = "ID_CAMPAIGN_DETAILS_VICTORY_TITLE";
  constexpr const char* kMastery = "ID_CAMPAIGN_DETAILS_MASTERY_TITLE";
  // CrossOffRight and AnimateNextStar read this, so it must be set before the towers are crossed
  // out, or no stars fly.
  m_numStars = newScore;
  const bool isMastered = newScore == kAllStars, isWon = newScore > 0;
  const char* title = isWon ? "ID_TRIAL_COMPLETE" : "";
  if (isMastered) title = "ID_TRIAL_MASTERED";
  // 1 or 2 stars give the completed title, 3 the mastered one. With 0 the text is empty and
  // ShowWinner does not fade in the top group.
  TopLabel->SetText(title);
  // Texts are cleared first, since the branches below set just those they need.
  // AnimateExitNoRewards shows the tip if its text is not empty.
  TipLabel->SetText("");
  RewardsLabel->SetText("");
  if (!firstTimeRewards.empty() && !masteryRewards.empty()) {
    RewardsLabelLeft->SetText(kVictory);
    RewardsLabelRight->SetText(kMastery);
    // Victory rewards go left and mastery rewards right, matching the two labels above.
    SetRewardsMulti(firstTimeRewards, masteryRewards);
  } else if (!firstTimeRewards.empty()) {
    RewardsLabel->SetText(kVictory);
    SetRewards(firstTimeRewards);
  } else if (!masteryRewards.empty()) {
    RewardsLabel->SetText(kMastery);
    SetRewards(masteryRewards);
  } else if (isWon) {
    // No list is set here, so the rewards do not become ready through this call and the exit
    // without rewards shows the tip.
    TipLabel->SetText(isMastered ? "ID_TRIAL_TIP_ALREADY_MASTERED" : "ID_TRIAL_TIP_ALREADY_COMPLETED");
  }
  if (newScore == 0) InitUpgradeCTAButtons();
}

// ---- Upgrades offered after a defeat

// Adds a button that opens an upgrade. The first time the upgrade is possible, the tutorial leads the player to it.
static void AddUpgradeButton(toolkit::Widget& container, const char* text, bool canUpgrade, std::string_view module,
                             const Hux::Action<>& onClick) {
  // The check comes first and short-circuits: if nothing can be upgraded, the tutorial module is
  // not started.
  const bool hasTutorialStarted = canUpgrade && NUEStore::Instance().StartNUEModule(module);
  CTAButton* button = StyleGuide::AddCtaButton(container);
  button->SetMode(CTAButton::Mode::OneLine);
  button->SetState(text, {}, {}, CTAButton::Style::Active,
                   hasTutorialStarted ? CTAButton::StyleColor::Primary : CTAButton::StyleColor::Secondary);
  // The badge depends on the upgrade alone, so it also appears when the tutorial does not start
  // and the button has the secondary colour.
  button->EnableNotificationBadge(canUpgrade);
  button->SetOnClickCallback(onClick);
}

// Adds both buttons whether or not an upgrade is possible. Each call adds a new pair, so one call
// per widget is enough. AnimateExitNoRewards fades in their group later.
void CombatResultsWidget::InitUpgradeCTAButtons() {
  const std::string& commander = m_initInfo->localCommanderId;
  AddUpgradeButton(*UpgradeUnitsCTAContainer, "ID_UI_UPGRADE_TROOPS",
                   LocalUnitUtils::CanUpgradeAnyUnit() || LocalUnitUtils::CanUnlockAnyUnit(),
                   NUEUtils::NUE_MODULE_CAMPAIGN_LOSS_UPGRADE_UNIT, {this, &CombatResultsWidget::OpenCommanderDeck});
  AddUpgradeButton(*UpgradeCommandersCTAContainer, "ID_UI_UPGRADE_COMMANDERS",
                   CommanderUtils::CanUpgradeCommander(commander, /*affordableWithoutHC=*/false),
                   NUEUtils::NUE_MODULE_CAMPAIGN_LOSS_UPGRADE_COMMANDER,
                   {this, &CombatResultsWidget::OpenCommanderUpgrade});
}

// The window must be opened before WaitForWindows, which looks at the popup layer at once and ends
// the results if it is empty.
void CombatResultsWidget::OpenCommanderDeck() {
  ArmyLoadoutUI::Open({}, {}, m_initInfo->localCommanderId);
  WaitForWindows();
}

void CombatResultsWidget::OpenCommanderUpgrade() {
  CommanderInfoWindow2::Open(m_initInfo->localCommanderId);
  WaitForWindows();
}

// The overlay is optional: WaitForWindows skips it when it is null.
void CombatResultsWidget::SetCombatTransitionOverlay(CombatTransitionOverlay* overlay) {
  combatTransitionOverlay = overlay;
}

// Ends the results once the player has closed the windows opened here.
void CombatResultsWidget::WaitForWindows() {
  if (combatTransitionOverlay) combatTransitionOverlay->TurnOffBackgroundClickObject();
  Owner().SetActive(false);
  // Subscribes before the direct call below, so both a later closing and an already empty layer
  // reach the same handler.
  Hux::WindowManager::Instance()->StackChangeNotification += {this, &CombatResultsWidget::OnStackChanged};
  OnStackChanged(QueltWindowLayer::Popup());  // the window may not have opened
}

// Ignores other layers and goes on waiting while the popup layer still has a window, so a window
// opened on top of the first does not end the results early.
void CombatResultsWidget::OnStackChanged(const Hux::WindowLayer* layer) {
  if (layer != QueltWindowLayer::Popup() || Hux::WindowManager::Instance()->Peek(layer)) return;
  // m_hurry releases the Tap in which WaitForCollect is waiting. m_autoClose makes a
  // WaitForCollect that has not begun yet leave without a tap. IsDoneAnimating is set here without
  // waiting for AnimCor to reach its end.
  m_hurry = m_autoClose = IsDoneAnimating = true;
}

// ---- Cards

CombatResultsWidget::RewardRow CombatResultsWidget::SingleRow() {
  // The row refers to the members of the widget instead of copying them: cards that InitRewards
  // adds through it land in m_rewardCards, where AnimateCollectRewards and DispatchOnCollect find
  // them.
  return {m_rewardList,          *RewardsLabel,     *RewardsGlow,         *RewardsContainer,
          m_rewardCards,         m_moreRewardsCard, m_config->RewardsMax, m_config->RewardsStartScale,
          m_config->RewardsScale};
}

CombatResultsWidget::RewardRow CombatResultsWidget::LeftRow() {
  // The two-row display has its own limit and scales, shared by both sides.
  return {
      m_rewardListLeft,           *RewardsLabelLeft,     *RewardsGlowLeft,          *RewardsContainerLeft,
      m_rewardCardsLeft,          m_moreRewardsCardLeft, m_config->RewardsMaxMulti, m_config->RewardsStartScaleMulti,
      m_config->RewardsScaleMulti};
}

CombatResultsWidget::RewardRow CombatResultsWidget::RightRow() {
  return {
      m_rewardListRight,          *RewardsLabelRight,     *RewardsGlowRight,         *RewardsContainerRight,
      m_rewardCardsRight,         m_moreRewardsCardRight, m_config->RewardsMaxMulti, m_config->RewardsStartScaleMulti,
      m_config->RewardsScaleMulti};
}

// Creates a card for every reward, including those that will have no place of their own, because
// AnimateCollectRewards later lets them fly out of the overflow card. Everything starts invisible
// until AnimateReward shows it.
void CombatResultsWidget::InitRewards(const RewardRow& row) {
  using Style = CostButton::LabelStyle;
  const auto hide = [](const engine::Component& card) { card.Owner().Get<Widget>()->SetAlpha(0); };
  row.cards.clear();
  for (const RedeemerObject& reward : *row.rewards) {
    const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGoodById(reward.data, reward.source);
    // Quantities below 1 get a card without a label.
    const CostButton::InitData data({good, reward.quantity}, reward.quantity >= 1 ? Style::Reward : Style::None);
    row.cards.emplace_back(CostItemFactory::AddCostItem(row.container.Owner(), data));
    hide(*row.cards.back());
  }
  const int hiddenCount = static_cast<int>(row.rewards->size()) - m_config->RewardsMax;
  // An existing overflow card is kept, so preparing the row again does not add a second one.
  if (hiddenCount <= 0 || row.overflow) return;
  row.overflow = UIHelper::AddChild(&row.container.Owner(), RewardsOverflowPrefab)->Get<CostItemOverflow>();
  // The overflow card takes the last place, so it also stands for the reward that belonged there.
  // In the single row with 10 rewards and a RewardsMax of 8, hiddenCount is 2, seven rewards are
  // seen and the card says 3.
  row.overflow->Initialize(hiddenCount + 1);
  hide(*row.overflow);
}

// Drops a reward's card into its place. Returns the seconds until the next reward appears.
float CombatResultsWidget::AnimateReward(const RewardRow& row, int ndx) {
  // Rewards without a place stay invisible and cost no time.
  if (ndx >= row.max) return 0;
  const auto& card = row.cards[ndx];
  // In the last place the overflow card, if there is one, appears instead of the reward's own
  // card.
  SceneObject& shownCard = row.overflow && ndx == row.max - 1 ? row.overflow->Owner() : card->Owner();
  const int count = std::min(row.max, static_cast<int>(row.rewards->size()));
  // Centres the visible cards around 0. With 3 cards, a spacing of 100 and a scale of 1, the
  // positions are -100, 0 and 100; with 4 cards they run from -150 to 150.
  const float x =
      m_config->RewardsSpacing * row.endScale * (static_cast<float>(ndx) + 0.5f - static_cast<float>(count) / 2);
  const float seconds = CheckHurry(m_config->RewardsDropDur);
  // The card starts displaced by the drop distance, with x multiplied by the spread factor, and
  // slides to x at height 0.
  shownCard.SetLocalPosition({x * m_config->RewardsSpreadFactor, m_config->RewardsDropDist, 0});
  shownCard.SetLocalScale(Vector3(row.startScale));
  AlphaTween::Begin(shownCard, 0.2f, 1);
  PositionTween::Begin(shownCard, seconds, {x, 0, 0})->method = Tween::Method::EaseOut;
  ScaleTween::Begin(shownCard, seconds, Vector3(row.endScale))->method = Tween::Method::EaseOut;
  // The drop itself is not waited for, so the next card can start while this one is still moving.
  return CheckHurry(m_config->RewardsShowDelay);
}

// Makes the cards fly to the player's goods. Cards hidden behind the overflow card come out of it. Returns the duration
// in seconds.
float CombatResultsWidget::AnimateCollectRewards() {
  // Cards move in the local space of RewardsContainer, while the target has another parent, so its
  // position is converted first.
  const Vector3 target = UIHelper::LocalToLocal(CollectionTarget->Owner().LocalPosition(),
                                                *CollectionTarget->Owner().Parent(), RewardsContainer->Owner());
  const float seconds = m_config->RewardsMotionDur;
  float delay = 0;
  for (int i = 0; const auto& card : m_rewardCards) {
    // The place of the overflow card counts as hidden too: with a RewardsMax of 8, cards 7 and up
    // come out of it.
    const bool isOverflow = m_moreRewardsCard && i >= m_config->RewardsMax - 1;
    card->SetBackgroundAndRarityVisibility(false);
    if (isOverflow) {
      // Done once, at the first hidden card, so the overflow card disappears as its contents begin
      // to leave.
      if (i == m_config->RewardsMax - 1) AlphaTween::Begin(m_moreRewardsCard->Owner(), 0.2f, 0)->delay = delay;
      // AnimateReward did not place these cards, so they take over the position and scale of the
      // overflow card before flying.
      card->Owner().SetLocalPosition(m_moreRewardsCard->Owner().LocalPosition());
      card->Owner().SetLocalScale(m_moreRewardsCard->Owner().LocalScale());
    }
    auto* fade = AlphaTween::Begin(card->Owner(), seconds, 0);
    // These cards still have the alpha of 0 from InitRewards; without an explicit start the fade
    // would go from 0 to 0 and nothing would be seen.
    if (isOverflow) fade->from = 1;
    fade->delay = delay;
    fade->curve = isOverflow ? m_config->RewardsOverflowFadeInOutCurve : m_config->RewardsFadeOutCurve;
    auto* motion = PositionTween::Begin(card->Owner(), seconds, target);
    motion->method = Tween::Method::EaseInOut;
    motion->delay = delay;
    delay += m_config->RewardsCollectDelay;
    ++i;
  }
  // The delay has grown once more after the last card, so the result includes a short pause. For 3
  // cards, 1 second of flight and a delay of 0.1, the last card lands at 1.2 and the result is
  // 1.3.
  return seconds + delay;
}
