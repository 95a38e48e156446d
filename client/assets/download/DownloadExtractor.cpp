/*
 * Fetches a zip archive over HTTP and unpacks it as it arrives. A routine on the main thread first
 * looks for files that are already complete, then runs one attempt after another, each on a
 * download thread. An attempt reports through its own InterThreadCommunication object: progress
 * under a mutex, results through an atomic flag. The main thread polls it once a frame, then
 * finishes or tries again. The cache of extracted files and the locks per URL are shared by all
 * extractors in the process.
 */
#include "client/assets/download/DownloadExtractor.h"

#include <fmt/format.h>
#include <zlib.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <mutex>
#include <optional>
#include <system_error>
#include <thread>

#include "client/assets/download/DriveInfo.h"
#include "client/assets/download/FetchFile.h"
#include "client/core/data/Digest.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Telemetry.h"
#include "engine/assets/ZipStream.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/PathInside.h"

namespace Hux {
namespace {

namespace fs = std::filesystem;
using Files = std::vector<std::string>;

constexpr int MAX_ITERATIONS_TO_YIELD = 108'000;  // frames that one attempt may take
constexpr int MAX_ITERATIONS_TO_YIELD_FOR_CRC_CHECK = 900;
constexpr int MAX_SLEEP_TIME = 1000;
constexpr std::int64_t FILE_SPACE_SAFETY_MARGIN = 1 << 20;
constexpr std::size_t kBlockSize = 4096;

// Remembers which files were completely extracted from each URL since the program started.
class ExtractedFilesCache {
 public:
  void Set(const std::string& url, Files files) {
    std::lock_guard lock(mutex_);
    files_[url] = std::move(files);
  }
  // Returns nothing if a file is missing. In that case all entries are dropped, because they can no longer be trusted.
  std::optional<Files> Find(const std::string& url) {
    std::lock_guard lock(mutex_);
    const auto found = files_.find(url);
    if (found == files_.end()) return {};
    // Tests existence only, not size or content. An archive that gave no files is still a hit,
    // because all_of is true for an empty list.
    if (std::ranges::all_of(found->second, [](const std::string& file) { return fs::exists(file); })) {
      return found->second;
    }
    files_.clear();
    return {};
  }

 private:
  std::mutex mutex_;
  std::map<std::string, Files> files_;
} _ExtractedFilesCache;

// One lock per URL, so that an archive is never extracted twice at the same time. Like the cache above, the locks must
// outlive the download threads.
std::mutex locksMutex;
std::map<std::string, std::mutex> UrlSynchronizationLocks;
std::mutex& UrlSynchronizationLock(const std::string& url) {
  std::lock_guard lock(locksMutex);
  // The reference stays valid after locksMutex is released, because a std::map doesn't move its
  // elements and none is erased here.
  return UrlSynchronizationLocks[url];
}

std::int64_t ComputeCrc(const std::string& path) {
  engine::FileStream file = engine::FileStream::Open(path);
  std::uint8_t block[kBlockSize];
  uLong crc = 0;
  while (const std::size_t count = file.Read(block)) crc = crc32_z(crc, block, count);
  // The CRC is unsigned, so 0xFFFFFFFF becomes 4294967295 and not -1; a descriptor must give it in
  // the same form to match. An empty file gives 0.
  return static_cast<std::int64_t>(crc);
}

bool HasSize(const std::string& path, std::int64_t size) {
  std::error_code error;
  // On failure file_size returns the largest uintmax_t, which a size of -1 also becomes in the
  // cast, so the error must be tested too.
  return fs::file_size(path, error) == static_cast<std::uintmax_t>(size) && !error;
}

bool IsIntact(const std::string& path, std::int64_t size, std::int64_t crc) {
  try {
    return HasSize(path, size) && ComputeCrc(path) == crc;
  } catch (const std::system_error&) {
    return false;  // unreadable files are downloaded again
  }
}

std::string WithoutQuery(const std::string& url) { return url.substr(0, url.find('?')); }  // the query may be secret

}  // namespace

// The results of one attempt, passed from the download thread to the main thread.
struct DownloadExtractor::InterThreadCommunication {
  // Once this is set, the fields below are final.
  std::atomic<bool> DownloadThreadFinished = false;
  std::string NetworkError;                   // failure that another attempt may solve; empty on success
  DownloadError error = DownloadError::None;  // failure that another attempt can't solve
  std::string errorText;
  Files ExtractedFiles;

  std::stop_source stop;

  void SetProgress(const std::string& file, float percent) {
    std::lock_guard lock(mutex);
    if (ExtractFile != file) ExtractFile = file;
    Percent = percent;
  }
  std::pair<std::string, float> Progress() {
    std::lock_guard lock(mutex);
    return {ExtractFile, Percent};
  }

 private:
  std::mutex mutex;
  std::string ExtractFile;
  float Percent = 0;
};

DownloadExtractor::DownloadExtractor(std::string url, std::int64_t zipSize, std::string outPath,
                                     std::vector<FileDescriptor> files, OnStart startCallback,
                                     OnStart startDownloadCallback, OnProgress progressCallback,
                                     OnFinished finishedCallback, int maxRetries)
    : _url(std::move(url)),
      _zipSize(zipSize),
      _outPath(std::move(outPath)),
      _extractFileDescriptors(std::move(files)),
      _startCallback(std::move(startCallback)),
      _startDownloadCallback(std::move(startDownloadCallback)),
      _progressCallback(std::move(progressCallback)),
      _finishedCallback(std::move(finishedCallback)),
      _maxRetries(maxRetries) {}

void DownloadExtractor::SetYieldingFactor(float factor) {
  _yieldingFactor = factor > 0 ? std::min(factor, 1.0f) : 0;
  // A factor of 0.25 gives 250 ms before each block of at most 4096 bytes, so an entry of 1 MiB
  // takes at least 64 seconds.
  _sleepTime = static_cast<int>(std::nearbyint(_yieldingFactor * MAX_SLEEP_TIME));  // rounds halves to even
}

// The routine's frame keeps its copy of the shared pointer, so the extractor lives at least as
// long as the routine. Calling this on an object that no shared_ptr owns throws std::bad_weak_ptr.
engine::Routine DownloadExtractor::Start() { return _Start(shared_from_this()); }

engine::Routine DownloadExtractor::_Start(std::shared_ptr<DownloadExtractor> /*self*/) {
  // Its destructor runs at each co_return and also when the routine is destroyed halfway. In the
  // second case the finished callback is dropped without a call.
  struct AtEnd {
    DownloadExtractor& extractor;
    ~AtEnd() { extractor.DropCallbacks(); }
  };
  const AtEnd atEnd{*this};
  if (_startCallback) _startCallback(_url, _zipSize, true);
  if (const auto extractedFiles = _ExtractedFilesCache.Find(_url))
    co_return Finish("", DownloadError::None, *extractedFiles);
  if (_outPath.empty()) {
    co_return Finish("DownloadExtractor has an invalid _outPath:", DownloadError::InvalidDownloadDirectory, {});
  }

  // Stays true for an empty list of files, in which case nothing is downloaded.
  bool areAllIntact = true;
  Files existing;
  __int128 requiredBytes = FILE_SPACE_SAFETY_MARGIN;  // sizes come from outside, and their sum must not overflow
  for (const FileDescriptor& file : _extractFileDescriptors) {
    const std::string path = PathOf(file);
    bool isIntact = false;
    if (!path.empty() && HasSize(path, file.Size)) {
      co_await CheckFileCrc(&file, &isIntact);
      existing.push_back(path);
    } else {
      // A negative size counts as 0, so it can't lower the sum: with sizes of 3 MiB and -5 and
      // both files absent, 4 MiB are required, including the margin.
      requiredBytes += std::max<std::int64_t>(file.Size, 0);
    }
    areAllIntact &= isIntact;
  }
  if (areAllIntact) co_return Finish("", DownloadError::None, existing);
  if (requiredBytes > DriveInfo::GetAvailableSpaceInBytes(_outPath)) {
    co_return Finish(fmt::format("DownloadExtractor does not have sufficient disk space ({}) to write to:{}",
                                 requiredBytes, _outPath),
                     DownloadError::InsufficientSpace, existing);
  }

  // The first attempt isn't a retry: a _maxRetries of 3 allows four attempts, and 0 allows one.
  for (;; ++_retryAttempt) {
    // Each attempt gets a new object, because the thread of one that ran out of frames may still
    // write to the old one.
    const auto attempt = std::make_shared<InterThreadCommunication>();
    co_await SpawnDownloadThread(attempt);
    const bool isFinished = attempt->DownloadThreadFinished;  // false: it took too many frames
    // Must come before the test for success: an archive that lacks an expected file sets only
    // error and leaves NetworkError empty.
    if (isFinished && attempt->error != DownloadError::None) {
      co_return Finish(attempt->errorText, attempt->error, attempt->ExtractedFiles);
    }
    if (isFinished && attempt->NetworkError.empty()) {
      Telemetry::Event("odr/DownloadExtract", 1,
                       engine::Json::Table({{"retries", _retryAttempt}, {"name", WithoutQuery(_url)}}));
      co_return Finish("", DownloadError::None, attempt->ExtractedFiles);
    }
    if (_maxRetries >= 0 && _retryAttempt >= _maxRetries) {
      co_return Finish(fmt::format("DownloadExtractor timeout: we've retried download: {} times - this download may "
                                   "not complete",
                                   _retryAttempt),
                       DownloadError::ExceededMaxRetries, isFinished ? attempt->ExtractedFiles : Files());
    }
    // Without this pause, every player would request a missing archive again in every frame.
    co_await engine::RealSeconds(_retryAttempt < 3 ? 0.f : 1.f);
  }
}

// Releases the callbacks on the main thread, because they may hold its objects. The extractor itself may be destroyed
// on the download thread.
void DownloadExtractor::DropCallbacks() {
  _startCallback = _startDownloadCallback = nullptr;
  _progressCallback = nullptr;
  _finishedCallback = nullptr;
}

void DownloadExtractor::Finish(const std::string& errorMessage, DownloadError error, const Files& files) const {
  if (_finishedCallback) {
    _finishedCallback(errorMessage, error, error == DownloadError::None, files, _downloadThreadStarted);
  }
}

std::string DownloadExtractor::PathOf(const FileDescriptor& file) const {
  return engine::PathInside(_outPath, file.FilePath).value_or("").string();
}

engine::Routine DownloadExtractor::CheckFileCrc(const FileDescriptor* file, bool* isIntact) {
  co_await engine::NextFrame();
  std::int64_t crc = 0;
  // A stored checksum replaces reading the file; the caller has tested only its size.
  if (mCRCBypassStore && mCRCBypassStore->GetCRC(file->FilePath, crc)) {
    *isIntact = crc == file->Crc;
    co_return;
  }
  // If the file can't be read in any of the 900 tries, about 15 seconds at 60 frames a second,
  // isIntact keeps the false that the caller put there.
  for (int tries = 0; tries < MAX_ITERATIONS_TO_YIELD_FOR_CRC_CHECK; ++tries) {
    try {
      *isIntact = ComputeCrc(PathOf(*file)) == file->Crc;
      co_return;
    } catch (const std::system_error& error) {  // the file may still be in use
      Debug::LogWarning("DownloadExtractor.CheckFileCrc: IOException: ", error.what());
    }
    co_await engine::NextFrame();
  }
}

engine::Routine DownloadExtractor::SpawnDownloadThread(std::shared_ptr<InterThreadCommunication> attempt) {
  // Belongs to the routine's frame, so the download is canceled both when the frames run out and
  // when the routine is destroyed.
  const StopAtEnd stopAtEnd{attempt->stop};
  _downloadThreadStarted = true;
  if (_startDownloadCallback) _startDownloadCallback(_url, _zipSize, true);
  RunOnDownloadThread([self = shared_from_this(), attempt] { self->ExtractZipToFiles(*attempt); });

  // Factor 0 allows 108,000 frames, 0.5 allows 162,000 and 1 allows 216,000. The limit is fixed
  // here, so a factor changed later affects the pauses at once, but the limit only from the next
  // attempt.
  const float maxFrames = MAX_ITERATIONS_TO_YIELD + _yieldingFactor * MAX_ITERATIONS_TO_YIELD;
  for (int frames = 0; !attempt->DownloadThreadFinished && static_cast<float>(frames) < maxFrames; ++frames) {
    co_await engine::NextFrame();
    const auto [file, percent] = attempt->Progress();
    if (_progressCallback && !file.empty()) _progressCallback(_url, file, percent);
  }
}

void DownloadExtractor::ExtractZipToFiles(InterThreadCommunication& attempt) const {
  {
    // A second extractor for the same URL waits here while its frames already count. It then reads
    // the archive again, but needn't write the entries that it finds intact in its folder.
    std::lock_guard lock(UrlSynchronizationLock(_url));
    // std::system_error derives from std::exception, so its handler must come first, or a full
    // disk would be retried like a network failure.
    try {
      _ExtractZipToFiles(attempt);
    } catch (const std::system_error& error) {  // problems with the folder, which another attempt would not solve
      const bool isFull = error.code() == std::errc::no_space_on_device;
      attempt.error = isFull ? DownloadError::InsufficientSpace : DownloadError::InvalidDownloadDirectory;
      attempt.errorText = fmt::format("DownloadExtractor cannot write to:{}: {}", _outPath, error.what());
    } catch (const std::exception& error) {
      attempt.NetworkError = error.what();
    }
  }
  // Set last, because the main thread reads the results as soon as it sees the flag.
  attempt.DownloadThreadFinished = true;
}

void DownloadExtractor::_ExtractZipToFiles(InterThreadCommunication& attempt) const {
  engine::WebStream body({.url = _url}, attempt.stop.get_token());
  // Becomes a NetworkError, so a 404 is tried again like a lost connection.
  if (body.Code() != 200) throw std::runtime_error(fmt::format("Non-200 error ({})", body.Code()));
  engine::ZipStream zip(body);
  std::map<std::string, std::int64_t> checksums;  // checksums of the extracted files, by path
  while (const engine::ZipStream::Entry* entry = zip.Next()) {
    if (entry->name.ends_with('/')) continue;  // a folder
    const auto path = engine::PathInside(_outPath, entry->name);
    if (!path) {
      engine::log::Error("{}: skipped the entry {}, which lies outside the folder", WithoutQuery(_url), entry->name);
      continue;
    }
    try {
      // Size and checksum may be unknown until the entry's data has been read; such an entry is
      // written again even if its file is complete.
      const bool isExtracted =
          entry->size && entry->crc && IsIntact(*path, static_cast<std::int64_t>(*entry->size), *entry->crc);
      if (!isExtracted) ExtractEntry(zip, *entry, *path, attempt);
      // Must follow the extraction, which may be what makes the checksum known. If a path occurs
      // twice in the archive, the last entry counts, as it does on disk.
      checksums[*path] = *entry->crc;
      attempt.ExtractedFiles.push_back(*path);
    } catch (const std::system_error&) {
      throw;
    } catch (const std::exception& error) {  // continue, so that the next attempt needn't write the other entries again
      attempt.NetworkError = error.what();
    }
  }
  // Incomplete attempts must not reach the cache below, or later extractors would skip the
  // download.
  if (!attempt.NetworkError.empty()) return;
  if (const std::string missing = FindMissing(checksums); !missing.empty()) {
    // Goes into error, not NetworkError, so that Start doesn't fetch the same archive again.
    attempt.error = DownloadError::ExceededMaxRetries;
    attempt.errorText =
        fmt::format("the archive {} lacks {}, or has another version of it", WithoutQuery(_url), missing);
    return;
  }
  _ExtractedFilesCache.Set(_url, attempt.ExtractedFiles);
}

void DownloadExtractor::ExtractEntry(engine::ZipStream& zip, const engine::ZipStream::Entry& entry,
                                     const std::string& path, InterThreadCommunication& attempt) const {
  engine::AtomicFile file(path);
  std::uint8_t block[kBlockSize];
  for (std::uint64_t total = 0;;) {
    if (const int pauseMS = _sleepTime) std::this_thread::sleep_for(std::chrono::milliseconds(pauseMS));
    if (attempt.stop.stop_requested()) throw std::runtime_error("the download was canceled");
    const std::size_t count = zip.Read(block);
    if (count == 0) break;
    file.Write({block, count});
    total += count;
    // After 4096 of 16384 bytes this is 0.25. An empty entry has left the loop by now, so there is
    // no division by zero.
    attempt.SetProgress(path, entry.size ? static_cast<float>(total) / static_cast<float>(*entry.size) : 0);
  }
  file.Close();
}

// Returns the first expected file that is missing or has the wrong content; empty if all are complete.
std::string DownloadExtractor::FindMissing(const std::map<std::string, std::int64_t>& checksums) const {
  for (const FileDescriptor& file : _extractFileDescriptors) {
    if (file.FilePath.empty()) continue;
    const std::string path = PathOf(file);
    const auto* checksum = engine::FindByKey(checksums, path);
    // Files seen in this attempt already have a checksum and aren't read again. The others are
    // hashed from disk, so a file that the archive lacks still passes if an intact copy is in the
    // folder.
    const bool isPresent =
        checksum ? HasSize(path, file.Size) && *checksum == file.Crc : IsIntact(path, file.Size, file.Crc);
    if (!isPresent) return file.FilePath;
  }
  return "";
}

std::string DownloadExtractor::ComputeMd5Hash(engine::Stream& stream) {
  Digest digest = Digest::MD5();
  std::uint8_t block[kBlockSize];
  while (const std::size_t count = stream.Read(block)) digest.Update({block, count});
  std::string text;
  // MD5 has 16 bytes, so the text has 32 digits and 15 separators: 77 bytes in UTF-8, where U+200B
  // takes three.
  for (const std::uint8_t byte : digest.Final()) text += fmt::format("{}{:02x}", text.empty() ? "" : "\u200b", byte);
  return text;
}

}  // namespace Hux
