#pragma once

namespace Hux::Zentro {

struct InventoryConfig {
  bool Enabled = true;  // whether there is an InventoryManager
};

}  // namespace Hux::Zentro
