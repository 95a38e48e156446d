#include "client/startup/ODRCRCStore.h"

#include "client/core/data/SecurePrefs.h"
#include "engine/core/Text.h"

static constexpr std::string_view kCRCPrefix = "crcStore:";

bool ODRCRCStore::GetCRC(const std::string& relativePath, std::int64_t& crc) {
  const auto stored =
      engine::TextToInteger<std::int64_t>(Hux::SecurePrefs::GetString(std::string(kCRCPrefix) + relativePath));
  crc = stored.value_or(0);
  return stored.has_value();
}

void ODRCRCStore::SetCRC(const std::string& relativePath, std::int64_t crc) {
  Hux::SecurePrefs::SetString(std::string(kCRCPrefix) + relativePath, std::to_string(crc));
}
