#pragma once

#include "engine/scene/SceneObject.h"

// A path from an object on the map to the nearest path over the meadows, if one is close by. The mesh must be one unit
// long and extend forward.
class Footpath : public engine::Component {
 public:
  void Remember(engine::InitialState& initialState) override {
    Component::Remember(initialState);
    initialState.Keep(from_);  // so that a reused object updates its path even at the same position
  }

 protected:
  void OnUpdate() override;  // the object may be moved, or reused elsewhere

 private:
  static constexpr engine::Vector3 kNowhere{1e9f};
  void ConnectToPath();

  engine::Vector3 from_ = kNowhere;
};
