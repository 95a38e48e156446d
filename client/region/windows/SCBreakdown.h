#pragma once

#include "engine/scene/Component.h"
#include "toolkit/text/Label.h"

// Shows how much of the player's money is protected from theft.
class SCBreakdown : public engine::Component {
 public:
  static void describe(auto& type) {
    Fields<&SCBreakdown::Title, &SCBreakdown::Total, &SCBreakdown::Protected, &SCBreakdown::Unprotected>(type);
  }

 protected:
  void OnEnable() override;
  void OnStart() override;

 private:
  engine::Ref<toolkit::Label> Title, Total, Protected, Unprotected;
};
