#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/hub/AutoRefreshingManager.h"

namespace Hux::Zentro {

// A page of news.
struct MOTDTemplate {
  std::string Name;  // how it is laid out
  std::string Title, TitleColour, CallToAction, CTAText, CDN;
  bool ForceRefresh = false;  // shown at once, also to who has seen others today
  bool IsFullscreen = false;
  engine::Json Params;
  std::string Body, Subject, KeyArtTag;

  explicit MOTDTemplate(const engine::Json& table);
  bool IsValid() const { return !Name.empty(); }
  std::string GetParamAsImage(std::string_view param) const;  // its address, or nothing
};

struct MOTDStatus {
  int NumMOTDs = 0;
  std::string Url, Hash;
  std::vector<MOTDTemplate> Templates;

  MOTDStatus() = default;
  explicit MOTDStatus(const engine::Json& table);
  bool Active() const { return !Url.empty(); }
  void Clear();  // but for the hash
};

// Holds the messages of the day.
class MOTDManager : public AutoRefreshingManager {
 public:
  MOTDManager() : AutoRefreshingManager("motd", 3) {}

  const std::vector<MOTDTemplate>& Templates() const { return _status.Templates; }
  const std::string& Hash() const { return _status.Hash; }  // of the whole set
  const std::string& Url() const { return _status.Url; }
  bool IsActive() const { return _status.Active(); }

  void Disconnect(bool isLogout) override;
  bool Optional() const override { return true; }
  void OnData(const Json& data, Action<bool> callback) override;

 private:
  MOTDStatus _status;
};

}  // namespace Hux::Zentro
