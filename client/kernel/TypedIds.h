#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "client/kernel/HashUtils.h"

// Numeric ids with a type for each kind, so that they cannot be mixed up. Each converts to its bare number and back;
// ToString takes a number format such as "D4".
namespace Wyl::CCDT {

using UniqId = WylCommon::HashUtils::UniqId;

// Id of a cog: the hash of its class's full name.
struct CogId {
  static const CogId MOD_TAG_NOBODY;
  std::int32_t idCog = 0;

  constexpr CogId(std::int32_t id = 0) : idCog(id) {}
  constexpr operator std::int32_t() const { return idCog; }
  std::string ToString(std::string_view format = {}) const;
};
inline constexpr CogId CogId::MOD_TAG_NOBODY = -1;

// Id of a member of the combat simulation: a hash, like a cog's id.
struct ComSimMemberId {
  std::int32_t idMem = 0;

  constexpr ComSimMemberId(std::int32_t id = 0) : idMem(id) {}
  constexpr operator std::int32_t() const { return idMem; }
  std::string ToString(std::string_view format = {}) const;
};

// Id of an entity, assigned by the simulation.
struct EntityId {
  std::uint64_t idEnt = 0;

  constexpr EntityId(std::uint64_t id = 0) : idEnt(id) {}
  constexpr operator std::uint64_t() const { return idEnt; }
  std::string ToString(std::string_view format = {}) const;
};

// Id of a logger: the hash of its name.
struct WylLoggerId {
  UniqId idCtxt;

  constexpr WylLoggerId(UniqId id = {}) : idCtxt(id) {}
  constexpr operator UniqId() const { return idCtxt; }
  friend constexpr bool operator==(WylLoggerId a, WylLoggerId b) { return a.idCtxt.idEnt == b.idCtxt.idEnt; }
  friend constexpr bool operator<(WylLoggerId a, WylLoggerId b) { return a.idCtxt.idEnt < b.idCtxt.idEnt; }
  std::string ToString(std::string_view format = {}) const;
};

// Id of a simulation context on this device, printed in hexadecimal.
struct SimContextId {
  std::int32_t idCtxt = 0;

  constexpr SimContextId(std::int32_t id = 0) : idCtxt(id) {}
  constexpr operator std::int32_t() const { return idCtxt; }
  std::string ToString(std::string_view format = "X") const;
};

}  // namespace Wyl::CCDT

template <>
struct std::hash<Wyl::CCDT::CogId> {
  std::size_t operator()(Wyl::CCDT::CogId id) const { return std::hash<std::int32_t>()(id); }
};
template <>
struct std::hash<Wyl::CCDT::ComSimMemberId> {
  std::size_t operator()(Wyl::CCDT::ComSimMemberId id) const { return std::hash<std::int32_t>()(id); }
};
template <>
struct std::hash<Wyl::CCDT::EntityId> {
  std::size_t operator()(Wyl::CCDT::EntityId id) const { return std::hash<std::uint64_t>()(id); }
};
template <>
struct std::hash<Wyl::CCDT::WylLoggerId> {
  std::size_t operator()(Wyl::CCDT::WylLoggerId id) const { return std::hash<std::uint32_t>()(id.idCtxt); }
};
template <>
struct std::hash<Wyl::CCDT::SimContextId> {
  std::size_t operator()(Wyl::CCDT::SimContextId id) const { return std::hash<std::int32_t>()(id); }
};
