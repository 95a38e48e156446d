#pragma once

#include <string>
#include <string_view>

#include "engine/core/Guid.h"

namespace Wyl::CCDT {

// The server's ID of a simulation context.
class SimContextServerId {
 public:
  SimContextServerId() : SimContextServerId(engine::Guid::New()) {}
  SimContextServerId(const SimContextServerId& other) : SimContextServerId(other.id) {}
  SimContextServerId& operator=(const SimContextServerId&) = default;
  explicit SimContextServerId(std::string_view text) { UnpackFromString(text); }
  static SimContextServerId GenerateId() { return {}; }

  // If the text is not a GUID, throws std::invalid_argument and keeps the old id.
  void UnpackFromString(std::string_view text);
  std::string PackToString() const { return id.ToString(); }
  std::string ToString(std::string_view /*format*/ = {}) const { return PackToString(); }

  bool IsValid() const { return flagIsValid; }
  bool IsEqual(const SimContextServerId& other) const;
  // Uses the server's order: the first three groups count as signed numbers. Invalid ids come first.
  bool IsLessThan(const SimContextServerId& other) const;

  engine::Guid id;
  bool flagIsValid = false;

 private:
  explicit SimContextServerId(const engine::Guid& guid) : id(guid), flagIsValid(true) {}
};

}  // namespace Wyl::CCDT
