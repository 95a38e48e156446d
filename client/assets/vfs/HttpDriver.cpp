/*
 * Judges by the prefix alone, which is case-sensitive, and returns the name itself as the URL;
 * other names clear it.
 */
#include "client/assets/vfs/HttpDriver.h"

namespace Hux::FileSystem {

bool HttpDriver::Exists(const std::string& filename, std::string& url, FindOptions /*options*/) {
  const bool exists = filename.starts_with("http://") || filename.starts_with("https://");
  url = exists ? filename : "";
  return exists;
}

}  // namespace Hux::FileSystem
