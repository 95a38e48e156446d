#include "client/kernel/HasherFowlerNollVo.h"

#include "engine/core/Text.h"

namespace WylCommon {

std::uint32_t HasherFowlerNollVo::fnv1a(std::string_view text) {
  std::uint32_t hash = FNV1_32A_INIT;
  for (const char16_t unit : engine::ToUtf16(text)) hash = (hash ^ unit) * 0x01000193;
  return hash;
}

}  // namespace WylCommon
