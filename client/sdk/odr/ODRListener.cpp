/*
 * Tracks running downloads in a map by URL and sends a telemetry event when one ends. A start
 * creates an ODRInfo and announces it, progress reports update it, and the finish completes,
 * removes and announces it. Progress and finish reports for a URL that is not in the map are
 * ignored, so the start has to come first.
 */
#include "client/sdk/odr/ODRListener.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Telemetry.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/services/BenchmarkManager.h"
#include "engine/core/Find.h"
#include "engine/platform/Platform.h"

namespace Hux::Zentro {

// Without a slash, rfind gives npos, and adding 1 wraps to 0, so the whole text counts as the
// file. The cut is at the first dot: "x/base.v2.zip" gives "base". A file that begins with a dot
// is kept whole, since the cut would leave nothing.
static std::string NameOfFile(const std::string& url) {
  const std::string file = url.substr(url.rfind('/') + 1);
  return file.starts_with('.') ? file : file.substr(0, file.find('.'));
}

DefaultODRListener::ODRInfo::ODRInfo(const std::string& name, std::int64_t size, bool required, bool background,
                                     bool requestTag)
    : Name(NameOfFile(name)),
      FileSize(size),
      IsBackgroundDownload(background),
      DownloadRequired(required),
      IsRequestTag(requestTag) {}

std::string DefaultODRListener::ODRInfo::ToString() const {
  return fmt::format("[ODRInfo] '{}' {:.2f} DLR:{}", Name, Progress, DownloadRequired ? "True" : "False");
}

void DefaultODRListener::ODRInfo::InformComplete() {
  using engine::platform::Reachability;
  Progress = 1;
  // The time counts in seconds from the construction of this object. The steady clock keeps
  // changes of the device's time out of it.
  const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - begun_;
  engine::Json event = engine::Json::Table({{"download", elapsed.count()},
                                            {"name", Name},
                                            {"size", FileSize},
                                            {"required", DownloadRequired},
                                            {"requestTag", IsRequestTag}});
  const engine::Json device = BenchmarkManager::GetDeviceBenchmarks();
  // The key is left out if there is no measurement, so that it can't be mistaken for a strength of
  // 0.
  if (device.Has("wifi_signal_strength")) {
    event.Set("wifi_strength", Dot::Integer("wifi_signal_strength", device));
  }
  event.Set("cellular", engine::platform::GetReachability() == Reachability::MobileData);
  const Hub* hub = Hub::Instance();
  // A download can end without a hub, a LoginManager or a local user; the event then goes out
  // without the level.
  const User* user = hub && hub->LoginManager ? hub->LoginManager->LocalUser() : nullptr;
  if (user) event.Set("user_level", user->Level);
  Telemetry::Event("odr/DownloadComplete", 1, event);
}

void DefaultODRListener::GetDownloadingODRs(ODRInfos& odrs) const {
  odrs.clear();
  // The caller shares the objects, so they outlive the removal of their downloads and keep showing
  // new progress.
  for (const auto& [url, info] : _activeODRs) odrs.push_back(info);
}

// Subclasses can override this to track downloads with their own kind of ODRInfo.
std::shared_ptr<DefaultODRListener::ODRInfo> DefaultODRListener::CreateODRInfo(const std::string& name,
                                                                               std::int64_t size, bool required,
                                                                               bool background, bool requestTag) {
  return std::make_shared<ODRInfo>(name, size, required, background, requestTag);
}

void DefaultODRListener::OnODRDownloadStarted(const std::string& name, std::int64_t size, bool required,
                                              bool background, bool requestTag) {
  if (name.empty()) return;
  const auto info = CreateODRInfo(name, size, required, background, requestTag);
  // A second start for the same URL replaces the entry, so time and progress begin again.
  _activeODRs[name] = info;
  if (ODRDownloadStarted) ODRDownloadStarted(*info);
}

void DefaultODRListener::OnODRDownloadProgress(const std::string& url, const std::string&, float progress) {
  if (const auto info = engine::FindByKey(_activeODRs, url)) info->InformProgress(progress);
}

void DefaultODRListener::OnODRDownloadFinished(const std::string& name) {
  const auto found = _activeODRs.find(name);
  if (found == _activeODRs.end()) return;
  // This copy keeps the object alive past the erase. The entry is removed before the handlers run,
  // so they no longer find the download in GetDownloadingODRs and may start new ones.
  const auto info = found->second;
  info->InformComplete();
  _activeODRs.erase(found);
  if (ODRDownloadFinished) ODRDownloadFinished(*info);
}

}  // namespace Hux::Zentro
