#pragma once

#include "client/ui/kit/NoxModal.h"

// Shows what each builder does, and what the player can do about it.
class BuildQueueModal : public NoxModal {
 public:
  enum class Style {
    Default,
    QueuesFull,  // the player wants to build, and nobody is free
    Expanded,    // a builder has just come
  };
  static Hux::WindowInfoPtr Open(Style style = Style::Default);
};
