#pragma once

#include <string>

#include "client/ui/view/ViewContext.h"

// What an alliance would have in one of its channels, for who has none.
struct LockedAllianceChannelView {
  static ReactiveViewLayer::ElementPtr Element(const std::string& channelId, const std::string& name);
};
