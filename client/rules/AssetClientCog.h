#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Holds the remote asset client of each asset type.
class AssetClientCog : public WylCommon::Cog<AssetClientCog> {};

}  // namespace WylApp
