#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Hux {

// How bundles are to be packed. The client only carries these.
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
  std::int32_t sharedBundleCountThreshold = 1;

  static void describe(auto& type) {
    type.field("bundleName", &BundleDefinition::bundleName);
    type.field("bundleTarget", &BundleDefinition::bundleTarget);
    type.field("bundleType", &BundleDefinition::bundleType);
    type.field("bundleFilterOverride", &BundleDefinition::bundleFilterOverride);
    type.field("bundleInApp", &BundleDefinition::bundleInApp);
    type.field("bundleDependencies", &BundleDefinition::bundleDependencies);
    type.field("bundleDependenciesRecursive", &BundleDefinition::bundleDependenciesRecursive);
    type.field("forcedAddressables", &BundleDefinition::forcedAddressables);
    type.field("sharedBundles", &BundleDefinition::sharedBundles);
    type.field("excludes", &BundleDefinition::excludes);
    type.field("sharedBundleCountThreshold", &BundleDefinition::sharedBundleCountThreshold);
  }
};

struct BundlePackingList {
  std::vector<BundleDefinition> bundleDefinitions;

  static void describe(auto& type) { type.field("bundleDefinitions", &BundlePackingList::bundleDefinitions); }
};

}  // namespace Hux
