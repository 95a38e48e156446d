#include "client/startup/ODRCRCStore.h"

#include <filesystem>

#include "client/assets/download/Cache.h"
#include "client/core/data/SecurePrefs.h"
#include "engine/core/Text.h"

static constexpr std::string_view kCRCPrefix = "crcStore:";

// Returns when the file was last written. The checksum of a file that has changed since is no longer valid.
static std::string TimeOf(const std::string& relativePath) {
  std::error_code absent;
  const auto time = std::filesystem::last_write_time(Hux::Cache::CacheFolder() + "/" + relativePath, absent);
  return absent ? "" : std::to_string(time.time_since_epoch().count());
}

bool ODRCRCStore::GetCRC(const std::string& relativePath, std::int64_t& crc) {
  const std::string record = Hux::SecurePrefs::GetString(std::string(kCRCPrefix) + relativePath);
  std::string_view time = record;
  const auto storedCrc = engine::TextToInteger<std::int64_t>(engine::TakeUntil(' ', time));
  const bool isKnown = storedCrc && time == TimeOf(relativePath);
  crc = isKnown ? *storedCrc : 0;
  return isKnown;
}

void ODRCRCStore::SetCRC(const std::string& relativePath, std::int64_t crc) {
  Hux::SecurePrefs::SetString(std::string(kCRCPrefix) + relativePath, std::to_string(crc) + " " + TimeOf(relativePath));
}
