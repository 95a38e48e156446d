#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/WebRequest.h"

// Downloaded bundles by name and version, each in the file Directory()/NAME/VERSION. Whoever deletes such a folder
// only makes the next load download again.
namespace engine::bundle_cache {

std::string Directory();
std::vector<std::string> Versions(const std::string& name);  // those that are there

// The bundle at the address, out of the cache or downloaded into it. Its name is the last part of the address. Once the
// request is done, its Make<AssetBundle> gives the bundle.
std::shared_ptr<WebRequest> Load(const std::string& url, const std::string& version);
void Forget(const std::string& url, const std::string& version);  // what came turned out to be no bundle

}  // namespace engine::bundle_cache
