#pragma once

#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

// Hears how content comes in. Downloads are known by their addresses. Main thread.
class ODRListener {
 public:
  virtual ~ODRListener() = default;
  virtual void OnODRJobQueueUpdated(const std::vector<std::string>& wads) = 0;  // for which somebody waits
  virtual void OnODRDownloadStarted(const std::string& name, std::int64_t size, bool required, bool background,
                                    bool requestTag) = 0;
  virtual void OnODRDownloadProgress(const std::string& url, const std::string& entryPath, float progress) = 0;
  virtual void OnODRDownloadFinished(const std::string& name) = 0;  // well or not
};

// Keeps what is coming in, for who shows it, and tells telemetry how long it took.
class DefaultODRListener : public ODRListener {
 public:
  class ODRInfo {
   public:
    ODRInfo(const std::string& name, std::int64_t size, bool required, bool background, bool requestTag);
    virtual ~ODRInfo() = default;

    const std::string Name;  // the file's alone: "base" of ".../base.zip"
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
  void GetDownloadingODRs(ODRInfos& odrs) const;  // in place of what is there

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
