#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/hub/AutoRefreshingManager.h"

namespace Hux::Zentro {

class EndPoint;

// A page of news.
struct MOTDTemplate {
  std::string Name;  // name of its layout
  std::string Title, TitleColour, CallToAction, CTAText, CDN;
  bool ForceRefresh = false;  // shown immediately, even if the player has seen other news today
  bool IsFullscreen = false;
  engine::Json Params;
  std::string Body, Subject, KeyArtTag;

  explicit MOTDTemplate(const engine::Json& table);
  bool IsValid() const { return !Name.empty(); }
  std::string GetParamAsImage(std::string_view param) const;  // URL of the image, or ""
};

struct MOTDStatus {
  int NumMOTDs = 0;
  std::string Url, Hash;
  std::vector<MOTDTemplate> Templates;

  MOTDStatus() = default;
  explicit MOTDStatus(const engine::Json& table);
  bool Active() const { return !Url.empty(); }
  void Clear();  // keeps the hash
  std::string ToString() const;
};

// Base class of pages with their own layout. `CDN` is the URL of their images.
struct MOTDTemplateA {
  std::string CDN;

  MOTDTemplateA(std::string cdn, const engine::Json& table);
  virtual ~MOTDTemplateA() = default;
  virtual bool IsValid() const = 0;
  std::string ToString() const;
};
struct TiltedSale : MOTDTemplateA {
  using MOTDTemplateA::MOTDTemplateA;
  bool IsValid() const override { return true; }
};
struct OneImage : MOTDTemplateA {
  using MOTDTemplateA::MOTDTemplateA;
  bool IsValid() const override { return true; }
};

// Requests the status of the news, independently of MOTDManager's refreshes. The callback receives an error first
// (empty on success).
class MOTDAPI {
 public:
  explicit MOTDAPI(EndPoint& endPoint) : endPoint_(endPoint) {}
  void FetchStatus(bool templates, Action<const std::string&, const engine::Json&> callback);

 private:
  static constexpr int MOTDAPIVersion = 3;
  EndPoint& endPoint_;
};

// Holds the messages of the day.
class MOTDManager : public AutoRefreshingManager {
 public:
  MOTDManager() : AutoRefreshingManager("motd", 3) {}

  const std::vector<MOTDTemplate>& Templates() const { return _status.Templates; }
  const std::string& Hash() const { return _status.Hash; }  // identifies the whole set of news
  const std::string& Url() const { return _status.Url; }
  bool IsActive() const { return _status.Active(); }

  void Disconnect(bool isLogout) override;
  bool Optional() const override { return true; }
  void OnData(const Json& data, Action<bool> callback) override;

 private:
  MOTDStatus _status;
};

}  // namespace Hux::Zentro
