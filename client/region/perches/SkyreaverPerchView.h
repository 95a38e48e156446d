#pragma once

#include "client/region/scene/RegionObjectView.h"

// The perch for an army's mount. Until that army slot is unlocked, it looks unfinished or, for the Kovant, is hidden.
class SkyreaverPerchView : public RegionObjectView {
 public:
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  bool IsUnlocked() const;
  void UpdateState();
};
