#pragma once

#include <string>

#include "client/army/march/MarchActions.h"
#include "client/core/runtime/Action.h"

// Helpers for the actions of the radial menu that send armies.
namespace MarchMenu {

void BuildMarch(HexPos pos, ArmySelect::TargetType type, std::string targetId);

// Asks whether to continue despite an ongoing battle, or to watch it. `tapOutsideMeansWatch`: a tap outside the
// question counts as watching.
void AskAboutBattle(const char* continueText, bool tapOutsideMeansWatch, const Hux::Action<bool>& answer);

}  // namespace MarchMenu
