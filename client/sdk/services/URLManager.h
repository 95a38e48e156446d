#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/core/data/Uri.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/hub/Manager.h"

namespace Hux::Zentro {

// An address that somebody follows.
struct URLRequest {
  std::string url;
  Uri uri = {};
  engine::Json data = {};  // its query, and what the pattern names in its path, which wins

  std::string GetString(const std::string& name, const std::string& defaultValue = {}) const;
  std::int32_t GetInt(const std::string& name, std::int32_t defaultValue = 0) const;
  std::int64_t GetLong(const std::string& name, std::int64_t defaultValue = 0) const;
};

// Turns addresses from messages, links and screens into actions of the game. Who has a place to go registers it:
//
//   urls.Register("/offers/:oid", {this, &OffersManager::OnOffer});  // nox://game/offers/summer
//
// Behind a name may stand an expression in parentheses for what it takes, and a ? when it may be missing. The letter
// case of paths does not count, nor does a / at their end. Pages, mail and shops open outside the game.
class URLManager : public Manager {
 public:
  using Handler = Action<const URLRequest&>;
  using Filter = Function<bool, const URLRequest&>;

  URLManager();
  ~URLManager() override;

  // Of several that match an address the first one registered gets it, if its filter lets it pass.
  void Register(const std::string& path, Handler callback, Filter isValid = {});
  // False when nobody knows the address. `from` says where the player followed it, for telemetry.
  bool HandleUrl(const std::string& url, const std::string& from);
  bool IsValid(const std::string& url) const;
  std::vector<std::string> GetValidRulesUrls() const;

  void Initialize(const Config&) override {}

 private:
  struct Rule;
  const Rule* FindRule(URLRequest& request) const;

  std::vector<std::unique_ptr<Rule>> _rules;
  std::unique_ptr<Rule> _otherProtocols;  // takes what opens outside the game
};

}  // namespace Hux::Zentro
