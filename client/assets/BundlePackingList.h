/*
 * Holds the packing instructions for bundles as plain records that the serialization code reads
 * and writes through `describe`.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Hux {

// Instructions for packing bundles. The client only stores them.
struct BundleDefinition {
  std::string bundleName;
  std::string bundleTarget;
  std::string bundleType;
  std::string bundleFilterOverride;
  bool bundleInApp = false;
  bool bundleDependencies = false;
  bool bundleDependenciesRecursive = false;
  std::vector<std::string> forcedAddressables;
  std::vector<std::string> sharedBundles;
  std::vector<std::string> excludes;
  // Stays 1 if the JSON has no such field, as reading leaves missing fields alone.
  std::int32_t sharedBundleCountThreshold = 1;

  // A new field must be added here too, or it is neither read nor written. The JSON keys equal the
  // member names, so renaming a member changes the format.
  static void describe(auto& type) {
    Fields<&BundleDefinition::bundleName, &BundleDefinition::bundleTarget, &BundleDefinition::bundleType,
           &BundleDefinition::bundleFilterOverride, &BundleDefinition::bundleInApp,
           &BundleDefinition::bundleDependencies, &BundleDefinition::bundleDependenciesRecursive,
           &BundleDefinition::forcedAddressables, &BundleDefinition::sharedBundles, &BundleDefinition::excludes,
           &BundleDefinition::sharedBundleCountThreshold>(type);
  }
};

struct BundlePackingList {
  std::vector<BundleDefinition> bundleDefinitions;

  static void describe(auto& type) { Fields<&BundlePackingList::bundleDefinitions>(type); }
};

}  // namespace Hux
