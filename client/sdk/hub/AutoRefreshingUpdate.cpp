#include "client/sdk/hub/AutoRefreshingUpdate.h"

#include "client/core/data/Dot.h"
#include "engine/core/Format.h"

namespace Hux::Zentro {

AutoRefreshingUpdate::AutoRefreshingUpdate(const engine::Json& table)
    : Name(Dot::String("name", table)),
      Error(Dot::String("err", table)),
      CheckHash(Dot::String("check", table)),
      NextRefresh(Dot::Integer("refresh", table, kNoRefreshTime)),
      Data(table[Name].IsTable() ? table[Name] : engine::Json::Table()),
      UseCache(Dot::Bool("cache", table)) {}

AutoRefreshingUpdate::AutoRefreshingUpdate(const std::string& name, const engine::Json& reply)
    : AutoRefreshingUpdate(reply) {
  Name = name;
  Error = CheckHash.empty() ? "nocheck" : NextRefresh == kNoRefreshTime ? "norefresh" : "";
  Data = Error.empty() && reply[name].IsTable() ? reply[name] : engine::Json::Table();
}

std::string AutoRefreshingUpdate::ToString() const {
  return engine::Format("Name:{0} Valid:{1}, Error:{2} Hash:{3} Next:{4} Data:{5}", Name, IsValid(), Error, CheckHash,
                        NextRefresh, !Data.IsNull());
}

}  // namespace Hux::Zentro
