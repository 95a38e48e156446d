/*
 * Draws the panel for a run in progress, with the bosses beaten so far, buttons for rewards and
 * featured troops, and a button to enter. The view keeps no state of its own: Render works
 * everything out from the run in the props and from what the local player may do. Pressing the
 * button to enter looks for a suitable squad and dispatches the transition to its map.
 */
#include "client/modes-extra/ave/screens/AvEBriefingRoomActivePanelView.h"

#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/hud/AvEBossGridView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/Dispatcher.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

ElementPtr AvEBriefingRoomActivePanelView::Render() {
  // aveData must not be null: Render and the click handlers dereference it without a test.
  // AvEBriefingRoomControllerView adds this panel only when it has a run.
  const AvE::AvEData& run = *props->aveData;
  const AvEUIConfig& config = AvEUIConfig::Instance();
  auto root = GetComponentRoot();
  auto panel = root->Add(Prefab("AvEBriefingRoomActivePanel", "UI/SharedComponents/AvE/AvEBriefingRoomActivePanel",
                                GOP(), Flags::PooledUI));
  panel->Add(Bind("BossesKilledLabel",
                  GOP().SetLabelText(Localizer::Substitute(
                      "ID_BASIC_RATIO", {{"number1", std::to_string(AvEUtils::GetClearedBossCount(run))},
                                         {"number2", std::to_string(AvEUtils::GetTotalBossCount(run))}}))));
  AvEBossGridProperties bosses;
  bosses.aveConfigId = run.aveConfigId;
  bosses.spacing = config.BriefingRoomBossGridSpacing;
  bosses.scale = config.BriefingRoomBossGridScale;
  panel->Add(Bind("BossGridContainer"))->Add(Element<AvEBossGridView>("BossGridView", std::move(bosses)));

  // The banner needs both tests: there must be first-time rewards for this configuration, and some
  // of them must still be unearned. With the second test alone, the result for a configuration
  // without such rewards would depend on how an empty set is judged.
  const bool hasMore =
      AvEUtils::HasFirstTimeRewards(run.aveConfigId) && !AvEUtils::HasEarnedAllFirstTimeRewards(run.aveConfigId);
  panel->Add(Bind("RewardsButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "Button",
          {.label1 = "ID_AVE_REWARDS_BUTTON",
           .color = CTAButton::StyleColor::Secondary,
           .onClick = {this, &AvEBriefingRoomActivePanelView::OnRewardsClicked},
           .bannerStyle = hasMore ? CTAButtonView::BannerStyle::FirstTimeRewards : CTAButtonView::BannerStyle::None}));
  panel->Add(Bind("FeaturedTroopsButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "Button", {.label1 = "ID_AVE_FEATURED_TROOPS_BUTTON",
                     .color = CTAButton::StyleColor::Secondary,
                     .onClick = {this, &AvEBriefingRoomActivePanelView::OnFeaturedTroopsClicked}}));

  const bool isUnlocked = AvEUtils::IsFeatureUnlocked();
  // The alliance is passed as a raw pointer from a temporary, which lives until the end of this
  // statement. Do not store that pointer in a variable of its own.
  const bool mayEnter =
      isUnlocked && LocalPlayerUtils::HasFulfilledNewMemberProbationPeriod(AllianceUtils::GetLocalAlliance().get());
  auto locked = panel->Add(Bind("DescriptionLocked", GOP().SetActive(!mayEnter)));
  // With the feature unlocked, probation is the only reason left for showing this section, so
  // isUnlocked alone selects the text. If the player may enter, the section is inactive and its
  // text does not matter.
  locked->Add(Bind("DescriptionLabel", GOP().SetLabelText(isUnlocked ? "ID_AVE_NEW_MEMBER_PROBATION_WARNING"
                                                                     : AvEUtils::FeatureLockText())));
  locked->Add(
      Bind("SubtitleLabel", GOP().SetLabelText(isUnlocked ? "ID_UI_FEATURE_UNAVAILABLE" : "ID_AVE_FEATURE_LOCKED")));

  const auto* player = AvEUtils::GetParticipant(run, LocalPlayerUtils::uid());
  // The preview label comes before the other two, so even a participant gets it while mayEnter is
  // false. The badge does not depend on mayEnter: a participant with 2 available actions gets it,
  // one with 0 does not, and neither does a player who has not joined.
  panel->Add(Bind("ButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "Button", {.label1 = !mayEnter ? "ID_UI_PREVIEW"
                               : player  ? "ID_AVE_INSTANCE_CONTINUE"
                                         : "ID_AVE_INSTANCE_ENTER",
                     .color = mayEnter ? CTAButton::StyleColor::Primary : CTAButton::StyleColor::Secondary,
                     .onClick = {this, &AvEBriefingRoomActivePanelView::OnEnterClicked},
                     .showNotifBadge = player && AvEUtils::GetAvailableActions(run, player) > 0}));
  return root;
}

void AvEBriefingRoomActivePanelView::OnRewardsClicked() { AvEUtils::ShowRewards(props->aveData->aveConfigId); }

void AvEBriefingRoomActivePanelView::OnFeaturedTroopsClicked() {
  AvEUtils::ShowFeaturedTroops(props->aveData->aveConfigId);
}

void AvEBriefingRoomActivePanelView::OnEnterClicked() {
  const AvE::AvEData& run = *props->aveData;
  // The player's own squad comes first, even if it is full. Only a player without a squad is sent
  // to the first open one. If that search finds nothing either, there is no map to go to, and the
  // player gets a message instead.
  std::string squad = AvEUtils::GetInstanceIdWithLocalParticipant(run);
  if (squad.empty()) squad = AvEUtils::GetFirstOpenInstanceId(run);
  if (squad.empty()) return FloatingTextManager::SpawnTextUI("ID_AVE_ALL_TEAMS_FULL");
  ReactiveViewLayer::Dispatcher::Dispatch(AvE::TransitionToAvE{run.aveId, squad});
}
