#include "client/core/runtime/Version.h"

#include "client/core/data/JSON.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/DeviceBridge.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/audio/Sound.h"
#include "engine/core/DateTime.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Guid.h"
#include "engine/core/Screen.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/SystemInfo.h"
#include "engine/render/Device.h"

namespace Hux {
namespace {

namespace preferences = engine::preferences;
namespace platform = engine::platform;

constexpr std::string_view kDeviceKey = "device_udid";

std::string PackagedText(std::string_view address) {
  const auto* asset = engine::resources::Find<engine::TextAsset>(address);
  std::string text = asset ? asset->Text() : std::string();
  std::erase(text, '\n');
  return text;
}

// Returns simplified Chinese unless the locale says otherwise.
Language ChineseVariant(std::string_view locale) {
  constexpr std::string_view traditional[] = {"zh_TW", "zh_rTW",     "zh_Hant", "zh_Hant_HK",
                                              "zh_HK", "zh_Hant_MO", "zh_MO",   "zh_Hant_TW"};
  const bool isTraditional = engine::Contains(traditional, locale);
  return isTraditional ? Language::ChineseTraditional : Language::ChineseSimplified;
}

Language SystemLanguage() {
  const std::string_view system = platform::Language();
  if (system == "Chinese") return ChineseVariant(platform::Locale());
  return engine::ParseEnum<Language>(system).value_or(Language::English);
}

}  // namespace

std::string Version::AndroidAdvertisingId;
int Version::AndroidAdvertisingAllowTracking = 0;
std::string Version::PlatformChannelOverride;

// ---- The build

const std::string& Version::GetVersion() {
  static const std::string version = [] {
    std::string text = PackagedText("version");
    if (!text.empty()) return text;
    Debug::LogError("Could not load version text file. Defaulting to 0.0.0.0");
    return std::string("0.0.0.0");
  }();
  return version;
}

std::string Version::GetChangeList() { return GetVersion().substr(GetVersion().rfind('.') + 1); }
std::string Version::GetBuildInfo() { return PackagedText("buildInfo"); }
std::string Version::GetBuildMachine() { return PackagedText("buildmachine"); }

// ---- The device

std::string Version::GetUDID() {
  std::string identifier = preferences::Text(kDeviceKey);
  if (identifier.empty()) {
    identifier = engine::Guid::New().ToString();
    Debug::Log("New DeviceId {0}", identifier);
    SaveUDID(identifier);
  }
  return identifier;
}

void Version::SaveUDID(std::string_view identifier) {
  preferences::SetText(kDeviceKey, identifier);
  preferences::Save();
}

engine::Json Version::GetDeviceInfo() {
  const engine::SystemInfo& system = engine::SystemInfo::Get();
  const engine::render::Device* graphics = engine::render::Device::Current();
  engine::Json info = engine::Json::Table({
      {"os", system.operatingSystem},
      {"cpu", system.processor},
      {"numcpu", system.processorCount},
      {"cpu_speed", system.processorMegahertz},
      {"mem", system.memoryMegabytes},
      {"gpu", graphics ? graphics->Name() : ""},
      {"gmem", graphics ? graphics->MemoryMegabytes() : 0},
      {"gcaps", graphics ? graphics->Version() : ""},
      {"asr", engine::audio::kSampleRate},
      {"width", engine::screen::Width()},
      {"height", engine::screen::Height()},
      {"dpi", engine::screen::Density()},
      {"mac", GetMACAddress()},
      {"device_id", GetAndroidDeviceID()},
      {"aos_advert_id", AndroidAdvertisingId},
      {"advert_allow_tracking", AndroidAdvertisingAllowTracking},
  });
  const engine::Json device = JSON::Parse(DeviceBridge::Instance().GetDeviceInfo());
  if (device.IsTable()) {
    constexpr std::pair<const char*, const char*> copied[] = {{"model", "model"},
                                                              {"product", "product"},
                                                              {"dname", "device"},
                                                              {"buildnumber", "display"},
                                                              {"bootloader", "bootloader"},
                                                              {"brand", "brand"},
                                                              {"manufacturer", "manufacturer"}};
    for (const auto& [key, from] : copied) info.Set(key, device[from]);
  }
  info.Set("umodel", system.model);
  return info;
}

std::string Version::GetMACAddress() {
  std::string address = DeviceBridge::Instance().WifiMacAddress();
  std::erase(address, ':');
  return address;
}

std::string Version::GetAndroidDeviceID() { return DeviceBridge::Instance().GetDeviceID(); }

std::vector<std::string> Version::GetSupportedArchitectures() {
  return DeviceBridge::Instance().GetSupportedArchitectures();
}

int Version::GetTimeZoneOffset() {
  static const int offset = [] {
    const engine::DateTime now = engine::UtcNow();
    return static_cast<int>(std::chrono::duration_cast<std::chrono::seconds>(engine::ToLocal(now) - now).count());
  }();
  return offset;
}

// ---- The installation

std::string Version::GetPackageChannel() {
  const std::string channel = DeviceBridge::Instance().GetPackageChannel();
  return channel.empty() ? PlatformChannelOverride : channel;
}
std::string Version::GetPackageInstaller() { return DeviceBridge::Instance().GetPackageInstaller(); }
std::string Version::GetPackageInstallerPlatform() { return DeviceBridge::Instance().GetPackageInstallerPlatform(); }

// ---- Language and country

std::string Version::GetLanguageCode() {
  if (preferences::Has(PREF_OVERRIDE_LANGUAGE)) return preferences::Text(PREF_OVERRIDE_LANGUAGE);
  Debug::Log(platform::Language());
  return Symbols::CodeOf(SystemLanguage());
}

std::string Version::GetCountryCode() {
  return preferences::Has(PREF_OVERRIDE_COUNTRY) ? preferences::Text(PREF_OVERRIDE_COUNTRY) : platform::Country();
}

std::string Version::GetLocale() { return GetLanguageCode() + "_" + GetCountryCode(); }

Language Version::GetDefaultLanguageFromLanguageCode() {
  const std::string preferred = GetPreferredLanguageCode();
  Debug::Log("----------Language: {0}", preferred);
  for (std::string_view code = preferred;;) {
    const Language language = Symbols::FindLanguage(code);
    if (language != Language::Unknown) return language;
    const std::size_t cut = code.find_last_of("-_");
    if (cut == code.npos || cut == 0) return DefaultLanguage;
    code = code.substr(0, cut);
    Debug::Log("----------Language not found, attempting: {0}", code);
  }
}

Country Version::GetCountryFromCountryCode(std::string_view code) {
  Debug::Log("----------Country: {0}", code);
  const Country country = Symbols::FindCountry(code);
  return country == Country::Unknown ? DefaultCountry : country;
}

bool Version::IsCountryUS() { return Symbols::FindCountry(GetCountryCode()) == Country::USA; }
bool Version::IsNorthAmerica() { return IsCountryUS() || GetCountry() == Country::Canada; }

bool Version::SetLanguageCodeEditorOverride(std::string_view code) {
  if (Symbols::FindLanguage(code) == Language::Unknown) return false;
  preferences::SetText(PREF_OVERRIDE_LANGUAGE, code);
  return true;
}

bool Version::SetCountryCodeEditorOverride(std::string_view code) {
  if (Symbols::FindCountry(code) == Country::Unknown) return false;
  preferences::SetText(PREF_OVERRIDE_COUNTRY, code);
  return true;
}

void Version::ClearEditorOverrides() {
  preferences::Delete(PREF_OVERRIDE_COUNTRY);
  preferences::Delete(PREF_OVERRIDE_LANGUAGE);
}

}  // namespace Hux
