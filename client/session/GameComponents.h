#pragma once

#include <vector>

#include "client/sdk/hub/Config.h"

namespace WylApp {

// Returns the hub's managers that only this game has, in the order in which they connect.
std::vector<Hux::Zentro::ManagerType> GameComponents();

}  // namespace WylApp
