/*
 * Collects a description of the machine from system files, uname and sysconf. Get does this once,
 * on the first call, and later calls return the same object. Where a file lacks the system's or
 * processor's name, the kernel's data takes its place.
 */
#include "engine/platform/SystemInfo.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <cmath>
#include <fstream>
#include <thread>

#include "engine/core/Text.h"

namespace engine {
namespace {

constexpr int kLittleMemoryMegabytes = 1281;  // a machine with less has little memory

// Returns the value of `name` in a file whose lines consist of a name, `separator` and a value; empty if there is none.
std::string ReadValue(const char* file, std::string_view name, char separator) {
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line);) {
    const std::size_t at = line.find(separator);
    // Splits at the first separator, so the value may contain more of them. Trimming removes the
    // padding around names, as in /proc/cpuinfo.
    if (at == std::string::npos || Trim(std::string_view(line).substr(0, at)) != name) continue;
    std::string_view value = Trim(std::string_view(line).substr(at + 1));
    // The size check keeps a single quotation mark from counting as both the opening and the
    // closing one.
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    return std::string(value);
  }
  return {};
}

std::string FirstLine(const char* file) {
  std::string line;
  std::getline(std::ifstream(file), line);
  return line;
}

SystemInfo ReadSystemInfo() {
  SystemInfo info;
  utsname kernel{};
  uname(&kernel);
  info.model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
  info.name = kernel.nodename;
  info.operatingSystem = ReadValue("/etc/os-release", "PRETTY_NAME", '=');
  if (info.operatingSystem.empty()) info.operatingSystem = std::string(kernel.sysname) + " " + kernel.release;
  info.processor = ReadValue("/proc/cpuinfo", "model name", ':');
  if (info.processor.empty()) info.processor = kernel.machine;
  info.processorCount = static_cast<int>(std::thread::hardware_concurrency());
  info.processorMegahertz =
      static_cast<int>(std::lround(TextToNumber(ReadValue("/proc/cpuinfo", "cpu MHz", ':')).value_or(0)));
  // Dividing by 1024 in two steps keeps the product small: 4194304 pages of 4096 bytes give 4096 *
  // 4096 / 1024 = 16384.
  info.memoryMegabytes = static_cast<int>(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024);
  info.hasLittleMemory = info.memoryMegabytes < kLittleMemoryMegabytes;
  return info;
}

}  // namespace

const SystemInfo& SystemInfo::Get() {
  static const SystemInfo info = ReadSystemInfo();
  return info;
}

}  // namespace engine
