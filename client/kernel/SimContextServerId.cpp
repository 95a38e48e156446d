#include "client/kernel/SimContextServerId.h"

#include <stdexcept>
#include <tuple>

namespace Wyl::CCDT {

void SimContextServerId::UnpackFromString(std::string_view text) {
  const auto guid = engine::Guid::Parse(text);
  if (!guid) throw std::invalid_argument("the ID of a simulation context is not a GUID");
  id = *guid;
  flagIsValid = true;
}

bool SimContextServerId::IsEqual(const SimContextServerId& other) const {
  return flagIsValid && other.flagIsValid && id == other.id;
}

bool SimContextServerId::IsLessThan(const SimContextServerId& other) const {
  if (!flagIsValid || !other.flagIsValid) return !flagIsValid && other.flagIsValid;
  const auto key = [](const engine::Guid& guid) {
    return std::tuple(static_cast<std::int32_t>(guid.first), static_cast<std::int16_t>(guid.second),
                      static_cast<std::int16_t>(guid.third), guid.rest);
  };
  return key(id) < key(other.id);
}

}  // namespace Wyl::CCDT
