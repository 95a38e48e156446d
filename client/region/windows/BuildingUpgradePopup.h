#pragma once

#include <memory>

#include "client/region/data/BuildingData.h"
#include "client/ui/kit/NoxPopup.h"

// Shows what the next level of a building costs and brings, and begins the upgrade.
class BuildingUpgradePopup : public NoxPopup {
 public:
  static Hux::WindowInfoPtr Open(const std::shared_ptr<BuildingData>& building);  // in place of the one that is open
  static bool IsOpen() { return Instance() != nullptr; }
  static BuildingUpgradePopup* Instance() { return m_instance.Get(); }  // null: none is open

 private:
  static inline engine::Ref<BuildingUpgradePopup> m_instance;
};
