#include "client/sdk/hub/Nonce.h"

#include <random>

#include "client/core/data/Buffer.h"
#include "client/core/data/Hash.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/login/Device.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

std::string Nonce::Generate() {
  static const std::int32_t device = Hash::FNV32(Device::UniqueIdentifier());
  // Does not use engine::random, which returns the same numbers in every game without a window.
  static const auto pid = static_cast<std::uint16_t>(1 + std::random_device()() % 32766);
  static std::uint16_t inc = 0;
  Buffer buffer(12);
  buffer.WriteInt32BE(Time::Now());
  buffer.WriteInt32BE(device);
  buffer.WriteUInt16BE(pid);
  buffer.WriteUInt16BE(inc++);
  return engine::ToLower(buffer.ToHexString());
}

}  // namespace Hux::Zentro
