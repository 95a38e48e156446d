#pragma once

#include <chrono>
#include <thread>

namespace engine {

// For tests of what other threads and programs have a part in. The clock only ends what hangs: on a busy machine all of
// it takes long, and nothing is wrong.
constexpr std::chrono::minutes kPatienceOfTests{2};

// Takes step after step until it is so. False when it never came to that.
template <class Condition, class Step>
bool Await(const Condition& isSo, const Step& step) {
  const auto end = std::chrono::steady_clock::now() + kPatienceOfTests;
  while (!isSo()) {
    if (std::chrono::steady_clock::now() > end) return false;
    step();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}

}  // namespace engine
