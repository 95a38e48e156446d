/*
 * Gives tests a way to make bundles in the content folder of the test and register them with the
 * shared AssetBundleManager.
 */
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "client/assets/AssetBundleManager.h"
#include "client/assets/vfs/Driver.h"
#include "engine/assets/ContentTest.h"
#include "engine/assets/TextAsset.h"
#include "engine/assets/Zip.h"
#include "engine/core/Await.h"

namespace Hux {

// For tests: creates bundles of text assets, and provides a driver for them.
struct BundleTest : engine::ContentTest {
  // Reports every file as absent. Tests can change the name and the remote flag through the
  // fields.
  struct DriverForTest : FileSystem::Driver {
    std::string name = "test";
    bool isRemote = false;
    std::string Name() const override { return name; }
    bool Remote() const override { return isRemote; }
    bool Exists(const std::string&, std::string&, FileSystem::FindOptions) override { return false; }
  };
  using Files = std::vector<std::pair<std::string, std::string>>;

  std::string UrlOf(const std::string& file) const { return "file://" + std::string(content.Path()) + "/" + file; }
  void WriteBundle(const std::string& file, const Files& files) { Write(file, engine::AsText(engine::Zip(files))); }
  // Creates and registers a bundle that contains a single text asset, "Texts/NAME".
  void AddBundle(const std::string& name, engine::Json entry = engine::Json::Table()) {
    // For the name "a" this writes "a.bundle" with the file "text/texts/a.txt", whose text is
    // "this is a".
    WriteBundle(name + ".bundle", {{"text/texts/" + name + ".txt", "this is " + name}});
    // Maps the asset's path to itself. This is set on the caller's entry, whose other values are
    // passed on to Register.
    entry.Set("paths", engine::Json::Table({{"texts/" + name, "texts/" + name}}));
    bundles.Register(name, UrlOf(name + ".bundle"), entry, &driver);
  }

  DriverForTest driver;
  AssetBundleManager& bundles = AssetBundleManager::Instance();
};

}  // namespace Hux
