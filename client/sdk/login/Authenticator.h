#pragma once

#include <memory>
#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

class AuthData;

enum class AuthenticatorQuality { Low = 0, Med = 1, High = 2 };  // how firmly it holds on to an account

// A way to sign in: with the device, or with an account of some service. Each callback runs once, now or later, on the
// main thread. Its first argument is an error or "".
class Authenticator {
 public:
  using Json = engine::Json;

  virtual ~Authenticator() = default;
  virtual std::string Name() const = 0;  // by which the backend knows it
  virtual AuthenticatorQuality Quality() const = 0;
  virtual bool IsLoggedIn() const = 0;  // whether the service knows the player already, without asking

  virtual Json GetDataForInit() const { return {}; }  // sent with the first request to the backend; null: nothing
  // `initData` is its part of the backend's first reply. The callback gets false if it cannot be used here.
  virtual void Init(const Json& initData, Action<const std::string&, bool> callback) = 0;
  // Gets the player's credentials; null if there are none, for example because the player declined. `silent`: must not
  // ask the player.
  virtual void Authenticate(bool silent, Action<const std::string&, const Json&> callback) = 0;
  virtual void Logout() {}

  virtual std::shared_ptr<AuthData> GetAuthData(const Json& record) = 0;  // of an identity, as recorded by the backend
};

using AuthenticatorType = std::unique_ptr<Authenticator> (*)();
template <class T>
std::unique_ptr<Authenticator> AuthenticatorOf() {
  return std::make_unique<T>();
}

// An identity of the player for one of these. Must not outlive its authenticator, which lives as long as the hub.
class AuthData {
 public:
  AuthData(const engine::Json& record, Zentro::Authenticator& authenticator);
  virtual ~AuthData() = default;
  bool operator==(const AuthData& other) const { return &_authenticator == &other._authenticator && _id == other._id; }

  Zentro::Authenticator& Authenticator() const { return _authenticator; }
  const std::string& Id() const { return _id; }
  const engine::Json& Data() const { return _data; }
  virtual std::string Name() const = 0;   // for the player
  virtual std::string Email() const = 0;  // empty when there is none

 private:
  Zentro::Authenticator& _authenticator;
  const std::string _id;
  const engine::Json _data;
};

}  // namespace Hux::Zentro
