#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/sdk/hub/AutoRefreshingManager.h"
#include "client/sdk/services/OTAConfig.h"

namespace Hux::Zentro {

// Content packs that the backend distributes between two versions of the game. Not used by this game's hub: adding it
// means trusting the backend with what the game loads. Archives are downloaded by https only.
class OTAManager : public AutoRefreshingManager {
 public:
  struct OTAFile {
    std::string id, url;
    std::string name;  // also the pack's folder in its archive
    std::int64_t size = 0, uncompressed = 0;
    bool background = false;  // only downloaded, after the others; loaded once the backend clears this flag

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
