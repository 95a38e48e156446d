#pragma once

#include <memory>
#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

class AuthData;

enum class AuthenticatorQuality { Low = 0, Med = 1, High = 2 };  // how reliably it leads back to the player's account

// A way to sign in: with the device, or with an account of some service. Each callback runs once, now or later, on the
// main thread. Its first argument is an error or "".
class Authenticator {
 public:
  using Json = engine::Json;

  virtual ~Authenticator() = default;
  virtual std::string Name() const = 0;  // its name in the backend
  virtual AuthenticatorQuality Quality() const = 0;
  virtual bool IsLoggedIn() const = 0;  // whether the player is already signed in to the service

  virtual Json GetDataForInit() const { return {}; }  // sent with the first request to the backend; null: nothing
  // `initData` is the authenticator's part of the backend's first reply. The callback receives false if the
  // authenticator is not available.
  virtual void Init(const Json& initData, Action<const std::string&, bool> callback) = 0;
  // Gets the player's credentials; null if there are none, for example because the player declined. `silent`: must not
  // ask the player.
  virtual void Authenticate(bool silent, Action<const std::string&, const Json&> callback) = 0;
  virtual void Logout() {}

  // `record`: an identity, as stored by the backend.
  virtual std::shared_ptr<AuthData> GetAuthData(const Json& record) = 0;
};

using AuthenticatorType = std::unique_ptr<Authenticator> (*)();
template <class T>
std::unique_ptr<Authenticator> CreateAuthenticator() {
  return std::make_unique<T>();
}

// An identity of the player for one authenticator. Must not outlive the authenticator, which lives as long as the hub.
class AuthData {
 public:
  AuthData(const engine::Json& record, Zentro::Authenticator& authenticator);
  virtual ~AuthData() = default;
  bool operator==(const AuthData& other) const { return &_authenticator == &other._authenticator && _id == other._id; }

  Zentro::Authenticator& Authenticator() const { return _authenticator; }
  const std::string& Id() const { return _id; }
  const engine::Json& Data() const { return _data; }
  virtual std::string Name() const = 0;   // shown to the player
  virtual std::string Email() const = 0;  // empty if there is none
  std::string ToString() const;

 private:
  Zentro::Authenticator& _authenticator;
  const std::string _id;
  const engine::Json _data;
};

}  // namespace Hux::Zentro
