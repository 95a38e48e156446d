#pragma once

#include "client/kernel/Cog.h"

// Keeps the sectors around the camera fetched and watched.
class SectorDataRequester : public WylCommon::Cog<SectorDataRequester> {};
