/*
 * Declares the calls that LoginManager makes to the backend, in the order of a login: Init,
 * Enumerate, PreLogin, Login, LoginData, WorldData. Login must have succeeded before the data
 * calls and the calls for a running session, since it stores the session token. Replies arrive
 * later through the callback, so the object must live until then.
 */
#pragma once

#include <string>
#include <string_view>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/hub/Request.h"

namespace Hux::Zentro {

class EndPoint;

// The backend's routes for logins and accounts. Callbacks get an error or "", and the result.
class LoginAPI {
 public:
  using Json = engine::Json;
  using Callback = Action<const std::string&, const Json&>;

  explicit LoginAPI(EndPoint& endPoint);

  // ---- Login
  void Init(const Json& initData, Callback callback);
  // Credentials are keyed by the authenticator's name; authenticators without credentials are left
  // out.
  void Enumerate(const Json& credentialsByAuthenticator, Callback callback);
  void PreLogin(const std::string& sha1, Callback callback);
  // `addData` holds extra fields for the request, such as referrers.
  void Login(const std::string& authenticator, const Json& credentials, const Json& addData, Callback callback);
  void LoginData(const Json& appendData, Callback callback);
  void WorldData(Callback callback);

  // ---- During a session
  void GetLinkedAccounts(Callback callback);
  void Link(const std::string& authenticator, const Json& credentials, Callback callback);
  void Unlink(const std::string& authenticator, const std::string& identityId, Callback callback);
  void AddUid(const std::string& authenticator, const Json& credentials, Callback callback);
  void SwitchUid(Id target, const std::string& authenticator, const Json& credentials, Callback callback);
  void ListUids(const std::string& authenticator, const Json& credentials, Callback callback);
  void UnlinkUID(Callback callback);
  void DeactivateUID(Callback callback);
  void CheckName(const std::string& name, Callback callback);
  void SetName(const std::string& name, bool assignUnique, Callback callback);
  void GetSupportUrl(Callback callback);
  void DebugSetSessionExpiry(int seconds, Callback callback);

 private:
  RequestPtr NewPost(std::string_view path) const;
  RequestPtr AddCredentials(RequestPtr request, const std::string& authenticator, const Json& credentials) const;
  // The private helpers return the request they are given or make, so that they can be nested.
  RequestPtr AddDeviceInfo(RequestPtr request) const;
  RequestPtr NewDataRequest(std::string_view path) const;
  void SendForSession(const RequestPtr& request, Callback callback);

  // Not owned; it also holds the session token for later requests.
  EndPoint& _endPoint;
  // Lacks the udid, which is added to a copy for each request.
  Json _deviceInfo;
  const Json _benchmarkInfo;
};

}  // namespace Hux::Zentro
