/*
 * Runs a site on the world map as a state machine: each update hands the current state to a step
 * of the base class or a helper here, together with the state that follows. Harvest and Fight hold
 * until the preferred state changes; timed states then carry the site on. If Tehlani_Harvest
 * becomes preferred during Kovant_Harvest, the site passes through PostHarvest, PreFight, Fight
 * and PostFight, where EndFight sees the loss and starts the destruction that ends in Empty. Jump
 * states skip the transitions.
 */
#include "client/world/sacred-sites/SacredSiteControllerGame.h"

#include "engine/anim/Animator.h"

REGISTER_CLASS(SacredSiteControllerGame, SacredSiteControllerBase);

void SacredSiteControllerGame::OnUpdate() {
  using enum VisualState;
  switch (m_currentState) {
    case Init: return InitStateUpdate(Empty);
    case Empty: return EmptyStateUpdate();

    case Tehlani_JumpHarvest: return ShowTehlani(Tehlani_Harvest, /*isWorking=*/true);
    // Passes itself as the state to show, so this case runs again on every update until another
    // state is set from outside.
    case Tehlani_Inactive: return ShowTehlani(Tehlani_Inactive, /*isWorking=*/false);
    case Tehlani_JumpFight: return ShowTehlani(Tehlani_Fight, /*isWorking=*/false);
    case Tehlani_PreHarvest: return TehlaniPreHarvestStateUpdate(Tehlani_Harvest);
    case Tehlani_Harvest: return Hold(Tehlani_Harvest, Tehlani_PostHarvest);
    case Tehlani_PostHarvest: return TehlaniPostHarvestStateUpdate(Tehlani_InitializeDestruction);
    case Tehlani_PreFight: Advance(TehlaniFightTransitionTime, Tehlani_Fight); return;
    case Tehlani_Fight: return Hold(Tehlani_Fight, Tehlani_PostFight);
    case Tehlani_PostFight:
      return EndFight(Kovant_Harvest, TehlaniFightTransitionTime, Tehlani_PreHarvest, Tehlani_InitializeDestruction);
    case Tehlani_InitializeDestruction: return TehlaniInitializeDestructionStateUpdate(Tehlani_PreDestruction);
    case Tehlani_PreDestruction: return TehlaniPreDestructionStateUpdate(Tehlani_Destruction);
    case Tehlani_Destruction: return TehlaniDestructionStateUpdate(Empty);
    case Tehlani_InitializeConstruction: return TehlaniInitializeConstructionStateUpdate(Tehlani_PreConstruction);
    case Tehlani_PreConstruction: return TehlaniPreConstructionStateUpdate(Tehlani_Construction);
    case Tehlani_Construction: return TehlaniConstructionStateUpdate(Tehlani_PreFight);

    case Kovant_JumpHarvest: return ShowKovant(Kovant_Harvest, /*isWorking=*/true);
    case Kovant_Inactive: return ShowKovant(Kovant_Inactive, /*isWorking=*/true);
    case Kovant_JumpFight: return ShowKovant(Kovant_Fight, /*isWorking=*/false);
    case Kovant_PreHarvest: return KovantPreHarvestStateUpdate(Kovant_Harvest);
    case Kovant_Harvest: return Hold(Kovant_Harvest, Kovant_PostHarvest);
    case Kovant_PostHarvest: Advance(KovantHarvestTransitionTime, Kovant_PreFight); return;
    case Kovant_PreFight:
      // The arms stay visible during the transition and vanish on the update that ends it, when
      // Advance returns 1.
      if (Advance(KovantFightTransitionTime, Kovant_Fight) == 1) EnableKovantGrinders(false);
      return;
    case Kovant_Fight: return Hold(Kovant_Fight, Kovant_PostFight);
    case Kovant_PostFight:
      return EndFight(Tehlani_Harvest, KovantFightTransitionTime, Kovant_PreHarvest, Kovant_PreDestruction);
    case Kovant_PreDestruction:
      // The wreck replaces the shaft on the same update that enters Kovant_Destruction, so its
      // fall starts together with the timed destruction.
      if (Advance(KovantPreDestructionTime, Kovant_Destruction) == 1) ShowKovantDestruction();
      return;
    case Kovant_Destruction:
      KovantDestructionStateUpdate(Empty);
      // The wreck has to be hidden here, once the base update has moved on to Empty, because its
      // template is a field of this class and unknown to the base.
      if (m_currentState == Empty) Enable(KovantDestructionModel, /*enabled=*/false);
      return;
    case Kovant_InitializeConstruction: return KovantInitializeConstructionStateUpdate(Kovant_PreConstruction);
    case Kovant_PreConstruction: return KovantPreConstructionStateUpdate(Kovant_Construction);
    case Kovant_Construction: return KovantConstructionStateUpdate(Kovant_PreHarvest);

    default: return;  // only the tutorial and the title screen use the other states
  }
}

void SacredSiteControllerGame::EnableKovantGrinders(bool enabled) {
  for (const std::string& name : KovantArmTransforms) Enable(name, enabled);
}

// JumpTo comes first, because the calls after it correct what it shows and clear away the wreck
// and the arms that an earlier Kovant state may have left.
void SacredSiteControllerGame::ShowTehlani(VisualState state, bool isWorking) {
  JumpTo(state, /*isTehlani=*/true);
  Enable(TehlaniHarvestModel, isWorking);
  Enable(KovantDestructionModel, /*enabled=*/false);
  EnableKovantGrinders(false);
  if (state == VisualState::Tehlani_Inactive)
    Enable(TehlaniPristineModel, /*enabled=*/true);  // JumpTo does not show it for closed sites
}

void SacredSiteControllerGame::ShowKovant(VisualState state, bool isWorking) {
  JumpTo(state, /*isTehlani=*/false);
  Enable(KovantDestructionModel, /*enabled=*/false);
  EnableKovantGrinders(isWorking);
}

// Checks the preferred state on every update, so a loss that arrives while the timer runs still
// brings the site down. Only `lost` itself counts as a defeat; with any other preference the timer
// runs on to `kept`.
void SacredSiteControllerGame::EndFight(VisualState lost, float seconds, VisualState kept, VisualState falls) {
  if (m_preferredState == lost) {
    SetCurrentState(falls);
  } else {
    Advance(seconds, kept);
  }
}

void SacredSiteControllerGame::ShowKovantDestruction() {
  Enable(KovantDestructionModel, /*enabled=*/true);
  Enable(KovantNode, /*enabled=*/false);
  EnableKovantHarvestVFX(false);
  // Null if there is no template. The states still run their course then, but nothing falls.
  const SceneObject* wreck = GetObject(KovantDestructionModel);
  if (auto* fall = wreck ? wreck->GetInChildren<engine::Animator>() : nullptr)
    fall->SetBool("Destruction", /*value=*/true);
}
