#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace Hux {

// Downloads files in the background. When a download has ended, the scene object `receiver` gets the message
// OnDownloadResult with a JSON table: "url", "file" (the "file://" URL of the written file) and "err" (empty on
// success). Main thread.
class DownloadBridge {
 public:
  explicit DownloadBridge(std::string receiver);
  ~DownloadBridge();  // cancels running downloads and sends no more messages

  void ToFileTask(const std::string& url, std::int64_t expectedSize, const std::string& filePath);  // 0: any size
  void ToFileService(const std::string& url, std::int64_t expectedSize, const std::string& filePath) {
    ToFileTask(url, expectedSize, filePath);  // no difference here: both continue only while the game runs
  }
  float GetProgress(const std::string& url) const;  // 0 to 1; 0 for unknown downloads

 private:
  struct Shared;
  std::shared_ptr<Shared> shared_;
};

}  // namespace Hux
