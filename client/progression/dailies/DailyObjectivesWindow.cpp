/*
 * Shows the day's goals and bonuses as cards, and supplies the badge count, style and glow of the
 * HUD button that opens the window. RefreshObjectives does nearly all of the window's work: it
 * reads goals from StatsStore and bonuses from StatUtils, fills the two fixed cards, and matches
 * the grid cards to the sorted rest. Changed stats only set a flag, which OnUpdate turns into a
 * refresh on a later frame. A claim or the end of the countdown also leads to a refresh. The HUD
 * part works without an open window and asks StatUtils directly.
 */
#include "client/progression/dailies/DailyObjectivesWindow.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/fx/VFXManager.h"
#include "client/progression/dailies/DailyBonusManager.h"
#include "client/progression/dailies/StatsStore.h"
#include "client/progression/levelups/ClaimCountdown.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/hud/NotificationJewel.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/kit/UIUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "toolkit/controls/Button.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/scroll/ScrollView.h"
#include "toolkit/sprites/Sprite.h"

REGISTER_CLASS(DailyObjectivesWindow, NoxPopup);

using Hux::Localizer;

// The badge shares DisplayValue::DailyClaimable with the JewelCount `claimable` below, which
// supplies its number.
static const HUDScreen dailies({.name = "DailyObjectives",
                                .flag = HUDVisibilityFlags::DailiesButton,
                                .feature = FeatureKillManager::DAILIES,
                                .element = GameElement::DAILY_OBJECTIVES,
                                .badge = NotificationJewel::DisplayValue::DailyClaimable,
                                .badgeX = 65,
                                .badgeY = 34,
                                .open = [] { DailyObjectivesWindow::Open(); }});

static std::int32_t CountClaimableBonuses() {
  const auto* bonuses = Hux::Zentro::Hub::Find<DailyBonusManager>();
  return bonuses ? bonuses->GetNumClaimableDailyBonuses() : 0;
}

// Whether the HUD's button glows. Bonuses need no effort, so for low-level players only goals count.
static bool ShouldGlow(const StatUtils::Claimables& goals) {
  if (Hux::UIUtils::AreModalsOpen()) return false;
  if (StatUtils::GetNumClaimableDailies(goals) > 0) return true;
  // Only the bonuses depend on this level. With a minimum of 5, a level 4 player with one
  // claimable bonus gets no glow, but one claimable goal is enough at any level.
  const int level = BalanceDataFacade::Instance().Section(&BalanceData::client_config).MinSHLevelForDailyPvPGlow;
  return LocalPlayerUtils::GetCommonsLevel() >= level && CountClaimableBonuses() > 0;
}

// Highlights the button as long as there is something left to do or to claim.
static void UpdateButtonStyle(engine::SceneObject& button, const StatUtils::Claimables& goals) {
  using State = toolkit::Button::State;
  const auto isOpen = [](const LocalClaimableData& goal) { return !goal.claimed; };
  // Broader than the glow: a goal that is still in progress also keeps the primary style. The
  // secondary style appears only when no bonus can be claimed and each goal is claimed.
  const bool isPrimary = CountClaimableBonuses() > 0 || std::ranges::any_of(goals, isOpen);
  auto& buttonComponent = *button.Get<toolkit::Button>();
  buttonComponent.SetSprite(State::Normal,
                            isPrimary ? CTAButton::primaryButtonNormal : CTAButton::secondaryButtonNormal);
  buttonComponent.SetSprite(State::Hover, "");
  buttonComponent.SetSprite(State::Pressed,
                            isPrimary ? CTAButton::primaryButtonPressed : CTAButton::secondaryButtonPressed);
  button.Find("Face/Icon")
      ->Get<toolkit::Sprite>()
      ->SetColor(isPrimary ? StyleGuide::ctatext() : StyleGuide::ctatextSecondary());
}

// Sits on the badge of the HUD's button, and switches the button's style and glow.
class DailyGlow : public engine::Component {
 protected:
  void OnUpdate() override {
    constexpr float kIntervalSeconds = 0.5f;
    // GetDailyObjectives walks through all goals and builds a new list, so this runs about twice
    // per second instead of on each frame.
    if (engine::time::Game() < nextUpdate_) return;
    nextUpdate_ = engine::time::Game() + kIntervalSeconds;
    // The component is added to the badge, so the button must be the badge's direct parent.
    engine::SceneObject& button = *Owner().Parent();
    const StatUtils::Claimables goals = StatUtils::GetDailyObjectives();
    UpdateButtonStyle(button, goals);
    button.Find("Beckoning")->SetActive(ShouldGlow(goals));
  }

 private:
  float nextUpdate_ = 0;
};
REGISTER_CLASS(DailyGlow, engine::Component);

static const JewelCount claimable(
    NotificationJewel::DisplayValue::DailyClaimable,
    [] { return StatUtils::GetNumClaimableDailies(StatUtils::GetDailyObjectives()) + CountClaimableBonuses(); },
    [](NotificationJewel& jewel) {
      // The badge brings DailyGlow along, so style and glow are updated by polling, while the two
      // events watched here concern the number.
      jewel.Owner().Add<DailyGlow>();
      jewel.Watch(&Hux::Zentro::StatsManager::OnStatChange);
      jewel.Watch(&Hux::Zentro::StatsManager::DataChanged);
    });

// The final goal is recognized by its stat, not by its id.
static bool IsFinalGoal(const LocalClaimableData& entry) { return entry.statId == StatUtils::ALL_COMPLETE; }

void DailyObjectivesWindow::SetupWindow() {
  if (!Window::InitInfo()) engine::log::Error("DailyObjectives > SetupWindow > initData is missing.");
  SetHudState(Hux::Flag::Unset(HUDVisibilityFlags::Minimal_A, HUDVisibilityFlags::DailiesButton),
              HUDCurrencyFlags::Minimal, "ID_DAILY_OBJECTIVES");
  NoxPopup::SetupWindow();
  Listen<Hux::Zentro::StatsManager>(&Hux::Zentro::StatsManager::DataChanged, &DailyObjectivesWindow::OnStatsChanged);
  RefreshObjectives(/*reposition=*/true);
}

void DailyObjectivesWindow::OnUpdate() {
  // Clears the flag before refreshing, so any number of changes since the last frame costs one
  // refresh. The scroll position is kept because the player did not cause this refresh.
  if (std::exchange(isStale, false)) return RefreshObjectives(/*reposition=*/false);
  const std::int64_t now = Hux::Time::Now();
  // Builds the text only when the remaining time differs from the one shown last. With a reset at
  // 1000, all frames at 990 share the duration 10, and the text changes at 991.
  if (resetTime == 0 || !engine::SetIfChanged(lastDuration, resetTime - now)) return;
  // The refresh calculates a reset time later than now, so this does not repeat on the following
  // frames.
  if (now >= resetTime) return RefreshObjectives(/*reposition=*/true);
  Time->SetText(Localizer::Substitute("ID_GOALS_RESET_IN", "duration", TimeUtils::GameFormatSeconds(resetTime - now)));
}

// ---- Content

void DailyObjectivesWindow::RefreshObjectives(bool reposition) {
  // The store may still be waiting for the end of the frame to update its list. Updating it here
  // makes the cards show the current state, for example right after a claim.
  StatsStore::Instance().InitLocalStats();
  const Claimables goals = StatsStore::Instance().GetState()->LocalStats;
  const auto* stats = Hux::Zentro::Hub::Find<Hux::Zentro::StatsManager>();
  // The first goal in sorted order supplies the reset time for the whole window. Without goals,
  // manager or stat the time is 0, which hides the countdown and stops OnUpdate from counting.
  const auto* stat = stats && !goals.empty() ? stats->GetStatObject(goals.front().statId) : nullptr;
  resetTime = stat ? StatUtils::CalculateResetTimestamp(*stat) : 0;
  Time->Owner().SetActive(resetTime > 0);
  // Must run before the lists are joined below, since it fills `dailyBonuses` and takes out the
  // bonus for the fixed card.
  RefreshDailyBonusData();
  const LocalClaimableData* finalGoal = engine::FindIf(goals, IsFinalGoal);
  // Must come before RefreshProgress. This call switches the progress bar on for an open final
  // goal, and RefreshProgress may then switch it off again.
  RefreshFinalGoalCard(finalGoal);
  RefreshProgress(goals);

  // The final goal stays in this list although it gets no grid card, because ShouldDisplayCard
  // looks up required goals here.
  Claimables allEntries = goals;
  allEntries.insert(allEntries.end(), dailyBonuses.begin(), dailyBonuses.end());
  // Sorting again mixes the two lists: a claimable bonus moves ahead of goals that cannot be
  // claimed yet.
  StatUtils::SortClaimableList(allEntries);
  const auto isShown = [&allEntries](const LocalClaimableData& entry) {
    return !IsFinalGoal(entry) && ShouldDisplayCard(entry, allEntries);
  };
  // Removes cards whose entry has vanished, was claimed or is hidden. The other cards are reused,
  // so their objects survive a refresh.
  std::erase_if(m_gridCards, [&](const auto& card) {
    const bool isGone =
        std::ranges::none_of(allEntries, [&](const auto& entry) { return entry.id == card.first && isShown(entry); });
    if (isGone) Hux::Util::Destroy(&card.second->Owner());
    return isGone;
  });
  // CreateItem moves each card to the end, so after the loop the rows are in the order of
  // `allEntries`.
  for (const LocalClaimableData& entry : allEntries) {
    if (isShown(entry)) CreateItem(entry);
  }
  // Runs after the loop so that the spacer ends up behind all cards.
  if (finalGoal && ShouldDisplayCard(*finalGoal, allEntries)) {
    CreateSpacer();
  } else {
    Hux::Util::Destroy(std::exchange(gridEndSpacer, nullptr));
  }
  // Counts grid cards only, so the label can appear while the fixed cards for the first bonus and
  // the final goal are still visible.
  AllCompleteLabel->Owner().SetActive(m_gridCards.empty());
  if (reposition) Rows->GetInParents<toolkit::ScrollView>()->ResetPosition();
}

bool DailyObjectivesWindow::ShouldDisplayCard(const LocalClaimableData& entry, const Claimables& allEntries) {
  if (entry.claimed) return false;
  const auto* goal = StatUtils::GetGoal(entry.id);
  // A required goal that is not in the list does not hide the card. If B requires A, B is hidden
  // only while A is listed and unclaimed. Entries without goal data are shown until they are
  // claimed.
  return !goal || goal->Requires.empty() || std::ranges::none_of(allEntries, [goal](const LocalClaimableData& other) {
    return other.id == goal->Requires && !other.claimed;
  });
}

void DailyObjectivesWindow::RefreshDailyBonusData() {
  dailyBonuses = StatUtils::GetDailyBonuses();
  DailyBonusCard->Owner().SetActive(!dailyBonuses.empty());
  if (dailyBonuses.empty()) return;
  // Must happen before the erase, which would destroy the bonus this reference points to or shift
  // another one into its place.
  Prepare(*DailyBonusCard, dailyBonuses.front());
  dailyBonuses.erase(dailyBonuses.begin());
}

void DailyObjectivesWindow::RefreshFinalGoalCard(const LocalClaimableData* goal) {
  FinalGoalCard->Owner().SetActive(goal != nullptr);
  if (goal) Prepare(*FinalGoalCard, *goal);
  // Also shown when there is no final goal at all. The bar needs a final goal that is neither
  // claimed nor claimable.
  Claimed_Label->Owner().SetActive(!goal || goal->claimed);
  const bool isOpen = goal && !goal->claimed && !goal->canClaim;
  ProgressBar->Owner().SetActive(isOpen);
  ObjectiveProgress->Owner().SetActive(isOpen);
}

// Shows how many of the goals required by the final goal are reached.
void DailyObjectivesWindow::RefreshProgress(const Claimables& goals) {
  // Optional goals and the final goal itself do not count towards the total.
  const auto isCounted = [](const LocalClaimableData& goal) { return !goal.optional && !IsFinalGoal(goal); };
  const auto total = std::ranges::count_if(goals, isCounted);
  // A goal counts as soon as it can be claimed. With five required goals, two claimed and one
  // claimable, the text gets 3 and 5, and the bar is set to 0.6.
  const auto completed = std::ranges::count_if(
      goals, [&](const auto& goal) { return isCounted(goal) && (goal.claimed || goal.canClaim); });
  ObjectiveProgress->SetText(Localizer::Substitute(
      "ID_GOALS_COMPLETE", {{"number1", std::to_string(completed)}, {"number2", std::to_string(total)}}));
  ProgressBar->SetValue(total > 0 ? static_cast<float>(completed) / static_cast<float>(total) : 0);
  // Also true when no goal counts, as 0 of 0. This only hides the bar and text; showing them is up
  // to RefreshFinalGoalCard.
  if (completed < total) return;
  ProgressBar->Owner().SetActive(false);
  ObjectiveProgress->Owner().SetActive(false);
}

void DailyObjectivesWindow::CreateItem(const LocalClaimableData& entry) {
  // Adds an empty reference for a new id, which the next line fills. A known id keeps its card.
  auto& card = m_gridCards[entry.id];
  if (!card) card = UIHelper::AddChild(Rows, gridItemTemplate)->Get<DailyObjectivesCard>();
  card->Owner().SetSiblingIndex(Rows->ChildCount() - 1);
  Prepare(*card, entry);
}

void DailyObjectivesWindow::CreateSpacer() {
  if (!gridEndSpacer) gridEndSpacer = UIHelper::AddChild(Rows, gridEndSpacerTemplate);
  gridEndSpacer->SetSiblingIndex(Rows->ChildCount() - 1);
}

void DailyObjectivesWindow::Prepare(DailyObjectivesCard& card, const LocalClaimableData& entry) {
  // Fixed cards and grid cards all pass through here, so a claim on any of them ends in OnClaimed.
  card.onClaimCb = {this, &DailyObjectivesWindow::OnClaimed};
  card.onRefreshListCb = {this, &DailyObjectivesWindow::OnRefreshList};
  card.Refresh(entry);
}

std::optional<LocalClaimableData> DailyObjectivesWindow::GetLocalStatsForId(std::string_view id) const {
  const auto state = StatsStore::Instance().GetState();
  const LocalClaimableData* entry = engine::Find(state->LocalStats, id, &LocalClaimableData::id);
  if (!entry) entry = engine::Find(dailyBonuses, id, &LocalClaimableData::id);
  // Returns a copy, so the caller's result does not depend on the lists, which are replaced on
  // each refresh.
  return entry ? std::optional(*entry) : std::nullopt;
}

// ---- Rewards

void DailyObjectivesWindow::OnClaimed(const LocalClaimableData& entry) {
  constexpr float kFadeSeconds = 0.5f;
  // Must be determined before the refresh below, which puts the next bonus on this card.
  const bool isFixedBonus = DailyBonusCard->ClaimableData().id == entry.id;
  Ref<DailyObjectivesCard> card = engine::FindByKey(m_gridCards, entry.id);
  // A claimed entry without a grid card belongs to one of the fixed cards; if it is not the bonus,
  // it is the final goal.
  if (!card) card = isFixedBonus ? DailyBonusCard : FinalGoalCard;
  WylGameplay::AudioManager::Play(isFixedBonus ? "ui_dailygoals_claim_vs" : "ui_dailygoals_claim_quest");
  // The effect and the flying rewards start at the card's button, so they must be created before
  // the refresh destroys a claimed grid card.
  VFXManager::CreateFX("ui_buildMenuCTAVFX", card->Button()->Owner().Position(), engine::kNoRotation,
                       engine::Vector3(1), {}, /*max=*/1000);
  DooberManager::SpawnDoobersUI(ClaimCountdown::SpawnPoint(card->Button()->Owner()), StatUtils::GetRewards(entry));
  if (isFixedBonus) {  // fades the card in again, now with the next bonus
    DailyBonusCard->Owner().Get<toolkit::Widget>()->SetAlpha(0);
    // The card stays invisible for 0.5 seconds, then takes another 0.5 to appear, so it is fully
    // visible after one second.
    toolkit::AlphaTween::Begin(DailyBonusCard->Owner(), kFadeSeconds, 1)->delay = kFadeSeconds;
  }
  RefreshObjectives(/*reposition=*/true);
}
