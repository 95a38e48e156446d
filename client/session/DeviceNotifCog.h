#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Brings push notifications that opened the game into it.
class DeviceNotifCog : public WylCommon::Cog<DeviceNotifCog> {};

}  // namespace WylApp
