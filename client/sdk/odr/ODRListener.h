#pragma once

#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

// Notified of downloads of on-demand content. Downloads are identified by their URLs. Main thread.
class ODRListener {
 public:
  virtual ~ODRListener() = default;
  // `wads`: names of the archives that must still be downloaded for requested bundles.
  virtual void OnODRJobQueueUpdated(const std::vector<std::string>& wads) = 0;
  virtual void OnODRDownloadStarted(const std::string& name, std::int64_t size, bool required, bool background,
                                    bool requestTag) = 0;
  virtual void OnODRDownloadProgress(const std::string& url, const std::string& entryPath, float progress) = 0;
  virtual void OnODRDownloadFinished(const std::string& name) = 0;  // successfully or not
};

// Keeps the current downloads for display, and reports their duration to telemetry.
class DefaultODRListener : public ODRListener {
 public:
  class ODRInfo {
   public:
    ODRInfo(const std::string& name, std::int64_t size, bool required, bool background, bool requestTag);
    virtual ~ODRInfo() = default;

    const std::string Name;  // file name without extension: "base" for ".../base.zip"
    const std::int64_t FileSize;
    const bool IsBackgroundDownload, DownloadRequired, IsRequestTag;
    float Progress = 0;  // from 0 to 1

    virtual std::string ToString() const;
    virtual void InformProgress(float progress) { Progress = progress; }
    virtual void InformComplete();

   private:
    const std::chrono::steady_clock::time_point begun_ = std::chrono::steady_clock::now();
  };
  using ODRInfos = std::vector<std::shared_ptr<const ODRInfo>>;

  Action<const ODRInfo&> ODRDownloadStarted, ODRDownloadFinished;
  void GetDownloadingODRs(ODRInfos& odrs) const;  // replaces the contents of `odrs`

  void OnODRJobQueueUpdated(const std::vector<std::string>&) override {}
  void OnODRDownloadStarted(const std::string& name, std::int64_t size, bool required, bool background,
                            bool requestTag) override;
  void OnODRDownloadProgress(const std::string& url, const std::string& entryPath, float progress) override;
  void OnODRDownloadFinished(const std::string& name) override;

 protected:
  virtual std::shared_ptr<ODRInfo> CreateODRInfo(const std::string& name, std::int64_t size, bool required,
                                                 bool background, bool requestTag);

 private:
  std::map<std::string, std::shared_ptr<ODRInfo>> _activeODRs;
};

}  // namespace Hux::Zentro
