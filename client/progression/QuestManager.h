#pragma once

#include "client/kernel/Cog.h"

// Holds the quest givers and the quests.
class QuestManager : public WylCommon::Cog<QuestManager> {};
