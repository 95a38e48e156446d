#pragma once

// A point in the format of the simulation library.
struct Vec3 {
  float x = 0, y = 0, z = 0;
};
