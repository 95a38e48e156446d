/*
 * Renders the rewards of one difficulty and one tier, with tabs to switch tiers and arrows to
 * switch difficulties. Two indices, difficultyIndex and tierIndex, hold what is shown; Render
 * looks everything else up from them. A tab click changes the tier and redraws at once, while an
 * arrow click goes through a slide transition that changes both indices in its callback. The
 * transition is created on mounting, so paging works only after that.
 */
#include "client/modes-extra/ave/screens/AvERewardDetailsModalView.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/ReactModalLite.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/view/GridViewComponent.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

void AvERewardDetailsModalView::Open(const std::string& aveType, int difficultyIndex, bool allowDifficultyPaging) {
  Properties props;
  props.aveType = aveType;
  props.difficultyIndex = difficultyIndex;
  props.allowDifficultyPaging = allowDifficultyPaging;
  ReactModalLite::Open<AvERewardDetailsModalView>(std::move(props), /*showBG=*/true);
}

// Initially selects the highest tier.
AvERewardDetailsModalView::AvERewardDetailsModalView(const Properties& properties)
    : difficultyIndex(properties.difficultyIndex) {
  const Difficulty* difficulty = FindDifficulty(properties.aveType, difficultyIndex);
  // Three tiers give index 2. An unknown difficulty or one without tiers gives -1, which is raised
  // to 0 so that the index is never negative.
  const auto count = difficulty ? std::ssize(AvEUtils::GetRewardTiers(difficulty->aveId)) : 0;
  tierIndex = std::max(static_cast<int>(count) - 1, 0);
}

const AvE::AvEDifficultyConfig* AvERewardDetailsModalView::FindDifficulty(const std::string& aveType, int index) {
  const auto* type = BalanceDataFacade::Instance().ave().aveTypes.Find(aveType);
  // A negative index becomes a huge unsigned number, so the single comparison below rejects it as
  // well as one past the end. With three levels, 0 to 2 are found, and -1 and 3 return null.
  const auto level = static_cast<std::size_t>(index);
  return type && level < type->difficultyLevels.size() ? &type->difficultyLevels[level] : nullptr;
}

// Looks the tiers up anew on each call, so the result follows difficultyIndex as soon as that
// changes. ShowDifficulty relies on this.
AvERules::Tiers AvERewardDetailsModalView::Tiers() const {
  const Difficulty* difficulty = FindDifficulty(props->aveType, difficultyIndex);
  return difficulty ? AvEUtils::GetRewardTiers(difficulty->aveId) : AvERules::Tiers();
}

void AvERewardDetailsModalView::ComponentDidMount() {
  // The content widget comes from the rendered prefab, so the transition cannot be made in the
  // constructor. If the widget is missing, transition stays empty and ShowDifficulty does nothing.
  if (contentWidget) transition.emplace(contentWidget, AvEUIConfig::Instance().RewardDetailsTransitionConfig);
  if (tabsView) tabsView->SetSelectedTab(tierIndex);
}

ElementPtr AvERewardDetailsModalView::Render() {
  constexpr float kDisabledAlpha = 0.5f;
  const AvEUIConfig& config = AvEUIConfig::Instance();
  auto root = GetComponentRoot();
  auto modal = root->Add(Prefab("AvERewardDetailsModal", "UI/SharedComponents/AvE/AvERewardDetailsModal"));
  const Difficulty* difficulty = FindDifficulty(props->aveType, difficultyIndex);
  // For an unknown type or index the bare modal is returned, with no arrows, texts or rows bound.
  if (!difficulty) return root;
  // Probing the next index tells whether this is the last difficulty. The arrows are only dimmed
  // at the ends: their click handlers stay bound, and ShowDifficulty ignores an index of -1.
  const bool isLast = !FindDifficulty(props->aveType, difficultyIndex + 1);
  auto arrows = modal->Add(Bind("NavButtons", GOP().SetActive(props->allowDifficultyPaging)));
  arrows->Add(Bind("NavLeft", GOP()
                                  .SetWidgetAlpha(difficultyIndex == 0 ? kDisabledAlpha : 1)
                                  .SetOnClick(this, &AvERewardDetailsModalView::OnPrevDifficultyClicked)));
  arrows->Add(Bind("NavRight", GOP()
                                   .SetWidgetAlpha(isLast ? kDisabledAlpha : 1)
                                   .SetOnClick(this, &AvERewardDetailsModalView::OnNextDifficultyClicked)));

  const std::string name = Localizer::GetString(difficulty->displayName);
  const AvERules::Tiers tiers = Tiers();
  // Null if the difficulty has no tiers. The subtitle then shows 0 as the progress needed, and the
  // grid gets no rows.
  const AvERewardConfig* tier = static_cast<std::size_t>(tierIndex) < tiers.size() ? tiers[tierIndex] : nullptr;
  auto content = modal->Add(Bind("Content"));
  content->Add(Bind("TitleLabel",
                    GOP().SetLabelText(Localizer::Substitute("ID_AVE_REWARD_DETAILS_TITLE", "difficultyName", name))));
  content->Add(Bind("SubtitleLabel", GOP().SetLabelText(Localizer::Substitute(
                                         "ID_AVE_REWARD_DETAILS_SUBTITLE",
                                         {{"difficultyName", name},
                                          {"x", std::to_string(tier ? tier->minProgress : 0)},
                                          {"y", std::to_string(AvEUtils::GetTotalBossCount(*difficulty))}}))));
  content->Add(Bind("TabBarContainer"))->Add(RenderTabs(*difficulty, tiers));
  auto rows = SimpleScrollViewComponent::AddVerticalScrollingGrid(
      content->Add(Bind("ScrollContainer")), config.RewardDetailsScrollerWidth, config.RewardDetailsScrollerHeight,
      config.RewardDetailsEntryHeight, tier ? tier->id : "", toolkit::Pivot::Top);
  if (tier) AddRows(rows, *difficulty, *tier);
  return root;
}

ElementPtr AvERewardDetailsModalView::RenderTabs(const Difficulty& difficulty, const AvERules::Tiers& tiers) {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  // Whether the rewards were earned matters only if there are some, so a tier without first-time
  // rewards gets no banner in either case.
  const auto bannerOf = [&](const AvERewardConfig& tier) {
    if (AvEUtils::GetFirstTimeRewards(difficulty.aveId, tier.minProgress).empty()) return NoxTab::BannerStyle::None;
    return AvEUtils::HasEarnedFirstTimeRewards(difficulty.aveId, tier.minProgress)
               ? NoxTab::BannerStyle::Completed
               : NoxTab::BannerStyle::FirstTimeReward;
  };
  NoxTabsProperties tabs;
  // Tabs are added in the order of the tiers, so a tab's index is also the tier's index.
  // OnTabClicked and activeIndex depend on that. A tier that needs 3 of 9 bosses is labelled
  // "3/9".
  for (const AvERewardConfig* tier : tiers) {
    TabInfo tab(tier->id, fmt::format("{}/{}", tier->minProgress, AvEUtils::GetTotalBossCount(difficulty)));
    tab.tabMode = NoxTab::Mode::OneLineWithIcon;
    tab.spriteName = config.RewardDetailsTabSprite;
    tab.bannerStyle = bannerOf(*tier);
    tabs.tabInfos.push_back(std::move(tab));
  }
  tabs.style = TabsWidget::Style::HorizontalBar;
  tabs.tabWidth = static_cast<float>(config.RewardDetailsTabWidth);
  tabs.tabHeight = static_cast<float>(config.RewardDetailsTabHeight);
  tabs.margin = static_cast<float>(config.RewardDetailsTabMargin);
  tabs.fontSize = config.RewardDetailsTabFontSize;
  tabs.bgWidth = config.RewardDetailsTabBarWidth;
  tabs.activeIndex = tierIndex;
  tabs.onClickTab = {this, &AvERewardDetailsModalView::OnTabClicked};
  return NoxTabsView::Element("TabsView", std::move(tabs));
}

void AvERewardDetailsModalView::AddRows(const ElementPtr& container, const Difficulty& difficulty,
                                        const AvERewardConfig& tier) const {
  const auto& firstTime = AvEUtils::GetFirstTimeRewards(difficulty.aveId, tier.minProgress);
  // The first-time row comes before the rank rows, and is added even if the type's config is not
  // found below.
  if (!firstTime.empty()) {
    container->Add(Element<AvERewardDetailsFTRRowView>(
        "FirstTimeRewards",
        {.rewards = firstTime,
         .hasEarnedRewards = AvEUtils::HasEarnedFirstTimeRewards(difficulty.aveId, tier.minProgress)}));
  }
  const auto* type = AvEUtils::GetConfig(difficulty.aveId);
  if (!type) return;
  // The loop must bind by reference: each row keeps the address of its bracket, and the address of
  // a loop copy would dangle. The rows also point to the tier's config, so both configs must
  // outlive them.
  for (const AvE::RewardBracketConfig& bracket : type->rewardBrackets) {
    // Rows are named by the first rank of their bracket, so two brackets of a type must not start
    // at the same rank.
    container->Add(Element<AvERewardDetailsRowView>(std::to_string(bracket.minRank),
                                                    {.rewardTierConfig = &tier, .rewardBracketConfig = &bracket}));
  }
}

void AvERewardDetailsModalView::OnTabClicked(int index) {
  // The difficulty stays the same, so the redraw needs no transition.
  tierIndex = index;
  MarkDirty();
}

void AvERewardDetailsModalView::OnPrevDifficultyClicked() {
  ShowDifficulty(AvEUtils::GetPrevEnabledDifficultyIndex(props->aveType, difficultyIndex));
}

void AvERewardDetailsModalView::OnNextDifficultyClicked() {
  ShowDifficulty(AvEUtils::GetNextEnabledDifficultyIndex(props->aveType, difficultyIndex));
}

// Pages to another difficulty; -1 means that there is none in that direction. A higher index runs
// the transition with -1 and a lower one with 1, so the two arrows move the content in opposite
// ways.
void AvERewardDetailsModalView::ShowDifficulty(int index) {
  if (index == -1 || !transition) return;
  // The indices change inside the callback, not here, so the old rewards stay on screen until the
  // transition calls it. The view may be gone by then, hence the reference that is checked first.
  transition->Run(index > difficultyIndex ? -1.0f : 1.0f, [self = engine::Ref<AvERewardDetailsModalView>(this), index] {
    if (!self) return;
    self->difficultyIndex = index;
    // Must follow the change of difficultyIndex, because Tiers() reads it. The chosen tier is kept
    // where possible: index 4 becomes 2 if the new difficulty has three tiers, and 0 if it has
    // none.
    self->tierIndex = std::clamp(self->tierIndex, 0, std::max(static_cast<int>(self->Tiers().size()) - 1, 0));
    self->MarkDirty();
  });
}

// ---- Rows

std::string AvERewardDetailsRowView::RankText(const AvE::RewardBracketConfig& bracket) {
  if (bracket.minRank == bracket.maxRank) return std::to_string(bracket.minRank);
  // A last rank of -1 means that the range is open. Without this case, a bracket from 4 on would
  // read "4 - -1" instead of "4+".
  if (bracket.maxRank == -1) return fmt::format("{}+", bracket.minRank);
  return fmt::format("{} - {}", bracket.minRank, bracket.maxRank);
}

ElementPtr AvERewardDetailsRowView::Render() {
  auto root = GetComponentRoot();
  auto row = root->Add(Prefab("AvERewardDetailsRowWidget", "UI/SharedComponents/AvE/AvERewardDetailsRowWidget",
                              GOP().SetOnClick(this, &AvERewardDetailsRowView::OnClick), Flags::PooledUI));
  // Both config pointers default to null and are used here without a check, so whoever creates the
  // row must set them.
  row->Add(Bind("RankLabel", GOP().SetLabelText(RankText(*props->rewardBracketConfig))));
  row->Add(Bind("RewardsContainer"))
      ->Add(CostItemGridView::CreateElement(
          {.pivot = toolkit::Pivot::Left,
           .lootList = AvEUtils::GetBracketBasedRewards(props->rewardTierConfig->rewards, *props->rewardBracketConfig),
           .style = CostButton::LabelStyle::Reward,
           .hideCTA = true}));
  return root;
}

ElementPtr AvERewardDetailsFTRRowView::Render() {
  constexpr int kCardSize = 100;
  // Rewards of a tier are earned together, so one banner serves all the items in the row.
  const auto banner =
      props->hasEarnedRewards ? ItemView::BannerStyle::Completed : ItemView::BannerStyle::FirstTimeReward;
  auto root = GetComponentRoot();
  auto row = root->Add(Prefab("AvERewardDetailsRowWidget", "UI/SharedComponents/AvE/AvEFirstTimeRewardsWidget",
                              GOP().SetOnClick(this, &AvERewardDetailsFTRRowView::OnClick), Flags::PooledUI));
  auto grid =
      row->Add(Bind("RewardsContainer"))
          ->Add(Element<ReactiveViewLayer::GridViewComponent>(
              "GridView", {.elementWidth = kCardSize, .elementHeight = kCardSize, .pivot = toolkit::Pivot::Left}));
  for (std::size_t i = 0; i < props->rewards.size(); ++i) {
    // Items are named by position, so equal rewards in the list still get different names.
    grid->Add(ItemView::ElementWithBanner(std::to_string(i),
                                          RedeemerUtil::FactionSwapRedeemerObject(props->rewards[i], {}), banner));
  }
  return root;
}
