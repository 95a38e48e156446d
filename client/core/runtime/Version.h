#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Symbols.h"
#include "engine/core/Json.h"

namespace Hux {

// Which build runs, on which device, in which language and country, and how it came onto the device. Main thread.
class Version {
 public:
  static constexpr std::string_view PREF_OVERRIDE_COUNTRY = "zentro.country";
  static constexpr std::string_view PREF_OVERRIDE_LANGUAGE = "zentro.lang";

  // ---- The build
  static const std::string& GetVersion();  // "2.14.0.987"
  static std::string GetChangeList();      // its last part
  static std::string GetBuildInfo();
  static std::string GetBuildMachine();

  // ---- The device
  static std::string GetUDID();  // made on the first run, and kept
  static void SaveUDID(std::string_view identifier);
  static engine::Json GetDeviceInfo();  // the table that goes with a login
  static std::string GetMACAddress();   // without colons
  static std::string GetAndroidDeviceID();
  static std::vector<std::string> GetSupportedArchitectures();
  static int GetTimeZoneOffset();  // seconds east of UTC, as it was when first asked

  // What the advertising service said at the start; empty and 0 when it could not be asked.
  static std::string AndroidAdvertisingId;
  static int AndroidAdvertisingAllowTracking;

  // ---- The installation
  static std::string GetPackageChannel();
  static std::string GetPackageInstaller();
  static std::string GetPackageInstallerPlatform();
  static std::string PlatformChannelOverride;  // where the device knows no channel

  // ---- Language and country: what is stored under the two keys above, else the device's
  static std::string GetLanguageCode();
  static std::string GetPreferredLanguageCode() { return GetLanguageCode(); }
  static std::string GetCountryCode();
  static std::string GetLocale();                        // "en_US"
  static Language GetDefaultLanguageFromLanguageCode();  // English when no shorter form of the code is known either
  static Country GetCountryFromCountryCode(std::string_view code);  // the USA when it is unknown
  static Country GetCountry() { return GetCountryFromCountryCode(GetCountryCode()); }
  static bool IsCountryUS();
  static bool IsNorthAmerica();

  // False, and nothing stored, for a code that the client does not know.
  static bool SetLanguageCodeEditorOverride(std::string_view code);
  static bool SetCountryCodeEditorOverride(std::string_view code);
  static void ClearEditorOverrides();
};

}  // namespace Hux
