#pragma once

#include <string>

#include "client/ui/view/ViewContext.h"

// Tells players without an alliance what this alliance channel would offer them.
struct LockedAllianceChannelView {
  static ReactiveViewLayer::ElementPtr Element(const std::string& channelId, const std::string& name);
};
