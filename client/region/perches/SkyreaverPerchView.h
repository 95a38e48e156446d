#pragma once

#include "client/region/scene/RegionObjectView.h"

// The perch for an army's mount. It looks unfinished until that army slot is unlocked.
class SkyreaverPerchView : public RegionObjectView {
 public:
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  bool IsUnlocked() const;
  void UpdateState();
};
