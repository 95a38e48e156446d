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

// A read-only zip archive, which any thread may use. It trusts nothing in the archive: an entry that is larger than
// stated or has a wrong checksum is an error, and names are never used as paths.
class ZipArchive : public FileSet {
 public:
  struct Entry {
    std::string name;
    std::uint64_t index = 0;  // index in the archive's directory
    std::uint64_t size = 0;
    std::uint32_t crc = 0;
    bool isStored = false;  // without compression
  };

  // Opens the archive that begins at `offset` in the file; other data may follow it. Throws if there is none.
  explicit ZipArchive(const std::filesystem::path& file, std::uint64_t offset = 0);
  // Opens an archive in memory. Throws if there is none.
  ZipArchive(Bytes bytes, std::string name);
  ZipArchive(const ZipArchive&) = delete;
  ZipArchive& operator=(const ZipArchive&) = delete;

  const std::vector<Entry>& Entries() const { return entries_; }  // leaves out folders
  const Entry* Find(std::string_view name) const;                 // by its exact name
  const Entry* FindInAnyCase(std::string_view name) const;        // prefers the exact name
  // Returns a stream of an entry's uncompressed data. Throws if the entry is absent; the stream throws if the data is
  // broken.
  std::unique_ptr<Stream> Open(std::string_view name) const;
  // Returns all of an entry's uncompressed data. Throws if the entry is absent or broken.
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
  std::unordered_map<std::string, const Entry*> byLowerName_;  // the first entry for each name
};

}  // namespace engine
