#pragma once

#include <memory>
#include <string>

namespace engine::render {

// The graphics device: one OpenGL context, 3.3 core or ES 3. The game also runs without one: functions that draw then
// do nothing.
class Device {
 public:
  // Creates a device without a window. Returns null, and logs the reason, if this machine cannot draw.
  static std::unique_ptr<Device> CreateOffscreen();
  // Creates the device of the window whose context is current; the window must outlive it. Returns null, and logs the
  // reason, if this machine cannot draw.
  static std::unique_ptr<Device> CreateForWindow();
  ~Device();
  Device(const Device&) = delete;
  Device& operator=(const Device&) = delete;

  static const Device* Current();  // null if there is none

  const std::string& Name() const { return name_; }
  const std::string& Vendor() const { return vendor_; }
  const std::string& Version() const { return version_; }
  int MemoryMegabytes() const { return memoryMegabytes_; }  // 0 if the driver does not report it
  int MaxTargets() const { return maxTargets_; }            // maximum number of targets that one shader can draw to
  bool HasComputeShaders() const { return hasComputeShaders_; }
  bool IsEs() const { return isEs_; }
  bool HasWindow() const { return !context_; }
  void Finish() const;        // waits until everything requested has been drawn
  int CountTextures() const;  // all that exist now, no matter who created them

 private:
  explicit Device(std::shared_ptr<void> context);
  static std::unique_ptr<Device> Make(std::shared_ptr<void> context);

  std::shared_ptr<void> context_;  // null if the window owns the context
  std::string name_, vendor_, version_;
  int maxTargets_ = 0;
  bool hasComputeShaders_ = false;
  int memoryMegabytes_ = 0;
  bool isEs_ = false;
};

}  // namespace engine::render
