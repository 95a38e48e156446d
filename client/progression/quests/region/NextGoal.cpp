#include "client/progression/quests/region/NextGoal.h"

#include "client/fx/AudioClick.h"
#include "client/progression/quests/model/QuestManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/region/QuestViewUtils.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/PlayerDataManager.h"

static const QuestsConfig* ConfigOf(const QuestData& quest) {
  return RulesFacade::Instance().GetPlayerQuestConfigs(LocalPlayerUtils::Faction()).Find(quest.questId);
}

static bool IsDone(const QuestData& quest) {
  return quest.bViewed && QuestUtils::IsQuestFulfilled(LocalPlayerUtils::QuestLog(), quest.questId);
}

ReactiveViewLayer::ElementPtr NextGoal::Render() {
  auto root = GetComponentRoot();
  const QuestData* quest = QuestUtils::GetNextActive();
  const QuestsConfig* config = quest ? ConfigOf(*quest) : nullptr;
  if (!config) return root;
  const bool isDone = IsDone(*quest);
  auto line = root->Add(Prefab("Line", "UI/SharedComponents/HUD/NextGoal"));
  line->Add(Bind("Text", GOP().SetLabelText(isDone ? config->FlavorName() : config->FlavorSummary())));
  auto button = line->Add(Bind("GoButton", GOP().SetOnClick([] {
    AudioClick::Play();
    GoThere();
  })));
  button->Add(Bind("Text", GOP().SetLabelText(isDone ? "ID_CLAIM" : "ID_GO")));
  return root;
}

void NextGoal::ComponentDidMount() {
  Listen(QuestManager::onQuestsUpdated, &NextGoal::MarkDirty);
  Listen(QuestUtils::OnQuestProgress, &NextGoal::Refresh<const std::string&, const std::string&, std::int32_t, std::int32_t>);
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &NextGoal::Refresh<std::string_view, std::int32_t>);
  Listen<PlayerDataManager>(&PlayerDataManager::onQuestAccept, &NextGoal::Refresh<const std::string&>);
  Listen<PlayerDataManager>(&PlayerDataManager::onQuestComplete, &NextGoal::Refresh<const std::string&>);
}

// Who has not heard yet what it is about hears that first.
void NextGoal::GoThere() {
  const QuestData* quest = QuestUtils::GetNextActive();
  const QuestsConfig* config = quest ? ConfigOf(*quest) : nullptr;
  if (!config) return;
  if (!quest->bViewed || IsDone(*quest)) return void(HomeMapController::RegionFindItem(quest->giverId, "MeetGiver"));
  std::size_t open = 0;
  while (open + 1 < config->items.size() && open < config->itemCount.size() &&
         QuestUtils::GetQuestItemProgress(config, quest, open) >= config->itemCount[open]) {
    ++open;
  }
  QuestViewUtils::FindQuestItem(quest, config, open);
}
