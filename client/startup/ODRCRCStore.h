#pragma once

#include <cstdint>
#include <string>

#include "client/assets/download/DownloadExtractor.h"

// Stores the checksums of files that were unpacked from archives, so that later runs can verify them without reading
// them again. Paths are relative to the folder for downloads.
class ODRCRCStore : public Hux::ICRCBypassStore {
 public:
  bool GetCRC(const std::string& relativePath, std::int64_t& crc) override;
  void SetCRC(const std::string& relativePath, std::int64_t crc) override;
};
