#pragma once

#include <LinearMath/btVector3.h>

#include "engine/core/Math.h"

// Only for the sources of this folder: headers must not expose Bullet.
namespace engine {

inline btVector3 ToBullet(const Vector3& vector) { return {vector.x, vector.y, vector.z}; }
inline Vector3 FromBullet(const btVector3& vector) { return {vector.x(), vector.y(), vector.z()}; }

}  // namespace engine
