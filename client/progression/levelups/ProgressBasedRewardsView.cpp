/*
 * Converts progress on a target into a place along a row of milestones, and renders that row with
 * one indicator for each milestone. The static calculations need only properties or a list of
 * milestones, so they work without a mounted view. Render and the tap handler both look in the log
 * for the entry of a milestone, where index i in the row stands for milestone number i + 1.
 * Changes to the log just mark the view dirty, because Render reads the log afresh.
 */
#include "client/progression/levelups/ProgressBasedRewardsView.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/logs/LogManager.h"
#include "client/store/OfferItemModalWindow.h"
#include "client/ui/view/GridViewComponent.h"

using Hux::Zentro::Hub;
using ReactiveViewLayer::ElementPtr;

// Searches from the end for the last requirement that progress has reached, so requirements must
// be in ascending order. With requirements 10, 20 and 50, a progress of 20 gives 1 and a progress
// of 5 gives -1. An empty list also gives -1.
int ProgressBasedRewardsView::GetMaxCompletedIndex(const Properties& properties) {
  int index = static_cast<int>(properties.rewardData.size()) - 1;
  while (index >= 0 && properties.rewardData[index].requirement > properties.progress) --index;
  return index;
}

// Each milestone takes an equal share of the bar, however far apart the requirements are. With
// requirements 10, 20 and 50 and a progress of 35, two are complete and the third is (35 - 20) /
// 30 = 0.5 done, so the result is 2.5 / 3, about 0.83.
float ProgressBasedRewardsView::GetPercentProgress(const Properties& properties) {
  const Milestones& milestones = properties.rewardData;
  if (milestones.empty() || properties.progress == 0) return 0;
  // Beyond this return the last milestone is still unreached, which keeps
  // milestones[completedCount] inside the list.
  if (properties.progress >= milestones.back().requirement) return 1;
  const auto completedCount = static_cast<std::size_t>(GetMaxCompletedIndex(properties) + 1);
  // The stretch before the first milestone starts at 0, as there is no earlier requirement to
  // measure from.
  const std::int32_t lower = completedCount > 0 ? milestones[completedCount - 1].requirement : 0;
  const auto span = static_cast<float>(milestones[completedCount].requirement - lower);
  const float fractionOfNext = static_cast<float>(properties.progress - lower) / span;
  return (static_cast<float>(completedCount) + fractionOfNext) / static_cast<float>(milestones.size());
}

// Scales the fraction to the full width of the row. Three milestones at 10, 20 and 50 with a
// progress of 35 give 0.83 * 300, which is 250.
float ProgressBasedRewardsView::GetProgressPosition(const Milestones& rewardData, std::int32_t progress) {
  Properties properties;
  properties.rewardData = rewardData;
  properties.progress = progress;
  return GetPercentProgress(properties) * static_cast<float>(rewardData.size() * SizePerReward);
}

ProgressBasedRewardsProperties ProgressBasedRewardsView::MakeProperties(const WorldShared::EntityData& target) {
  Properties properties;
  properties.eid = target.eid;
  properties.faction = target.faction;
  properties.rewardData = target.rewardData;
  properties.progress = WorldShared::RallyUtils::CountDone(target);
  return properties;
}

// Milestone numbers start at 1 and repeat between targets, so the id of the target has to match
// too. Returns null if there is no such entry or no LogManager.
std::shared_ptr<ProgressRewardLogData> ProgressBasedRewardsView::FindProgressLogEntry(std::int32_t milestone,
                                                                                      std::string_view eid) {
  const auto* log = Hub::Find<LogManager>();
  if (!log) return nullptr;
  for (const LogData::Entry& entry : log->Data().logEntries) {
    auto reward = std::dynamic_pointer_cast<ProgressRewardLogData>(entry);
    if (reward && reward->milestone == milestone && reward->eid == eid) return reward;
  }
  return nullptr;
}

ElementPtr ProgressBasedRewardsView::Render() {
  const int count = static_cast<int>(props->rewardData.size());
  const int completed = GetMaxCompletedIndex(*props);
  const char* prefab = props->faction == WorldShared::EntityFaction::Tehlani
                           ? "UI/SharedComponents/MarchBuilder/RewardIndicatorTehlani"
                           : "UI/SharedComponents/MarchBuilder/RewardIndicatorKovant";
  constexpr int kFullSize = 4;  // up to this many milestones fit without scaling
  auto root = GetComponentRoot();
  // The row keeps a total width of about 400 once there are more than four milestones: three get
  // 100 each, five get 80 and eight get 50.
  auto grid = root->Add(Element<ReactiveViewLayer::GridViewComponent>(
      "GridView", {.elementWidth = SizePerReward * kFullSize / std::max(count, kFullSize)}));
  for (int i = 0; i < count; ++i) {
    const auto entry = FindProgressLogEntry(i + 1, props->eid);
    const bool isReady = entry && !entry->bClaimed;
    // An entry in the log decides by its own flag. Without one, a milestone that progress has
    // reached is shown as claimed.
    const bool isClaimed = entry ? entry->bClaimed : i <= completed;
    auto indicator = grid->Add(Prefab("RewardIndicator" + std::to_string(i), prefab,
                                      GOP().SetOnClick(this, &ProgressBasedRewardsView::OnRewardClicked, i)));
    const std::string number = std::to_string(props->rewardData[i].requirement);
    // Every state has its own label, so the number is written to all three. The flags below make
    // exactly one state active.
    const auto addState = [&](const char* name, bool isShown) {
      indicator->Add(Bind(name, GOP().SetActive(isShown)))->Add(Bind("Label", GOP().SetLabelText(number)));
    };
    addState("UnearnedState", !isReady && !isClaimed);
    addState("ReadyState", isReady);
    addState("ClaimedState", isClaimed);
  }
  return root;
}

void ProgressBasedRewardsView::ComponentDidMount() {
  auto* log = Hub::Find<LogManager>();
  if (!log) return;
  log->OnLogChanged += {this, &ProgressBasedRewardsView::OnLogChanged};
  log->OnLogEntryUpdated += {this, &ProgressBasedRewardsView::OnLogEntryUpdated};
}

void ProgressBasedRewardsView::ComponentWillUnmount() {
  auto* log = Hub::Find<LogManager>();
  if (!log) return;
  log->OnLogChanged -= {this, &ProgressBasedRewardsView::OnLogChanged};
  log->OnLogEntryUpdated -= {this, &ProgressBasedRewardsView::OnLogEntryUpdated};
}

void ProgressBasedRewardsView::OnLogChanged(const LogData&) { MarkDirty(); }
void ProgressBasedRewardsView::OnLogEntryUpdated(const LogData::Entry&, std::int32_t) { MarkDirty(); }

void ProgressBasedRewardsView::OnRewardClicked(int index) {
  if (props->hasOutcome) return;
  const auto entry = FindProgressLogEntry(index + 1, props->eid);
  // An unclaimed entry is claimed directly. In the other cases, unreached or already claimed, the
  // tap opens a window that lists what the milestone gives.
  if (entry && !entry->bClaimed) return entry->Claim(engine::Vector3(0));
  const WorldShared::RewardData& milestone = props->rewardData[index];
  // The properties are shared and constant, so the two reward lists are joined in a copy, with the
  // alliance's rewards last.
  std::vector<RedeemerObject> rewards = milestone.lootRewards;
  rewards.insert(rewards.end(), milestone.allianceRewards.begin(), milestone.allianceRewards.end());
  OfferItemModalWindow::Open(
      "ID_UI_PROGRESS_REWARDS", rewards, /*useFinder=*/false,
      Hux::Localizer::Substitute("ID_UI_PROGRESS_REWARDS_DESC", "number", milestone.requirement));
}
