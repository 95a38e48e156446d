/*
 * Reads zip archives through libzip, from memory or from a range within a file. A constructor
 * opens a shared Handle and indexes the entries by exact and lower-case name. Open then creates
 * streams that lock the Handle's mutex around their libzip calls and keep it alive, and Read
 * drains such a stream. The index does not change after construction, so lookups need no lock.
 */
#include "engine/assets/ZipArchive.h"

#include <zip.h>

#include <algorithm>
#include <fstream>
#include <mutex>
#include <stdexcept>

#include "engine/assets/ZipRecord.h"
#include "engine/core/Find.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Text.h"

namespace engine {
namespace {

constexpr std::uint64_t kMaxInMemory = 1u << 30;  // larger entries can be read with Open, but not with Read

// Returns where the archive that begins at `offset` ends. Walks over its records, because other data may follow it in
// the file.
std::uint64_t FindEnd(const std::filesystem::path& path, std::uint64_t offset) {
  // An archive at offset 6 with one empty, stored entry "b.txt" and no extra fields leads from 6
  // to 41 (30 + 5), then to 92 (46 + 5), and ends at 114 (22 more).
  constexpr int kEndSize = 22, kEntrySize = 30, kDirectorySize = 46;  // bytes per record, without names and comments
  std::ifstream file(path, std::ios::binary);
  std::uint8_t record[kDirectorySize];
  const auto read = [&](std::streamsize bytes) {
    file.seekg(static_cast<std::streamoff>(offset));
    return !file.read(reinterpret_cast<char*>(record), bytes).fail();
  };
  const auto number = [&record](std::size_t at, int bytes) { return ziprecord::NumberAt(record, at, bytes); };
  // The end record is the shortest and may be the last thing in the file, so the longer headers
  // are read only once the kind is known.
  while (read(kEndSize)) {
    const std::uint64_t kind = number(0, 4);
    if (kind == ziprecord::kEndOfCentralDirectory) {
      const std::uint64_t commentLength = number(20, 2);
      return offset + kEndSize + commentLength;
    }
    // If the sizes follow the data, the header can't tell where the next record begins, so the
    // walk fails.
    if (kind == ziprecord::kLocalFileHeader && read(kEntrySize) && !(number(6, 2) & ziprecord::kSizesFollowData)) {
      const std::uint64_t compressedSize = number(18, 4), nameLength = number(26, 2), extraLength = number(28, 2);
      offset += kEntrySize + compressedSize + nameLength + extraLength;
    } else if (kind == ziprecord::kCentralDirectory && read(kDirectorySize)) {
      const std::uint64_t nameLength = number(28, 2), extraLength = number(30, 2), commentLength = number(32, 2);
      offset += kDirectorySize + nameLength + extraLength + commentLength;
    } else {
      break;
    }
  }
  throw RecordError(path.string() + " does not contain an archive at the given offset");
}

}  // namespace

// libzip's handle. Streams of entries share it, and may outlive the ZipArchive.
struct ZipArchive::Handle {
  Handle(const std::string& name, Bytes bytes) : memory(std::move(bytes)) {
    // The source refers to `memory` without a copy, so `memory` must live as long as `zip`.
    Open(name, [&](zip_error_t* error) { return zip_source_buffer_create(memory.data(), memory.size(), 0, error); });
  }
  Handle(const std::string& path, std::uint64_t offset, std::int64_t length) {
    Open(path, [&](zip_error_t* error) { return zip_source_file_create(path.c_str(), offset, length, error); });
  }
  ~Handle() { zip_discard(zip); }

  void Open(const std::string& name, auto&& makeSource) {
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = makeSource(&error);
    if (source) zip = zip_open_from_source(source, ZIP_RDONLY, &error);
    // Copied before zip_error_fini frees the text.
    const std::string message = zip ? "" : zip_error_strerror(&error);
    zip_error_fini(&error);
    if (zip) return;
    // A failed open leaves the source with the caller; a null source is accepted here.
    zip_source_free(source);
    throw RecordError(name + ": " + message);
  }

  const Bytes memory;
  zip_t* zip = nullptr;
  std::mutex mutex;  // libzip allows one thread at a time
};

class ZipArchive::EntryStream : public Stream {
 public:
  EntryStream(std::shared_ptr<Handle> handle, const Entry& entry)
      : handle_(std::move(handle)), name_(entry.name), remaining_(entry.size) {
    std::lock_guard lock(handle_->mutex);
    file_ = zip_fopen_index(handle_->zip, entry.index, 0);
    // If this throws, the destructor does not run, so `file_` is never null there.
    if (!file_) Fail(zip_strerror(handle_->zip));
  }
  ~EntryStream() override {
    // Unlocks at the end of this body, before `handle_` is released and perhaps destroys the
    // mutex.
    std::lock_guard lock(handle_->mutex);
    zip_fclose(file_);
  }

  std::size_t Read(std::span<std::uint8_t> into) override {
    std::lock_guard lock(handle_->mutex);
    const zip_int64_t count = zip_fread(file_, into.data(), into.size());
    if (count < 0) Fail(zip_file_strerror(file_));
    // With a stated size of 10, reads of 6 and 4 bytes leave 0, and one more byte throws.
    if (static_cast<std::uint64_t>(count) > remaining_) Fail("it is larger than the archive says");
    remaining_ -= static_cast<std::uint64_t>(count);
    return static_cast<std::size_t>(count);
  }

 private:
  [[noreturn]] void Fail(const std::string& error) const { throw RecordError(name_ + ": " + error); }

  std::shared_ptr<Handle> handle_;
  std::string name_;
  std::uint64_t remaining_;
  zip_file_t* file_ = nullptr;
};

ZipArchive::ZipArchive(const std::filesystem::path& file, std::uint64_t offset) : name_(file.string()) {
  // libzip looks for the directory from the end, so data after the archive must be cut off. At
  // offset 0, the length of -1 means up to the end of the file.
  const std::int64_t length = offset == 0 ? -1 : static_cast<std::int64_t>(FindEnd(file, offset) - offset);
  handle_ = std::make_shared<Handle>(name_, offset, length);
  ReadEntries();
}

ZipArchive::ZipArchive(Bytes bytes, std::string name)
    : name_(std::move(name)), handle_(std::make_shared<Handle>(name_, std::move(bytes))) {
  ReadEntries();
}

void ZipArchive::ReadEntries() {
  const zip_int64_t count = zip_get_num_entries(handle_->zip, 0);
  for (zip_uint64_t index = 0; index < static_cast<zip_uint64_t>(count); ++index) {
    zip_stat_t info;
    if (zip_stat_index(handle_->zip, index, 0, &info) != 0) continue;
    const std::string_view name = info.name;
    if (name.empty() || name.ends_with('/')) continue;
    entries_.push_back({std::string(name), index, info.size, info.crc, info.comp_method == ZIP_CM_STORE});
  }
  // The maps point into `entries_`, so they are filled once it has stopped growing. emplace keeps
  // the first of equal names: "A.txt" and "a.txt" share a lower-case key, which leads to the first
  // one.
  for (const Entry& entry : entries_) {
    byName_.emplace(entry.name, &entry);
    byLowerName_.emplace(ToLower(entry.name), &entry);
  }
}

const ZipArchive::Entry* ZipArchive::Find(std::string_view name) const { return FindByKey(byName_, name); }

const ZipArchive::Entry* ZipArchive::FindInAnyCase(std::string_view name) const {
  if (const Entry* exact = Find(name)) return exact;
  return FindByKey(byLowerName_, ToLower(name));
}

std::unique_ptr<Stream> ZipArchive::Open(std::string_view name) const {
  const Entry* entry = Find(name);
  if (!entry) throw std::runtime_error(std::string(name) + " is missing in " + name_);
  return std::make_unique<EntryStream>(handle_, *entry);
}

Bytes ZipArchive::Read(const std::string& name) const {
  const auto stream = Open(name);
  Bytes bytes;
  std::size_t count = 0;
  for (std::size_t read = 1; read > 0; count += read) {  // grows with the data: the stated size may be wrong
    if (count > kMaxInMemory) throw RecordError(name + " is too large");
    // Leaves room behind `count`, so that reading 0 bytes can only mean the end: the buffer has
    // 16384 bytes at first, and 32768 once those are full.
    bytes.resize(std::max<std::size_t>(2 * count, 16384));
    read = stream->Read(std::span(bytes).subspan(count));
  }
  bytes.resize(count);
  return bytes;
}

std::vector<std::string> ZipArchive::List() const {
  std::vector<std::string> names;
  for (const Entry& entry : entries_) names.push_back(entry.name);
  return names;
}

}  // namespace engine
