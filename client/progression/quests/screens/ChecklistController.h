/*
 * Declares a checklist that builds its lines once, at the start, and checks its goals again
 * whenever it is enabled.
 */
#pragma once

#include <vector>

#include "client/progression/quests/model/ChecklistUtils.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/text/Label.h"

// A line of the checklist.
class ChecklistEntry : public engine::Component {
 public:
  // ItemObj is the line itself, and the icons are found under it by name. After a refresh exactly
  // one of the two icons is active.
  engine::Ref<engine::SceneObject> ItemObj, CheckIcon, TodoIcon;
  engine::Ref<toolkit::Label> CheckItemLabel;
};

// The player's first goals, checked again each time they are shown.
class ChecklistController : public engine::Component {
 public:
  // Must be set before OnStart, as must the grid, because both are used without a check.
  engine::Ref<engine::SceneObject> ChecklistEntryPrefab;
  engine::Ref<toolkit::Grid> ChecklistGrid;

  static void describe(auto& type) {
    Fields<&ChecklistController::ChecklistEntryPrefab, &ChecklistController::ChecklistGrid>(type);
  }

 protected:
  void OnStart() override;
  void OnEnable() override { RefreshPage(); }

 private:
  void SetupData();
  void SetupUI();
  void RefreshPage();

  std::vector<ChecklistUtils::ChecklistData> m_dataList;
  // Must keep the order of m_dataList, because RefreshPage uses the same index for both.
  std::vector<engine::Ref<ChecklistEntry>> m_entryList;
};
