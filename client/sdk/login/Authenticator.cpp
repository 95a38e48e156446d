#include "client/sdk/login/Authenticator.h"

#include "client/core/data/Dot.h"

namespace Hux::Zentro {

AuthData::AuthData(const engine::Json& record, Zentro::Authenticator& authenticator)
    : _authenticator(authenticator), _id(Dot::String("id", record)), _data(record["data"]) {}

}  // namespace Hux::Zentro
