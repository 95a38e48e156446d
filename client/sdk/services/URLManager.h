#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/core/data/Uri.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/hub/Manager.h"

namespace Hux::Zentro {

// A URL that the player follows.
struct URLRequest {
  std::string url;
  Uri uri = {};
  engine::Json data = {};  // parameters from the query and the path; those from the path take precedence

  std::string GetString(const std::string& name, const std::string& defaultValue = {}) const;
  std::int32_t GetInt(const std::string& name, std::int32_t defaultValue = 0) const;
  std::int64_t GetLong(const std::string& name, std::int64_t defaultValue = 0) const;
};

// Turns URLs from messages, links and screens into actions of the game. Handlers are registered for paths:
//
//   urls.Register("/offers/:oid", {this, &OffersManager::OnOffer});  // nox://game/offers/summer
//
// A parameter can be followed by a regular expression in parentheses for its values, and by ? if it is optional. Letter
// case and a trailing / are ignored. Web pages, mail and app stores open outside the game.
class URLManager : public Manager {
 public:
  using Handler = Action<const URLRequest&>;
  using Filter = Function<bool, const URLRequest&>;

  URLManager();
  ~URLManager() override;

  // If several patterns match a URL, only the one registered first is used, and only if its filter accepts the URL.
  void Register(const std::string& path, Handler callback, Filter isValid = {});
  // Follows a URL. Returns false if it matches no pattern and does not open outside the game. `from` tells telemetry
  // where the player followed it.
  bool HandleUrl(const std::string& url, const std::string& from);
  bool IsValid(const std::string& url) const;
  std::vector<std::string> GetValidRulesUrls() const;

  void Initialize(const Config&) override {}

 private:
  struct Rule;
  const Rule* FindRule(URLRequest& request) const;

  std::vector<std::unique_ptr<Rule>> _rules;
  std::unique_ptr<Rule> _otherProtocols;  // handles URLs that open outside the game
};

}  // namespace Hux::Zentro
