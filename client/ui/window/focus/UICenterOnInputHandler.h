#pragma once

#include <vector>

#include "toolkit/scroll/CenterOnChild.h"

namespace Hux {

// Keeps a scrolled list centered on one of its entries that a controller can focus.
class UICenterOnInputHandler : public toolkit::CenterOnChild {
 public:
  bool recenterOnEnable = true;

  static void describe(auto& type) { Fields<&UICenterOnInputHandler::recenterOnEnable>(type); }

 protected:
  void OnEnable() override;
  std::vector<engine::SceneObject*> GetCenterOnItems() const override;
};

}  // namespace Hux
