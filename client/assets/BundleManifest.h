#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Hux {

// One bundle that can be downloaded, as "bundles.manifest" lists it.
struct BundleManifestEntry {
  std::string location;  // below the remote bundle server when it begins with "s3"; otherwise the whole address
  std::string name;
  std::vector<std::string> addressables;   // the assets that it holds; the first bundle that lists one owns it
  std::vector<std::string> databaseables;  // unless it is empty: a value for each of them
  std::int64_t size = 0;                   // in bytes
  std::vector<std::string> dependencies;

  static void describe(auto& type) {
    type.field("location", &BundleManifestEntry::location);
    type.field("name", &BundleManifestEntry::name);
    type.field("addressables", &BundleManifestEntry::addressables);
    type.field("databaseables", &BundleManifestEntry::databaseables);
    type.field("size", &BundleManifestEntry::size);
    type.field("dependencies", &BundleManifestEntry::dependencies);
  }
};

struct BundleManifest {
  std::vector<BundleManifestEntry> bundles;
  std::vector<std::string> files;

  static void describe(auto& type) {
    type.field("bundles", &BundleManifest::bundles);
    type.field("files", &BundleManifest::files);
  }
};

}  // namespace Hux
