/*
 * Logs in with fixed login data and checks how the manager resolves known, empty and unknown tags.
 */
#include "client/army/commanders/KeyArtManager.h"

#include "client/sdk/hub/FixedRepliesTest.h"

namespace Hux::Zentro {
namespace {

using KeyArtManagerTest = FixedRepliesTest;

TEST_F(KeyArtManagerTest, PicturesAreFoundByTag) {
  config.GameComponents = {CreateManager<KeyArtManager>};
  // Both entries use the same tag, to show that the later path wins.
  loginData =
      JSON::Parse(R"({"keyart": {"assets": [{"tag": "scout", "path": "old"}, {"tag": "scout", "path": "new"}]}})");
  Login();
  const KeyArtManager& art = KeyArtManager::Instance();
  EXPECT_EQ(art.GetPath("scout"), "new");
  EXPECT_EQ(art.GetPath(""), "");
  EXPECT_FALSE(art.IsValidTag("spy"));
  int refusals = 0;
  // No waiting is needed, because an unknown tag is refused during the call itself.
  art.LoadImage("spy", nullptr, [&](bool isLoaded, engine::Texture*) { refusals += !isLoaded; });
  EXPECT_EQ(refusals, 1);
}

}  // namespace
}  // namespace Hux::Zentro
