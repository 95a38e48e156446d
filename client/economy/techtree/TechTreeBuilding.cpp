/*
 * Switches a research hall's effects between running and idle. Four events of the skill tree
 * manager, as well as new building data, lead to UpdateState, which asks the manager afresh
 * instead of relying on the event's node.
 */
#include "client/economy/techtree/TechTreeBuilding.h"

#include "client/economy/techtree/NoxSkillTreeManager.h"

REGISTER_CLASS(TechTreeBuilding, BuildingViewBehaviour);

void TechTreeBuilding::OnCreate() {
  for (const auto event : {&NoxSkillTreeManager::OnNodeUnlocked, &NoxSkillTreeManager::OnNodeUpdated,
                           &NoxSkillTreeManager::OnNodeRushed, &NoxSkillTreeManager::OnNodeFinalized}) {
    Listen<NoxSkillTreeManager>(event, &TechTreeBuilding::OnNodeUpdated);
  }
}

void TechTreeBuilding::UpdateState() {
  const auto* research = NoxSkillTreeManager::Instance();
  UpdateResearchState(research && research->HasAnyFinalizing() ? ResearchState::InProgress : ResearchState::Inactive);
}

void TechTreeBuilding::UpdateResearchState(ResearchState state) {
  // Keeps a repeated report of the same state from restarting the pulse.
  if (state == researchState) return;
  researchState = state;
  // One of the parts, the pulse, deactivates itself when it ends, so all are activated again.
  for (const auto& part : ResearchActiveFX->Children()) part->SetActive(true);
  // Comes after the parts, so that they appear together with their parent.
  ResearchActiveFX->SetActive(state == ResearchState::InProgress);
  if (ResearchInactiveObj) ResearchInactiveObj->SetActive(state == ResearchState::Inactive);
}
