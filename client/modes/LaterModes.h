#pragma once

#include "client/modes/GameMode.h"

// Modes that show nothing of their own yet.
namespace WylGameplay {

class UserSelectMode : public GameMode {};
class NUEChooseFactionMode : public GameMode {};
class MigratingContinentMode : public GameMode {};
class CombatMode : public GameMode {};
class CombatRallySummaryMode : public GameMode {};
class CampaignMode : public GameMode {};
class CombatLoaderMode : public GameMode {};
class ZooMode : public GameMode {};
class ZooLoaderMode : public GameMode {};

}  // namespace WylGameplay
