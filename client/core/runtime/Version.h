#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Symbols.h"
#include "engine/core/Json.h"

namespace Hux {

// Which build runs, on which device, in which language and country, and how it was installed. Main thread.
class Version {
 public:
  static constexpr std::string_view DefaultCountryCode = "US", DefaultLocaleCode = "en";
  static constexpr Country DefaultCountry = Country::USA;
  static constexpr Language DefaultLanguage = Language::English;
  static constexpr std::string_view PREF_OVERRIDE_COUNTRY = "zentro.country";
  static constexpr std::string_view PREF_OVERRIDE_LANGUAGE = "zentro.lang";

  // ---- The build
  static const std::string& GetVersion();  // "2.14.0.987"
  static std::string GetChangeList();      // last part of the version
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

  // The advertising service's answers at startup; empty and 0 if it could not be asked.
  static std::string AndroidAdvertisingId;
  static int AndroidAdvertisingAllowTracking;

  // ---- The installation
  static std::string GetPackageChannel();
  static std::string GetPackageInstaller();
  static std::string GetPackageInstallerPlatform();
  static std::string PlatformChannelOverride;  // used if the device reports no channel

  // ---- Language and country
  static std::string GetLanguageCode();  // the one stored under PREF_OVERRIDE_LANGUAGE, or else the device's
  static std::string GetPreferredLanguageCode() { return GetLanguageCode(); }
  static std::string GetCountryCode();  // the one stored under PREF_OVERRIDE_COUNTRY, or else the device's
  static std::string GetLocale();       // "en_US"
  static Language GetDefaultLanguageFromLanguageCode();  // tries ever shorter forms of the code, then English
  static Country GetCountryFromCountryCode(std::string_view code);  // the USA if it is unknown
  static Country GetCountry() { return GetCountryFromCountryCode(GetCountryCode()); }
  static bool IsCountryUS();
  static bool IsNorthAmerica();

  static bool SetLanguageCodeEditorOverride(std::string_view code);  // false: unknown code, nothing stored
  static bool SetCountryCodeEditorOverride(std::string_view code);   // false: unknown code, nothing stored
  static void ClearEditorOverrides();
};

}  // namespace Hux
