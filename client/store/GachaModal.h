#pragma once

#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/items/RedeemerModal.h"
#include "client/ui/window/WindowInfo.h"

// Shows what the player has won, or can have.
struct GachaModal {
  static void ShowRewards(const std::vector<RedeemerObject>& rewards, const std::string& title, const std::string& text,
                          const Hux::Action<>& onClose = {}) {
    const auto window = RedeemerModal::Open(title, text, rewards);
    if (!onClose) return;
    window->AddListenerOnce(Hux::WindowInfo::Event::Closed, [onClose](const Hux::WindowInfoPtr&) { onClose(); });
  }
};
