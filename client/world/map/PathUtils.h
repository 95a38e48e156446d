#pragma once

#include "client/world/data/ClientContinentContext.h"
#include "engine/core/Math.h"

// Where marching entities are shown.
struct PathUtils {
  // On its way at this moment, or on its hex.
  static engine::Vector3 CalcCurrentWorldPosition(const ClientContinentContext& context,
                                                  const WorldShared::EntityData& entity);
};
