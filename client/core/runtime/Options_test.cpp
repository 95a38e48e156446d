/*
 * Tests defaults, stored values and change notices of Options in one sequence, clearing the stored
 * keys first so that earlier values cannot interfere.
 */
#include "client/core/runtime/Options.h"

#include <gtest/gtest.h>

#include "client/core/data/SecurePrefs.h"

namespace Hux {
namespace {

TEST(Options, KeepWhatThePlayerChose) {
  SecurePrefs::DeleteKey({"sfx", "music", "units"});
  Options::defaultUnit = 1;
  EXPECT_EQ(Options::SFX(), 1);
  EXPECT_TRUE(Options::UseImperial());

  int changeCount = 0;
  const Action<> listener = [&] { ++changeCount; };
  Options::AddSettingsChanged(listener);
  Options::SetMusic(0.5f);
  Options::SetUseImperial(false);
  Options::RemoveSettingsChanged(listener);
  Options::SetUseImperial(false);
  // Counts SetMusic and the first SetUseImperial; the second one runs after the listener was
  // removed.
  EXPECT_EQ(changeCount, 2);
  EXPECT_EQ(Options::Music(), 0.5f);
  EXPECT_EQ(Options::SFX(), 1);
  EXPECT_FALSE(Options::UseImperial());
  Options::SetOption("units", 2);
  // Only 1 means imperial, so another nonzero value does not.
  EXPECT_FALSE(Options::UseImperial());
  // The default is shared by the whole program, so it is put back.
  Options::defaultUnit = 0;
}

}  // namespace
}  // namespace Hux
