/*
 * Runs web requests in the background and gives access to their results. Send picks one of three
 * paths: a worker thread reads local files and archive entries, an invalid call finishes at once
 * with an error, and the rest goes to the HTTP code. The request and the background work share one
 * WebTransfer, which outlives whichever of them ends first. Until the transfer is done, the
 * accessors read from an empty response instead; afterwards Make can turn the body into an asset.
 */
#include "engine/assets/WebRequest.h"

#include <curl/curl.h>
#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <memory>
#include <mutex>
#include <stdexcept>

#include "engine/assets/AssetLoading.h"
#include "engine/assets/Resources.h"
#include "engine/assets/WebTransfer.h"
#include "engine/assets/ZipArchive.h"
#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Text.h"
#include "engine/core/TypeName.h"
#include "engine/core/Worker.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view kFilePrefix = "file://", kJarPrefix = "jar:file://";

// Returns a name from a URL: unchanged if such a file exists, otherwise with its escapes decoded.
std::string NameFromUrl(std::string_view text, auto&& exists) {
  // The unchanged name is tried first, so a file that is really called "a%20b.txt" is found before
  // "a b.txt".
  std::string name(text);
  if (exists(name)) return name;
  int length = 0;
  char* unescaped = curl_easy_unescape(nullptr, name.data(), static_cast<int>(name.size()), &length);
  // The length is passed along because a decoded name may contain a zero byte. If decoding fails,
  // the name stays as it was.
  if (unescaped) name.assign(unescaped, static_cast<std::size_t>(length));
  curl_free(unescaped);
  return name;
}

struct Source {
  std::unique_ptr<Stream> stream;
  std::uint64_t size;
};

Source OpenFile(const fs::path& folder, std::string_view name) {
  const fs::path path = folder / NameFromUrl(name, [&](const std::string& it) { return fs::exists(folder / it); });
  return {std::make_unique<FileStream>(FileStream::Open(path)), fs::file_size(path)};
}

// Keeps the last archive open: windows request dozens of small pictures from one package, and reading its directory
// takes longer than reading any of them.
std::shared_ptr<const ZipArchive> OpenArchive(const fs::path& path) {
  // Workers may call this at the same time, so the lock covers both the check and the replacement.
  // The result is shared, so replacing the last archive does not destroy one that another worker
  // still holds.
  static std::mutex mutex;
  static NeverDestroyed<std::shared_ptr<const ZipArchive>> lastArchive;
  static fs::file_time_type lastWritten;
  const std::lock_guard lock(mutex);
  std::shared_ptr<const ZipArchive>& last = *lastArchive;
  // Throws if the file no longer exists, even if it is the archive kept open. A changed time means
  // that the file was rewritten, so its directory must be read again.
  const fs::file_time_type written = fs::last_write_time(path);
  if (!last || last->Name() != path.string() || lastWritten != written) {
    last = std::make_shared<const ZipArchive>(path);
    lastWritten = written;
  }
  return last;
}

// Splits the address at the first "!/": "/data/base.apk!/assets/a.txt" gives the archive
// "/data/base.apk" and the entry "assets/a.txt".
Source OpenInArchive(std::string_view url) {
  const std::size_t separator = url.find("!/");
  if (separator == std::string_view::npos) throw std::runtime_error("the address names no entry of the archive");
  const fs::path archive = NameFromUrl(url.substr(0, separator), [](const std::string& it) { return fs::exists(it); });
  const std::string_view entry = url.substr(separator + 2);
  // A folder can stand in for an archive, with the entry as a path inside it.
  if (fs::is_directory(archive)) return OpenFile(archive, entry);
  const auto zip = OpenArchive(archive);
  const std::string name = NameFromUrl(entry, [&](const std::string& it) { return zip->FindInAnyCase(it) != nullptr; });
  const ZipArchive::Entry* found = zip->FindInAnyCase(name);
  // The archive's own spelling is used when the entry was found, since the search ignores letter
  // case.
  return {zip->Open(found ? found->name : name), found ? found->size : 0};
}

// Runs on a worker. Exceptions from opening or reading become the error text, and Finish is called
// either way, because Wait blocks until the transfer is done.
void ReadLocalFile(WebTransfer& transfer) {
  const std::string_view url = transfer.call.url;
  std::string message;
  try {
    const Source source = url.starts_with(kJarPrefix) ? OpenInArchive(url.substr(kJarPrefix.size()))
                                                      : OpenFile("", url.substr(kFilePrefix.size()));
    transfer.expected = static_cast<std::int64_t>(source.size);
    transfer.code = 200;
    // Reads in pieces of 65536 bytes, so that a canceled request stops after the current piece and
    // progress can be seen in between.
    Bytes buffer(1 << 16);
    while (!transfer.isCanceled) {
      const std::size_t count = source.stream->Read(buffer);
      if (count == 0) break;
      transfer.Receive({buffer.data(), count});
      transfer.received += static_cast<std::int64_t>(count);
    }
  } catch (const std::exception& error) {
    message = error.what();
  }
  transfer.Finish(message);
}

// Returns why the call is not allowed; empty if it is.
std::string ValidationError(const WebCall& call) {
  const std::string scheme = ToLower(call.url.substr(0, call.url.find(':')));
  if (scheme != "http" && scheme != "https") return fmt::format("{} is not an HTTP address", call.url);
  for (const auto& [name, value] : call.headers) {
    // A line break would end the header and let the rest of the value be sent as another one.
    if ((name + value).find_first_of("\r\n") != std::string::npos) return "a header has a line break in it";
  }
  return "";
}

}  // namespace

std::shared_ptr<WebRequest> WebRequest::Send(WebCall call) {
  const auto transfer = std::make_shared<WebTransfer>(std::move(call));
  // Refers to the transfer's copy, since `call` has been moved from.
  const std::string& url = transfer->call.url;
  if (url.starts_with(kFilePrefix) || url.starts_with(kJarPrefix)) {
    // The lambda holds its own share of the transfer, so the caller may drop the request while the
    // file is being read.
    RunOnWorker([transfer] { ReadLocalFile(*transfer); });
  } else if (const std::string error = ValidationError(transfer->call); !error.empty()) {
    transfer->Finish(error);
  } else {
    StartHttp(transfer);
  }
  // The constructor is private, so make_shared cannot call it.
  return std::shared_ptr<WebRequest>(new WebRequest(transfer));
}

WebRequest::WebRequest(std::shared_ptr<WebTransfer> transfer) : transfer_(std::move(transfer)) {}

// Sets a flag and does not wait; the background work notices it later and still owns a share of
// the transfer.
WebRequest::~WebRequest() { transfer_->isCanceled = true; }

bool WebRequest::IsDone() const { return transfer_->isDone; }
void WebRequest::Wait() const { transfer_->isDone.wait(false); }

float WebRequest::Progress() const {
  if (IsDone()) return 1;
  const auto expected = static_cast<float>(transfer_->expected);
  // With an unknown size this stays 0 until the request is done. Otherwise 50 of 200 bytes give
  // 0.25, and the cap covers responses that are longer than announced.
  return expected > 0 ? std::min(static_cast<float>(transfer_->received) / expected, 1.0f) : 0;
}

const std::string& WebRequest::Url() const { return transfer_->call.url; }

// Returns an empty response until the request is done, because another thread still writes the real one.
const WebTransfer& WebRequest::Response() const {
  static const WebTransfer none({});
  return IsDone() ? *transfer_ : none;
}

bool WebRequest::IsNetworkError() const { return Response().isNetworkError; }
// A code of 400 or more counts only if a complete response arrived, so the two kinds of error
// exclude each other.
bool WebRequest::IsHttpError() const { return !IsNetworkError() && Code() >= 400; }
const std::string& WebRequest::Error() const { return Response().error; }
int WebRequest::Code() const { return Response().code; }
const Bytes& WebRequest::Body() const { return Response().body; }
std::string WebRequest::Text() const { return ToValidUtf8(AsText(Body())); }

// Lower-cases just the requested name, so the stored names must be in lower case already. The view
// points into the transfer and must not be kept longer than the request.
std::string_view WebRequest::Header(std::string_view name) const {
  const auto* header = Find(Response().headers, ToLower(name), &std::pair<std::string, std::string>::first);
  return header ? std::string_view(header->second) : std::string_view();
}

// The inner handler puts the URL in front of each error before LoadOrLog receives it.
Object* WebRequest::Make(const std::type_info& type) const {
  return LoadOrLog([&]() -> Object* {
    try {
      if (!IsOk()) throw std::runtime_error(IsDone() ? Error() : "the download has not finished yet");
      const AssetKind* kind = AssetKind::Find(type);
      if (!kind) throw std::runtime_error("no file type contains a " + TypeName(type));
      // The maker prepared during the download serves one call, because the exchange takes it out.
      // Later calls, and calls for another kind of asset, decode the body again on the calling
      // thread.
      AssetMaker make = kind == transfer_->call.asset ? std::exchange(transfer_->maker, nullptr) : nullptr;
      if (!make) make = transfer_->Decode(*kind);
      return make(resources::Content());
    } catch (const std::exception& error) {
      throw std::runtime_error(Url() + ": " + error.what());
    }
  });
}

}  // namespace engine
