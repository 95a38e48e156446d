/*
 * Plays through the start of two games at once, where the second writes its identifier after the
 * first has read the preferences.
 */
#include "client/sdk/login/Device.h"

#include <gtest/gtest.h>

#include "engine/core/AtomicFile.h"
#include "engine/platform/Directories.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {
namespace {

TEST(Device, GamesThatStartTogetherShareTheirIdentifier) {
  engine::preferences::DeleteAll();
  // Saves the deletion now, as saving it later could overwrite the file written below.
  engine::preferences::SaveNow();
  engine::WriteFile(engine::directories::Persistent() + "/preferences.json",  // as another instance of the game would
                    engine::AsBytes(R"({"texts": {"udid": "theirs"}})"));
  EXPECT_EQ(Device::UniqueIdentifier(), "theirs");
}

}  // namespace
}  // namespace Hux::Zentro
