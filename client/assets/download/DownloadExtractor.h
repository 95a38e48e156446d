#pragma once

#include <atomic>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/assets/ZipStream.h"
#include "engine/scene/Routine.h"

namespace Hux {

// Checksums of files that were verified earlier, by path in the archive.
class ICRCBypassStore {
 public:
  virtual ~ICRCBypassStore() = default;
  virtual bool GetCRC(const std::string& relativePath, std::int64_t& crc) = 0;
  virtual void SetCRC(const std::string& relativePath, std::int64_t crc) = 0;
};

// Downloads a zip archive and unpacks it into a folder on the fly, without storing the archive. Files that are already
// complete are not written again, so a new attempt continues where the last one stopped. Create it with make_shared,
// and start it once:
//
//   const auto extractor = std::make_shared<DownloadExtractor>(url, size, folder, files, ..., onFinished, 3);
//   co_await extractor->Start();
class DownloadExtractor : public std::enable_shared_from_this<DownloadExtractor> {
 public:
  struct FileDescriptor {
    std::string FilePath;  // relative to the output folder
    std::int64_t Size = 0;
    std::int64_t Crc = 0;
  };
  enum class DownloadError { None, InsufficientSpace, ExceededMaxRetries, InvalidUrl, InvalidDownloadDirectory };

  using OnStart = Action<std::string, std::int64_t, bool>;     // URL, `zipSize`, true
  using OnProgress = Action<std::string, std::string, float>;  // URL, path of the current file, progress from 0 to 1
  // Arguments: an error message, empty on success; the type of error; whether all expected files are complete; the
  // paths of the files; whether a download was started.
  using OnFinished = Action<std::string, DownloadError, bool, std::vector<std::string>, bool>;

  // Callbacks may be null. A negative `maxRetries` means no limit.
  DownloadExtractor(std::string url, std::int64_t zipSize, std::string outPath, std::vector<FileDescriptor> files,
                    OnStart startCallback, OnStart startDownloadCallback, OnProgress progressCallback,
                    OnFinished finishedCallback, int maxRetries);

  void SetCRCBypassStore(ICRCBypassStore* store) { mCRCBypassStore = store; }  // null: none
  // Slows the extraction down: 0 is full speed, 1 pauses a second before each block. Can be changed while it runs.
  void SetYieldingFactor(float factor);

  engine::Routine Start();  // runs on the main thread; destroying the routine cancels the download
  bool DownloadThreadStarted() const { return _downloadThreadStarted; }

  // Returns lower-case pairs of hex digits, separated by U+200B, a zero-width space.
  static std::string ComputeMd5Hash(engine::Stream& stream);

 private:
  struct InterThreadCommunication;

  engine::Routine _Start(std::shared_ptr<DownloadExtractor> self);
  // The caller must wait for this routine, because the pointers refer to the caller's variables.
  engine::Routine CheckFileCrc(const FileDescriptor* file, bool* isIntact);
  engine::Routine SpawnDownloadThread(std::shared_ptr<InterThreadCommunication> attempt);
  void DropCallbacks();
  void Finish(const std::string& errorMessage, DownloadError error, const std::vector<std::string>& files) const;
  std::string PathOf(const FileDescriptor& file) const;  // empty if the path leaves the folder

  // ---- On the download thread
  void ExtractZipToFiles(InterThreadCommunication& attempt) const;
  void _ExtractZipToFiles(InterThreadCommunication& attempt) const;
  void ExtractEntry(engine::ZipStream& zip, const engine::ZipStream::Entry& entry, const std::string& path,
                    InterThreadCommunication& attempt) const;
  std::string FindMissing(const std::map<std::string, std::int64_t>& checksums) const;

  const std::string _url;
  const std::int64_t _zipSize;
  const std::string _outPath;
  const std::vector<FileDescriptor> _extractFileDescriptors;
  OnStart _startCallback, _startDownloadCallback;
  OnProgress _progressCallback;
  OnFinished _finishedCallback;
  const int _maxRetries;
  int _retryAttempt = 0;
  bool _downloadThreadStarted = false;
  float _yieldingFactor = 0;
  std::atomic<int> _sleepTime = 1;  // milliseconds before each block
  ICRCBypassStore* mCRCBypassStore = nullptr;
};

}  // namespace Hux
