// Actions of the radial menu that lead into battles.

#include "client/combat/session/CombatManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/world/map/MenuAction.h"

namespace {

template <bool isObserver>
void EnterCombat(const MenuTap& tap) {
  MenuTap::ClearSelection();
  const auto entity = tap.item.targetId.empty() ? nullptr : tap.context->continent().TryGetEntity(tap.item.targetId);
  auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
  // The entity's position hash goes along as the place of the battle. Without a target id, or when
  // no such entity is found, it is 0, which CombatModeInit reads as none.
  if (combats) combats->JoinCombat(tap.item.id, isObserver, entity ? entity->pos.next.GetHashCode() : 0);
}

const MenuAction combatActions[] = {{"WatchCombat", EnterCombat<true>}, {"DefendBase", EnterCombat<false>}};

}  // namespace
