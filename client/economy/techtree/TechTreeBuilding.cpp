#include "client/economy/techtree/TechTreeBuilding.h"

#include "client/economy/techtree/NoxSkillTreeManager.h"

REGISTER_CLASS(TechTreeBuilding, BuildingViewBehaviour);

template <class Do>
void TechTreeBuilding::ForEachEvent(const Do& each) {
  auto* research = NoxSkillTreeManager::Instance();
  if (!research) return;
  using Manager = NoxSkillTreeManager;
  for (const auto event :
       {&Manager::OnNodeUnlocked, &Manager::OnNodeUpdated, &Manager::OnNodeRushed, &Manager::OnNodeFinalized}) {
    each(research->*event);
  }
}

void TechTreeBuilding::OnCreate() {
  ForEachEvent([this](auto& event) { event += {this, &TechTreeBuilding::OnNodeUpdated}; });
}
void TechTreeBuilding::OnDestroy() {
  ForEachEvent([this](auto& event) { event -= {this, &TechTreeBuilding::OnNodeUpdated}; });
}

void TechTreeBuilding::UpdateState() {
  const auto* research = NoxSkillTreeManager::Instance();
  UpdateResearchState(research && research->HasAnyFinalizing() ? ResearchState::InProgress : ResearchState::Inactive);
}

void TechTreeBuilding::UpdateResearchState(ResearchState state) {
  if (state == researchState) return;
  researchState = state;
  ResearchActiveFX->SetActive(state == ResearchState::InProgress);
  if (ResearchInactiveObj) ResearchInactiveObj->SetActive(state == ResearchState::Inactive);
}
