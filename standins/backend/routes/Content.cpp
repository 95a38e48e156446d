/*
 * Answers the data route "odr" with a single build, which joins the client's change list number
 * with the archives from the published manifest.
 */
#include "client/core/runtime/Version.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"

namespace standins {
namespace {

using engine::Json;

// Lists the archives that clients download while they run. tools/make_package publishes them.
void SendContentList(Call& call) {
  // Leaves the result without "odr", so that AllRouteData omits this part altogether.
  if (!call.backend.Settings().hasContent) return;
  const engine::Bytes manifest = call.backend.Downloads().Read("manifest.json");
  Json wads = Json::List();
  for (const Json& published : engine::ReadJson(engine::AsText(manifest)).value.Items()) {
    Json wad = published;
    // The manifest's addresses are relative to the content folder; clients get them complete.
    wad.Set("url", call.backend.Url() + "/content/" + std::string(wad["url"].Text()));
    wads.Append(wad);
  }
  const Json build = Json::Table({{"cl", Hux::Version::GetChangeList()}, {"manifest", wads}});
  call.result.Set("odr", Json::Table({{"build", Json::List({build})}}));
}

const Routes routes({{"DATA odr", SendContentList}});

}  // namespace
}  // namespace standins
