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
  static std::string GetUDID();  // created on the first run, then stored
  static void SaveUDID(std::string_view identifier);
  static engine::Json GetDeviceInfo();  // sent with each login
  static std::string GetMACAddress();   // without colons
  static std::string GetAndroidDeviceID();
  static std::vector<std::string> GetSupportedArchitectures();
  static int GetTimeZoneOffset();  // seconds east of UTC; stays the same during a run

  // The advertising service's reply at startup; empty and 0 if the request failed.
  static std::string AndroidAdvertisingId;
  static int AndroidAdvertisingAllowTracking;

  // ---- The installation
  static std::string GetPackageChannel();
  static std::string GetPackageInstaller();
  static std::string GetPackageInstallerPlatform();
  static std::string PlatformChannelOverride;  // used if the device reports no channel

  // ---- Language and country
  static std::string GetLanguageCode();  // PREF_OVERRIDE_LANGUAGE if set; otherwise the device's
  static std::string GetPreferredLanguageCode() { return GetLanguageCode(); }
  static std::string GetCountryCode();                   // PREF_OVERRIDE_COUNTRY if set; otherwise the device's
  static std::string GetLocale();                        // "en_US"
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
