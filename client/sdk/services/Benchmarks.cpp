/*
 * Times file writes, file reads, sums of integers and floats, and memory copies, one after
 * another, and returns the milliseconds by name. Each benchmark prepares its data first and passes
 * only the work itself to Measure. The order matters: reading uses the files that writing has left
 * in the folder, and they are deleted when RunBenchmarks returns.
 */
#include "client/sdk/services/Benchmarks.h"

#include <chrono>
#include <cstring>
#include <functional>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Stream.h"

namespace Hux::Zentro {
namespace {

constexpr std::size_t sMaxBufferSize = 1 << 20;  // in bytes
constexpr int sNumReadWriteFiles = 20;
constexpr std::size_t kPasses = 40, kCopies = 500;

engine::Bytes RandomBytes(std::size_t size) {
  engine::Bytes bytes(size);
  for (std::uint8_t& byte : bytes) byte = static_cast<std::uint8_t>(engine::random::Range(0, 255));
  return bytes;
}

std::int64_t Measure(const std::function<void()>& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - start).count();
}

// Results are logged so that the compiler can't optimize the work away.

// Test files, which the destructor deletes.
class Files {
 public:
  explicit Files(std::filesystem::path folder) : folder_(std::move(folder)) {}
  ~Files() {
    // Takes errors as a code instead of an exception, since files may be missing if writing failed
    // and a destructor must not throw.
    std::error_code ignored;
    for (int i = 0; i < sNumReadWriteFiles; ++i) std::filesystem::remove(Path(i), ignored);
  }

  std::int64_t BenchmarkWrite() const {
    // Filled before the clock starts. The same 1 MiB goes into each of the 20 files, so 20 MiB are
    // written.
    const engine::Bytes buffer = RandomBytes(sMaxBufferSize);
    return Measure([&] {
      for (int i = 0; i < sNumReadWriteFiles; ++i) {
        auto file = engine::FileStream::Create(Path(i));
        file.Write(buffer);
        file.Close();
      }
    });
  }

  std::int64_t BenchmarkRead() const {
    int total = 0;
    const std::int64_t time = Measure([&] {
      for (int i = 0; i < sNumReadWriteFiles; ++i) total += engine::ReadFile(Path(i)).at(0);
    });
    engine::log::Info("total: {}", total);
    return time;
  }

 private:
  std::filesystem::path Path(int index) const { return folder_ / (std::to_string(index) + ".file"); }

  const std::filesystem::path folder_;
};

template <class Number>
std::int64_t MeasureMath() {
  // 262144 numbers, which is 1 MiB at four bytes each.
  std::vector<Number> numbers(sMaxBufferSize / 4);
  for (Number& number : numbers) number = engine::random::Range(Number(-10), Number(10));
  Number sum = 0;
  const std::int64_t time = Measure([&] {
    for (std::size_t pass = 0; pass < kPasses; ++pass) {
      // Each pass adds all but the first `pass` numbers, then subtracts all but the last `pass`.
      // One loop moves the sum by at most 262144 * 10 = 2621440 and the next takes nearly all of
      // it back, so an int does not overflow.
      for (std::size_t i = pass; i < numbers.size(); ++i) sum += numbers[i];
      for (std::size_t i = numbers.size() - pass; i > 0; --i) sum -= numbers[i - 1];
    }
  });
  engine::log::Info("total: {}", sum);
  return time;
}

std::int64_t BenchmarkMemCopy() {
  engine::Bytes first = RandomBytes(sMaxBufferSize / 2);
  engine::Bytes second(first.size());
  const std::int64_t time = Measure([&] {
    for (std::size_t i = 0; i < kCopies; ++i) {
      // The source starts one byte later each time, so most copies are unaligned. The length
      // shrinks with it to stay inside the buffer, and the swap makes the next copy read what this
      // one wrote.
      std::memcpy(second.data(), first.data() + i, first.size() - i);
      std::swap(first, second);
    }
  });
  engine::log::Info("total: {}", second[0]);
  return time;
}

}  // namespace

engine::Json RunBenchmarks(const std::filesystem::path& folder) {
  const Files files(folder);
  const std::pair<std::string_view, std::function<std::int64_t()>> benchmarks[] = {
      {"write", [&] { return files.BenchmarkWrite(); }},
      {"read", [&] { return files.BenchmarkRead(); }},
      {"integermath", MeasureMath<int>},
      {"fpmath", MeasureMath<float>},
      {"memcopy", BenchmarkMemCopy},
  };
  engine::Json results = engine::Json::Table();
  for (const auto& [name, measure] : benchmarks) {
    // Stays -1 if the measurement throws; the remaining ones still run.
    std::int64_t time = -1;
    engine::Guarded(name, [&] { time = measure(); });
    engine::log::Info("{} : {}", name, time);
    results.Set(name, time);
  }
  return results;
}

}  // namespace Hux::Zentro
