#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/PlatformService.h"

namespace Hux {

// The crash reporter that the platform provides.
class CrashHandler {
 public:
  virtual ~CrashHandler() = default;
  virtual std::string GetLastCrash() = 0;      // crash record of the previous run, as JSON; empty if it did not crash
  virtual std::string GetDataDirectory() = 0;  // where the crash records are stored
  virtual void ThrowException() = 0;           // crashes the game
  virtual void ThrowExceptionOnThread() = 0;   // crashes the game from another thread
};

// Copies one file out of the application package, step by step.
class JarExtraction {
 public:
  virtual ~JarExtraction() = default;
  virtual bool StartExtractFromJar() = 0;          // false if it cannot begin
  virtual bool StepExtractFromJar(int bytes) = 0;  // true once the whole file is copied
  virtual void CompleteExtractFromJar() = 0;
};

// Access to features of the device's operating system. This base class represents a device that needs no permissions
// and reports nothing.
class DeviceBridge : public PlatformService<DeviceBridge> {
 public:
  // ---- Device and installation
  // A JSON object with model, product, device, display, bootloader, brand and manufacturer.
  virtual std::string GetDeviceInfo() { return {}; }
  // A JSON object that describes the hardware, with members such as wifi_signal_strength, and gles_version, whose upper
  // 16 bits are the major version. Empty if the device does not report it.
  virtual std::string GetHardwareInfo() { return {}; }
  virtual std::string WifiMacAddress() { return {}; }  // hex bytes, separated by colons
  virtual std::string GetDeviceID() { return {}; }
  virtual std::string GetPackageChannel() { return {}; }
  virtual std::string GetPackageInstaller() { return {}; }
  virtual std::string GetPackageInstallerPlatform() { return {}; }
  virtual std::vector<std::string> GetSupportedArchitectures() { return {}; }

  // ---- The game's own folders
  // Returns the game's private folder. Empty if the device does not report it. Throws if the query fails.
  virtual std::string GetFilesDir() { return {}; }
  virtual std::string GetExternalFilesDir() { return {}; }  // the game's folder on storage that other programs can read

  // ---- The application package, for devices on which only the operating system can read it
  virtual bool HasPackages() { return false; }
  virtual std::unique_ptr<JarExtraction> ExtractFromJar(const std::string& /*package*/, const std::string& /*file*/,
                                                        const std::string& /*output*/) {
    return nullptr;
  }

  // ---- Shared storage, where the device's app store puts a game's expansion files
  virtual std::string GetExternalStorageState() { return {}; }  // "mounted" when it can be used
  virtual std::string GetExternalStorageDirectory() { return {}; }
  virtual std::string GetPackageName() { return {}; }
  virtual std::int32_t GetVersionCode() { return 0; }
  virtual void FetchExpansionFiles() {}  // opens the app store's own download screen on top of the game

  // ---- Deep links
  // From now on, sends the scene object `receiver` the message OnNonDeferredDeepLink for each link that opens the game.
  virtual void InitDeepLinks(const std::string& /*receiver*/) {}
  // Asks for the link that led to the game's installation. Sends `receiver` the message OnDeferredDeepLink or
  // OnDeferredDeepLinkFailed.
  virtual void FetchDeferredDeepLink(const std::string& receiver, const std::string& fakeLink);

  virtual CrashHandler* GetCrashHandler() { return nullptr; }

  // Sends `message` to the scene object `receiver`, with a JSON object: "advertId", "advertAllowTrack", and "err",
  // which is "okay" on success.
  virtual void FetchAdvertisingId(const std::string& receiver, const std::string& message);

  // ---- Permissions
  // Asks the player for permissions. `keys` is a comma-separated list. Sends the scene object `receiver` the message
  // OnPermissionGranted, OnPermissionDenied or OnPermissionDeniedEmphatically with `requestCode`.
  virtual void RequestAppPermissionsArray(const std::string& keys, const std::string& receiver, int requestCode);
  // Returns the permissions that are not granted: "key,reason key,reason", or "key,key" without the reasons.
  virtual std::string CheckPermissionsArray(const std::string& /*keys*/, bool /*withReasons*/) { return {}; }
  virtual void LaunchAppSettings() {}
};

}  // namespace Hux
