/*
 * Shows a toast whose bar and counter climb from the earlier progress to the new one. Spawn
 * creates it from a shared template, and Init works out the start and the gain. OnUpdate then
 * interpolates between the two each frame until the time runs out, and marks a full bar as
 * complete. InitClickHandler is a separate step, for toasts that should lead to the quest giver.
 */
#include "client/progression/quests/screens/QuestProgressItem.h"

#include <algorithm>
#include <cmath>

#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/region/scene/HomeMapController.h"
#include "client/ui/kit/NoxPopup.h"
#include "engine/assets/Resources.h"
#include "engine/core/Time.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(QuestProgressItem, engine::Component);

using Hux::Localizer;

void QuestProgressItem::Spawn(const std::string& type, const std::string& questName, std::int32_t cur, std::int32_t max,
                              std::int32_t delta, bool isComplete) {
  using enum FloatingTextManager::Appearance;
  // Loaded on the first call and kept for later toasts. A failed load is kept as well, so Spawn
  // then does nothing from that point on.
  static const engine::Held<engine::SceneObject> prefab(
      engine::resources::LoadTemplate("UI/SharedComponents/QuestProgressItem"));
  if (!prefab) return;
  engine::SceneObject& toast = *prefab->Instantiate();
  FloatingTextManager::SpawnPrefab(toast, 0.5f, 0.7f, isComplete ? QuestComplete : UI);
  if (auto* item = toast.Get<QuestProgressItem>()) item->Init(type, questName, cur, max, delta);
}

void QuestProgressItem::Init(const std::string& type, const std::string& questName, std::int32_t cur, std::int32_t max,
                             std::int32_t delta) {
  const char* text = type == "Challenge" ? "ID_CHALLENGE_PROGRESS_TITLE" : "ID_QUEST_PROGRESS_TITLE";
  title->SetText(Localizer::Substitute(text, "questName", Localizer::GetString(questName)));
  const std::int32_t curProgress = std::min(cur, max);
  // At least 1, because the bar's value is divided by it.
  maxProgress = std::max(max, 1);
  progressCompleteSprite->Owner().SetActive(false);
  startVal = curProgress;
  // With cur 5, max 10 and delta 2, the bar starts at 3 and gains 2. If the count had reached max
  // before the gain, there is nothing to animate and the bar starts at its final value.
  if (cur - delta < max) {
    startVal = std::max(0, curProgress - delta);
    additionalVal = curProgress - startVal;
    progressTime = kMaxTime;
  }
  progressBar->SetValue(static_cast<float>(startVal) / static_cast<float>(maxProgress));
  ShowNumber(startVal);
}

void QuestProgressItem::ShowNumber(std::int32_t number) {
  displayVal = number;
  progressLbl->SetText(Localizer::Substitute(
      "ID_BASIC_RATIO", {{"number1", std::to_string(displayVal)}, {"number2", std::to_string(maxProgress)}}));
}

void QuestProgressItem::OnUpdate() {
  if (progressTime <= 0) {
    const bool isFull = progressBar->Value() == 1;
    if (isFull && !progressCompleteSprite->Owner().IsActive()) progressCompleteSprite->Owner().SetActive(true);
    return;
  }
  progressTime = std::max(0.f, progressTime - engine::time::FrameTime());
  // Halfway, with 0.4 s left, a start of 3 and a gain of 2 give 4, so a bar with a maximum of 10
  // stands at 0.4.
  const float value = (1 - progressTime / kMaxTime) * static_cast<float>(additionalVal) + static_cast<float>(startVal);
  progressBar->SetValue(value / static_cast<float>(maxProgress));
  const auto number = static_cast<std::int32_t>(std::floor(value));
  // Rewrites the label just when the next whole number is reached, not on each frame.
  if (number <= displayVal) return;
  ShowNumber(number);
  WylCommon::WylLogger::GetLogger<QuestProgressItem>().Debug("displaying {}", number);
}

void QuestProgressItem::InitClickHandler(const std::string& newGiverId) {
  giverId = newGiverId;
  toolkit::Listener::Get(Owner()).onClick = {this, &QuestProgressItem::HandleClick};
}

void QuestProgressItem::HandleClick(engine::SceneObject*) {
  NoxPopup::CloseAllPopups();
  HomeMapController::RegionFindItem(giverId, "MeetGiver");
}
