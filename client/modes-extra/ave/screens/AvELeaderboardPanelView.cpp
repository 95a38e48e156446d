/*
 * Ranks the participants of a run by score and shows them in a scrolling grid under a title and a
 * participant count. Element picks the prefab for the style. Render sorts the participants and
 * gives each entry view its rank and its own participant data. The entries look up names and
 * pictures themselves in UserProfileStore, so a profile that arrives late concerns the entry and
 * not the ranking.
 */
#include "client/modes-extra/ave/screens/AvELeaderboardPanelView.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/social/PromptUtils.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

ElementPtr AvELeaderboardPanelView::Element(std::string id, Properties props) {
  const char* path = props.style == Style::Modal ? "UI/SharedComponents/AvE/AvEModalLeaderboardPanel"
                                                 : "UI/SharedComponents/AvE/AvEBriefingRoomLeaderboardPanel";
  return ViewContext::Element<AvELeaderboardPanelView>(std::move(id), path, std::move(props));
}

ElementPtr AvELeaderboardPanelView::Render() {
  const bool isTeam = props->leaderboardType == LeaderboardType::Team;
  // The team board shows its count against the limit for one instance, the overall board against
  // the general limit for the config.
  const std::int32_t maxCount = isTeam ? AvEUtils::GetMaxInstanceParticipantCount(props->aveConfigId)
                                       : AvEUtils::GetMaxParticipantCount(props->aveConfigId);
  auto root = GetComponentRoot();
  auto top = root->Add(Bind("TopBar"));
  top->Add(
      Bind("TitleLabel", GOP().SetLabelText(isTeam ? "ID_AVE_SQUAD_LEADERBOARD_TITLE" : "ID_AVE_LEADERBOARD_TITLE")));
  top->Add(Bind("ParticipantCountLabel", GOP().SetLabelText(Localizer::Substitute(
                                             "ID_BASIC_RATIO", {{"number1", std::to_string(props->participants.size())},
                                                                {"number2", std::to_string(maxCount)}}))));

  // Sorts a copy, since the properties keep the order they came in and the loop below moves the
  // participants out.
  std::vector<AvE::AvEParticipantData> ranking = props->participants;
  // Equal scores keep their incoming order but still get different ranks: scores 50, 80, 50 give
  // rank 1 to the 80, 2 to the first 50 and 3 to the second.
  std::ranges::stable_sort(ranking, std::ranges::greater(), &AvE::AvEParticipantData::score);
  const AvEUIConfig& config = AvEUIConfig::Instance();
  auto rows = SimpleScrollViewComponent::AddVerticalScrollingGrid(
      root->Add(Bind("ScrollContainer")), config.BriefingRoomLeaderboardWidth, props->leaderboardHeight,
      config.BriefingRoomLeaderboardEntryHeight, props->scrollViewContentID, toolkit::Pivot::Top);
  int rank = 0;
  for (AvE::AvEParticipantData& participant : ranking) {
    // The uid is the key, so an entry stays tied to its player when the rank changes. It is read
    // before the participant is moved.
    std::string id = std::to_string(participant.uid);
    rows->Add(ViewContext::Element<AvELeaderboardEntryView>(
        std::move(id),
        {.rank = ++rank, .participant = std::move(participant), .showActionsSpent = props->showActionsSpent}));
  }
  return root;
}

// ---- Entries

ElementPtr AvELeaderboardEntryView::Render() {
  const AvE::AvEParticipantData& member = props->participant;
  // Hides the member of the same name. This reference only reads, while the member's subscription
  // is what causes a new render.
  auto& profiles = UserProfileStore::Instance();
  const std::string picture = AvEUtils::GetSquarePlayerProfilePicture(profiles.GetUserPicture(member.uid));
  auto root = GetComponentRoot();
  auto row = root->Add(Prefab("AvELeaderboardEntryWidget", "UI/SharedComponents/AvE/AvELeaderboardEntryWidget",
                              GOP().SetOnClick(this, &AvELeaderboardEntryView::OnTapped), Flags::PooledUI));
  row->Add(Bind("RankLabel", GOP().SetLabelText(std::to_string(props->rank))));
  row->Add(Bind("PlayerIcon", GOP().SetIsRendering(!picture.empty()).SetTexturePath(picture)));
  // Sets both layouts each time, because a pooled row may still have the other one active from its
  // last use.
  row->Add(Bind(props->showActionsSpent ? "TwoLines" : "ThreeLines", GOP().SetActive(false)));
  auto lines = row->Add(Bind(props->showActionsSpent ? "ThreeLines" : "TwoLines", GOP().SetActive(true)));
  lines->Add(Bind("PlayerNameLabel", GOP().SetLabelText(profiles.GetUserName(member.uid))));
  lines->Add(Bind("ScoreLabel", GOP().SetLabelText(Localizer::Substitute("ID_AVE_SCORE_NUM", "points", member.score))));
  // ActionsLabel is bound only in the three-line layout, so the two-line one is complete here.
  if (!props->showActionsSpent) return root;
  // Ordinary and extra points are counted apart: 12 and 3 show as 15.
  const std::int32_t spent = member.spentActionPoints + member.spentExtraActionPoints;
  lines->Add(Bind("ActionsLabel",
                  GOP().SetLabelText(Localizer::Substitute("ID_AVE_ACTIONS_USED", "number", std::to_string(spent)))));
  return root;
}

void AvELeaderboardEntryView::OnTapped() {
  PromptUtils::ShowPlayerContextMenu(props->participant.uid, {.fetch = false, .aveMode = true});
}
