#pragma once

#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <span>
#include <utility>

#include "engine/core/Bytes.h"

// Bytes that are read or written in sequence: a file, the body of a response, an entry of an archive. Errors are
// thrown.
namespace engine {

class Stream {
 public:
  virtual ~Stream() = default;
  virtual std::size_t Read(std::span<std::uint8_t> into);  // returns the number of bytes; 0 only at the end
  virtual void Write(BytesView bytes);
  virtual void Flush() {}
  // Written data is only certain to be saved once Close has returned. A second Close does nothing.
  virtual void Close() {}
};

class FileStream : public Stream {
 public:
  static FileStream Open(const std::filesystem::path& path);    // for reading
  static FileStream Create(const std::filesystem::path& path);  // for writing; replaces an old file

  std::size_t Read(std::span<std::uint8_t> into) override;
  void Write(BytesView bytes) override;
  void Flush() override;
  void Sync();  // waits until everything written is on the disk, where it survives a power failure
  void Close() override;

 private:
  FileStream(const std::filesystem::path& path, const char* mode);
  std::FILE* File() const;  // throws if the stream is closed
  std::unique_ptr<std::FILE, int (*)(std::FILE*)> file_;
};

Bytes ReadFile(const std::filesystem::path& path);  // the whole file

// Reads from, and appends to, bytes in memory.
class MemoryStream : public Stream {
 public:
  MemoryStream() = default;
  explicit MemoryStream(Bytes bytes) : bytes(std::move(bytes)) {}
  std::size_t Read(std::span<std::uint8_t> into) override;
  void Write(BytesView written) override { bytes.insert(bytes.end(), written.begin(), written.end()); }

  Bytes bytes;

 private:
  std::size_t read_ = 0;
};

}  // namespace engine
