#pragma once

#include <string>

namespace engine {

// A new, empty folder that is deleted together with this object, including its contents. Folders left behind by killed
// programs are deleted when the next one is created.
class TemporaryFolder {
 public:
  TemporaryFolder();
  ~TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;
  const std::string& Path() const { return path_; }

 private:
  std::string path_;
  int lock_ = -1;  // file descriptor that locks the folder while it is in use
};

}  // namespace engine
