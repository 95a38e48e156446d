/*
 * Gives access to the map's colors through the lookup created last, which is kept across scenes,
 * or through a default one if there is none.
 */
#include "client/world/map/objects/ColorLookup.h"

#include "engine/core/NeverDestroyed.h"

namespace {
engine::Ref<ColorLookup> latestLookup;
}

const ColorLookup& ColorLookup::Instance() {
  static engine::NeverDestroyed<ColorLookup> emptyLookup;
  return latestLookup ? *latestLookup : *emptyLookup;
}

void ColorLookup::OnCreate() {
  latestLookup = this;
  Owner().KeepAcrossScenes();
}

REGISTER_CLASS(ColorLookup, engine::Component);
