/*
 * Places a quest giver's model in the home base and connects it to taps and to the quest camera.
 * Render adds the model at its locator; ComponentDidMount then finds the collider, stores the
 * object under the giver's id and subscribes to taps and to the quest manager's focus events. A
 * tap only dispatches QuestGiverTapped. The zoom comes separately through OnCameraFocus, which
 * keeps the key that OnReleaseFocus needs to let go of the camera.
 */
#include "client/progression/quests/region/QuestGiverView.h"

#include "client/fx/AudioClick.h"
#include "client/progression/quests/model/QuestManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/region/QuestCameraController.h"
#include "client/progression/quests/region/QuestGiverActions.h"
#include "client/progression/quests/screens/QuestingUI.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/scene/RegionCameraStore.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/QuestLog.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/physics/Collider.h"

using ReactiveViewLayer::Dispatcher;

// Skips a giver without a position, so that the others still appear.
ReactiveViewLayer::ElementPtr QuestGiverView::Render() {
  auto root = GetComponentRoot();
  const std::string& id = props->giverId;
  const QuestGiversConfig* config = RulesFacade::Instance().GetQuestGiversConfig(id);
  if (!config) return root;
  const auto position = LocalBuildingUtils::GetLocatorPosition(id);
  if (!position) {
    engine::log::Error("No locator data found for questGiverConfig id = {}", id);
    return root;
  }
  root->Add(Prefab("GiverObj", config->prefab,
                   GOP().SetGlobalPosition(*position).SetGlobalRotation(LocalBuildingUtils::GetLocatorRotation(id))));
  return root;
}

void QuestGiverView::ComponentDidMount() {
  // Render adds no model if the config or the position is missing, and then there is nothing to
  // register or to listen for.
  if (!giverObj) return;
  const auto* collider = giverObj->GetInChildren<engine::Collider>();
  colliderObj = collider ? &collider->Owner() : nullptr;
  RegionGameObjectStore::Instance().Set(props->giverId, giverObj.Get());
  Dispatcher::RegisterHandler(this, &QuestGiverView::HandleQuestGiverClicked);
  Listen(QuestManager::OnQuestGiverCameraFocus, &QuestGiverView::OnCameraFocus);
  Listen(QuestManager::OnQuestGiverReleaseFocus, &QuestGiverView::OnReleaseFocus);
  UpdateVisibility();
}

void QuestGiverView::ComponentWillUnmount() {
  Dispatcher::UnregisterHandler(this, &QuestGiverView::HandleQuestGiverClicked);
}

// Render does not read isVisible, so the flag is applied here, after mounting and after each
// update.
void QuestGiverView::UpdateVisibility() {
  if (giverObj) giverObj->SetActive(props->isVisible);
}

void QuestGiverView::HandleQuestGiverClicked(const QuestGiverClicked& action) {
  if (!giverObj || !action.RegionObject) return;
  // A tap may name the root of the model or the child that holds the collider. The null check
  // above keeps a tap without an object from matching a giver that has no collider.
  if (action.RegionObject.Get() != giverObj.Get() && action.RegionObject.Get() != colliderObj.Get()) return;
  AudioClick::Play();
  Dispatcher::Dispatch(QuestGiverTapped{
      QuestUtils::GetQuestIdForQuestGiver(LocalPlayerUtils::QuestLog(), props->giverId), props->giverId});
}

void QuestGiverView::OnCameraFocus(const std::string& questId, const std::string& giverId,
                                   const std::string& subgiverId) {
  const bool matches = giverId == props->giverId || subgiverId == props->giverId;
  if (!matches || !giverObj) return;
  // An empty quest id asks for the camera alone. A quest id that is not active stops here, before
  // the camera moves.
  if (!questId.empty() && !QuestUtils::IsQuestActive(LocalPlayerUtils::QuestLog(), questId)) return;
  Dispatcher::Dispatch(SetRegionCameraMode{RegionCameraMode::ZoomedIn, giverObj->InstanceId()});
  focusKey = QuestCameraController::Focus(props->giverId, giverObj.Get());
  // If this view matched as the subgiver, giverId names the other giver: the quest opens under
  // that id while the camera looks at this model.
  if (!questId.empty()) QuestingUI::HandleQuest(questId, giverId, focusKey);
}

void QuestGiverView::OnReleaseFocus(const std::string& giverId) {
  // An empty key means that this giver holds no focus, so a second release does nothing.
  if (giverId != props->giverId || focusKey.empty()) return;
  QuestCameraController::Release(focusKey, /*returnToPreviousLookAt=*/false);
  focusKey.clear();
}
