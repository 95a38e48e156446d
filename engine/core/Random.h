#pragma once

#include <cstdint>
#include <glm/vec3.hpp>

// Random numbers for gameplay, effects and shuffling; never use them for secrets. Each thread has its own generator,
// which starts differently in every run unless it is seeded.
namespace engine::random {

void Seed(std::uint64_t seed);      // equal seeds give equal numbers
float Value();                      // 0 to 1
float Range(float from, float to);  // including `to`
int Range(int from, int below);     // excluding `below`; `from` if the range is empty
glm::vec3 InUnitSphere();           // a random point in the sphere of radius 1 around the origin

// Returns gradient noise from 0 to 1: a smooth landscape of hills and valleys, each about 1 wide. It is the same in
// every run, and 0.5 wherever x and y are both integers.
float Noise(float x, float y);

}  // namespace engine::random
