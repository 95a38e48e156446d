#pragma once

#include "engine/scene/Component.h"

// Runs the scene of the home base.
class RegionManager : public engine::Component {
 public:
  static RegionManager* Instance() { return instance_.Get(); }  // null elsewhere

  bool StateReady = false;  // the base is there as its player last left it

 protected:
  void OnCreate() override { instance_ = this; }

 private:
  static inline engine::Ref<RegionManager> instance_;
};
