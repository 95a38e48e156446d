/*
 * Runs the site of the tutorial through a closed cycle: the tree works, ships burn it, the shaft
 * grows and works, the shaft falls, and the tree grows again. The cycle rests only in the two
 * Harvest states, where Hold waits for another preferred state. SacredSiteNueController gives the
 * first push by preferring Kovant_Harvest; on the way back, Kovant_PostHarvest sets the preference
 * itself. Unlike on the world map, each destruction leads straight into the other side's
 * construction and not to Empty.
 */
#include "client/world/sacred-sites/SacredSiteControllerNUE.h"

#include "client/kernel/WylLogger.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/anim/Animator.h"
#include "engine/core/Enum.h"

REGISTER_CLASS(SacredSiteControllerNUE, SacredSiteControllerBase);
REGISTER_CLASS(SacredSiteNueController, engine::Component);

// The message carries a reference to this controller, so that its receivers can set the state. The
// template of the arm effects is fixed in code and replaces what the field held before.
void SacredSiteControllerNUE::OnCreate() {
  ReactiveViewLayer::Dispatcher::Dispatch(NUESacredSiteFinishedLoading{this});
  KovantHarvestVFXTemplate = "pce_sacredSite_NUE_kovant_idleVFX";
}

void SacredSiteControllerNUE::OnUpdate() {
  using enum VisualState;
  switch (m_currentState) {
    case Init: return InitStateUpdate(Empty);
    case Empty: return EmptyStateUpdate();

    case Tehlani_JumpHarvest: return JumpTo(Tehlani_Harvest, /*isTehlani=*/true);
    case Tehlani_JumpFight: return JumpTo(Tehlani_Fight, /*isTehlani=*/true);
    case Tehlani_PreHarvest: return TehlaniPreHarvestStateUpdate(Tehlani_Harvest);
    case Tehlani_Harvest: return Hold(Tehlani_Harvest, Tehlani_PostHarvest);
    case Tehlani_PostHarvest:
      TehlaniPostHarvestStateUpdate(Tehlani_PreAssault);
      // The base update changes the state only when the transition is over, so this check succeeds
      // on a single update and the ships are called once for each assault.
      if (m_currentState == Tehlani_PreAssault) CallShips();
      return;
    case Tehlani_PreAssault: return TehlaniPreAssaultStateUpdate(Tehlani_AssaultFire);
    case Tehlani_AssaultFire: return TehlaniAssaultFireStateUpdate(Tehlani_InitializeDestruction);
    case Tehlani_InitializeDestruction: return TehlaniInitializeDestructionStateUpdate(Tehlani_PreDestruction);
    case Tehlani_PreDestruction: return TehlaniPreDestructionStateUpdate(Tehlani_Destruction);
    case Tehlani_Destruction: return TehlaniDestructionStateUpdate(Kovant_InitializeConstruction);
    case Tehlani_InitializeConstruction: return TehlaniInitializeConstructionStateUpdate(Tehlani_PreConstruction);
    case Tehlani_PreConstruction: return TehlaniPreConstructionStateUpdate(Tehlani_Construction);
    case Tehlani_Construction: return TehlaniConstructionStateUpdate(Tehlani_PreHarvest);

    case Kovant_JumpHarvest: return JumpTo(Kovant_Harvest, /*isTehlani=*/false);
    case Kovant_JumpFight: return JumpTo(Kovant_Fight, /*isTehlani=*/false);
    case Kovant_InitHarvest: return KovantInitStateUpdate(Kovant_PreHarvest);
    case Kovant_PreHarvest: return KovantPreHarvestStateUpdate(Kovant_Harvest);
    // Switched on at each update of the state and not on entry, so the effects also appear when
    // the state was reached by a jump.
    case Kovant_Harvest: EnableKovantHarvestVFX(true); return Hold(Kovant_Harvest, Kovant_PostHarvest);
    case Kovant_PostHarvest:
      Advance(KovantHarvestTransitionTime, Kovant_PreDestruction);
      // The new tree can rest in Tehlani_Harvest only if that state is preferred by then;
      // otherwise Hold would leave it at once and the tree would burn again. The assignment is
      // repeated during the whole transition, so it overrides a preference set from outside
      // meanwhile.
      m_preferredState = Tehlani_Harvest;
      return;
    case Kovant_PreDestruction: return KovantPreDestructionStateUpdate(Kovant_Destruction);
    case Kovant_Destruction: return KovantDestructionStateUpdate(Tehlani_InitializeConstruction);
    case Kovant_InitializeConstruction: return KovantInitializeConstructionStateUpdate(Kovant_PreConstruction);
    case Kovant_PreConstruction: return KovantPreConstructionStateUpdate(Kovant_Construction);
    case Kovant_Construction: return KovantConstructionStateUpdate(Kovant_PreHarvest);

    // States without a case, such as Tehlani_Fight, keep their look until another state is set
    // from outside.
    default:
      WylCommon::WylLogger::GetLogger<SacredSiteControllerNUE>().Debug("Unknown State:{0}",
                                                                       engine::EnumName(m_currentState));
  }
}

// Enables the assault before it looks for the animators in it. All ships start at the same
// fraction of the flight, 0.4, and so stay in step. Without a template the list remains empty and
// no ship is started.
void SacredSiteControllerNUE::CallShips() {
  constexpr float kStartFraction = 0.4f;
  Enable(TehlaniPreDestructionAssault, /*enabled=*/true);
  std::vector<engine::Animator*> ships;
  if (const SceneObject* assault = GetObject(TehlaniPreDestructionAssault)) assault->GetAllInChildren(ships);
  for (engine::Animator* ship : ships) ship->Play("FlyIn", kStartFraction);
}

// Expects the site's controller on the same object and does nothing without it. Setting only the
// preference lets the tree burn through all its states instead of being swapped for the shaft.
void SacredSiteNueController::OnEnable() {
  auto* site = Owner().Get<SacredSiteControllerNUE>();
  if (site) site->SetPreferredState(SacredSiteControllerBase::VisualState::Kovant_Harvest);
}
