#pragma once

#include "engine/scene/SceneObject.h"

// Leads from whatever stands on the map to the nearest path over the meadows, if there is one close by. Its mesh is one
// unit long, to the front.
class Footpath : public engine::Component {
 public:
  void Remember(engine::MadeState& made) override {
    Component::Remember(made);
    made.Keep(from_);  // who is lent it again in the same place has it led anew
  }

 protected:
  void OnUpdate() override;  // what it belongs to may be moved, and is lent to others

 private:
  static constexpr engine::Vector3 kNowhere{1e9f};
  void Lead();

  engine::Vector3 from_ = kNowhere;
};
