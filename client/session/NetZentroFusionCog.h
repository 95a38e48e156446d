#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Sets up the backend client and follows its connection and login.
class NetZentroFusionCog : public WylCommon::Cog<NetZentroFusionCog> {};

}  // namespace WylApp
