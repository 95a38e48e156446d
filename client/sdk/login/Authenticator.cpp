/*
 * Reads the id and the service's own data out of a stored identity, and describes it for logs
 * through the virtual Name() and Email() of the concrete type.
 */
#include "client/sdk/login/Authenticator.h"

#include "client/core/data/Dot.h"
#include "engine/core/Format.h"

namespace Hux::Zentro {

AuthData::AuthData(const engine::Json& record, Zentro::Authenticator& authenticator)
    : _authenticator(authenticator), _id(Dot::String("id", record)), _data(record["data"]) {}

std::string AuthData::ToString() const {
  return engine::Format("[AuthData: Authenticator={0}, LoggedIn={1}, Id={2}, Name={3}, Email={4}]",
                        _authenticator.Name(), _authenticator.IsLoggedIn(), _id, Name(), Email());
}

}  // namespace Hux::Zentro
