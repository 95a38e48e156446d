#pragma once

// A point as the simulation library takes and gives it.
struct Vec3 {
  float x = 0, y = 0, z = 0;
};
