/*
 * Checks which parts of the HUD a MenuState reports as visible, when MenuStore notifies its
 * listeners, and that flags can be read by name. The first test works on plain MenuState values.
 * The second uses the shared store, so it sets known values before it counts and resets the header
 * at the end.
 */
#include "client/ui/hud/MenuStore.h"

#include <gtest/gtest.h>

#include "engine/core/Enum.h"

namespace {

using Parts = HUDVisibilityFlags;
using Currencies = HUDCurrencyFlags;

TEST(MenuStore, PartIsVisibleIfRequestedAndAllowed) {
  struct Case {
    Parts allowed, wanted, asked;
    bool shows;
  };
  // A combined flag counts as set if one of its bits is, and request and permission are checked
  // separately. So WindowHeader passes with its Nav bit requested and its Bar bit allowed, while
  // WindowHeaderNav alone fails.
  for (const Case& it :
       {Case{Parts::Default, Parts::WindowHeader, Parts::WindowHeaderBar, true},
        Case{Parts::Default, Parts::WindowHeader, Parts::PlayerInfo, false},
        Case{Parts::Default, Parts::Default, Parts::None, false}, Case{Parts::None, Parts::Default, Parts::Chat, false},
        Case{Parts::WindowHeaderBar, Parts::WindowHeaderNav, Parts::WindowHeader, true},
        Case{Parts::WindowHeaderBar, Parts::WindowHeaderNav, Parts::WindowHeaderNav, false},
        Case{Parts::NUEOffRails, Parts::AvE, Parts::AvEDeckButton, true}}) {
    MenuState hud;
    hud.NUEVisibilityFlags = it.allowed;
    hud.HUDVisibilityFlags = it.wanted;
    EXPECT_EQ(hud.IsFlagSet(it.asked), it.shows) << engine::EnumName(it.allowed) << " " << engine::EnumName(it.asked);
  }
  MenuState hud;
  hud.HUDCurrencyFlags = Currencies::Region;
  EXPECT_FALSE(hud.IsFlagSet(Currencies::Shield));  // by default, the tutorial does not allow the shield
  hud.NUECurrencyFlags = Currencies::All;
  EXPECT_TRUE(hud.IsFlagSet(Currencies::Shield));
}

TEST(MenuStore, UnchangedFlagsNotifyNobody) {
  using ReactiveViewLayer::Dispatcher;
  MenuStore::EnsureInstance();
  // Sets the values that the unchanged actions below repeat. The listener is added afterwards, so
  // these two dispatches are not counted.
  Dispatcher::Dispatch(SetHUDVisibilityFlags{Parts::Default});
  Dispatcher::Dispatch(SetHUDHeaderState{});
  int changes = 0;
  const engine::Action<> count = [&] { ++changes; };
  MenuStore::Instance().onChanged += count;
  Dispatcher::Dispatch(SetHUDVisibilityFlags{Parts::Default});
  Dispatcher::Dispatch(SetWindowHeaderMode{WindowHeaderMode::Title, ""});
  EXPECT_EQ(changes, 0);
  // A full header state notifies even if it is equal to the last one, and the new mode is a real
  // change, which makes two.
  Dispatcher::Dispatch(SetHUDHeaderState{});
  Dispatcher::Dispatch(SetWindowHeaderMode{WindowHeaderMode::ChatModeTabs, ""});
  EXPECT_EQ(changes, 2);
  // The listener refers to the local counter, so it must be removed before the test ends.
  MenuStore::Instance().onChanged -= count;
  Dispatcher::Dispatch(SetHUDHeaderState{});
}

TEST(MenuStore, FlagsCanBeParsedByName) {
  EXPECT_EQ(engine::ParseEnum<Parts>("TitleNavigation, NUEMinimal"), Parts::TitleNavigation | Parts::NUEMinimal);
  EXPECT_EQ(engine::EnumName(Parts::ViewBaseOrWorld), "ViewBaseOrWorld");
  EXPECT_EQ(engine::ParseEnum<Currencies>("AvEKickOff"), Currencies::HC | Currencies::AvEC);
}

}  // namespace
