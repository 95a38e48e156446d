/*
 * Fills a card for one daily objective or daily bonus and handles taps on its button. Refresh
 * copies the data and rebuilds texts, rewards and art only for a new id, but updates progress and
 * visibility each time. For objectives, ShowButton sets the button from the data; for bonuses,
 * UpdateDailyBonusCounter sets it from the clock. Taps go by the copied data in both cases, so
 * when a bonus opens or closes, onRefreshListCb is called to have the list brought up to date.
 */
#include "client/progression/dailies/DailyObjectivesCard.h"

#include <algorithm>

#include "client/army/commanders/KeyArtTexture.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/progression/dailies/DailyBonusManager.h"
#include "client/progression/dailies/StatUtils.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/region/scene/HomeMapController.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/SetIfChanged.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(DailyObjectivesCard, engine::Component);

using Hux::Localizer;
using Hux::Zentro::Hub;
using Hux::Zentro::StatsManager;

void DailyObjectivesCard::Initialize(const LocalClaimableData& claimable, RewardsGridStyle gridStyle,
                                     bool hideRewardsWhenClaimable, bool hideCounts, bool hideFinder, bool useToggle,
                                     const Hux::Action<const LocalClaimableData&>& onClaim,
                                     const Hux::Action<>& onRefreshList) {
  rewardGridStyle = gridStyle;
  hideRewardsContainerWhenClaimVisible = hideRewardsWhenClaimable;
  hideRewardCounts = hideCounts;
  hideFinderButton = hideFinder;
  useRewardsToggle = useToggle;
  onClaimCb = onClaim;
  onRefreshListCb = onRefreshList;
  // The options must be stored first, as Refresh builds the rewards from them.
  Refresh(claimable);
}

void DailyObjectivesCard::Refresh(const LocalClaimableData& claimable) {
  const bool isNew = claimable.id != claimableData.id;
  claimableData = claimable;
  if (!ctaButton) {
    ctaButton = StyleGuide::AddCtaButton(*CTAButtonContainer);
    ctaButton->SetOnClickCallback({this, &DailyObjectivesCard::OnClickCta});
  }
  if (isNew) {
    ShowTexts();
    ShowRewards();
    ShowKeyArt();
  }
  if (!IsBonus()) ShowButton();
  const auto* goal = StatUtils::GetGoal(claimable.id);
  const std::int32_t minimum = goal ? std::max(goal->MinValue, 0) : 0;  // value at which the displayed progress begins
  // With a minimum of 10, a value of 14 and a maximum of 20, the card shows 4 of 10; a value above
  // 20 is shown as 10 of 10.
  const std::int32_t valueMax = claimable.valueMax - minimum;
  if (ObjectiveStatus) {
    ObjectiveStatus->Owner().SetActive(valueMax > 0);
    ObjectiveStatus->SetText(Localizer::Substitute(
        "ID_BASIC_RATIO", {{"number1", std::to_string(std::min(claimable.value - minimum, valueMax))},
                           {"number2", std::to_string(valueMax)}}));
  }
  if (Bar) {
    Bar->Owner().SetActive(valueMax > 0);
    Bar->SetValue(claimable.progress / 100);
  }
  RefreshRewardsVisibility();
  // Makes the countdown run now instead of at the next second, and without calling
  // onRefreshListCb, which could lead straight back into Refresh.
  m_dailyState = DailyState::Uninitialized;
  m_lastSecondsTick = 0;
  UpdateDailyBonusCounter();
}

// ---- Fixed content

void DailyObjectivesCard::ShowTexts() {
  if (!IsBonus()) {
    ObjectiveTitle->SetText(StatUtils::GetNameForStatId(claimableData));
    if (ObjectiveDesc) ObjectiveDesc->SetText(StatUtils::GetDescriptionForStatId(claimableData.statId));
    return;
  }
  const DailyBonus* bonus = StatUtils::GetBonus(claimableData.id);
  if (bonus) ObjectiveTitle->SetText(bonus->LocalizedName());
}

// Places rewards side by side. In the style Featured, the first one is larger than the others.
static void ArrangeRewards(const std::vector<engine::SceneObject*>& rewards,
                           DailyObjectivesCard::RewardsGridStyle style, bool isFirstUnitShard) {
  using enum DailyObjectivesCard::RewardsGridStyle;
  if (rewards.empty() || style == FourSquare) return;  // the template itself places these in a row
  const auto count = static_cast<float>(rewards.size());
  if (style == SingleRow) {
    constexpr float kStep = 106;
    for (std::size_t i = 0; i < rewards.size(); ++i) {
      // Centres the row on 0: three rewards are at -106, 0 and 106, two at -53 and 53.
      rewards[i]->SetLocalPosition({(static_cast<float>(i) - (count - 1) / 2) * kStep, 0, 0});
    }
    return;
  }
  constexpr float kSize = 90, kOtherScale = 0.95f, kOtherSize = kSize * kOtherScale;
  const float firstScale = isFirstUnitShard ? 1.25f : 1.5f;
  const float firstSize = kSize * firstScale;
  const float span = rewards.size() == 1 ? 0 : firstSize + (count - 1) * kOtherSize;
  // Positions are centres. With two rewards of which the first is no unit shard, the sizes are 135
  // and 85.5 and the span is 220.5. The first is then at -42.75 and the second, half of both sizes
  // further on, at 67.5, so the row reaches from -110.25 to 110.25.
  float x = (firstSize - span) / 2;
  for (engine::SceneObject* reward : rewards) {
    const bool isFirst = reward == rewards.front();
    const float scale = isFirst ? firstScale : kOtherScale;
    const float y = isFirstUnitShard ? 4.8f : 1.8f;
    reward->SetLocalPosition({x, isFirst ? y : 0, 0});
    reward->SetLocalScale(engine::Vector3(scale));
    auto* item = reward->Get<CostButton>();    // null for the widget that counts further rewards
    if (item) item->SetLabelScale(1 / scale);  // all amounts have the same size
    if (item && isFirst) {
      item->SetLabelPivot(toolkit::Pivot::Top);
      item->SetLabelPosition({0, isFirstUnitShard ? -30.41f : -23.41f, 0});
    }
    x += isFirst ? (firstSize + kOtherSize) / 2 : kOtherSize;
  }
}

void DailyObjectivesCard::ShowRewards() {
  constexpr std::size_t kMaxRewards = 4;
  // A card with a toggle starts closed again when its rewards change.
  isRewardsShown = false;
  UIHelper::DestroyChildren(RewardsContainer);
  const auto rewards = ClientRedeemerUtils::ToDisplayableList(
      ClientRedeemerUtils::ToRedeemerObjects(StatUtils::GetRewards(claimableData)));
  // The overflow widget takes the fourth place: of 6 rewards in the style Featured, 3 are shown
  // and the widget counts 6 - 4 + 1 = 3. The other styles show the first 4 and leave out the rest.
  const bool hasOverflow = rewardGridStyle == RewardsGridStyle::Featured && rewards.size() > kMaxRewards;
  std::vector<engine::SceneObject*> items;
  bool isFirstUnitShard = false;
  for (std::size_t i = 0; i < std::min(rewards.size(), kMaxRewards - (hasOverflow ? 1 : 0)); ++i) {
    const bool showsCount = rewards[i].quantity > 0 && !hideRewardCounts;
    CostButton::InitData good(rewards[i], showsCount ? CostButton::LabelStyle::Reward : CostButton::LabelStyle::None);
    // Must be determined before good is moved from in the next statement.
    if (i == 0) isFirstUnitShard = CostItemFactory::GetDisplayType(good) == CostButton::ResourceType::UnitShard;
    items.push_back(&CostItemFactory::AddCostItem(*RewardsContainer, std::move(good), /*useGoTo=*/true)->Owner());
  }
  if (hasOverflow) {
    auto* overflowItem = UIHelper::InstantiateUIChild("UI/SharedComponents/CostItemOverflow", RewardsContainer);
    overflowItem->Get<CostItemOverflow>()->Initialize(static_cast<int>(rewards.size() - kMaxRewards + 1), rewards,
                                                      "ID_DAILY_ALL_REWARDS_TITLE", "ID_DAILY_ALL_REWARDS_DESCRIPTION");
    items.push_back(overflowItem);
  }
  ArrangeRewards(items, rewardGridStyle, isFirstUnitShard);
}

void DailyObjectivesCard::ToggleRewards() {
  isRewardsShown = !isRewardsShown;
  RefreshRewardsVisibility();
}

void DailyObjectivesCard::RefreshRewardsVisibility() {
  const bool isHidden = hideRewardsContainerWhenClaimVisible && claimableData.canClaim;
  // With a toggle only isRewardsShown counts, and hideRewardsContainerWhenClaimVisible has no
  // effect.
  RewardsContainer->SetActive(useRewardsToggle ? isRewardsShown : !isHidden);
}

void DailyObjectivesCard::ShowKeyArt() {
  const auto* goal = StatUtils::GetGoal(claimableData.id);
  if (Header_Icon && goal && !goal->Icon.empty()) {
    Header_Icon->SetSpriteName(goal->Icon);
    Header_Icon->SetColorLookupName(claimableData.optional ? "ui_02_Secondary" : "ui_02_Secondary_Light");
  }
  const bool isHighlighted = claimableData.optional;
  if (ObjectiveHeader_Sprite) {
    ObjectiveHeader_Sprite->SetColorLookupName(isHighlighted ? "ui_02_Secondary_Background" : "ui_02_Secondary_Dark");
  }
  if (ScrollItemBg) {
    ScrollItemBg->SetColorLookupName("ui_02_Secondary_Background");
    ScrollItemBg->SetAlpha(isHighlighted ? 0.65f : 0.92f);
  }
  if (!KeyArt || !goal || goal->Image.empty()) return;
  // Transparent until the image has loaded, then faded in; if loading fails, it stays transparent.
  KeyArt->SetAlpha(0);
  KeyArtTexture::Show(*KeyArt, goal->Image, [art = KeyArt](bool isLoaded) {
    if (isLoaded) toolkit::AlphaTween::Begin(art->Owner(), 0.33f, 1);
  });
}

// ---- Button and countdown

void DailyObjectivesCard::ShowButton() {
  const bool canClaim = claimableData.canClaim;
  const bool claimed = claimableData.claimed;
  const char* text = claimed ? "ID_CLAIMED" : "ID_GO";
  if (canClaim) text = "ID_CLAIM";
  ctaButton->SetMode(CTAButton::Mode::OneLine);
  ctaButton->SetState(text, {}, {}, claimed ? CTAButton::Style::Disabled : CTAButton::Style::Active,
                      canClaim ? CTAButton::StyleColor::Primary : CTAButton::StyleColor::Secondary);
  // hideFinderButton takes away only the button that leads to the objective, not the one that
  // claims.
  ctaButton->SetVisible(!claimed && (canClaim || (!claimableData.goToToken.empty() && !hideFinderButton)));
}

void DailyObjectivesCard::UpdateDailyBonusCounter() {
  // Works at most once per second, however often it is called, unless Refresh has reset the tick.
  if (!IsBonus() || !engine::SetIfChanged(m_lastSecondsTick, Hux::Time::Now())) return;
  const DailyBonus* bonus = StatUtils::GetBonus(claimableData.id);
  if (!bonus) return;
  // IsOpen excludes the start, so claiming begins one second after it: for a start at 16:30:00, 1
  // second is left at that time and none at 16:30:01.
  const std::int32_t untilOpen = bonus->StartTime() + 1 - Hux::Time::Now();
  const std::int32_t secondsLeft = std::max(bonus->EndTime() - Hux::Time::Now(), 0);
  // In the last second of the period StartTime is still today's, so untilOpen is not positive
  // although the bonus has closed; secondsLeft being 0 covers that moment.
  const bool isWaiting = untilOpen > 0 || secondsLeft == 0;
  const std::string time = TimeUtils::GameFormatSeconds(untilOpen > 0 ? untilOpen : secondsLeft);
  if (ObjectiveDesc) ObjectiveDesc->SetText(isWaiting ? "ID_DAILY_BONUS_CLAIM_LATER" : "ID_DAILY_BONUS_CLAIM_NOW");
  if (bonus->IsClaimed()) {
    ctaButton->SetMode(CTAButton::Mode::OneLine);
    ctaButton->SetState("ID_CLAIMED", {}, {}, CTAButton::Style::Disabled);
  } else {
    ctaButton->SetMode(isWaiting ? CTAButton::Mode::TwoLines : CTAButton::Mode::OneLine);
    ctaButton->SetState(isWaiting ? "ID_AVAILABLE_IN" : "ID_CLAIM", time, {},
                        isWaiting ? CTAButton::Style::Disabled : CTAButton::Style::Active);
  }
  const DailyState state = isWaiting ? DailyState::Pending : DailyState::CanCollect;
  // The new state is stored before the callback, which may refresh this very card. Claiming does
  // not change the state; opening and closing do.
  const DailyState oldState = std::exchange(m_dailyState, state);
  if (oldState != DailyState::Uninitialized && oldState != state && onRefreshListCb) onRefreshListCb();
}

// ---- Taps

void DailyObjectivesCard::OnClickCta() {
  // m_transacting keeps a second tap from sending another claim while one is under way.
  if (m_transacting || claimableData.claimed) return;
  if (claimableData.canClaim) {
    OnClaim();
  } else {
    OnGo();
  }
}

void DailyObjectivesCard::OnClaim() {
  constexpr float kGoPauseSeconds = 1;
  // Must be set before the request: for an unknown id ClaimPrize calls onClaimed at once, and
  // setting it afterwards would leave the button without effect.
  m_transacting = true;
  // By the time of the reply the card may be gone or show something else, so the claimed data is
  // copied along. After a failure the player can tap again.
  const auto onClaimed = [self = engine::Ref(this), claimed = claimableData](bool isClaimed) {
    if (!self) return;
    self->m_transacting = false;
    // goPause is shared by the cards, not held by one of them. For a second after a claim, a
    // further tap therefore leads nowhere, even on another card. It begins before the callback,
    // which may rearrange the list.
    if (isClaimed) goPause.Begin(kGoPauseSeconds);
    if (isClaimed && self->onClaimCb) self->onClaimCb(claimed);
  };
  if (IsBonus()) return Hub::Find<DailyBonusManager>()->ClaimPrize(claimableData.id, onClaimed);
  Hub::Find<StatsManager>()->ClaimAchievementPrize(
      claimableData.id, [onClaimed](const std::string&, bool isClaimed) { onClaimed(isClaimed); });
}

void DailyObjectivesCard::OnGo() {
  if (claimableData.goToToken.empty() || goPause.IsActive()) return;
  const auto target = AchievementUtils::ParseGamestatGoTo(claimableData.goToToken);
  HomeMapController::RegionFindItem(target.item, target.type);
}
