#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/WebRequest.h"

// Downloaded bundles by name and version, each in the file Directory()/NAME/VERSION. It is safe to delete these
// folders: the next load downloads the bundle again.
namespace engine::bundle_cache {

std::string Directory();
std::vector<std::string> Versions(const std::string& name);  // versions in the cache

// Loads the bundle from the cache, or downloads it into the cache. Its name is the last part of the URL. Once the
// request is done, its Make<AssetBundle> returns the bundle.
std::shared_ptr<WebRequest> Load(const std::string& url, const std::string& version);
void Delete(const std::string& url, const std::string& version);  // removes a bundle, such as a damaged download

}  // namespace engine::bundle_cache
