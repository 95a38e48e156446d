#pragma once

#include "client/kernel/Cog.h"

// Draws the battle line and knows which side of it is free for deploying.
class BattleLineManager : public WylCommon::Cog<BattleLineManager> {};
