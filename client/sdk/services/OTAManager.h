#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/sdk/hub/AutoRefreshingManager.h"
#include "client/sdk/services/OTAConfig.h"

namespace Hux::Zentro {

class OTAListener {
 public:
  virtual ~OTAListener() = default;
  virtual void OnOTADownloadStarted(const std::string& name, std::int64_t size, bool background) = 0;
  virtual void OnOTADownloadProgress(const std::string& name, float progress) = 0;
  virtual void OnOTADownloadFinished(const std::string& name) = 0;
};

// Packs of content that the backend hands out between two versions of the game. This game's hub has none: who puts it
// there trusts the backend to say what the game loads. Archives come by https only.
class OTAManager : public AutoRefreshingManager {
 public:
  struct OTAFile {
    std::string id, url;
    std::string name;  // also the pack's folder in its archive
    std::int64_t size = 0, uncompressed = 0;
    bool background = false;  // it is fetched after the others, and mounted by the next run

    static void describe(auto& type) {
      Fields<&OTAFile::id, &OTAFile::url, &OTAFile::name, &OTAFile::size, &OTAFile::uncompressed, &OTAFile::background>(
          type);
    }
  };

  OTAManager() : AutoRefreshingManager("ota", 1) {}
  void Initialize(const Config& config) override;
  bool Optional() const override { return true; }
  void OnData(const Json& data, Action<bool> callback) override;

 private:
  engine::Routine Mount(std::vector<OTAFile> files, Action<bool> callback);
  engine::Routine MountOne(const OTAFile* file);

  OTAConfig _config;
};

}  // namespace Hux::Zentro
