/*
 * Connects a quest giver in a scene to the quest that the player's log holds for it. If giverObj
 * is set, OnCreate zooms in on it and opens the quest at once. A press later only dispatches
 * QuestGiverTapped.
 */
#include "client/progression/quests/region/QuestZoomOnTouch.h"

#include "client/fx/AudioClick.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/region/QuestCameraController.h"
#include "client/progression/quests/region/QuestGiverActions.h"
#include "client/progression/quests/screens/QuestingUI.h"
#include "client/region/scene/RegionCameraStore.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "client/ui/view/Dispatcher.h"

REGISTER_CLASS(QuestZoomOnTouch, engine::Component);

using ReactiveViewLayer::Dispatcher;

std::string QuestZoomOnTouch::FindQuest() const {
  const auto player = LocalPlayerUtils::PlayerData();
  // The enumerator's name is the giver id, so renaming one changes which quest is found. Without
  // player data the id is empty.
  return player ? QuestUtils::GetQuestIdForQuestGiver(player->qLog, engine::EnumName(giverId)) : std::string();
}

void QuestZoomOnTouch::OnCreate() {
  questId = FindQuest();
  if (!giverObj) return;
  const std::string giver(engine::EnumName(giverId));
  Dispatcher::Dispatch(SetRegionCameraMode{RegionCameraMode::ZoomedIn, giverObj->InstanceId()});
  QuestingUI::HandleQuest(questId, giver, QuestCameraController::Focus(giver, giverObj.Get()));
}

void QuestZoomOnTouch::OnPress() {
  AudioClick::Play();
  // Looks the quest up again, as the log may have changed since OnCreate filled questId.
  Dispatcher::Dispatch(QuestGiverTapped{FindQuest(), std::string(engine::EnumName(giverId))});
}
