#pragma once

#include "client/region/scene/RegionObjectView.h"

// The perch for an army's mount. Until the army's slot is unlocked, it is a building site or, for the Kovant, unlit.
class SkyreaverPerchView : public RegionObjectView {
 public:
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  bool IsUnlocked() const;
  void UpdateState();
};
