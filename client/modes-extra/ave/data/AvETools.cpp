/*
 * Adds entries to the developer menu that join, attack, inspect and finish a run. The DevMenu
 * objects at the end are built during static initialization, before any manager needs to exist, so
 * the functions look up the manager and the run when an entry is chosen. Without a run, the
 * entries that need one do nothing.
 */
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/CommanderData.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/gui/DevMenu.h"

// Developer menu entries that speed up a run of the alliance. Most need a backend that allows cheats.
namespace {

using engine::DevMenu;

// Picks the run that ends next if there are several, and returns null if the manager is not there.
AvEManager::Run CurrentRun() {
  const AvEManager* runs = Hux::Zentro::Hub::Find<AvEManager>();
  return runs ? runs->GetNextEndingAvEData() : nullptr;
}

// Joins the first squad, with the first commander at full health.
void Join() {
  const auto run = CurrentRun();
  if (!run || run->instanceIds.empty() || AvEUtils::IsLocalPlayerParticipating(*run)) return;
  // Health is a fraction here: a commander at 0.99 is passed over, and if none is at full health
  // the player does not join.
  const auto healthyCommander =
      engine::FindIf(LocalPlayerUtils::GetCommanders(), [](const auto& each) { return each->health >= 1; });
  if (!healthyCommander) return;
  Hux::Zentro::Hub::Find<AvEManager>()->Join(
      run->instanceIds.front(), {healthyCommander->commanderId}, [](const std::string& error) {
        engine::log::Info("{}", error.empty() ? "The player has joined a squad" : error);
      });
}

// Attacks the first island with an available battle, like the attack button over that island.
void Attack() {
  // Only dispatches the same kind of action as a tap on the node, so what follows is left to the
  // handlers of that action.
  if (const AvE::NodeData* camp = AvEUtils::GetNearestCombatNode()) {
    ReactiveViewLayer::Dispatcher::Dispatch(AvE::InteractWithNode{camp->nodeId});
  }
}

// Wraps an action on a run into a function without parameters, as the menu entries take. The
// action is a template argument, so each lambda below yields a function of its own and needs no
// captures.
template <void (*act)(const AvE::AvEData& run)>
void InRun() {
  if (const auto run = CurrentRun()) act(*run);
}
// The entries that change a map need the id of the player's squad, while the others work with the
// id of the run.
std::string Squad(const AvE::AvEData& run) { return AvEUtils::GetInstanceIdWithLocalParticipant(run); }

const DevMenu join("Islands/Join", Join);
const DevMenu attack("Islands/Attack", Attack);
const DevMenu points(
    "Islands/Ten action points",
    InRun<[](const AvE::AvEData& run) { Hux::Zentro::Hub::Find<AvEManager>()->DebugIncActionPoints(run.aveId, 10); }>);
const DevMenu reveal(
    "Islands/Reveal all",
    InRun<[](const AvE::AvEData& run) { Hux::Zentro::Hub::Find<AvEManager>()->DebugRevealMap(Squad(run)); }>);
const DevMenu boss(
    "Islands/Beat a boss",
    InRun<[](const AvE::AvEData& run) { Hux::Zentro::Hub::Find<AvEManager>()->DebugKillElite(Squad(run)); }>);
const DevMenu overview(
    "Islands/Overview",
    InRun<[](const AvE::AvEData& run) { ReactiveViewLayer::Dispatcher::Dispatch(AvE::ShowOverview{run.aveId}); }>);
const DevMenu end(
    "Islands/End the run",
    InRun<[](const AvE::AvEData& run) { Hux::Zentro::Hub::Find<AvEManager>()->DebugGrantRewards(run.aveId); }>);

}  // namespace
