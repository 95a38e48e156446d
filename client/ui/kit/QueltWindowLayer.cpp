#include "client/ui/kit/QueltWindowLayer.h"

#include "client/ui/window/layers/WindowLayerManager.h"
#include "engine/core/Log.h"

// Looked up each time, because reloading the list creates new layers. There are only a dozen.
const Hux::WindowLayer* QueltWindowLayer::Find(std::string_view name) {
  const auto* layers = Hux::UI::WindowLayerManager::Instance();
  if (!layers) engine::log::Error("WindowLayerManager not valid!");
  return layers ? layers->GetByName(name) : nullptr;
}

const Hux::BlockerFlag* QueltBlockerFlag::Find(std::string_view name) {
  const auto* flags = Hux::UI::BusyBlockerFlagManager::Instance();
  return flags ? flags->GetByName(name) : nullptr;
}
