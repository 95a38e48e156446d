/*
 * Keeps two preferences for each path, the checksum and the time of the file's last write, and
 * returns the checksum while the two times agree.
 */
#include "client/startup/ODRCRCStore.h"

#include <filesystem>

#include "client/assets/download/Cache.h"
#include "client/core/data/SecurePrefs.h"
#include "engine/core/Text.h"

static constexpr std::string_view kCRCPrefix = "crcStore:", kTimePrefix = "crcStoreTime:";

// Returns the time of the last write. A stored checksum is valid only as long as this time is unchanged.
static std::string LastWriteTime(const std::string& relativePath) {
  std::error_code error;
  const auto time = std::filesystem::last_write_time(Hux::Cache::CacheFolder() + "/" + relativePath, error);
  return error ? "" : std::to_string(time.time_since_epoch().count());
}

bool ODRCRCStore::GetCRC(const std::string& relativePath, std::int64_t& crc) {
  crc = 0;
  const auto storedCrc =
      engine::TextToInteger<std::int64_t>(Hux::SecurePrefs::GetString(std::string(kCRCPrefix) + relativePath));
  if (!storedCrc) return false;
  const std::string time = LastWriteTime(relativePath);
  // The current time is also the default, so a checksum stored without a time is accepted.
  if (Hux::SecurePrefs::GetString(std::string(kTimePrefix) + relativePath, time) != time) return false;
  crc = *storedCrc;
  return true;
}

void ODRCRCStore::SetCRC(const std::string& relativePath, std::int64_t crc) {
  Hux::SecurePrefs::SetString(std::string(kCRCPrefix) + relativePath, std::to_string(crc));
  // Call SetCRC after the file is completely written: it records the present time, and a later
  // write makes the checksum invalid.
  Hux::SecurePrefs::SetString(std::string(kTimePrefix) + relativePath, LastWriteTime(relativePath));
}
