/*
 * Shows an alliance's members as a ranked list and lets the player choose what to sort by. Render
 * reads the alliance from the manager's cache, scores and sorts its members by currentStat, and
 * adds one AllianceMemberEntryView for each. Choosing another statistic or receiving an alliance
 * or member event marks the popup dirty, which sorts the list afresh. Rank and campaign progress
 * are special ids with their own scoring and display text; other ids are looked up in the member's
 * stats.
 */
#include "client/social/alliance/AllianceMemberListPopup.h"

#include <algorithm>
#include <array>

#include "client/core/runtime/Time.h"
#include "client/fx/AudioClick.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/campaign/map/CampaignAllianceMembers.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/leaderboards/LeaderboardUtils.h"
#include "client/social/PromptUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/kit/ScrollViewComponent.h"
#include "client/ui/kit/SelectFromListModal.h"
#include "engine/core/Text.h"

using Hux::Zentro::Alliance;
using Hux::Zentro::AlliancesManager;
using ReactiveViewLayer::ElementPtr;

void AllianceMemberListPopup::Open(const Alliance& alliance, const std::string& defaultStat) {
  ReactPopup::Close<AllianceMemberListPopup>();  // it may be open for another alliance or statistic
  ReactPopup::Open<AllianceMemberListPopup>(
      alliance.name, "", HUDVisibilityFlags::WindowHeader | HUDVisibilityFlags::StaticBackgroundA,
      HUDCurrencyFlags::Minimal, {.aid = alliance.aid, .defaultStat = defaultStat});
}

void AllianceMemberListPopup::ComponentDidMount() {
  for (const auto event : {&AlliancesManager::OnLocalUserAllianceUpdated, &AlliancesManager::OnLocalUserChangedAlliance,
                           &AlliancesManager::OnLocalUserPromoted, &AlliancesManager::OnLocalUserDemoted,
                           &AlliancesManager::OnLocalUserUpdated}) {
    // These events pass only the alliance, while the ones below also pass a member, hence the two
    // loops and two handlers.
    Listen<AlliancesManager>(event, &AllianceMemberListPopup::OnAllianceChange);
  }
  for (const auto event :
       {&AlliancesManager::OnMemberJoined, &AlliancesManager::OnMemberLeft, &AlliancesManager::OnMemberKicked,
        &AlliancesManager::OnMemberPromoted, &AlliancesManager::OnMemberDemoted, &AlliancesManager::OnMemberUpdated}) {
    Listen<AlliancesManager>(event, &AllianceMemberListPopup::OnMemberChange);
  }
}

// ---- Sorting

AllianceMemberListPopup::Scores AllianceMemberListPopup::GetSortedList(const Alliance& alliance,
                                                                       const std::string& stat) {
  // Reduces each kind of sorting to one integer where higher is better. In the campaign, a member
  // without a node gets -1 and so lands below one at index 0. A rank that the database doesn't
  // know counts as 0.
  const auto score = [&](const Hux::Zentro::AllianceMember& member) {
    if (stat == CAMPAIGN_STAT) {
      const std::string node = CampaignAllianceMembers::GetNid(member);
      return node.empty() ? -1 : CampaignManager::Instance()->GetDataIndexForNid(node);
    }
    if (stat != RANK_STAT) return member.stats[stat].intValue();
    const auto* rank = AlliancesManager::Instance()->DB.GetRank(member.rank);
    return rank ? rank->value : 0;
  };
  Scores sorted;
  sorted.reserve(alliance.members().size());
  for (const Alliance::Member& member : alliance.members()) sorted.emplace_back(score(*member), member.get());
  // Compares only the scores, never the member pointers, whose order would be arbitrary. With
  // scores 5, 9, 5 for A, B, C the result is B, A, C.
  std::ranges::stable_sort(sorted, std::greater(), &Scores::value_type::first);
  return sorted;
}

// Turns the sorting score back into something readable. For rank and campaign the number is only
// an ordering value, so the rank's name or the title of the campaign node is shown instead.
static std::string GetScoreForDisplay(const Hux::Zentro::AllianceMember& member, const std::string& stat,
                                      std::int32_t score) {
  if (stat == AllianceMemberListPopup::RANK_STAT) return AllianceUtils::GetAllianceRank(&member);
  if (stat != AllianceMemberListPopup::CAMPAIGN_STAT) return std::to_string(score);
  return CampaignManager::Instance()->getTitle(CampaignAllianceMembers::GetNid(member));
}

// Builds the text key from the id in upper case, so "rank" gives
// ID_ALLIANCE_MEMBER_SORT_STAT_RANK. A newly sortable statistic needs a text under such a key.
static std::string GetStatLoca(std::string_view stat) {
  return "ID_ALLIANCE_MEMBER_SORT_STAT_" + engine::ToUpper(stat);
}

void AllianceMemberListPopup::OnSelectStat() {
  std::vector<const Hux::Zentro::StatObject*> stats;
  if (const auto* manager = Hux::Zentro::Hub::Find<Hux::Zentro::StatsManager>()) {
    for (const auto& [id, stat] : manager->StatObjectDict()) {
      // A statistic with an empty FeatureKill has no switch and is never held back.
      const bool isOff = !stat.FeatureKill.empty() && !FeatureKillManager::IsFeatureActive(stat.FeatureKill);
      // RANK_STAT is skipped here because it is put at the head of the choices below; otherwise it
      // could appear twice.
      if (stat.AllianceSort && !isOff && id != RANK_STAT) stats.push_back(&stat);
    }
  }
  // Lower UIPriority comes first, and equal priorities keep the dictionary's order. The pointers
  // refer to entries of the manager's dictionary and are used only within this method.
  std::ranges::stable_sort(stats, {}, &Hux::Zentro::StatObject::UIPriority);
  // Rank doesn't depend on the StatsManager, so the player has at least this choice when no
  // manager is found.
  std::vector<std::pair<std::string, std::string>> choices = {{RANK_STAT, GetStatLoca(RANK_STAT)}};
  for (const auto* stat : stats) choices.emplace_back(stat->Id, GetStatLoca(stat->Id));
  SelectFromListModal::Open("ID_SELECT_SORT_ALLIANCE_LIST_TITLE", "", std::move(choices),
                            {this, &AllianceMemberListPopup::OnStatSelected});
}

void AllianceMemberListPopup::OnStatSelected(const std::string& stat) {
  if (stat.empty()) return;  // canceled
  currentStat = stat;
  MarkDirty();
}

// ---- Rendering

ElementPtr AllianceMemberListPopup::Render() {
  constexpr float kRowHeight = 66, kWidth = 1000, kHeight = 524;
  auto root = GetComponentRoot();
  auto content = root->Add(Prefab("LeaderboardView", "UI/SharedComponents/Leaderboards/LeaderboardWidget"))
                     ->Add(Bind("ContentContainer"));
  auto header = content->Add(Bind("Header"));
  header->Add(Bind("RankLabel", GOP().SetLabelText("ID_UI_SS_LEADERBOARD_HEADER_RANK")));
  header->Add(Bind("LabelL", GOP().SetLabelText("ID_MEMBER_LIST_PLAYER_NAME_LABEL")));
  header->Add(Bind("LabelR", GOP().SetLabelText("ID_LAST_ONLINE_LABEL")));
  header->Add(Bind("ScoreLabel", GOP().SetActive(false)));
  CTAButtonProperties select;
  select.label1 = GetStatLoca(currentStat);
  select.color = CTAButton::StyleColor::Secondary;
  select.onClick = {this, &AllianceMemberListPopup::OnSelectStat};
  header->Add(Bind("ButtonContainer"))->Add(CTAButtonView::OneLineContainerSized("SelectCategoryButton", select));

  auto list = content->Add(Bind("ScrollContainer"))
                  ->Add(Element<ScrollViewComponent>(
                      "NavListScroller",
                      {.contentID = currentStat, .elementSize = kRowHeight, .width = kWidth, .height = kHeight}));
  const AlliancesManager* manager = AlliancesManager::Instance();
  // The popup's own pointer is replaced only when the cache has the alliance. It also keeps the
  // members alive that GetSortedList returns as raw pointers.
  if (const AlliancePtr cached = manager ? manager->DB.GetAlliance(props->aid) : nullptr) alliance = cached;
  if (!alliance) return root;
  // One props object serves all rows: the fields set here are the same for each, and the loop
  // overwrites the others.
  AllianceMemberEntryProps row;
  // Medals would mean little when sorting by rank, where the order reflects positions in the
  // alliance rather than achievement, so they are left out.
  row.rankLabels = currentStat != RANK_STAT;
  row.icon = LeaderboardUtils::SpriteOf(currentStat);
  for (const auto& [score, member] : GetSortedList(*alliance, currentStat)) {
    // Counts positions, so members with equal scores still get different numbers: scores 9, 5, 5
    // are numbered 1, 2, 3.
    ++row.rank;
    row.name = member->name;
    row.score = GetScoreForDisplay(*member, currentStat, score);
    row.uid = member->uid.Value();
    row.lastActive = std::min(member->lastActive, Hux::Time::Now());  // the server's clock may be ahead
    // The key is the position counted from 0, not the member, so after a new sort a key may stand
    // for someone else.
    list->Add(Element<AllianceMemberEntryView>(std::to_string(row.rank - 1), row));
  }
  return root;
}

ElementPtr AllianceMemberEntryView::Render() {
  static constexpr auto kMedals = std::to_array<engine::Color>({{1, 193 / 255.0f, 7 / 255.0f, 1},
                                                                {158 / 255.0f, 158 / 255.0f, 158 / 255.0f, 1},
                                                                {193 / 255.0f, 79 / 255.0f, 21 / 255.0f, 1}});
  // Guards the lookup below: ranks 1 to 3 map to indices 0 to 2, and rank 4 gets no medal. The
  // rank must be at least 1, which the list ensures by incrementing before it adds a row.
  const bool hasMedal = props->rankLabels && props->rank <= static_cast<std::int32_t>(kMedals.size());
  auto root = GetComponentRoot();
  auto row =
      root->Add(Prefab("LBEntryWidget", "UI/SharedComponents/Leaderboards/LBEntryWidget", GOP(), Flags::PooledUI));
  row->Add(Bind("RibbonBg", GOP().SetActive(false)));
  auto rank = row->Add(Bind("Rank"));
  rank->Add(Bind("RankLabel", GOP().SetLabelText(std::to_string(props->rank))));
  auto medal = GOP().SetIsRendering(hasMedal);
  if (hasMedal) medal.SetWidgetColor(kMedals.at(props->rank - 1));
  rank->Add(Bind("Bg", medal));
  auto& players = UserProfileStore::Instance();
  // Only the left part, with name and picture, reacts to taps.
  auto leftSide = row->Add(Bind("ContainerL", GOP().SetOnClick(this, &AllianceMemberEntryView::OnTapped)));
  leftSide->Add(Bind("LabelL", GOP().SetLabelText(props->name)));
  leftSide->Add(Bind("IconL", GOP().SetTexturePath(players.GetPicturePath(players.GetUserPicture(props->uid)))));
  row->Add(Bind("ContainerR/LabelR", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(props->lastActive))));
  row->Add(Bind("ScoreContainer/Label", GOP().SetLabelText(props->score)));
  row->Add(Bind("ScoreContainer/Icon", GOP().SetActive(!props->icon.empty()).SetSpriteName(props->icon)));
  return root;
}

void AllianceMemberEntryView::OnTapped() {
  AudioClick::Play();
  PromptUtils::ShowPlayerAllianceListContextMenu(props->uid);
}
