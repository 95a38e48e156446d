/*
 * Turns the backend's reply into a record, parsing the text of each list as JSON of its own.
 */
#include "client/rules/world/ContinentData.h"

#include "engine/core/Class.h"

namespace WorldShared {

PrepareContinentContextData PrepareContinentContextData::Read(const engine::Json& data) {
  PrepareContinentContextData contextData;
  contextData.cid = data["cid"].Text();
  contextData.mapId = data["mapId"].Text();
  const auto readText = [&]<class T>(std::string_view name, T& list) {
    list = engine::ReadRecordText<T>(data[name].Text(), name);
    // JSON nulls become null pointers, which users of the lists need not expect.
    std::erase(list, nullptr);
  };
  readText("userEntities", contextData.userEntities);
  readText("activeRallies", contextData.activeRallies);
  return contextData;
}

}  // namespace WorldShared
