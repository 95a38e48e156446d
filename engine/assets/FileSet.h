#pragma once

#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Bytes.h"

namespace engine {

// Read-only files of a folder or an archive. Any thread may use them.
class FileSet {
 public:
  virtual ~FileSet() = default;
  virtual std::string Name() const = 0;                                        // returns a name for log lines
  virtual std::vector<std::string> List() const = 0;                           // paths like "templates/Kit/Button.json"
  virtual Bytes Read(const std::string& file) const = 0;                       // throws if the file can't be read
  virtual std::string UrlOf(const std::string& /*file*/) const { return {}; }  // empty if the file has none
};

class Folder : public FileSet {
 public:
  explicit Folder(std::filesystem::path path) : path_(std::move(path)) {}  // a missing folder counts as empty
  std::string Name() const override { return path_.filename().string(); }
  std::vector<std::string> List() const override;
  Bytes Read(const std::string& file) const override;
  std::string UrlOf(const std::string& file) const override;

 private:
  std::filesystem::path path_;
};

}  // namespace engine
