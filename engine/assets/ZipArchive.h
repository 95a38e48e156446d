#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/FileSet.h"
#include "engine/core/Stream.h"

namespace engine {

// A zip archive that is only read, from any thread. What it says of its entries is believed of none: an entry that
// gives more than its size, or other bytes than its checksum tells, is an error, and names are never used as paths.
class ZipArchive : public FileSet {
 public:
  struct Entry {
    std::string name;
    std::uint64_t place = 0;  // in the archive's directory
    std::uint64_t size = 0;
    std::uint32_t crc = 0;
    bool isStored = false;  // as it is, without compression
  };

  // These throw when there is no archive. One may also lie in a file between other data, from `offset` on.
  explicit ZipArchive(const std::filesystem::path& file, std::uint64_t offset = 0);
  ZipArchive(Bytes bytes, std::string name);
  ZipArchive(const ZipArchive&) = delete;
  ZipArchive& operator=(const ZipArchive&) = delete;

  const std::vector<Entry>& Entries() const { return entries_; }  // without folders
  const Entry* Find(std::string_view name) const;                 // by its exact name
  const Entry* FindInAnyCase(std::string_view name) const;        // preferably by that
  // An entry's data, unpacked. Both throw when there is no such entry or it is broken.
  std::unique_ptr<Stream> Open(std::string_view name) const;
  Bytes Read(const std::string& name) const override;

  std::string Name() const override { return name_; }
  std::vector<std::string> List() const override;

 private:
  struct Handle;
  class EntryStream;
  void ReadEntries();

  std::string name_;
  std::shared_ptr<Handle> handle_;
  std::vector<Entry> entries_;
  std::unordered_map<std::string_view, const Entry*> byName_;
  std::unordered_map<std::string, const Entry*> byLowerName_;  // the first of each
};

}  // namespace engine
