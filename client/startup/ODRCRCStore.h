#pragma once

#include "client/assets/download/DownloadExtractor.h"

// Keeps, from one run to the next, the checksums of files that were unpacked from archives, so that these need not be
// read again to know that they are whole. They lie in the folder for downloads.
class ODRCRCStore : public Hux::ICRCBypassStore {
 public:
  bool GetCRC(const std::string& relativePath, std::int64_t& crc) override;
  void SetCRC(const std::string& relativePath, std::int64_t crc) override;
};
