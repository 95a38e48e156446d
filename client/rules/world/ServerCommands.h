/*
 * Plain records that carry the arguments of the commands; `describe` lists the fields to the
 * generic record code, and a command without arguments lists none.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Commands to the world server itself.
namespace WorldShared {

struct ShutdownCommand {
  std::int32_t waitSeconds = 0;

  static void describe(auto& type) { Fields<&ShutdownCommand::waitSeconds>(type); }
};

struct SetTimeMachineOffsetCommand {
  std::int64_t offset = 0;

  static void describe(auto& type) { Fields<&SetTimeMachineOffsetCommand::offset>(type); }
};

// Both values are optional, so a command can give one without the other, and an absent value
// differs from an empty string.
struct UpdateMetadataCommand {
  std::optional<std::string> name;
  std::optional<std::string> hash;

  static void describe(auto& type) { Fields<&UpdateMetadataCommand::name, &UpdateMetadataCommand::hash>(type); }
};

struct RefreshPopulationCapsCommand {
  static void describe(auto&) {}
};

struct ClearNonPlayerDataCommand {
  static void describe(auto&) {}
};

struct SnoozeTheBotsCommand {
  static void describe(auto&) {}
};

struct WakeUpBotsCommand {
  static void describe(auto&) {}
};

// `cid` may be absent, which is distinct from an empty id.
struct BedlamPurgeCommand {
  std::optional<std::string> cid;

  static void describe(auto& type) { Fields<&BedlamPurgeCommand::cid>(type); }
};

}  // namespace WorldShared
