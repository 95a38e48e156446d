/*
 * Loads and parses the asset, then filters its entries in their order; a missing asset and an
 * empty one are reported alike.
 */
#include "client/ui/text/ConfigList.h"

#include "client/core/data/JSON.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Log.h"

namespace Hux::UI {

std::optional<std::vector<engine::Json>> ReadConfigList(std::string_view reader, const std::string& path) {
  const auto* file = engine::resources::Find<engine::TextAsset>(path);
  if (!file || file->Text().empty()) {
    engine::log::Error("{} > Could not find config file at path '{}'", reader, path);
    return {};
  }
  const engine::Json list = JSON::Parse(file->Text());
  if (!list.IsList()) {
    engine::log::Error("{} > Parse JSON at path '{}'", reader, path);
    return {};
  }
  std::vector<engine::Json> entries;
  for (const engine::Json& entry : list.Items()) {
    // Other entries are dropped without a message, so a list without tables gives an empty vector,
    // not std::nullopt.
    if (entry.IsTable()) entries.push_back(entry);
  }
  return entries;
}

}  // namespace Hux::UI
