#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Hux {

// One bundle that can be downloaded, as "bundles.manifest" lists it.
struct BundleManifestEntry {
  std::string location;  // URL, or a path on the remote bundle server if it starts with "s3"
  std::string name;
  std::vector<std::string> addressables;   // asset addresses; the first bundle that lists an address provides it
  std::vector<std::string> databaseables;  // either empty, or one value for each addressable
  std::int64_t size = 0;                   // in bytes
  std::vector<std::string> dependencies;

  static void describe(auto& type) {
    Fields<&BundleManifestEntry::location, &BundleManifestEntry::name, &BundleManifestEntry::addressables,
           &BundleManifestEntry::databaseables, &BundleManifestEntry::size, &BundleManifestEntry::dependencies>(type);
  }
};

struct BundleManifest {
  std::vector<BundleManifestEntry> bundles;
  std::vector<std::string> files;

  static void describe(auto& type) { Fields<&BundleManifest::bundles, &BundleManifest::files>(type); }
};

}  // namespace Hux
