#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/PlatformService.h"

namespace Hux {

// The device's own collector of crashes on its side of the game.
class CrashHandler {
 public:
  virtual ~CrashHandler() = default;
  virtual std::string GetLastCrash() = 0;      // of the run before, as a crash record in JSON; empty when it had none
  virtual std::string GetDataDirectory() = 0;  // where it keeps them
  virtual void ThrowException() = 0;           // these two crash the game
  virtual void ThrowExceptionOnThread() = 0;
};

// One file on its way out of the application package, as the device copies it.
class JarExtraction {
 public:
  virtual ~JarExtraction() = default;
  virtual bool StartExtractFromJar() = 0;          // false when it cannot begin
  virtual bool StepExtractFromJar(int bytes) = 0;  // true once all was copied
  virtual void CompleteExtractFromJar() = 0;
};

// What only the device's operating system knows or does. This one is a device that asks for no permissions and tells
// nothing.
class DeviceBridge : public PlatformService<DeviceBridge> {
 public:
  // ---- The device and how the game came onto it
  // A JSON object with model, product, device, display, bootloader, brand and manufacturer.
  virtual std::string GetDeviceInfo() { return {}; }
  virtual std::string WifiMacAddress() { return {}; }  // bytes with colons between them
  virtual std::string GetDeviceID() { return {}; }
  virtual std::string GetPackageChannel() { return {}; }
  virtual std::string GetPackageInstaller() { return {}; }
  virtual std::string GetPackageInstallerPlatform() { return {}; }
  virtual std::vector<std::string> GetSupportedArchitectures() { return {}; }

  // ---- The game's own folders; empty where the device does not say. Throws when it should know and fails to tell.
  virtual std::string GetFilesDir() { return {}; }
  virtual std::string GetExternalFilesDir() { return {}; }  // on storage that other programs see

  // ---- The application package, where only the device can read it
  virtual bool HasPackages() { return false; }
  virtual std::unique_ptr<JarExtraction> ExtractFromJar(const std::string& /*package*/, const std::string& /*file*/,
                                                        const std::string& /*output*/) {
    return nullptr;
  }

  // ---- The storage that programs share, where the device's shop puts a game's expansion files
  virtual std::string GetExternalStorageState() { return {}; }  // "mounted" when it can be used
  virtual std::string GetExternalStorageDirectory() { return {}; }
  virtual std::string GetPackageName() { return {}; }
  virtual std::int32_t GetVersionCode() { return 0; }
  virtual void FetchExpansionFiles() {}  // opens the shop's own download, in front of the game

  // ---- Links that open the game, or with which it was installed. They reach the scene object `receiver` as the
  // messages OnNonDeferredDeepLink, and after a fetch OnDeferredDeepLink or OnDeferredDeepLinkFailed.
  virtual void InitDeepLinks(const std::string& /*receiver*/) {}
  virtual void FetchDeferredDeepLink(const std::string& receiver, const std::string& fakeLink);

  virtual CrashHandler* GetCrashHandler() { return nullptr; }

  // Sends the scene object `receiver` that message with a JSON object: "advertId", "advertAllowTrack", and "err", which
  // is "okay" if the device told them.
  virtual void FetchAdvertisingId(const std::string& receiver, const std::string& message);

  // ---- Permissions, by their keys with commas between them
  // Sends the scene object `receiver` the message OnPermissionGranted, OnPermissionDenied or
  // OnPermissionDeniedEmphatically with the code.
  virtual void RequestAppPermissionsArray(const std::string& keys, const std::string& receiver, int requestCode);
  // Those not granted: "key,reason key,reason", or "key,key" without the reasons.
  virtual std::string CheckPermissionsArray(const std::string& /*keys*/, bool /*withReasons*/) { return {}; }
  virtual void LaunchAppSettings() {}
};

}  // namespace Hux
