/*
 * Finds the registered pattern that a URL's path matches and calls its handler. Register compiles
 * a pattern into a regular expression and a list of parameter names. HandleUrl and IsValid both
 * use FindRule, which also fills the request's data, and then ask the rule's filter. URLs with
 * certain schemes skip the patterns and go to a built-in rule that opens them outside the game.
 * HandleUrl reports its result to telemetry.
 */
#include "client/sdk/services/URLManager.h"

#include <fmt/format.h>
#include <unicode/regex.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "client/core/data/Dot.h"
#include "client/core/data/QueryString.h"
#include "client/core/runtime/Canvas.h"
#include "client/core/runtime/Telemetry.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

using engine::Json;

std::string URLRequest::GetString(const std::string& name, const std::string& defaultValue) const {
  return Dot::String(name, data, defaultValue);
}
std::int32_t URLRequest::GetInt(const std::string& name, std::int32_t defaultValue) const {
  return Dot::Integer(name, data, defaultValue);
}
// Needed for ids such as 9000000000, which do not fit into 32 bits.
std::int64_t URLRequest::GetLong(const std::string& name, std::int64_t defaultValue) const {
  return Dot::Long(name, data, defaultValue);
}

// keys[i] names the capture group i + 1 of the expression. The built-in rule for external URLs has
// neither path nor expression.
struct URLManager::Rule {
  std::string path = {};
  std::unique_ptr<icu::RegexMatcher> regex = {};
  std::vector<std::string> keys = {};
  Handler callback;
  Filter isValid = {};
  bool external = false;
};

// ---- Patterns

static std::string ToUtf8(const icu::UnicodeString& text) {
  std::string utf8;
  return text.toUTF8String(utf8);
}

// Converts a path pattern to a regular expression. Each parameter becomes a group, and its name is added to `keys`.
static icu::UnicodeString BuildExpression(const std::string& path, std::vector<std::string>& keys) {
  UErrorCode status = U_ZERO_ERROR;
  // Allows one trailing slash. The matcher refers to this string without copying it, so it must
  // outlive the matcher.
  const icu::UnicodeString pattern = icu::UnicodeString::fromUTF8(path + "/?");
  // The groups are the slash, a dot, the name, a custom pattern with its parentheses, and the ? of
  // an optional parameter. A custom pattern ends at the first closing parenthesis, so it cannot
  // contain a group of its own.
  icu::RegexMatcher parameters(R"((/)?(\.)?:(\w+)(\(.*?\))?(\?)?)", pattern, 0, status);
  icu::UnicodeString expression("^");
  std::int32_t end = 0;
  while (parameters.find(status)) {
    const auto group = [&](int number) { return parameters.group(number, status); };
    const icu::UnicodeString slash = group(1);
    const icu::UnicodeString dot = group(2);
    const icu::UnicodeString customPattern = group(4);
    const icu::UnicodeString optional = group(5);
    keys.push_back(ToUtf8(group(3)));
    // Copies the text between parameters as it is, so special characters in it act as regular
    // expression syntax.
    expression.append(pattern, end, parameters.start(status) - end);
    // The slash of an optional parameter goes inside the group and disappears with it.
    // "/gacha/:kind(a|b)/:data?" becomes "^/gacha/(?:(a|b))(?:/([^/]+?))?/?$", which matches
    // "/gacha/b" as well as "/gacha/a/7".
    expression += optional.isEmpty() ? slash + "(?:" : "(?:" + slash;
    expression += dot + (customPattern.isEmpty() ? icu::UnicodeString("([^/]+?)") : customPattern) + ")" + optional;
    end = parameters.end(status);
  }
  return expression.append(pattern, end, pattern.length() - end) + "$";
}

URLManager::URLManager()
    : _otherProtocols(
          new Rule{.callback = [](const URLRequest& request) { Canvas::OpenURL(request.url); }, .external = true}) {}
// Defined here because Rule is incomplete in the header and unique_ptr needs the full type to
// delete it.
URLManager::~URLManager() = default;

void URLManager::Register(const std::string& path, Handler callback, Filter isValid) {
  Rule rule{.path = path, .callback = std::move(callback), .isValid = std::move(isValid)};
  UErrorCode status = U_ZERO_ERROR;
  rule.regex = std::make_unique<icu::RegexMatcher>(BuildExpression(path, rule.keys), UREGEX_CASE_INSENSITIVE, status);
  // Throws before the rule is added, so a bad pattern such as "/(" leaves the existing rules
  // unchanged.
  if (U_FAILURE(status)) throw std::invalid_argument("Invalid pattern of addresses: " + path);
  _rules.push_back(std::make_unique<Rule>(std::move(rule)));
}

std::vector<std::string> URLManager::GetValidRulesUrls() const {
  std::vector<std::string> paths;
  for (const auto& rule : _rules) paths.push_back(rule->path);
  return paths;
}

// ---- URLs

const URLManager::Rule* URLManager::FindRule(URLRequest& request) const {
  static constexpr std::array<std::string_view, 7> kExternalSchemes = {"http", "https",     "ws",    "wss",
                                                                       "file", "itms-apps", "mailto"};
  constexpr std::size_t kMaxUrlLength = 2048;  // URLs can come from untrusted sources
  if (!request.uri.Parse(request.url)) {
    engine::log::Info("URLManager failed to parse: {}", std::string_view(request.url).substr(0, kMaxUrlLength));
    return nullptr;
  }
  // Comes before the path parameters, which overwrite query parameters of the same name below.
  request.data = QueryString::Parse(request.uri.Query());
  // Precedes the length check, so long web addresses still open.
  if (engine::Contains(kExternalSchemes, request.uri.Scheme())) return _otherProtocols.get();
  if (request.url.size() > kMaxUrlLength) return nullptr;  // matching the patterns could take very long
  const icu::UnicodeString path = icu::UnicodeString::fromUTF8(request.uri.Path());
  for (const auto& rule : _rules) {
    UErrorCode status = U_ZERO_ERROR;
    // The whole path must match, and the first match wins. The rule's matcher is reused and
    // changes even in this const method, so two threads must not search at the same time. It also
    // refers to `path`, which therefore lives outside the loop.
    if (!rule->regex->reset(path).matches(status)) continue;
    for (std::size_t i = 0; i < rule->keys.size(); ++i) {
      // Group 0 is the whole match, hence the + 1. An optional parameter that is absent is set to
      // an empty text.
      request.data.Set(rule->keys[i], ToUtf8(rule->regex->group(static_cast<std::int32_t>(i) + 1, status)));
    }
    return rule.get();
  }
  return nullptr;
}

bool URLManager::HandleUrl(const std::string& url, const std::string& from) {
  URLRequest request{.url = url};
  const Rule* rule = FindRule(request);
  Json event = Json::Table({{"url", url}, {"from", from}});
  if (!rule) {
    Telemetry::Event("cta/clicked", 1, event);
    // Mail is an external scheme, so it gets here if the URL could not be parsed. It is opened
    // anyway.
    const bool isMail = url.starts_with("mailto:");
    if (isMail) Canvas::OpenURL(url);
    return isMail;
  }
  event.Set("rule", rule->external ? Json() : Json(rule->path));
  event.Set("external", rule->external);
  Telemetry::Event("cta/clicked", 1, event);
  // A filter that refuses keeps the handler from running. The URL then counts as "cta/invalid",
  // yet the method returns true because a pattern matched.
  const bool isFollowed = (!rule->isValid || rule->isValid(request)) &&
                          engine::Guarded("following " + url, [&] { rule->callback(request); });
  Telemetry::Event(isFollowed ? "cta/followed" : "cta/invalid", 1, event);
  return true;
}

// Neither calls the handler nor records telemetry. External URLs are valid, since their rule has
// no filter.
bool URLManager::IsValid(const std::string& url) const {
  URLRequest request{.url = url};
  const Rule* rule = FindRule(request);
  return rule && (!rule->isValid || rule->isValid(request));
}

}  // namespace Hux::Zentro
