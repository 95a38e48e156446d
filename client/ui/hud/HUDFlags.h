#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <utility>

#include "client/core/runtime/Flag.h"

// The parts of the HUD, one bit each, and presets for the screens of the game. The rules of the tutorial use the names
// of both.
enum class HUDVisibilityFlags : std::int64_t {
  None = 0,
  PlayerInfo = 0x1,
  Currency = 0x4,
  Chat = 0x8,
  QuestsButton = 0x10,
  UnlockedArmies = 0x20,
  LockedArmies = 0x40,
  WindowHeaderBar = 0x80,
  Other = 0x100,
  BuildUI = 0x200,
  ViewBaseOrWorld = 0x400,  // the button that leads from the base to the world and back
  Store = 0x800,
  DailiesButton = 0x1000,
  CommandersButton = 0x2000,
  LogButton = 0x4000,
  BuildingImageUI = 0x8000,
  AllianceButton = 0x1'0000,
  BlurBackground = 0x2'0000,
  StaticBackgroundA = 0x4'0000,
  WindowHeaderNav = 0x8'0000,  // the back and close buttons of the header
  Bookmarks = 0x10'0000,
  ArmyCount = 0x20'0000,
  ArmyRentals = 0x40'0000,
  BuildQueue = 0x80'0000,
  HuntOverlay = 0x100'0000,
  SystemMessage = 0x200'0000,
  Settings = 0x400'0000,
  BattleDetails = 0x800'0000,
  LockPicks = 0x1000'0000,
  RalliesButton = 0x2000'0000,
  NUEBaseWorldBG = 0x4000'0000,
  AvEBuffsButton = 0x8000'0000,
  PersistentTickerUI = 0x1'0000'0000,
  AvEDeckButton = 0x2'0000'0000,
  AvEOverviewButton = 0x4'0000'0000,
  ChaseScore = 0x8'0000'0000,
  AvEButton = 0x10'0000'0000,
  ReplaySpeedButton = 0x20'0000'0000,
  StaticBackgroundAvE = 0x40'0000'0000,
  TitleNavigation = 0x80'0000'0000,  // the arrows beside the title

  WindowHeader = WindowHeaderBar | WindowHeaderNav,
  MinimalNoBlur = WindowHeader | Currency | Chat,
  MiniChatButtons = ViewBaseOrWorld | DailiesButton | AllianceButton | RalliesButton | NUEBaseWorldBG | AvEButton,
  Minimal_Base = MinimalNoBlur | MiniChatButtons,
  Minimal = Minimal_Base | BlurBackground,
  Minimal_A = Minimal_Base | StaticBackgroundA,
  AvEKickOff = Minimal_Base | StaticBackgroundAvE,
  Sidebar = QuestsButton | BuildUI | Store | CommandersButton | LogButton | Bookmarks | Settings,
  Overview = ViewBaseOrWorld,
  Combat = ViewBaseOrWorld | BattleDetails,
  CombatEnd = ViewBaseOrWorld,
  AllArmies = UnlockedArmies | LockedArmies | ArmyRentals | BattleDetails,
  NUEMinimal = WindowHeader | BlurBackground | StaticBackgroundA | NUEBaseWorldBG,
  // All bits except these, including bits without a name.
  NUEOffRails = ~(QuestsButton | LockedArmies | DailiesButton | Bookmarks | ArmyRentals | RalliesButton | AvEButton),
  Default =
      0xFF'FFFF'FFFF & ~(0x2 | WindowHeader | BlurBackground | StaticBackgroundA | AvEBuffsButton | AvEDeckButton |
                         AvEOverviewButton | ReplaySpeedButton | StaticBackgroundAvE | TitleNavigation),
  AvE_Preview = Other | SystemMessage | NUEBaseWorldBG | AvEOverviewButton,
  AvE_ViewOnly = AvE_Preview | PlayerInfo | Chat | ViewBaseOrWorld | DailiesButton | AllianceButton | BattleDetails |
                 RalliesButton,
  AvE = AvE_ViewOnly | Currency | Settings | AvEBuffsButton | AvEDeckButton,
  Campaign = Currency | Chat | WindowHeaderBar | ViewBaseOrWorld | AllianceButton | BlurBackground | BattleDetails |
             RalliesButton | NUEBaseWorldBG | AvEButton,
  CampaignBattleOverview = Campaign | WindowHeaderNav,
};

// The currencies that the HUD shows, one bit each.
enum class HUDCurrencyFlags : std::int32_t {
  None = 0,
  HC = 1,
  SC = 2,
  AC = 4,
  PvP = 8,
  CPvP = 16,
  Rally = 32,
  Camp = 64,
  PvE = 128,
  AvEAP = 256,
  AvEC = 512,
  Shield = 1024,

  Minimal = HC | SC,
  Store_Offers = Minimal,
  Store_DailyDeals = Minimal,
  Store_Recruit = Minimal,
  Store_Item = Minimal,
  Store_Honor = HC | PvP,
  Store_Social = HC | AC | CPvP,
  Store_Currency = HC,
  Store_Campaign = HC | Camp,
  Campaign = HC | Camp,
  AvE = HC | AvEAP,
  AvEKickOff = HC | AvEC,
  AvEJoinOrContinue = HC | AvEAP | AvEC,
  Default = HC | SC | CPvP | PvE,
  Region = Default | Shield,
  World = Default | Shield,
  AllianceInfo = HC | AC | AvEC,
  All = 2047,
};

constexpr HUDVisibilityFlags operator|(HUDVisibilityFlags a, HUDVisibilityFlags b) { return Hux::Flag::Set(a, b); }
constexpr HUDCurrencyFlags operator|(HUDCurrencyFlags a, HUDCurrencyFlags b) { return Hux::Flag::Set(a, b); }

std::span<const std::pair<std::string_view, HUDVisibilityFlags>> EnumNames(HUDVisibilityFlags);
std::span<const std::pair<std::string_view, HUDCurrencyFlags>> EnumNames(HUDCurrencyFlags);

// The currencies of HUDCurrencyFlags as a list, in the order of their bits.
enum class HUDCurrencyType { HC, SC, AC, PvP, CPvP, Rally, Camp, PvE, AvEAP, AvEC, Shield, Count };
constexpr HUDCurrencyFlags FlagOf(HUDCurrencyType type) {
  return static_cast<HUDCurrencyFlags>(1 << static_cast<int>(type));
}

// What the middle of the header shows.
enum class WindowHeaderMode { Title, ChatModeTabs };
