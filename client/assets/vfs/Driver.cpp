/*
 * Provides the default for drivers that can answer at once: it asks Exists, drops the URL, and
 * calls back before it returns.
 */
#include "client/assets/vfs/Driver.h"

namespace Hux::FileSystem {

bool Driver::PrepExists(const std::string& filename, FindOptions options, const Action<bool>& callback) {
  std::string url;
  const bool exists = Exists(filename, url, options);
  if (callback) callback(exists);
  return exists;
}

}  // namespace Hux::FileSystem
