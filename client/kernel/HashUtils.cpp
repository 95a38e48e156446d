/*
 * Turns text into 32-bit ids with the algorithm chosen at compile time, and formats ids as text.
 */
#include "client/kernel/HashUtils.h"

#include "client/kernel/HasherFowlerNollVo.h"
#include "client/kernel/HasherMurmur.h"
#include "engine/core/Format.h"

namespace WylCommon {

HashUtils::UniqId HashUtils::sGenHash(std::string_view text) {
  // Changing useAlgo changes the ids, so both sides that exchange them must agree on it.
  return useAlgo == enAlgo::ALGO_Murmur ? HasherMurmur::HashStr(text) : HasherFowlerNollVo::HashStr(text);
}

std::string HashUtils::UniqId::ToString(std::string_view format) const {
  return engine::Printable(idEnt).ToText(format);
}

}  // namespace WylCommon
