#pragma once

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/ui/kit/NoxPopup.h"

// The profile of an alliance: what it is, who leads it, and what the player can do there. PromptUtils opens it.
class AllianceInfoPopup : public NoxPopup {
 public:
  struct InitInfo : Hux::WindowInitInfo {
    Hux::Zentro::Id aid;
    Hux::Action<> confirmationCallback;  // called once the player has left the alliance
  };

  void SetupWindow() override;
  void ClosePopup();  // called once the player has left the alliance
};
