#include "client/world/map/objects/ColorLookup.h"

namespace {
engine::Ref<ColorLookup> latestLookup;
}

const ColorLookup& ColorLookup::Instance() {
  static const ColorLookup& emptyLookup = *new ColorLookup;
  return latestLookup ? *latestLookup : emptyLookup;
}

void ColorLookup::OnCreate() {
  latestLookup = this;
  Owner().KeepAcrossScenes();
}

REGISTER_CLASS(ColorLookup, engine::Component);
