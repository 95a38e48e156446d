#pragma once

#include "client/kernel/CogManager.h"

namespace WylCommon {

// Stands for the named loggers in the list of cogs, and does nothing itself.
class WylLoggerGooeyFront : public Cog<WylLoggerGooeyFront> {};

}  // namespace WylCommon

namespace WylApp {

// The cogs of the client, in the order in which they are prepared.
class CogRegistry_Apparatus : public WylCommon::ICogRegistry {
 public:
  void Registry_RegisterCogs(WylCommon::CogManager& mgrCogs) override;
};

// The cogs that a specific game adds. This one adds none.
class CogRegistry_GameplayNox : public WylCommon::ICogRegistry {
 public:
  void Registry_RegisterCogs(WylCommon::CogManager&) override {}
};

}  // namespace WylApp
