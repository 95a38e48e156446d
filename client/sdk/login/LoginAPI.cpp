/*
 * Builds and sends the backend requests for logins, accounts and uids. The requests under /auth
 * get the device's data from AddDeviceInfo, except the debug route, and AddCredentials adds the
 * proof of who signs in. Login and Link go through SendForSession, which stores the session token
 * at the end point; the data requests that follow a login depend on it. The other requests leave
 * the token as it is.
 */
#include "client/sdk/login/LoginAPI.h"

#include "client/core/data/Dot.h"
#include "client/core/runtime/DeviceBridge.h"
#include "client/core/runtime/Version.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/AutoRefreshingController.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/HttpEndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Manager.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/login/Device.h"
#include "client/sdk/services/AttributionServices.h"
#include "client/sdk/services/BenchmarkManager.h"
#include "engine/core/Text.h"
#include "engine/platform/Platform.h"

namespace Hux::Zentro {
namespace {

constexpr std::string_view LoginDataUri = "/account/data", WorldDataUri = "/world/data";
// Sent as "_v" by PreLogin, Login, AddUid, SwitchUid and ListUids. Init, Enumerate and Link send
// no such version.
constexpr int kVersion = 4;  // version of the login routes

// Returns the managers' data versions, by name. Managers with version 1 are omitted.
engine::Json ApiVersions() {
  // Starts as a table, so that the request has an empty table rather than null if no manager is
  // above version 1. Managers with versions 1 and 3 give one entry, with the value 3.
  engine::Json versions = engine::Json::Table();
  for (const Manager* manager : Hub::Instance()->Managers()) {
    if (manager->Version() > 1) versions.Set(manager->Name(), manager->Version());
  }
  return versions;
}

}  // namespace

// Device info and benchmarks are read once, here, and reused by each request that needs them. The
// end point is kept by reference and must outlive this object.
LoginAPI::LoginAPI(EndPoint& endPoint)
    : _endPoint(endPoint),
      _deviceInfo(Version::GetDeviceInfo()),
      _benchmarkInfo(BenchmarkManager::GetDeviceBenchmarks()) {}

RequestPtr LoginAPI::NewPost(std::string_view path) const { return _endPoint.Post(path); }

// Adds to the given request and returns the same one, so that calls can be nested. It works for a
// GET as well, as in ListUids.
RequestPtr LoginAPI::AddDeviceInfo(RequestPtr request) const {
  using engine::platform::Reachability;
  // The udid goes into a copy and is read anew for each request, because LoginManager::NewUDID can
  // replace it while this object lives.
  Json device = _deviceInfo;
  device.Set("udid", Device::UniqueIdentifier());
  request->AddData("platform", Device::MobilePlatform);
  request->AddData("platform_channel", Version::GetPackageChannel());
  request->AddData("platform_installer", Version::GetPackageInstaller());
  request->AddData("device", device);
  request->AddData("benchmark", _benchmarkInfo);
  request->AddData("version", Version::GetVersion());
  request->AddData("locale", Version::GetLocale());
  // Follows the locale in the hub's config, whereas "locale" above comes from Version, so the two
  // can differ.
  request->AddData("lang", Localizer::GetZentroLanguageCode(Hub::Instance()->Config().Locale));
  request->AddData("cellular", engine::platform::GetReachability() == Reachability::MobileData ? 1 : 0);
  request->AddData("tz", Version::GetTimeZoneOffset());
  request->AddData("lsurl", /*value=*/true);
  request->AddData("bundle_id", DeviceBridge::Instance().GetPackageName());
  request->AddData("appsflyer_id", AppsFlyerService::Instance().DeviceId());
  return request;
}

// Returns the request it was given. SwitchUid relies on this: it adds "_v" to the returned pointer
// but sends its own.
RequestPtr LoginAPI::AddCredentials(RequestPtr request, const std::string& authenticator,
                                    const Json& credentials) const {
  request->AddData("authenticator", authenticator);
  request->AddData("credentials", credentials);
  return request;
}

// Sends a request that begins a session if it succeeds. The session's token is then added to all later requests.
void LoginAPI::SendForSession(const RequestPtr& request, Callback callback) {
  _endPoint.Service(request, [this, callback = std::move(callback)](Response& response) {
    const std::string token = Dot::String("stoken", response.result);
    // Needs both success and a token, so a failed Link leaves the current session's token in
    // place. The token is stored before the callback runs, because the callback may send requests
    // that need it, as LoginManager does after a login.
    if (response.sucessful && !token.empty()) _endPoint.AddData("", HttpEndPoint::SessionKey, token);
    // This one error is passed on as its bare constant, even if the backend's text has more around
    // it, so that callers can compare it. Other errors arrive localized.
    const bool isLinked = engine::ContainsText(response.errorStr(), Hub::ERROR_LINK_ALREADY_LINKED);
    callback(isLinked ? std::string(Hub::ERROR_LINK_ALREADY_LINKED) : response.localizedError(), response.result);
  });
}

void LoginAPI::Init(const Json& initData, Callback callback) {
  const RequestPtr request = AddDeviceInfo(NewPost("/auth/init"));
  request->AddData(initData);
  _endPoint.Service(request, std::move(callback));
}

void LoginAPI::Enumerate(const Json& credentialsByAuthenticator, Callback callback) {
  const RequestPtr request = AddDeviceInfo(NewPost("/auth/enumerate"));
  request->AddData("auth", credentialsByAuthenticator);
  _endPoint.Service(request, std::move(callback));
}

// Passes on the raw error text, unlike Login, whose errors are localized.
void LoginAPI::PreLogin(const std::string& sha1, Callback callback) {
  const RequestPtr request = AddDeviceInfo(NewPost("/auth/prelogin"));
  request->AddData("_v", kVersion);
  request->AddData("sha1", sha1);
  _endPoint.Service(request, [callback = std::move(callback)](Response& response) {
    callback(response.errorStr(), response.result);  // the result may have a link to help, even after an error
  });
}

void LoginAPI::Login(const std::string& authenticator, const Json& credentials, const Json& addData,
                     Callback callback) {
  const RequestPtr request = AddCredentials(AddDeviceInfo(NewPost("/auth/login")), authenticator, credentials);
  request->AddData("_v", kVersion);
  request->AddData(addData);
  SendForSession(request, std::move(callback));
}

// Tells the backend which data formats the managers expect and which checks are cached already. It
// adds neither device info nor credentials: the session token from Login must identify the player.
RequestPtr LoginAPI::NewDataRequest(std::string_view path) const {
  RequestPtr request = _endPoint.Get(path);
  request->AddData("apiversions", ApiVersions());
  request->AddData("cachedchecks", Hub::Instance()->AutoRefreshingController->GetCachedCheckes());
  return request;
}

void LoginAPI::LoginData(const Json& appendData, Callback callback) {
  const RequestPtr request = NewDataRequest(LoginDataUri);
  request->AddData(appendData);
  _endPoint.Service(request, std::move(callback));
}

void LoginAPI::WorldData(Callback callback) { _endPoint.Service(NewDataRequest(WorldDataUri), std::move(callback)); }

void LoginAPI::GetLinkedAccounts(Callback callback) { _endPoint.Get("/account", {}, std::move(callback)); }

// A successful reply with a token replaces the current session's token, just as after a login.
void LoginAPI::Link(const std::string& authenticator, const Json& credentials, Callback callback) {
  SendForSession(AddCredentials(AddDeviceInfo(NewPost("/account/link")), authenticator, credentials),
                 std::move(callback));
}

void LoginAPI::Unlink(const std::string& authenticator, const std::string& identityId, Callback callback) {
  _endPoint.Post("/account/unlink", {{"authenticator", authenticator}, {"aid", identityId}}, std::move(callback));
}

// Sent without SendForSession, so a token in the reply would not be stored. The same holds for
// SwitchUid and ListUids.
void LoginAPI::AddUid(const std::string& authenticator, const Json& credentials, Callback callback) {
  const RequestPtr request = AddCredentials(AddDeviceInfo(NewPost("/auth/users/new")), authenticator, credentials);
  request->AddData("_v", kVersion);
  _endPoint.Service(request, std::move(callback));
}

void LoginAPI::SwitchUid(Id target, const std::string& authenticator, const Json& credentials, Callback callback) {
  // The target is the uid to switch to, sent as text; the credentials show who asks for it.
  const RequestPtr request = AddDeviceInfo(NewPost("/auth/users/switch"));
  request->AddData("target", target.ToString());
  AddCredentials(request, authenticator, credentials)->AddData("_v", kVersion);
  _endPoint.Service(request, std::move(callback));
}

void LoginAPI::ListUids(const std::string& authenticator, const Json& credentials, Callback callback) {
  const RequestPtr request =
      AddCredentials(AddDeviceInfo(_endPoint.Get("/auth/users/list")), authenticator, credentials);
  request->AddData("_v", kVersion);
  _endPoint.Service(request, std::move(callback));
}

// RawError wraps the callback here and in DeactivateUID, unlike in the other account calls.
void LoginAPI::UnlinkUID(Callback callback) { _endPoint.Post("/account/unlinkUid", {}, RawError(std::move(callback))); }

void LoginAPI::DeactivateUID(Callback callback) {
  _endPoint.Post("/account/deactivateUid", {}, RawError(std::move(callback)));
}

void LoginAPI::CheckName(const std::string& name, Callback callback) {
  _endPoint.Post("/account/check-name", {{"name", name}}, std::move(callback));
}

void LoginAPI::SetName(const std::string& name, bool assignUnique, Callback callback) {
  _endPoint.Post("/account/name", {{"name", name}, {"assignUnique", assignUnique}}, std::move(callback));
}

void LoginAPI::GetSupportUrl(Callback callback) { _endPoint.Get("/account/support", {}, std::move(callback)); }

void LoginAPI::DebugSetSessionExpiry(int seconds, Callback callback) {
  _endPoint.Post("/auth/debugSetSessionExpiry", {{"expiry", seconds}}, std::move(callback));
}

}  // namespace Hux::Zentro
