#pragma once

#include <memory>

#include "client/ui/kit/NoxPopup.h"

// Shows what each level of a building unlocks, past and future ones.
class AspirationalPopup : public NoxPopup {
 public:
  static void Open(const std::shared_ptr<BuildingData>& building);

  void SetupWindow() override;
};
