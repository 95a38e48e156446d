#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

// Flies the camera of the home base to a quest giver and back. Only the key of the latest focus can release it:
//
//   focusKey = QuestCameraController::Instance()->FocusQuest(giverId, model);
//   QuestCameraController::Instance()->ReleaseFocus(focusKey, true);
//
// The children "MountPoint" and "LookatPoint" of a model define the best view of it. Main thread.
class QuestCameraController : public engine::Component {
 public:
  static QuestCameraController* Instance();  // null while there is no home base
  // Calls FocusQuest if there is a home base. Otherwise, nothing moves and the key is empty.
  static std::string Focus(const std::string& name, engine::SceneObject* model);
  // Calls ReleaseFocus if there is a home base.
  static void Release(std::string_view key, bool returnToPreviousLookAt);

  std::string FocusQuest(const std::string& questGiver, engine::SceneObject* giver);
  // Returns to the previous zoom, and with `returnToPreviousLookAt` also to the previous position.
  void ReleaseFocus(std::string_view key, bool returnToPreviousLookAt);

  // Calls HomeMapController::RegionFindItem a frame later, when windows that are being closed are gone.
  void PanCameraToItem(const std::string& item, const std::string& type, std::int32_t count, std::int32_t level);

  // ---- Models of quest givers
  static void RegionShutdown();
  void AddGiver(engine::SceneObject& giver) { questGiverObjects.emplace_back(&giver); }
  void DisableAllGiverObjectsExceptSelected(const engine::SceneObject* selectedGiver);
  void EnableAllGiverObjects();

 protected:
  void OnCreate() override;

 private:
  using Object = engine::Ref<engine::SceneObject>;

  void FlyTo(engine::SceneObject& giver);
  engine::Routine FlyBack();
  engine::Routine GoThere(std::string item, std::string type, std::int32_t count, std::int32_t level);

  static inline std::int32_t m_count = 0;  // number of keys handed out
  bool m_isFocussed = false;
  std::string m_currentKey;
  float m_prevZoom = 0;
  engine::Vector3 m_prevLookat{0};
  bool m_useVendorZoomOverrides = false, m_returnToPreviousLookAt = false;
  Object m_currentGiver;
  std::vector<Object> questGiverObjects;
  engine::RoutineHandle m_release, m_goThere;
};

// Registers the model of a quest giver with the camera.
class QuestGiverObject : public engine::Component {
 protected:
  void OnStart() override;
};
