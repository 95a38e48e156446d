/*
 * Fills in a map's edge lengths from its ground, or leaves them unchanged without one.
 */
#include "client/devtools/zoo/CombatMap.h"

#include "client/combat/sim/GridGenerationUtil.h"

REGISTER_CLASS(CombatMap, engine::Component);

void CombatMap::CalcBounds() {
  if (GroundCollection) {
    WYL::Combat::Config::GridGenerationUtil::CalcMinDims(EdgeLengthX, EdgeLengthZ, *GroundCollection);
  }
}
