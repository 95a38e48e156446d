#include "client/sdk/login/Device.h"

#include "client/core/runtime/Version.h"
#include "engine/core/Guid.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {
namespace {

constexpr std::string_view kIdentifierKey = "udid";

// Saves the identifier, and returns it.
std::string SaveIdentifier(std::string identifier) {
  engine::preferences::SetText(kIdentifierKey, identifier);
  engine::preferences::SaveNow();  // at once, because another instance of the game may be starting
  return identifier;
}

}  // namespace

std::string Device::UniqueIdentifier() {
  std::string identifier = engine::preferences::Text(kIdentifierKey);
  if (!identifier.empty()) return identifier;
  // If the game was started twice, the other one may have chosen an identifier after this one read the preferences.
  engine::preferences::SaveNow();
  engine::preferences::Reload();
  identifier = engine::preferences::Text(kIdentifierKey);
  if (!identifier.empty()) return identifier;
  identifier = Version::GetAndroidDeviceID();
  return identifier.empty() ? NewUniqueIdentifier() : SaveIdentifier(identifier);
}

std::string Device::NewUniqueIdentifier() { return SaveIdentifier(engine::Guid::New().ToString()); }

}  // namespace Hux::Zentro
