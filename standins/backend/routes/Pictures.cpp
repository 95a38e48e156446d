/*
 * Lists the pictures in one folder of the package and condenses their names and contents into the
 * version that PicturesUrl puts into their address.
 */
#include "standins/backend/routes/Pictures.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Digest.h"
#include "client/core/data/Encoding.h"
#include "engine/core/Text.h"

namespace standins {

void Pictures::Load(Call& call) {
  constexpr std::string_view kFolder = "textures/KeyArt/";
  if (!version.empty()) return;  // the package never changes
  names.clear();                 // an earlier attempt may have failed halfway
  for (const std::string& file : call.package.List()) {
    if (file.starts_with(kFolder)) names.push_back(file.substr(kFolder.size()));
  }
  // The digest depends on the order of its input, so the same pictures need a fixed order to get
  // the same version.
  std::ranges::sort(names);
  Hux::Digest digest = Hux::Digest::MD5();
  for (const std::string& name : names) {
    digest.Update(engine::AsBytes(name)).Update(call.package.Read(std::string(kFolder) + name));
  }
  // Set last, because a version that is not empty marks the list as complete.
  version = engine::ToLower(Hux::Encoding::ToHexString(digest.Final()));
}

std::string PicturesUrl(Call& call) { return fmt::format("{}/art/{}", call.url, call.Get<Pictures>().version); }

}  // namespace standins
