/*
 * Moves bytes to and from files or memory through the Stream interface, whose base functions throw
 * unless a subclass overrides them. FileStream turns failed C calls into a std::system_error, but
 * its destructor cannot report a failed close, so writers should call Close themselves.
 */
#include "engine/core/Stream.h"

#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <stdexcept>
#include <system_error>

namespace engine {
namespace {

// Uses errno, so call it right after the failure.
[[noreturn]] void Fail(const std::string& what) { throw std::system_error(errno, std::generic_category(), what); }

}  // namespace

std::size_t Stream::Read(std::span<std::uint8_t>) { throw std::logic_error("the stream is not open for reading"); }
void Stream::Write(BytesView) { throw std::logic_error("the stream is not open for writing"); }

FileStream::FileStream(const std::filesystem::path& path, const char* mode)
    : file_(std::fopen(path.c_str(), mode), std::fclose) {
  if (!file_) Fail(path.string());
}
std::FILE* FileStream::File() const {
  if (!file_) throw std::logic_error("the file is closed already");
  return file_.get();
}

FileStream FileStream::Open(const std::filesystem::path& path) { return {path, "rb"}; }
FileStream FileStream::Create(const std::filesystem::path& path) { return {path, "wb"}; }

std::size_t FileStream::Read(std::span<std::uint8_t> into) {
  const std::size_t count = std::fread(into.data(), 1, into.size(), File());
  // A count of 0 is also the normal end of the file; only ferror tells them apart.
  if (count == 0 && std::ferror(File())) Fail("reading a file");
  return count;
}

void FileStream::Write(BytesView bytes) {
  if (bytes.empty()) return;
  if (std::fwrite(bytes.data(), 1, bytes.size(), File()) != bytes.size()) Fail("writing a file");
}

void FileStream::Flush() {
  if (std::fflush(File()) != 0) Fail("writing a file");
}

void FileStream::Sync() {
  // fsync covers only what the system has received, so the C library's buffer must go first.
  Flush();
  if (fsync(fileno(File())) != 0) Fail("writing a file to the disk");
}

void FileStream::Close() {
  // Releases the pointer first, because fclose ends the file even if it fails and must not run
  // twice.
  if (file_ && std::fclose(file_.release()) != 0) Fail("closing a file");
}

Bytes ReadFile(const std::filesystem::path& path) {
  FileStream file = FileStream::Open(path);
  Bytes bytes(std::filesystem::file_size(path));
  std::size_t count = 0;
  while (const std::size_t read = file.Read(std::span(bytes).subspan(count))) count += read;
  // The file may have shrunk since its size was taken.
  bytes.resize(count);
  return bytes;
}

std::size_t MemoryStream::Read(std::span<std::uint8_t> into) {
  // read_ must not exceed the size, or this unsigned subtraction wraps around.
  const std::size_t count = std::min(into.size(), bytes.size() - read_);
  std::copy_n(bytes.begin() + static_cast<std::ptrdiff_t>(read_), count, into.begin());
  read_ += count;
  return count;
}

}  // namespace engine
