/*
 * Picks one quest as the player's next goal, shows it in a HUD line and, on a tap, leads to where
 * it can be advanced. Render, OncePerSecond and GoThere ask FindGoal afresh, so no quest pointer
 * is kept between calls. Quest and tutorial events mark the view dirty at once, while the tick
 * catches progress without an event by comparing with isDone_, which Render stores.
 */
#include "client/progression/quests/region/NextGoal.h"

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/progression/quests/model/QuestManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/region/QuestViewUtils.h"
#include "client/progression/quests/screens/QuestingUI.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/view/ViewStateTracker.h"

static const QuestsConfig* ConfigOf(const QuestData& quest) {
  return RulesFacade::Instance().GetPlayerQuestConfigs(LocalPlayerUtils::Faction()).Find(quest.questId);
}

// While the tutorial guides the player, the only goal shown is the quest that its step waits for: another one would
// lead the player elsewhere.
static const QuestData* FindGoal() {
  const auto state = NUEStore::Instance().GetState();
  const NUEStepsConfig* step = state->NUEIsValid() ? NUEUtils::GetConfigForActiveNUE(state->nueData.get()) : nullptr;
  if (!step) return QuestUtils::GetNextActive();
  // A step that waits for something else hides the goal line altogether, even if quests are
  // active.
  if (step->continueType != "QuestFulfilled") return nullptr;
  return QuestUtils::GetActiveQuestData(LocalPlayerUtils::QuestLog(), step->continueValue);
}

static bool IsDone(const QuestData& quest) {
  return QuestUtils::IsQuestFulfilled(LocalPlayerUtils::QuestLog(), quest.questId);
}

// For new and completed quests, names the giver that the player should visit.
static std::string TextFor(const QuestData& quest, const QuestsConfig& config) {
  const bool isDone = IsDone(quest);
  const auto* giver = RulesFacade::Instance().GetQuestGiversConfig(quest.giverId);
  // A finished quest names its giver even if it was viewed. A viewed but unfinished one shows its
  // summary, as does one whose giver has no config.
  if (!giver || (quest.bViewed && !isDone)) return config.FlavorSummary();
  return Hux::Localizer::Substitute(isDone ? "ID_GOAL_REWARDED" : "ID_GOAL_WAITS", "name", giver->FlavorName());
}

ReactiveViewLayer::ElementPtr NextGoal::Render() {
  auto root = GetComponentRoot();
  const QuestData* quest = FindGoal();
  const QuestsConfig* config = quest ? ConfigOf(*quest) : nullptr;
  // Stored before the early return, so that OncePerSecond compares the same thing. Otherwise, a
  // finished quest without a config would mark the view dirty at each tick.
  isDone_ = quest && IsDone(*quest);
  if (!config) return root;
  auto line = root->Add(Prefab("Line", "UI/SharedComponents/HUD/NextGoal"));
  line->Add(Bind("Text", GOP().SetLabelText(TextFor(*quest, *config))));
  auto button = line->Add(Bind("GoButton", GOP().SetOnClick([] {
    AudioClick::Play();
    GoThere();
  })));
  button->Add(Bind("Text", GOP().SetLabelText(isDone_ ? "ID_CLAIM" : "ID_GO")));
  return root;
}

void NextGoal::ComponentDidMount() {
  Listen(NUEStore::Instance().onChanged, &NextGoal::MarkDirty);
  Listen(QuestManager::onQuestsUpdated, &NextGoal::MarkDirty);
  Listen(NoxTimeManager::Instance().OnHuxTick, &NextGoal::OncePerSecond);
  Listen<PlayerDataManager>(&PlayerDataManager::onQuestAccept, &NextGoal::Refresh);
  Listen<PlayerDataManager>(&PlayerDataManager::onQuestComplete, &NextGoal::Refresh);
}

// Polls, since goods, levels and buildings have no common event.
void NextGoal::OncePerSecond() {
  const QuestData* quest = FindGoal();
  // Compares just the flag: a switch to another goal with the same flag is left to the listeners
  // for quest and tutorial changes.
  if (isDone_ != (quest && IsDone(*quest))) MarkDirty();
}

// New and completed quests lead to their giver. In the home base, a completed quest opens directly.
void NextGoal::GoThere() {
  const QuestData* quest = FindGoal();
  const QuestsConfig* config = quest ? ConfigOf(*quest) : nullptr;
  if (!config) return;
  const auto* view = ReactiveViewLayer::ViewStateTracker::Instance();
  const bool isDone = IsDone(*quest);
  if (isDone && view && view->AtRegion()) return QuestingUI::HandleQuestSelection(quest->questId, quest->giverId);
  if (isDone || !quest->bViewed) {
    HomeMapController::RegionFindItem(quest->giverId, "MeetGiver");
    return;
  }
  std::size_t open = 0;
  // Finds the first item that still lacks progress. With counts {5, 3, 2} and progress {5, 1, 0},
  // item 0 passes with 5 >= 5 and item 1 stops the loop with 1 < 3, so `open` is 1. The last item
  // is not checked, so it also serves when nothing is left to do. Adding 1 on the left, not
  // subtracting it on the right, keeps the unsigned size of an empty list from wrapping around.
  while (open + 1 < config->items.size() && open < config->itemCount.size() &&
         QuestUtils::GetQuestItemProgress(config, quest, open) >= config->itemCount[open]) {
    ++open;
  }
  QuestViewUtils::FindQuestItem(quest, config, open);
}
