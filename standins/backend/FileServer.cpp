/*
 * Serves the files of a folder with support for resumed downloads, and can misbehave on request so
 * that clients can be tested. Options in the query choose the fault: a wrong length, a stall, a
 * dropped transfer or ignored ranges. Serve first settles where to start, then how many bytes to
 * announce and how many to send, and finally copies the file in pieces. Only the count of dropped
 * transfers outlasts a request.
 */
#include "standins/backend/FileServer.h"

#include <fmt/format.h>

#include <fstream>

#include "engine/core/Find.h"
#include "engine/core/PathInside.h"
#include "engine/core/Text.h"

namespace standins {
namespace {

// In "drop=2&length=short", `length` gives "short". The first match counts, and a missing option
// gives an empty text.
std::string_view Option(std::string_view query, std::string_view name) {
  for (std::string_view value : engine::Split(query, '&')) {
    if (engine::TakeUntil('=', value) == name) return value;
  }
  return {};
}

// Returns the start of a range such as "bytes=100-"; 0 for anything else, which is answered with the whole file.
std::uint64_t RangeStart(const HttpRequest& request, const std::string& version) {
  const std::string* range = engine::FindByKey(request.headers, "range");
  const std::string* condition = engine::FindByKey(request.headers, "if-range");
  if (!range || Option(request.query, "ranges") == "no") return 0;
  // The file has changed since the client got its first part, so the rest would not fit to it.
  if (condition && *condition != version) return 0;
  const std::string_view text = *range;
  if (!text.starts_with("bytes=") || !text.ends_with('-')) return 0;
  // "bytes=100-" has 10 characters, so 3 of them are taken from position 6: "100".
  return engine::TextToInteger<std::uint64_t>(text.substr(6, text.size() - 7)).value_or(0);
}

}  // namespace

void FileServer::Serve(const HttpRequest& request, HttpResponse& response) {
  ++responseCount_;
  const auto path = engine::PathInside(folder_, std::string_view(request.path).substr(1));
  if (!path || !std::filesystem::is_regular_file(*path)) return response.Send(404, "file not found");
  if (request.method != "GET" && request.method != "HEAD") return response.Send(405, "files can only be read");

  const std::uint64_t size = std::filesystem::file_size(*path);
  const auto modifiedAt = std::filesystem::last_write_time(*path).time_since_epoch().count();
  // Changes with the size or the modification time, which invalidates partial downloads of the
  // older file.
  const std::string version = fmt::format("\"{:x}-{:x}\"", size, modifiedAt);
  std::uint64_t start = RangeStart(request, version);
  // A start of 0 is exempt, so that an empty file is answered with 200 rather than 416.
  if (start > 0 && start >= size) return response.Send(416, "", {{"Content-Range", fmt::format("bytes */{}", size)}});

  const std::string_view length = Option(request.query, "length");
  const bool stalls = Option(request.query, "stall") == "yes";
  std::uint64_t remaining = size - start, announcedLength = remaining;
  if (length == "long") announcedLength += 10;
  // Of 1000 bytes, "long" announces 1010 and sends 1000, "short" announces and sends 500, and a
  // stall or drop announces 1000 but sends 500. ShouldDrop comes last because it counts: a stalled
  // or short reply does not use up a drop.
  if (stalls || length == "short" || ShouldDrop(request)) remaining /= 2;
  if (length == "short") announcedLength = remaining;
  HttpResponse::Headers headers = {{"ETag", version}, {"Accept-Ranges", "bytes"}};
  if (start > 0) headers.emplace_back("Content-Range", fmt::format("bytes {}-{}/{}", start, size - 1, size));
  response.Begin(start > 0 ? 206 : 200, announcedLength, headers);

  std::ifstream file(*path, std::ios::binary);
  file.seekg(static_cast<std::streamoff>(start));
  engine::Bytes part(1 << 16);
  // Asks for no more than what remains, so a read fails only if the file has become shorter or
  // unreadable; the loop then ends early.
  while (remaining > 0 && file.read(reinterpret_cast<char*>(part.data()),
                                    static_cast<std::streamsize>(std::min<std::uint64_t>(remaining, part.size())))) {
    response.Write({part.data(), static_cast<std::size_t>(file.gcount())});
    remaining -= static_cast<std::uint64_t>(file.gcount());
  }
  if (stalls) response.WaitForEnd();
}

bool FileServer::ShouldDrop(const HttpRequest& request) {
  const int times = engine::TextToInteger(Option(request.query, "drop")).value_or(0);
  std::lock_guard lock(mutex_);
  // Counted per path and query, under the lock because requests may overlap. With "drop=2" the
  // first two requests break off and the third is complete; resumed requests count as well, since
  // the range is not part of the key.
  int& dropCount = dropped_[request.path + "?" + request.query];
  if (dropCount >= times) return false;
  ++dropCount;
  return true;
}

}  // namespace standins
