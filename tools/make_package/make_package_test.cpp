#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>

#include "client/assets/Assets.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/PackDriver.h"
#include "client/assets/vfs/ZipDriver.h"
#include "engine/assets/ContentTest.h"
#include "engine/assets/TextAsset.h"
#include "engine/assets/WebRequest.h"

namespace {

using namespace engine;
using namespace Hux::FileSystem;
using Hux::Assets;

// From the text that somebody writes to what the game loads.
TEST(MakePackageTest, TheGameFindsItsContentInThePackage) {
  OwnContent files;
  files.Write("text/Plain.txt", "plain");
  files.Write("assets/Films/Intro.txt", "a film");
  files.Write("textures/Star.png", "a picture");
  files.Write("bundles/Battle/text/Battle/Rules.txt", "be brave");
  files.Write("bundles/Battle/templates/Scenes/Field.json", "{}");
  files.Write("sprites/UI/drawing.svg", "");
  const TemporaryFolder target;
  const std::string tool = std::filesystem::path(files.packageData).parent_path() / "make_package";
  const std::string package = target.Path() + "/base.apk";
  ASSERT_EQ(std::system((tool + " " + package + " " + files.content.Path()).c_str()), 0);

  directories::SetPackageData(package);
  resources::Reload();
  World world;
  EXPECT_EQ(resources::Load<TextAsset>("plain")->Text(), "plain");
  EXPECT_EQ(resources::Find<TextAsset>("Battle/Rules"), nullptr);

  Manager manager;
  manager.GetDriver<ZipDriver>()->AddSearchPath(package, "textures/", SearchOrder::Last);
  PackDriver& packs = *manager.GetDriver<PackDriver>();
  const auto mount = packs.Mount("Content", "", SearchOrder::First);
  while (mount.IsRunning()) world.RunFrame();
  EXPECT_EQ(Assets::Load<TextAsset>("Battle/Rules")->Text(), "be brave");
  EXPECT_THAT(Assets::Scenes(), testing::ElementsAre("Field"));
  const auto textAt = [&](const std::string& name) {
    const auto request = manager.GetWWW(name, FindOptions::IgnoreCase | FindOptions::IgnoreExt);
    if (!request) return std::string("nowhere");
    request->Wait();
    return request->Text();
  };
  EXPECT_EQ(textAt("films/intro"), "a film");
  EXPECT_EQ(textAt("star"), "a picture");
  EXPECT_EQ(textAt("drawing"), "nowhere");
  EXPECT_EQ(files.TakeLog(), "");
}

}  // namespace
