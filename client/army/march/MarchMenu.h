#pragma once

#include <string>

#include "client/army/march/MarchActions.h"
#include "client/core/runtime/Action.h"

// What the menus on the map share that send armies out.
namespace MarchMenu {

void BuildMarch(HexPos pos, ArmySelect::TargetType type, std::string targetId);

// Asks first, as there is a battle already: to go on all the same, or to watch it.
void AskAboutBattle(const char* goOn, bool isBesideNo, const Hux::Action<bool>& answer);

}  // namespace MarchMenu
