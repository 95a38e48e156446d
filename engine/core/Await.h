#pragma once

#include <chrono>
#include <thread>

namespace engine {

// The timeout of tests that wait for other threads and programs. It only ends tests that hang: on a busy machine, being
// slow is not an error.
constexpr std::chrono::minutes kTestTimeout{2};

// Repeats `step` until `condition` is true. Returns false if that takes too long.
template <class Condition, class Step>
bool Await(const Condition& condition, const Step& step) {
  const auto end = std::chrono::steady_clock::now() + kTestTimeout;
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) return false;
    step();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}

// Runs frames of the world until `condition` is true. Returns false if that takes too long.
template <class World, class Condition>
requires requires(World& world) { world.RunFrame(); }
bool Until(World& world, const Condition& condition) {
  return Await(condition, [&] { world.RunFrame(); });
}

// Runs that many frames, and leaves other threads a moment after each: time for unexpected requests to arrive.
template <class World>
requires requires(World& world) { world.RunFrame(); }
void WaitFrames(World& world, int count) {
  for (; count > 0; --count) {
    world.RunFrame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

}  // namespace engine
