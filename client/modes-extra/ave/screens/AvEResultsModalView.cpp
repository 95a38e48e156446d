/*
 * Shows the results of finished runs: the standings, the progress towards the next reward tier and
 * the player's rewards, which can be claimed here. The constructor fills aves with one run or with
 * the whole history, and Render draws the run at currentIndex, which the navigation buttons move.
 * A claim goes to AvEManager; its reply ends in OnClaimed, which plays the reward effect and then
 * redraws the history or closes the prompt. Updates from the manager replace the matching entry of
 * aves, so a changed claim status shows without reopening the window.
 */
#include "client/modes-extra/ave/screens/AvEResultsModalView.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvELeaderboardPanelView.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/store/OffersManager.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ReactModalLite.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/GridViewComponent.h"
#include "toolkit/motion/Tweens.h"

using AvE::ParticipantResultsStatus;
using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;

Hux::WindowInfoPtr AvEResultsModalView::Open(Mode mode, const std::string& aveId) {
  Properties props;
  props.aveId = aveId;
  props.mode = mode;
  auto info = ReactModalLite::Open<AvEResultsModalView>(std::move(props), /*showBG=*/true);
  if (info && mode == Mode::EndedPrompt) {
    // Runs however the prompt is closed, with or without a claim. It captures the ID and not the
    // view, which may be gone by then.
    info->AddListenerOnce(Hux::WindowInfo::Event::Closed,
                          [aveId](const Hux::WindowInfoPtr&) { TryToMarkRewardsViewed(aveId); });
  }
  return info;
}

void AvEResultsModalView::TryToMarkRewardsViewed(const std::string& aveId) {
  if (auto* runs = Hux::Zentro::Hub::Find<AvEManager>()) runs->MarkRewardsViewed(aveId);
}

AvEResultsModalView::AvEResultsModalView(const Properties& properties) {
  const auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  switch (properties.mode) {
    case Mode::EndedPrompt:
      // An unknown run leaves aves empty, which Render reports as an error.
      if (auto run = runs ? runs->GetAvEData(properties.aveId) : nullptr) aves.push_back(std::move(run));
      break;
    case Mode::History:
      aves = AvEUtils::GetResolvedAvEs();
      // Starts at the latest run, which is the last. With no runs, size - 1 is -1 and is raised to
      // 0; Current() still returns null, because 0 is not below the size.
      currentIndex = std::max(static_cast<int>(aves.size()) - 1, 0);
      break;
    default: engine::log::Error("Unsupported mode: {}", static_cast<int>(properties.mode));
  }
  Listen<AvEManager>(&AvEManager::OnAvEUpdated, &AvEResultsModalView::OnAvEUpdated);
}

const AvEManager::Run* AvEResultsModalView::Current() const {
  const auto index = static_cast<std::size_t>(currentIndex);
  return index < aves.size() ? &aves[index] : nullptr;
}

void AvEResultsModalView::OnAvEUpdated(const Run& run) {
  // Only runs already in the list are replaced. The list keeps its length and order, so
  // currentIndex still points to the same run.
  const auto cachedRun = std::ranges::find(aves, run->aveId, [](const Run& each) { return each->aveId; });
  if (cachedRun == aves.end()) return;
  *cachedRun = run;
  MarkDirty();
}

ElementPtr AvEResultsModalView::Render() {
  auto root = GetComponentRoot();
  auto layout = root->Add(Prefab("Layout", "UI/SharedComponents/AvE/AvEResultsModal"));
  const Run* run = Current();
  if (!run) {
    engine::log::Error("AvEResultsModalView requires atleast one avedata");
    return root;
  }
  // A run without results has nothing to show, so the content is left unbuilt.
  if ((*run)->results.empty()) {
    engine::log::Error("AvEResultsModalView requires aveData.results");
    return root;
  }
  auto content = layout->Add(Bind("Content"));
  AddHeader(*content, **run);
  AddStanding(*content, **run);
  AddProgress(*content, **run);
  AddRewards(*content, **run);
  AddNavButtons(*layout);
  return root;
}

void AvEResultsModalView::AddHeader(ViewElement& content, const AvE::AvEData& run) {
  const auto* difficulty = AvEUtils::GetDifficultyConfig(run.aveConfigId);
  auto overview = content.Add(Bind("OverviewButtonContainer"));
  // Only the history offers the way to the overview. For a run the player took no part in, the
  // button gets the disabled style, and the click handler checks for a squad again.
  if (props->mode == Mode::History) {
    const bool hasParticipated = AvEUtils::IsLocalPlayerParticipating(run);
    overview->Add(CTAButtonView::OneLineContainerSized(
        "OverviewButton", {.label1 = "ID_AVE_VIEW",
                           .style = hasParticipated ? CTAButton::Style::Active : CTAButton::Style::Disabled,
                           .color = CTAButton::StyleColor::Secondary,
                           .onClick = {this, &AvEResultsModalView::OnOverviewButtonClicked}}));
  }
  content.Add(Bind("TitleLabel", GOP().SetLabelText("ID_AVE_HAS_ENDED_TITLE")));
  content.Add(Bind("SubtitleLabel", GOP().SetLabelText(Localizer::Substitute(
                                        "ID_AVE_HAS_ENDED_SUBTITLE", "difficulty",
                                        difficulty ? Localizer::GetString(difficulty->displayName) : std::string()))));
  // Held at zero or above, so that a clock slightly behind the end time doesn't give a negative
  // duration.
  content.Add(Bind("TimeLabel", GOP().SetLabelText(Localizer::Substitute(
                                    "ID_ZENTRO_LOCALIZER_FORMAT_TIME_AGO", "duration",
                                    TimeUtils::GameFormatSeconds(std::max(Hux::Time::Now() - run.endTS, 0))))));
}

// ---- Leaderboard

void AvEResultsModalView::AddStanding(ViewElement& content, const AvE::AvEData& run) const {
  AvELeaderboardPanelProperties leaderboard;
  leaderboard.aveConfigId = run.aveConfigId;
  leaderboard.participants = AvEUtils::GetParticipantList(run);
  leaderboard.leaderboardType = AvELeaderboardType::Overall;
  leaderboard.leaderboardHeight = AvEUIConfig::Instance().BriefingRoomLeaderboardModalHeight;
  leaderboard.scrollViewContentID = run.aveId;
  content.Add(Bind("LeaderboardContainer"))
      ->Add(AvELeaderboardPanelView::Element("AvEBriefingRoomLeaderboardPanelView", std::move(leaderboard)));

  const auto* player = AvEUtils::GetParticipant(run, LocalPlayerUtils::uid());
  // Bound even for a player who took no part, so that the panel is hidden when the window switches
  // from a run with a result to one without.
  auto results = content.Add(Bind("PlayerResults", GOP().SetActive(player != nullptr)));
  if (!player) return;
  auto table = results->Add(Bind("Table"));
  const auto addStat = [&](const char* stat, const std::string& value) {
    table->Add(Bind(stat))->Add(Bind("ValueLabel", GOP().SetLabelText(value)));
  };
  addStat("StatRank", std::to_string(AvEUtils::GetUserRank(run, player->uid)));
  addStat("StatScore", Localizer::FormatInteger(player->score));
  // Extra action points count as used actions too: 12 normal and 3 extra points give 15.
  addStat("StatActionsUsed", std::to_string(player->spentActionPoints + player->spentExtraActionPoints));
}

// ---- Alliance progress

static const AvERewardConfig* NextTierOf(const AvE::AvEData& run) {
  // Tier numbers start at 1 and the list at 0, so with three tiers next = 3 gives tiers[2]. A
  // number of 0 or less, or one beyond the list, gives null, which the callers take to mean that
  // no tier is left to reach.
  const std::int32_t next = AvEUtils::GetNextRewardTier(run);
  const auto tiers = AvEUtils::GetRewardTiers(run.aveConfigId);
  return next > 0 && next <= std::ssize(tiers) ? tiers[next - 1] : nullptr;
}

void AvEResultsModalView::AddProgress(ViewElement& content, const AvE::AvEData& run) const {
  const std::int32_t killedBosses = AvEUtils::GetClearedBossCount(run);
  const std::int32_t bossCount = AvEUtils::GetTotalBossCount(run);
  // A run without bosses gives 0 instead of a division by zero.
  const auto fraction = [bossCount](std::int32_t count) {
    return bossCount > 0 ? static_cast<float>(count) / static_cast<float>(bossCount) : 0;
  };
  const AvERewardConfig* next = NextTierOf(run);
  auto team = content.Add(Bind("Team"));
  team->Add(Bind("LabelContainer"))
      ->Add(Bind("BossesKilledLabel", GOP().SetLabelText(Localizer::Substitute(
                                          "ID_BASIC_RATIO", {{"number1", std::to_string(killedBosses)},
                                                             {"number2", std::to_string(bossCount)}}))));
  auto bar = team->Add(Bind("ProgressBar"));
  bar->Add(Bind("FG1", GOP().SetProgressBar(fraction(killedBosses))));
  // Marks where the next tier begins, behind or ahead of the bar for killed bosses. With 20
  // bosses, 5 killed and a next tier at 8, FG1 is filled to 0.25 and FG2 to 0.4. With no next tier
  // FG2 is full.
  bar->Add(Bind("FG2", GOP().SetProgressBar(next ? fraction(next->minProgress) : 1)));
  const std::string tier = "ID_AVE_TIER_REWARD_" + std::to_string(AvEUtils::GetRewardTier(run));
  content.Add(Bind("TierHeader", GOP().SetLabelText(Localizer::GetString(tier))));
  content.Add(Bind("RewardsExplainationLabel", GOP().SetLabelText(GetRewardsExplaination(run))));
}

std::string AvEResultsModalView::GetRewardsExplaination(const AvE::AvEData& run) {
  const AvERewardConfig* next = NextTierOf(run);
  // This is a bare text key, as there is nothing to substitute; the caller hands it to
  // SetLabelText like the other keys.
  if (!next) return "ID_AVE_REWARDS_EXPLAINATION_MAX";
  // A tier at 8 with 7 bosses killed needs 1 more and takes the singular text; with 5 killed it
  // needs 3 and takes the plural one.
  const std::int32_t needed = next->minProgress - run.killedBosses;
  return Localizer::Substitute(
      needed == 1 ? "ID_AVE_REWARDS_EXPLAINATION_ONE" : "ID_AVE_REWARDS_EXPLAINATION",
      {{"number", std::to_string(needed)},
       {"nextTier", Localizer::GetString("ID_AVE_TIER_" + std::to_string(AvEUtils::GetNextRewardTier(run)))}});
}

// ---- Rewards

void AvEResultsModalView::AddRewards(ViewElement& content, const AvE::AvEData& run) {
  // Null if the player has no results in this run. The background is then hidden, no grid is added
  // and the claim button is disabled.
  const auto* results = AvEUtils::GetLocalUserResults(run);
  content.Add(Bind("RewardsBack", GOP().SetActive(results && !results->rewards.empty())));
  // The content ID follows currentIndex, so that the rewards of another run count as new scroll
  // content.
  auto scroll = content.Add(Bind("RewardsContainer"))
                    ->Add(Element<SimpleScrollViewComponent>("ScrollViewComponent",
                                                             {.contentID = std::to_string(currentIndex),
                                                              .movement = toolkit::ScrollView::Movement::Horizontal,
                                                              .contentPivot = toolkit::Pivot::TopLeft}));
  if (results) scroll->Add(RenderRewardsGrid(*results));
  // Once the manager reports the run as claimed, OnAvEUpdated swaps it in and the next render
  // disables the button.
  const bool canClaim = results && results->status != ParticipantResultsStatus::Claimed;
  content.Add(Bind("ClaimButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "Button", {.label1 = "ID_AVE_CLAIM_REWARDS",
                     .style = canClaim ? CTAButton::Style::Active : CTAButton::Style::Disabled,
                     .onClick = {this, &AvEResultsModalView::OnClaimClicked}}));
}

ElementPtr AvEResultsModalView::RenderRewardsGrid(const AvE::ParticipantResultsData& results) {
  // Up to 7 rewards hang from the top centre; from 8 on the grid starts at the top left.
  constexpr std::size_t kMinLeftAlignedRewards = 8;
  constexpr int kCardSize = 100;
  auto grid = Element<ReactiveViewLayer::GridViewComponent>(
      "GridView",
      {.elementWidth = kCardSize,
       .elementHeight = kCardSize,
       .pivot = results.rewards.size() < kMinLeftAlignedRewards ? toolkit::Pivot::Top : toolkit::Pivot::TopLeft});
  for (std::size_t i = 0; i < results.rewards.size(); ++i) {
    const RedeemerObject reward = RedeemerUtil::FactionSwapRedeemerObject(results.rewards[i], {});
    // Read from the original reward and not from the swapped copy, so the banner doesn't depend on
    // what the swap keeps.
    const engine::Json& context = results.rewards[i].context;
    auto banner = ItemView::BannerStyle::None;
    if (context.Has("ucr")) banner = ItemView::BannerStyle::UnclaimedReward;
    // Checked last on purpose of order: a reward that has both keys ends up with the first-time
    // banner.
    if (context.Has("ftr")) banner = ItemView::BannerStyle::FirstTimeReward;
    // The position serves as the ID, so two equal rewards still get separate elements.
    std::string id = std::to_string(i);
    grid->Add(banner == ItemView::BannerStyle::None ? ItemView::ElementAsReward(std::move(id), reward)
                                                    : ItemView::ElementWithBanner(std::move(id), reward, banner));
  }
  return grid;
}

// Shows offers for the units that the player had unlocked for the run.
static void ShowOffersFor(const AvE::InstanceData& instance) {
  const auto* player = AvEUtils::GetParticipant(instance, LocalPlayerUtils::uid());
  if (!player) return;
  // One trigger for each unlocked unit; the level plays no part.
  for (const auto& [unit, level] : player->unlocks) OffersManager::MaybeShowOfferForTrigger("ave_unlock_" + unit);
}

static void CheckOffers(const AvE::AvEData& run) {
  AvEManager* runs = Hux::Zentro::Hub::Find<AvEManager>();
  const std::string squadId = AvEUtils::GetInstanceIdWithLocalParticipant(run);
  if (squadId.empty() || !runs) return;
  // Uses the squad's data if the manager has it and fetches it otherwise. The callback captures
  // nothing from the view, because OnClaimed closes the window right after this call.
  if (const auto instance = runs->GetInstanceData(squadId)) return ShowOffersFor(*instance);
  runs->FetchInstance(squadId, [](const std::string&, const AvEManager::Instance& instance) {
    if (instance) ShowOffersFor(*instance);
  });
}

void AvEResultsModalView::OnClaimClicked() {
  const Run* run = Current();
  const auto* results = run ? AvEUtils::GetLocalUserResults(**run) : nullptr;
  // Checked again at the click, because the run may have changed since the button was drawn.
  if (!results || results->status == ParticipantResultsStatus::Claimed) return;
  // The rewards are copied, because an update can replace the run, and results with it, before the
  // reply comes. The view may be gone too, so self is tested; an error is shown either way.
  const auto onReply = [self = engine::Ref<AvEResultsModalView>(this),
                        rewards = results->rewards](const std::string& error) {
    if (!error.empty()) return FloatingTextManager::SpawnTextUI(error);
    if (self) self->OnClaimed(rewards);
  };
  // Passes a copy of the ID and not a reference into the run, which OnAvEUpdated can replace while
  // the claim is handled.
  Hux::Zentro::Hub::Find<AvEManager>()->ClaimRewards(std::string((*run)->aveId), onReply);
}

void AvEResultsModalView::OnClaimed(const std::vector<RedeemerObject>& rewards) {
  auto* doobers = DooberManager::Instance();
  // The effect starts at the rewards on screen, so it has to be spawned before the window is
  // closed below. Without a manager or container it is skipped and the claim still completes.
  if (doobers && rewardsContainer) {
    DooberManager::SpawnDoobersUI(UIHelper::LocalToLocal(engine::Vector3(0), *rewardsContainer, doobers->Owner()),
                                  rewards);
  }
  // The history stays open so that other runs can be claimed. The prompt has done its work: it
  // looks for offers and closes, which also sets off the listener added in Open.
  if (props->mode == Mode::History) return MarkDirty();
  if (const Run* run = Current()) CheckOffers(**run);
  if (*window) (*window)->CloseWindow();
}

// ---- Switching between runs

void AvEResultsModalView::AddNavButtons(ViewElement& layout) {
  constexpr float kDisabledAlpha = 0.5f;
  auto buttons = layout.Add(Bind("NavButtons", GOP().SetActive(props->mode == Mode::History)));
  // The range holds the runs that lie in the button's direction. An empty one fades the button; an
  // unclaimed reward in it lights the badge. With three runs and currentIndex 2, the left button
  // covers runs 0 and 1, and the right one is faded without a badge.
  const auto addButton = [&](const char* name, auto first, auto last, void (AvEResultsModalView::*onClick)()) {
    const bool hasUnclaimed =
        std::any_of(first, last, [](const Run& run) { return AvEUtils::HasUnclaimedRewardsForLocalUser(*run); });
    buttons->Add(Bind(name, GOP().SetWidgetAlpha(first == last ? kDisabledAlpha : 1).SetOnClick(this, onClick)))
        ->Add(Bind("Badge", GOP().SetIsRendering(hasUnclaimed)));
  };
  // Render calls this only when Current() has found a run, so currentRun is a real element and
  // currentRun + 1 is at most the end.
  const auto currentRun = aves.begin() + currentIndex;
  addButton("NavLeft", aves.begin(), currentRun, &AvEResultsModalView::OnPrevClicked);
  addButton("NavRight", currentRun + 1, aves.end(), &AvEResultsModalView::OnNextClicked);
}

void AvEResultsModalView::SwitchRun(int step) {
  const int next = currentIndex + step;
  // The faded buttons keep their click handler, so this is what stops at both ends: with three
  // runs, a step of 1 from index 2 gives 3 and changes nothing.
  if (next < 0 || next >= std::ssize(aves)) return;
  currentIndex = next;
  // Plays the fade from its start, even if the last one is still running. Without the content
  // widget or its tween the run is switched without a fade.
  if (auto* fade = contentWidget ? contentWidget->Owner().Get<toolkit::AlphaTween>() : nullptr) {
    fade->ResetToBeginning();
    fade->PlayForward();
  }
  MarkDirty();
}

void AvEResultsModalView::OnOverviewButtonClicked() {
  const Run* run = Current();
  // Without a run or a squad of the player's there is no map to go to, so the click ends in a
  // message.
  const std::string squadId = run ? AvEUtils::GetInstanceIdWithLocalParticipant(**run) : "";
  if (squadId.empty()) return FloatingTextManager::SpawnTextUI("ID_AVE_DID_NOT_PARTICIPATE");
  ReactiveViewLayer::Dispatcher::Dispatch(AvE::TransitionToAvE{(*run)->aveId, squadId});
}
