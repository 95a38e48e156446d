#include "client/kernel/HasherMurmur.h"

#include "engine/core/Text.h"

namespace WylCommon {
namespace {

std::uint32_t Scramble(std::uint32_t block) { return HasherMurmur::ROTL32(block * 0xcc9e2d51, 15) * 0x1b873593; }

}  // namespace

std::uint32_t HasherMurmur::murmur(std::uint32_t seed, std::string_view text) {
  const std::u16string units = engine::ToUtf16(text);
  const auto unit = [&](std::size_t i) { return static_cast<std::uint32_t>(units[i]); };
  std::uint32_t hash = seed;

  // UTF-16 units above 0xFF overlap their neighbors. This has to stay, because all existing values were computed that
  // way.
  const std::size_t tail = units.size() / 4 * 4;
  for (std::size_t i = 0; i < tail; i += 4) {
    hash ^= Scramble(unit(i) | unit(i + 1) << 8 | unit(i + 2) << 16 | unit(i + 3) << 24);
    hash = ROTL32(hash, 13) * 5 + 0xe6546b64;
  }
  std::uint32_t rest = 0;
  for (std::size_t i = tail; i < units.size(); ++i) rest ^= unit(i) << 8 * (i - tail);
  hash ^= Scramble(rest);

  return fmix(hash ^ static_cast<std::uint32_t>(units.size()));
}

}  // namespace WylCommon
