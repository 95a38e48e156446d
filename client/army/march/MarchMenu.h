#pragma once

#include <string>

#include "client/army/march/MarchActions.h"
#include "client/core/runtime/Action.h"

// Shared by the menus on the map that send armies.
namespace MarchMenu {

void BuildMarch(HexPos pos, ArmySelect::TargetType type, std::string targetId);

// Asks whether to go on although there already is a battle, or to watch it. `tapOutsideMeansWatch`: a tap outside the
// question means to watch.
void AskAboutBattle(const char* goOn, bool tapOutsideMeansWatch, const Hux::Action<bool>& answer);

}  // namespace MarchMenu
