/*
 * Translates between the client's types and the plain pointers, counts and integers of the
 * simulation library's entry points. LibChassisStartup hands over the config folder and the
 * startup parameters. The deploy queries let the library write straight into the caller's spans,
 * and limit the counts so that neither side goes past their ends.
 */
#include "client/combat/sim/SimChassisBridge.h"

#include <algorithm>
#include <stdexcept>

#include "client/kernel/HashUtils.h"

namespace SimBridge {

engine::SharedLibrary& NativeLibrary() {
  // Created on the first call and shared by all later ones; the language makes this initialization
  // happen once even if several threads call.
  static engine::SharedLibrary library(BridgeDataTypes::kDllName);
  return library;
}

void SimChassisBridge::LibChassisStartup(const std::string& pathBootConfigs, const std::string& jsonStartupParams) {
  if (!NativeLibrary().IsAvailable())
    log.Error(std::string("Failed attempt to load library: ") + BridgeDataTypes::kDllName);

  constexpr int lenVerBuf = 256;
  // The extra zeroed byte keeps the text terminated even if the library fills all 256 bytes.
  char strVerBuf[lenVerBuf + 1] = {};
  LibraryChassisGetAiLibVer(strVerBuf, lenVerBuf);
  LibraryChassisStartup("Client", pathBootConfigs.c_str(), jsonStartupParams.c_str());
}

bool SimChassisBridge::LibSimGetDeployPreview(Wyl::CCDT::SimContextId ctx, std::span<Vec3> positions,
                                              std::span<std::int32_t> willCover, Vec3& fixedDeployPos,
                                              const Vec3& deployPos, int deployBarIndex, int playerIdx) {
  // The shorter span decides: 5 positions and 3 cover flags give a squad size of 3. If either is
  // empty, the library gets null pointers and a size of 0.
  const auto squadSize = static_cast<std::int32_t>(std::min(positions.size(), willCover.size()));
  return LibrarySimGetDeployPreview(ctx, squadSize > 0 ? positions.data() : nullptr,
                                    squadSize > 0 ? willCover.data() : nullptr, &fixedDeployPos, &deployPos,
                                    deployBarIndex, squadSize, playerIdx) == 1;
}

int SimChassisBridge::LibSimGetDeployThreats(Wyl::CCDT::SimContextId ctx, std::span<std::uint64_t> threatIds,
                                             const Vec3& deployPos, int deployBarIndex, int playerIdx) {
  const auto maxIds = static_cast<std::int32_t>(threatIds.size());
  const int found = LibrarySimGetDeployThreats(ctx, maxIds > 0 ? threatIds.data() : nullptr, maxIds, &deployPos,
                                               deployBarIndex, playerIdx);
  // The caller can use the result as the number of valid entries: with room for 8, a result of 10
  // becomes 8 and -1 becomes 0.
  return std::clamp(found, 0, maxIds);
}

bool SimChassisBridge::DEV_CheckHashAlgo() {
  const std::uint32_t hashTestValue = WylCommon::HashUtils::sGenHash(HASH_TEST_STRING);
  if (LibraryChassis_DIAG_VerifyHashing(HASH_TEST_STRING, hashTestValue) != 0) return true;
  const std::string failure = fmt::format("Verify failed for expected: 0x{:08X}", hashTestValue);
  log.Error(failure + " --> Skipping startup, prepare for boom");
  // Nothing is thrown; the exception object exists only to be reported. The caller learns of the
  // mismatch from the return value.
  log.ReportException(std::make_exception_ptr(std::runtime_error(failure)), /*suppressed=*/true, failure);
  return false;
}

}  // namespace SimBridge
