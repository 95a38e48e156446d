#pragma once

#include <vector>

#include "client/sdk/hub/Config.h"

namespace WylApp {

// The managers that this game adds to those of every hub, in the order in which they connect.
std::vector<Hux::Zentro::ManagerType> GameComponents();

}  // namespace WylApp
