/*
 * Answers lookups of on-demand files with the URL that ODRLink gives, and collects the tags of
 * packs without duplicates, in the order they arrive.
 */
#include "client/assets/vfs/OdrDriver.h"

#include "client/assets/ODRLink.h"
#include "client/assets/vfs/Manager.h"
#include "engine/core/Find.h"

namespace Hux::FileSystem {

bool OdrDriver::Exists(const std::string& filename, std::string& url, FindOptions /*options*/) {
  // Without an ODRLink, no file exists.
  url = ODRLink::Instance() ? ODRLink::Instance()->GetUrl(Manager::StripScheme(filename)) : "";
  return !url.empty();
}

void OdrDriver::AddTags(const std::vector<std::string>& tags) {
  for (const std::string& tag : tags) {
    if (!engine::Contains(_tags, tag)) _tags.push_back(tag);
  }
}

}  // namespace Hux::FileSystem
