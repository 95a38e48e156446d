/*
 * Shows a fixed list of goals, one line for each, with an icon that tells whether the goal is met.
 * OnStart creates the goals, then their lines, and then sets the icons; OnEnable repeats only the
 * last step. m_dataList and m_entryList run in parallel, so line i belongs to goal i.
 */
#include "client/progression/quests/screens/ChecklistController.h"

#include "client/core/runtime/Util.h"
#include "client/ui/kit/UIHelper.h"

REGISTER_CLASS(ChecklistEntry, engine::Component);
REGISTER_CLASS(ChecklistController, engine::Component);

void ChecklistController::OnStart() {
  SetupData();
  SetupUI();
  RefreshPage();
}

void ChecklistController::SetupData() {
  using enum ChecklistUtils::CheckType;
  // A goal is a check type with up to two texts, and numbers are written as texts too. The lines
  // are added in this order.
  m_dataList = {{BuildBuilding, "Barracks", {}},
                {BuildBuilding, "Artisan", {}},
                {ReachLevel, "5", {}},
                {CompleteQuest, {}, {}},
                {BuildBuilding, "Weaver", {}},
                {UpgradeCommander, "2", {}},
                {UpgradeUnit, "TehlaniHunter", "3"},
                {UnlockCommander, "2", {}},
                {ReachLevel, "10", {}},
                {BuildBuilding, "Baskets", {}},
                {UpgradeBuilding, "Command", "5"},
                {UpgradeUnit, "TehlaniWarrior", "5"},
                {UnlockCommander, "3", {}},
                {ReachLevel, "12", {}}};
}

void ChecklistController::SetupUI() {
  // The lines are made while the prefab is active. It is hidden again afterwards, so that it does
  // not show as a line of its own.
  ChecklistEntryPrefab->SetActive(true);
  for (const auto& goal : m_dataList) {
    engine::SceneObject* line = UIHelper::AddChild(&ChecklistGrid->Owner(), ChecklistEntryPrefab);
    auto& entry = line->GetOrAdd<ChecklistEntry>();
    entry.ItemObj = line;
    entry.CheckIcon = Hux::Util::GetObjectExactMatch(line, "CheckIcon");
    entry.TodoIcon = Hux::Util::GetObjectExactMatch(line, "TodoIcon");
    entry.CheckItemLabel = Hux::Util::FindComponentUnder<toolkit::Label>(line, "CheckItemLabel");
    entry.CheckItemLabel->SetText(ChecklistUtils::GetChecklistName(goal));
    m_entryList.emplace_back(&entry);
  }
  ChecklistEntryPrefab->SetActive(false);
  // One layout is enough, once all lines exist.
  ChecklistGrid->Reposition();
}

void ChecklistController::RefreshPage() {
  // Counts the lines, not the goals: if OnEnable comes before OnStart, there are no lines yet and
  // nothing happens.
  for (std::size_t i = 0; i < m_entryList.size(); ++i) {
    const bool isMet = ChecklistUtils::CheckIfFullfilled(m_dataList[i]);
    m_entryList[i]->CheckIcon->SetActive(isMet);
    m_entryList[i]->TodoIcon->SetActive(!isMet);
  }
}
