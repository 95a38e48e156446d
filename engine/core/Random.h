#pragma once

#include <glm/vec3.hpp>

#include <cstdint>

// Numbers drawn for play, effects and shuffling; nothing secret may come from here. Each thread has a generator of its
// own, which starts somewhere else in every run until it is seeded.
namespace engine::random {

void Seed(std::uint64_t seed);      // the same numbers follow the same seed
float Value();                      // 0 to 1
float Range(float from, float to);  // `to` may come
int Range(int from, int below);     // `below` never comes; `from` when there is nothing between them
glm::vec3 InUnitSphere();           // any point of the ball of radius 1 about the origin

// Gradient noise: a smooth landscape of hills and valleys, each about 1 wide, between 0 and 1. It is the same in every
// run, and 0.5 at whole numbers.
float Noise(float x, float y);

}  // namespace engine::random
