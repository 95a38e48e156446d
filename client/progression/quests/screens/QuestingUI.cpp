/*
 * Decides which quest window to open and connects its callbacks to the commands for the backend.
 * HandleQuest picks the introduction or the summary by the state of the quest in the player's log.
 * Accepting in the introduction sends a command and opens the summary; claiming there sends
 * another, and a refusal goes back to the open summary. HandleQuestSelection opens nothing itself
 * and just directs the camera to the giver.
 */
#include "client/progression/quests/screens/QuestingUI.h"

#include "client/fx/CurveManager.h"
#include "client/progression/quests/model/QuestManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/screens/QuestingFlavourUIPopup.h"
#include "client/progression/quests/screens/QuestingSummaryUIPopup.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/QuestLog.h"
#include "client/session/commands/QuestCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/UISurfaceQueueManager.h"

static void LookAtGiverOf(const std::string& questId) {
  const QuestsConfig* config = QuestUtils::ConfigOf(questId);
  QuestManager* quests = QuestManager::Instance();
  if (config && quests) quests->GiveQuestGiverCameraFocus(questId, config->GetSpecificGiverId());
}

void QuestingUI::HandleQuest(const std::string& questId, const std::string& /*giverId*/, const std::string& focusKey) {
  const QuestLog& log = LocalPlayerUtils::QuestLog();
  // Tested first, because an accepted quest is also found among the active ones; in the other
  // order its introduction could appear again.
  if (QuestUtils::IsQuestAccepted(log, questId)) {
    ShowQuestingSummaryUIPopup(questId, focusKey);
  } else if (QuestUtils::IsQuestActive(log, questId)) {
    ShowQuestingFlavourUIPopup(questId, focusKey);
  }
}

void QuestingUI::HandleQuestSelection(const std::string& questId, const std::string& /*giverId*/) {
  if (UISurfaceQueueManager::IsRegionUIBlocked() || questId.empty()) return;
  if (QuestUtils::IsQuestActive(LocalPlayerUtils::QuestLog(), questId)) LookAtGiverOf(questId);
}

void QuestingUI::ShowQuestingFlavourUIPopup(const std::string& questId, const std::string& focusKey) {
  const QuestsConfig* config = QuestUtils::ConfigOf(questId);
  if (!config) return;
  // The key is captured by value, because the popup calls this long after the function has
  // returned.
  const auto accept = [focusKey](const std::string& id) {
    ZindleManager::TryCommand(std::make_shared<Zindle::Quest::AcceptQuest>(id));
    ShowQuestingSummaryUIPopup(id, focusKey);
  };
  QuestingFlavourUIPopup::Open(config->FlavorName(), config->FlavorIntro(), config->giverId,
                               config->GetSpecificGiverId(), accept, focusKey, questId);
}

void QuestingUI::ShowQuestingSummaryUIPopup(const std::string& questId, const std::string& focusKey) {
  const QuestData* quest = QuestUtils::GetActiveQuestData(LocalPlayerUtils::QuestLog(), questId);
  if (!quest) return;
  const auto claim = [questId](const engine::Vector3& dooberPos) {
    const auto command = std::make_shared<Zindle::Quest::CompleteQuest>(questId, dooberPos);
    command->onRefused = &QuestingSummaryUIPopup::OnClaimRefused;
    // A refusal can come at once, as a false result, or later through `onRefused`. Both must bring
    // the button back, since the summary hides it when the claim starts.
    if (!ZindleManager::TryCommand(command)) QuestingSummaryUIPopup::OnClaimRefused();
  };
  // The quest is copied, so the window does not depend on the entry in the log. If the giver
  // offers another quest after the claim, LookAtGiverOf moves on to it.
  QuestingSummaryUIPopup::Open({*quest, claim, [] {}, &LookAtGiverOf, focusKey});
}

float QuestingUI::GetQuestUiDelayDuration() {
  // Modes 1 to 3 have a delay; others get 0. The percentages are used as plain factors: a duration
  // of 0.5 with 0.4 and 0.5 gives 0.1.
  if (TransitionMode < 1 || TransitionMode > 3) return 0;
  const CurveManager& curves = CurveManager::Instance();
  return curves.ZoomInPopDuration * curves.FadePercent * curves.FadeInPercent;
}
