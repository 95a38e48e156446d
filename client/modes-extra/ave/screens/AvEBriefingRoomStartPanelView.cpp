/*
 * Draws the panel for starting a run as two pages, an introduction and a choice of difficulty,
 * that lie on top of each other and cross-fade. contentType names the page to be shown, and
 * transitionProgress moves from 0 for the introduction to 1 for the difficulties.
 * AnimateTransition sets the new page and starts the movement; OnFrame then advances it and
 * changes the widgets directly. Render uses the same progress, so a redraw halfway through fits
 * in. Only a press on start on the second page dispatches the request for a run.
 */
#include "client/modes-extra/ave/screens/AvEBriefingRoomStartPanelView.h"

#include <algorithm>

#include "client/army/select/ArmySelectConfig.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEFeaturedTroopsModalView.h"
#include "client/modes-extra/ave/screens/AvERewardDetailsModalView.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Time.h"

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;

static constexpr float kDisabledArrowAlpha = 0.5f;  // opacity of an arrow that leads nowhere

AvEBriefingRoomStartPanelView::AvEBriefingRoomStartPanelView(const Properties& properties) {
  const Difficulty* suggested = AvEUtils::GetSuggestedDifficulty(properties.aveType);
  // A negative index from the lookup becomes 0, so -1 selects the first difficulty while 2 stays
  // 2. Without a suggestion the index keeps its initial value.
  if (suggested) difficultyIndex = std::max(AvEUtils::GetDifficultyIndex(*suggested), 0);
}

// Looks the difficulty up from the type and the index on each call, so there is no second record
// of the selection to keep in step. The result can be null, and callers must test it.
const AvE::AvEDifficultyConfig* AvEBriefingRoomStartPanelView::SelectedDifficulty() const {
  return AvERewardDetailsModalView::FindDifficulty(props->aveType, difficultyIndex);
}

ElementPtr AvEBriefingRoomStartPanelView::Render() {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  const bool isSelecting = contentType == ContentType::DifficultySelect;
  const auto* type = BalanceDataFacade::Instance().ave().aveTypes.Find(props->aveType);
  auto root = GetComponentRoot();
  auto panel = root->Add(
      Prefab("AvEBriefingRoomStartPanel", "UI/SharedComponents/AvE/AvEBriefingRoomStartPanel", GOP(), Flags::PooledUI));
  // With an unknown type the prefab stays unfilled, as everything below needs the type's texts and
  // levels.
  if (!type) return root;
  // Both pages are built whichever one is selected, because both are visible during the fade.
  AddStartDetails(*panel, *type);
  AddDifficultySelect(*panel, *type);
  panel->Add(
      Bind("TitleLabel", GOP().SetLabelText(isSelecting ? "ID_AVE_DIFFICULTY_SELECT_TITLE" : "ID_AVE_BOSSES_TITLE")));
  AvEBossGridProperties bosses;
  bosses.style = isSelecting ? AvE::UIDisplayStyle::Difficulty : AvE::UIDisplayStyle::Generic;
  bosses.spacing = config.BriefingRoomBossGridSpacing;
  bosses.scale = isSelecting ? config.DifficultySelectBossGridScale : config.BriefingRoomBossGridScale;
  if (const Difficulty* difficulty = SelectedDifficulty()) bosses.aveConfigId = difficulty->aveId;
  // Takes the position from the current progress and not from the selected page. Otherwise a
  // redraw during the movement would make the grid jump.
  bosses.SetLocalPosition(BossGridPosition());
  panel->Add(Bind("BossGridContainer"))->Add(Element<AvEBossGridView>("BossGridView", std::move(bosses)));
  return root;
}

// ---- First page: introduction

static const char* PermissionHint() {
  // The order of the tests matters. The probation test needs an alliance, so a missing one is
  // dealt with first. A player with permission needs no hint, and only for the others does
  // probation decide which of two reasons is given.
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (!alliance) return "ID_AVE_BRIEFING_ROOM_NOT_IN_ALLIANCE_HINT";
  if (AvEUtils::HasPermissionToStart()) return "";
  return LocalPlayerUtils::HasFulfilledNewMemberProbationPeriod(alliance.get())
             ? "ID_AVE_BRIEFING_ROOM_START_PERMISSIONS_HINT"
             : "ID_AVE_NEW_MEMBER_PROBATION_WARNING";
}

void AvEBriefingRoomStartPanelView::AddStartDetails(ViewElement& panel, const AvE::AvETypeConfig& type) {
  const bool isUnlocked = AvEUtils::IsFeatureUnlocked();
  const bool canStart = isUnlocked && AvEUtils::HasPermissionToStart();
  // The two pages' opacities add up to 1: at a progress of 0.25 this page has 0.75 and the other
  // one 0.25.
  auto page = panel.Add(Bind("StartDetails", GOP().SetWidgetAlpha(1 - transitionProgress)));
  const auto addSection = [&](const char* name, bool isShown, const std::string& text, const std::string& subtitle) {
    auto section = page->Add(Bind(name, GOP().SetActive(isShown)));
    section->Add(Bind("DescriptionLabel", GOP().SetLabelText(text)));
    section->Add(Bind("SubtitleLabel", GOP().SetLabelText(subtitle)));
  };
  // Exactly one of the two sections is active. The other one is filled as well, but stays hidden.
  addSection("DescriptionLocked", !isUnlocked, AvEUtils::FeatureLockText(), "ID_AVE_FEATURE_LOCKED");
  addSection("Description", isUnlocked, type.description, type.subtitle);
  page->Add(Bind("RewardsButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "Button", {.label1 = "ID_AVE_REWARDS_BUTTON",
                     .color = CTAButton::StyleColor::Secondary,
                     .onClick = {this, &AvEBriefingRoomStartPanelView::OnRewardsClicked}}));
  page->Add(Bind("FeaturedTroopsButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "Button", {.label1 = "ID_AVE_FEATURED_TROOPS_BUTTON",
                     .color = CTAButton::StyleColor::Secondary,
                     .onClick = {this, &AvEBriefingRoomStartPanelView::OnFeaturedTroopsClicked}}));
  page->Add(Bind("PermissionsHint", GOP().SetLabelText(PermissionHint())));
  page->Add(Bind("StartButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "Button", {.label1 = isUnlocked ? "ID_AVE_START" : "ID_UI_PREVIEW",
                     .style = canStart ? CTAButton::Style::Active : CTAButton::Style::Disabled,
                     .onClick = {this, &AvEBriefingRoomStartPanelView::OnStartClicked}}));
}

void AvEBriefingRoomStartPanelView::OnRewardsClicked() {
  // Starts from the suggested difficulty and allows paging to others, since nothing has been
  // chosen on this page. OnMoreClicked on the second page shows just the selected difficulty.
  const Difficulty* suggested = AvEUtils::GetSuggestedDifficulty(props->aveType);
  if (suggested)
    AvERewardDetailsModalView::Open(props->aveType, AvEUtils::GetDifficultyIndex(*suggested),
                                    /*allowDifficultyPaging=*/true);
}

void AvEBriefingRoomStartPanelView::OnFeaturedTroopsClicked() {
  const Difficulty* suggested = AvEUtils::GetSuggestedDifficulty(props->aveType);
  if (suggested) AvEFeaturedTroopsModalView::Open(suggested->aveId);
}

// ---- Second page: difficulty

// Returns the rewards of the highest tier.
static std::vector<RedeemerObject> TopRewards(const AvE::AvEDifficultyConfig& difficulty) {
  // Looks through the alliance rewards of this difficulty for the largest minProgress. The
  // comparison starts at -1, so that a tier with minProgress 0 can be found too. Among 0, 50 and
  // 100 the tier with 100 wins, and of two equal tiers the one met first stays. Without a match
  // the list is empty.
  const AvERewardConfig* top = nullptr;
  for (const auto& [id, config] : WorldRulesFacade::Instance().worldRules->AvERewards) {
    if (config.rewardsType != AvERewardConfig::RewardType::Alliance || config.aveId != difficulty.aveId) continue;
    if (config.minProgress > (top ? top->minProgress : -1)) top = &config;
  }
  return top ? top->rewards : std::vector<RedeemerObject>();
}

static const CombatInfoThreshold* FindCombatInfo(const AvE::AvEDifficultyConfig& difficulty) {
  // The threat level depends on the ratio of the two powers: 1500 against 1000 gives 1.5. The
  // casts make this a floating-point division, as whole numbers would give 1.
  const auto ownPower = static_cast<float>(AvEUtils::GetLocalPlayerInitialArmyPowerWithRecomendedCommander(difficulty));
  const auto enemyPower = static_cast<float>(AvEUtils::CalcMinEnemyArmyPower(difficulty));
  const ArmySelectConfig* config = ArmySelectConfig::Instance();
  // Null without a configuration; the page then leaves out the label for the threat level.
  return config ? &config->GetCombatInfo(ownPower / enemyPower) : nullptr;
}

static CTAButtonProperties PriceButton(const RedeemerObject& cost) {
  const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGoodById(cost.data, {});
  CTAButtonProperties button;
  button.label1 = "ID_AVE_START";
  button.label2 = Localizer::FormatLong(cost.quantity);
  button.mode = CTAButton::Mode::TwoLinesWithIcon;
  // A price whose good is not found still shows its quantity, just without an icon.
  if (good) button.icon = good->IconPath(LocalPlayerUtils::Faction());
  button.useContainerBounds = true;
  return button;
}

void AvEBriefingRoomStartPanelView::AddDifficultySelect(ViewElement& panel, const AvE::AvETypeConfig& type) {
  // A row of 7 rewards is centred, while one of 8 is aligned to the left.
  constexpr std::size_t kMinLeftAlignedRewards = 8;
  auto page = panel.Add(Bind("DifficultySelect", GOP().SetWidgetAlpha(transitionProgress)));
  const Difficulty* difficulty = SelectedDifficulty();
  // The page has been added with its opacity by now, so the fade still works without a difficulty;
  // only the content is missing.
  if (!difficulty) return;
  const bool isUnlocked = AvEUtils::IsDifficultyUnlocked(*difficulty);
  const std::string name = Localizer::GetString(difficulty->displayName);
  page->Add(
      Bind("DifficultyNameLabel",
           GOP().SetLabelText(
               isUnlocked ? name : Localizer::Substitute("ID_AVE_DIFFICULTY_LOCKED_TITLE", "difficultyName", name))));
  page->Add(Bind("DifficultyHintLabel", GOP().SetLabelText(difficulty->difficultyHint)));
  if (const CombatInfoThreshold* threat = FindCombatInfo(*difficulty)) {
    page->Add(Bind("DifficultyLevelLabel", GOP().SetLabelText(threat->aveLocKey)))
        ->Add(Bind("Scrim", GOP().SetWidgetColor(threat->bgColor)));
  }
  page->Add(Bind("MoreButton", GOP().SetOnClick(this, &AvEBriefingRoomStartPanelView::OnMoreClicked)));

  // With three levels, index 0 dims the left arrow and index 2 the right one; a single level dims
  // both. The size is cast to int to avoid comparing signed with unsigned numbers.
  const bool isFirst = difficultyIndex < 1;
  const bool isLast = difficultyIndex + 1 >= static_cast<int>(type.difficultyLevels.size());
  auto arrows = page->Add(Bind("NavButtons"));
  arrows->Add(Bind("NavLeft", GOP()
                                  .SetWidgetAlpha(isFirst ? kDisabledArrowAlpha : 1)
                                  .SetOnClick(this, &AvEBriefingRoomStartPanelView::OnPrevClicked)));
  arrows->Add(Bind("NavRight", GOP()
                                   .SetWidgetAlpha(isLast ? kDisabledArrowAlpha : 1)
                                   .SetOnClick(this, &AvEBriefingRoomStartPanelView::OnNextClicked)));

  const auto rewards = TopRewards(*difficulty);
  page->Add(Bind("RewardsContainer"))
      ->Add(Element<SimpleScrollViewComponent>(
          "ScrollViewComponent",
          {.movement = toolkit::ScrollView::Movement::Horizontal, .contentPivot = toolkit::Pivot::TopLeft}))
      ->Add(CostItemGridView::CreateElement(
          {.pivot = rewards.size() < kMinLeftAlignedRewards ? toolkit::Pivot::Top : toolkit::Pivot::TopLeft,
           .lootList = rewards,
           .style = CostButton::LabelStyle::Reward}));

  // Adds the lock of the selected difficulty to the two conditions of the first page. The first
  // page does not test it, because the player can still choose another difficulty here.
  const bool canStart = isUnlocked && AvEUtils::IsFeatureUnlocked() && AvEUtils::HasPermissionToStart();
  CTAButtonProperties start = PriceButton(difficulty->startCost);
  start.style = canStart ? CTAButton::Style::Active : CTAButton::Style::Disabled;
  start.onClick = {this, &AvEBriefingRoomStartPanelView::OnStartClicked};
  page->Add(Bind("StartButtonContainer"))->Add(CTAButtonView::Element("Button", std::move(start)));
}

void AvEBriefingRoomStartPanelView::OnMoreClicked() {
  AudioClick::Play();
  AvERewardDetailsModalView::Open(props->aveType, difficultyIndex, /*allowDifficultyPaging=*/false);
}

void AvEBriefingRoomStartPanelView::OnPrevClicked() {
  ShowDifficulty(AvEUtils::GetPrevEnabledDifficultyIndex(props->aveType, difficultyIndex));
}

void AvEBriefingRoomStartPanelView::OnNextClicked() {
  ShowDifficulty(AvEUtils::GetNextEnabledDifficultyIndex(props->aveType, difficultyIndex));
}

void AvEBriefingRoomStartPanelView::ShowDifficulty(int index) {
  // -1 means that there is no enabled difficulty in this direction. Returning before the sound
  // keeps an arrow that leads nowhere silent.
  if (index == -1) return;
  AudioClick::Play();
  difficultyIndex = index;
  MarkDirty();
}

// ---- Navigation. Everybody can look around. If a player may not start a run, AvEStore tells them why.

void AvEBriefingRoomStartPanelView::OnStartClicked() {
  // The start buttons of both pages end up here. Without the pause, the second tap of a double tap
  // on the first page would already find contentType changed and would request a run with a
  // difficulty that the player has not looked at.
  if (pause.IsActive()) return;
  if (contentType == ContentType::StartDetails) return AnimateTransition(ContentType::DifficultySelect);
  if (const Difficulty* difficulty = SelectedDifficulty()) Dispatcher::Dispatch(AvE::TryToStartAvE{difficulty->aveId});
}

void AvEBriefingRoomStartPanelView::OnBackClicked() {
  // Back leads from the second page to the first, and closes the window only from there. It does
  // not wait for the pause: pressed at a progress of 0.4 on the way to the second page, it lets
  // the movement run back from 0.4 to 0.
  if (contentType == ContentType::DifficultySelect) return AnimateTransition(ContentType::StartDetails);
  if (*window) (*window)->CloseWindow();
}

void AvEBriefingRoomStartPanelView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnUpdate, &AvEBriefingRoomStartPanelView::OnFrame);
  // This panel can disappear while the popup stays open, for example once a run has started. The
  // handler must therefore be removed in ComponentWillUnmount with the same object and method, or
  // the popup would go on calling a view that is gone. In a window of another kind the cast gives
  // null and there is no event to follow.
  if (auto* popup = dynamic_cast<ReactPopup*>(window->Get())) {
    popup->OnBackButtonClicked += {this, &AvEBriefingRoomStartPanelView::OnBackClicked};
  }
}

void AvEBriefingRoomStartPanelView::ComponentWillUnmount() {
  if (auto* popup = dynamic_cast<ReactPopup*>(window->Get())) {
    popup->OnBackButtonClicked -= {this, &AvEBriefingRoomStartPanelView::OnBackClicked};
  }
}

// Leaves transitionProgress as it is, so a change of direction continues from the current
// position. The owner is told at the start of the movement and not at its end, so the header
// changes together with the first frames of the fade.
void AvEBriefingRoomStartPanelView::AnimateTransition(ContentType type) {
  isTransitioning = true;
  pause.Begin();
  contentType = type;
  if (props->onContentTypeChanged) props->onContentTypeChanged(type);
  MarkDirty();
}

engine::Vector3 AvEBriefingRoomStartPanelView::BossGridPosition() const {
  const AvEBriefingRoomConfig& config = AvEUIConfig::Instance().BriefingRoomConfig;
  // Blends in a straight line: 0 gives the default offset, 1 the offset for the choice of a
  // difficulty, and 0.5 the point halfway between them.
  return glm::mix(config.BossGridOffsetDefault, config.BossGridOffsetDifficultySelect, transitionProgress);
}

// Moves the fade on by one frame. It changes the widgets directly, so the movement does not need a
// redraw of the whole panel in each frame.
void AvEBriefingRoomStartPanelView::OnFrame() {
  if (!isTransitioning) return;
  const float duration = AvEUIConfig::Instance().BriefingRoomConfig.DifficultySelectTransitionDuration;
  // The part of the movement that falls into this frame: a frame time of 0.1 with a duration of
  // 0.5 gives 0.2, so the fade takes five such frames. A duration of 0 would mean a division by
  // zero; it gives a step of 1 instead, which finishes at once.
  const float step = duration > 0 ? engine::time::FrameTime() / duration : 1;
  const bool isForward = contentType == ContentType::DifficultySelect;
  transitionProgress = engine::Clamp01(transitionProgress + (isForward ? step : -step));
  // The exact comparison of floats works because clamping yields exactly 0 or 1 at the ends: 0.9
  // plus 0.2 becomes 1, and the movement stops.
  isTransitioning = transitionProgress != (isForward ? 1.0f : 0.0f);
  // Each target is tested because it may not exist: with an unknown type, Render builds neither
  // the pages nor the grid, while the frame updates go on.
  if (startDetailsWidget) startDetailsWidget->SetAlpha(1 - transitionProgress);
  if (difficultySelectWidget) difficultySelectWidget->SetAlpha(transitionProgress);
  if (bossGridView && bossGridView->refGameObject) bossGridView->refGameObject->SetLocalPosition(BossGridPosition());
}
