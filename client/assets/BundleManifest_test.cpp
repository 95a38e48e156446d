/*
 * Checks that manifests and packing lists are converted between JSON and records by field name.
 */
#include "client/assets/BundleManifest.h"

#include <gtest/gtest.h>

#include "client/assets/BundlePackingList.h"
#include "client/core/data/JSON.h"
#include "client/core/data/Serialization.h"

namespace Hux {
namespace {

TEST(BundleManifest, IsReadAndWrittenByFieldNames) {
  // The fields are in the order in which `describe` lists them, because the written JSON is
  // compared with this text as a whole. The size doesn't fit in 32 bits, so it would expose a
  // narrower type.
  const std::string text = R"({"bundles":[{"location":"s3/ui.bundle","name":"ui","addressables":["UI/Star","UI/Moon"],)"
                           R"("databaseables":["1","2"],"size":5000000000,"dependencies":["common"]}],"files":["a"]})";
  BundleManifest manifest;
  ASSERT_TRUE(Serialization::Deserialize(JSON::Parse(text), manifest));
  EXPECT_EQ(manifest.bundles.at(0).size, 5000000000);
  EXPECT_EQ(manifest.bundles.at(0).addressables.at(1), "UI/Moon");
  EXPECT_EQ(JSON::Stringify(Serialization::Serialize(manifest)), text);
}

TEST(BundlePackingList, MissingFieldsKeepDefaults) {
  BundlePackingList list;
  const char* text = R"({"bundleDefinitions":[{"bundleName":"ui","bundleInApp":true,"excludes":["Test"]}]})";
  ASSERT_TRUE(Serialization::Deserialize(JSON::Parse(text), list));
  const BundleDefinition& definition = list.bundleDefinitions.at(0);
  EXPECT_TRUE(definition.bundleInApp);
  EXPECT_EQ(definition.excludes, std::vector<std::string>{"Test"});
  // The JSON leaves this field out, so the initial value from the struct must survive.
  EXPECT_EQ(definition.sharedBundleCountThreshold, 1);
}

}  // namespace
}  // namespace Hux
