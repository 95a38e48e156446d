#include "client/rules/world/ContinentData.h"

#include "engine/core/Class.h"

namespace WorldShared {

PrepareContinentContextData PrepareContinentContextData::Read(const engine::Json& data) {
  PrepareContinentContextData read;
  read.cid = data["cid"].Text();
  read.mapId = data["mapId"].Text();
  const auto readText = [&]<class T>(std::string_view name, T& list) {
    list = engine::ReadRecordText<T>(data[name].Text(), name);
    std::erase(list, nullptr);
  };
  readText("userEntities", read.userEntities);
  readText("activeRallies", read.activeRallies);
  return read;
}

}  // namespace WorldShared
