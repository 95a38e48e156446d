/*
 * Opens a path as a set of files, reading a regular file as a zip archive and anything else as a
 * folder.
 */
#include "engine/assets/Package.h"

#include <filesystem>

#include "engine/assets/ZipArchive.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

struct Package : ZipArchive {
  using ZipArchive::ZipArchive;
  std::string Name() const override { return "content"; }  // like the folder that it was made from
  std::string UrlOf(const std::string& file) const override { return "jar:file://" + ZipArchive::Name() + "!/" + file; }
};

}  // namespace

std::shared_ptr<const FileSet> OpenPackage(const std::string& path) {
  // Remains the result if the archive below cannot be opened; for a path to a file it contains
  // nothing.
  std::shared_ptr<const FileSet> files = std::make_shared<Folder>(path);
  if (std::filesystem::is_regular_file(path)) {
    Guarded("opening the package " + path, [&] { files = std::make_shared<Package>(std::filesystem::path(path)); });
  }
  return files;
}

}  // namespace engine
