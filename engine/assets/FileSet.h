#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/core/Bytes.h"

namespace engine {

// Files that are only read, from any thread: those of a folder, or the entries of an archive.
class FileSet {
 public:
  virtual ~FileSet() = default;
  virtual std::string Name() const = 0;                   // for log lines
  virtual std::vector<std::string> List() const = 0;      // "templates/Kit/Button.json"
  virtual Bytes Read(const std::string& file) const = 0;  // throws when it cannot
  virtual std::string UrlOf(const std::string& /*file*/) const { return {}; }  // empty when it is in no file of its own
};

class Folder : public FileSet {
 public:
  explicit Folder(std::filesystem::path path) : path_(std::move(path)) {}  // one that is absent counts as empty
  std::string Name() const override { return path_.filename().string(); }
  std::vector<std::string> List() const override;
  Bytes Read(const std::string& file) const override;
  std::string UrlOf(const std::string& file) const override;

 private:
  std::filesystem::path path_;
};

}  // namespace engine
