#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace Hux::Zentro {

class OTAListener {
 public:
  virtual ~OTAListener() = default;
  virtual void OnOTADownloadStarted(const std::string& name, std::int64_t size, bool background) = 0;
  virtual void OnOTADownloadProgress(const std::string& name, float progress) = 0;
  virtual void OnOTADownloadFinished(const std::string& name) = 0;
};

// Writes everything to the log.
class DefaultOTAListener : public OTAListener {
 public:
  void OnOTADownloadStarted(const std::string& name, std::int64_t size, bool background) override;
  void OnOTADownloadProgress(const std::string& name, float progress) override;
  void OnOTADownloadFinished(const std::string& name) override;
};

struct OTAConfig {
  bool Enabled = false;  // not read: adding the manager to the hub switches it on
  std::shared_ptr<OTAListener> Listener = std::make_shared<DefaultOTAListener>();  // notified of downloads; may be null
};

}  // namespace Hux::Zentro
