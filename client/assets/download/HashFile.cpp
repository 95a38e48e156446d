/*
 * Stores the hash of an extracted file next to it, so that a later run can tell whether to extract
 * again. Failures are logged or ignored, because a missing hash merely leads to another
 * extraction.
 */
#include "client/assets/download/HashFile.h"

#include "client/core/runtime/Debug.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace Hux {

bool HashFile::Matches(std::int64_t value) const {
  if (!std::filesystem::exists(path_)) return false;
  try {
    return engine::TextToInteger<std::int64_t>(engine::AsText(engine::ReadFile(path_))).value_or(0) == value;
  } catch (const std::exception& error) {
    Debug::LogWarning("[CoreZip] ReadHashData caught an exception, skipping read: ", error.what());
    // An unreadable file is treated like one without a number.
    return value == 0;
  }
}

void HashFile::Write(std::int64_t value) const {
  // If writing fails, an old hash must not remain and vouch for new content.
  Remove();
  try {
    engine::WriteFile(path_, engine::AsBytes(std::to_string(value)));
  } catch (const std::exception& error) {
    engine::log::Warning("Cannot write {}: {}", path_.string(), error.what());
  }
}

void HashFile::Remove() const {
  std::error_code error;
  std::filesystem::remove(path_, error);
}

}  // namespace Hux
