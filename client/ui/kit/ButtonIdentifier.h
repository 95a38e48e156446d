#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

// Data that a screen attaches to its buttons, so that all of them can share one click handler.
struct ButtonIdentifier : engine::Component {
  std::string id;
  std::int32_t value = 0;
  engine::Value obj;
  std::optional<Hux::Zentro::RedeemerItem> redeemerItem;

  void Remember(engine::InitialState& initialState) override {
    Component::Remember(initialState);
    initialState.Keep(id, value, obj, redeemerItem);
  }
};
