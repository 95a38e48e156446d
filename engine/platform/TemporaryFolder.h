#pragma once

#include <string>

namespace engine {

// A new, empty folder that goes with this object, and all that was put into it. What a program that was killed has left
// behind goes when the next folder is made.
class TemporaryFolder {
 public:
  TemporaryFolder();
  ~TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;
  const std::string& Path() const { return path_; }

 private:
  std::string path_;
  int lock_ = -1;  // on the folder, for as long as somebody uses it
};

}  // namespace engine
