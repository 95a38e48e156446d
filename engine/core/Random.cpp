#include "engine/core/Random.h"

#include <random>

namespace engine::random {
namespace {

std::mt19937_64& Generator() {
  thread_local std::mt19937_64 generator{std::random_device()()};
  return generator;
}

}  // namespace

void Seed(std::uint64_t seed) { Generator().seed(seed); }

float Value() { return static_cast<float>(Generator()() >> 40) / 0xFFFFFF; }

float Range(float from, float to) { return from + (to - from) * Value(); }

int Range(int from, int below) {
  return below > from ? std::uniform_int_distribution(from, below - 1)(Generator()) : from;
}

}  // namespace engine::random
