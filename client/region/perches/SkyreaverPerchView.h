#pragma once

#include "client/region/scene/RegionObjectView.h"

// A perch for the mount of an army. It looks unfinished until the player may send that army.
class SkyreaverPerchView : public RegionObjectView {
 public:
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  bool IsUnlocked() const;
  void UpdateState();
};
