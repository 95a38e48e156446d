/*
 * Keeps the parts of the gate's model in line with the health of the gate's commander and the
 * broken state. OnCreate finds the parts, OnEnable subscribes to the events and loads the
 * defender, and OnDisable unsubscribes. The event handlers ignore their arguments and lead to
 * SetVisuals, which reads the current state anew, so the order of events doesn't matter.
 */
#include "client/region/scene/GateBehavior.h"

#include "client/army/CommanderManager.h"
#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/region/BaseManager.h"
#include "client/region/data/LocalGateUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/anim/Animator.h"
#include "engine/core/SetIfChanged.h"

REGISTER_CLASS(GateBehavior, BuildingViewBehaviour);

static void Show(const engine::Ref<engine::SceneObject>& part, bool isShown) {
  if (part) part->SetActive(isShown);
}

void GateBehavior::OnCreate() {
  defenseRoot = Owner().Find("PositionHack/Defense");
  // Without this root the other parts stay null, and SetVisuals returns at once.
  if (!defenseRoot) return;
  baseState = defenseRoot->Find("BaseState");
  broken = defenseRoot->Find("Broken");
  defended = defenseRoot->Find("Defended");
  undefended = defenseRoot->Find("Undefended");
}

// Calls `each` for all events that affect the gate, except changes of the building, which arrive through
// SetBuildingData.
template <class Do>
void GateBehavior::ForEachEvent(const Do& each) {
  each(NoxTimeManager::Instance().OnHuxTick, &GateBehavior::SetVisuals);  // checks for damage each second
  if (auto* players = PlayerDataManager::Instance()) each(players->onDoUnlock, &GateBehavior::OnUnlock);
  if (auto* bases = Hux::Zentro::Hub::Find<BaseManager>()) each(bases->onDefenderChanged, &GateBehavior::SetVisuals);
  if (auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>()) {
    each(commanders->OnCommandersChange, &GateBehavior::OnCommandersChange);
  }
}

void GateBehavior::OnEnable() {
  // OnDisable walks the same list with -=, so an event added to ForEachEvent is also unsubscribed.
  ForEachEvent([this](auto& event, auto method) { event += {this, method}; });
  // An existing defender is kept when the gate is enabled again. If it has to be loaded first, the
  // visuals follow with the next event or once it has arrived.
  if (gateDefender || LocalPlayerUtils::IsFactionless()) return SetVisuals();  // no faction yet in some cinematics
  BundleManager::LoadAsync<engine::SceneObject>(
      BySide("chr_tl_baseDefender_01_pre", "chr_kovant_defenseSentryGun_01_pre"),
      {this, &GateBehavior::OnDefenderLoaded});
}

void GateBehavior::OnDisable() {
  ForEachEvent([this](auto& event, auto method) { event -= {this, method}; });
}

void GateBehavior::OnDefenderLoaded(engine::SceneObject* source) {
  // If the gate is disabled and enabled again before the first load ends, two loads can finish.
  // The check of `gateDefender` keeps the second from adding another figure. The hook lies below
  // `defended`, so the figure appears and disappears with that part.
  engine::SceneObject* hook =
      source && !gateDefender && defended ? Hux::Util::GetObjectExactMatch(defended, "spawn_hook") : nullptr;
  if (!hook) return;
  gateDefender = source->Instantiate(engine::Vector3(0), engine::kNoRotation, hook);
  SetDefendedState();
}

void GateBehavior::SetVisuals() {
  if (!defenseRoot) return;
  SetDefendedState();
  const bool isBroken = LocalGateUtils::IsBroken();
  Show(broken, isBroken);
  Show(baseState, !isBroken);
}

void GateBehavior::LogMissingCommander() const {
  const auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>();
  engine::log::Error("SetDefendedState currentCommander == null id={} faction={} commanders={}", missingCommander,
                     LocalPlayerUtils::Faction(),
                     commanders ? engine::WriteRecord(commanders->Commanders()).ToText() : "null");
}

void GateBehavior::SetDefendedState() {
  if (!Hux::Zentro::Hub::Instance()) return;  // previewed outside the game
  if (!defended) return engine::log::Error("SetDefendedState _defended == null");
  if (!LocalPlayerUtils::HasBase()) {
    engine::log::Error("SetDefendedState LocalPlayerUtils.HomeBase == null");
    return Show(defended, /*isShown=*/false);
  }
  const std::string id = LocalPlayerUtils::GateCommanderId();
  const auto commander = id.empty() ? nullptr : LocalPlayerUtils::GetCommanderById(id);
  // This runs each second, so an id is logged only when it differs from the last one logged.
  if (!id.empty() && !commander && engine::SetIfChanged(missingCommander, id)) LogMissingCommander();
  const bool canFight = commander && commander->health > 0;
  // Health 40 shows `defended` and health 0 shows `undefended`. Without a commander both are
  // hidden.
  Show(defended, canFight);
  Show(undefended, commander && !canFight);
  // `defended` may just have been switched off, with the defender below it, so the search includes
  // inactive objects.
  if (auto* animator =
          gateDefender ? gateDefender->GetInChildren<engine::Animator>(engine::Inactive::Included) : nullptr) {
    animator->SetBool("Damaged", commander && commander->health < 1);
  }
}
