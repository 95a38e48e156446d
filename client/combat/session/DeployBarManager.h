#pragma once

#include "client/kernel/Cog.h"

namespace WylGameplay {

// Knows the slots and the selection of each battle player's deploy bar.
class DeployBarManager : public WylCommon::Cog<DeployBarManager> {};

}  // namespace WylGameplay
