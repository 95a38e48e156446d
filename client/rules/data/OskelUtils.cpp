/*
 * Compares two version numbers and writes to the log only if they differ.
 */
#include "client/rules/data/OskelUtils.h"

#include "client/rules/world/WSLogger.h"

bool OskelUtils::CheckOskel(std::string_view description, std::uint32_t actual, std::uint32_t expected) {
  if (actual == expected) return true;
  // The placeholders are numbered because the message shows the expected value first, though it is
  // passed last.
  WorldShared::Log::Write("Error: {0} OSKEL mismatch. Expected: 0x{2:X} Actual: 0x{1:X}", description, actual,
                          expected);
  return false;
}
