#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Commands to the world server itself.
namespace WorldShared {

struct ShutdownCommand {
  std::int32_t waitSeconds = 0;

  static void describe(auto& type) { type.field("waitSeconds", &ShutdownCommand::waitSeconds); }
};

struct SetTimeMachineOffsetCommand {
  std::int64_t offset = 0;

  static void describe(auto& type) { type.field("offset", &SetTimeMachineOffsetCommand::offset); }
};

struct UpdateMetadataCommand {
  std::optional<std::string> name;
  std::optional<std::string> hash;

  static void describe(auto& type) {
    type.field("name", &UpdateMetadataCommand::name);
    type.field("hash", &UpdateMetadataCommand::hash);
  }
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

struct BedlamPurgeCommand {
  std::optional<std::string> cid;

  static void describe(auto& type) { type.field("cid", &BedlamPurgeCommand::cid); }
};

}  // namespace WorldShared
