/*
 * Pairs the flags and presets of the HUD with their names, as data for turning names into flags
 * and flags into names. Both overloads of EnumNames work alike: the type of the argument picks the
 * table, and the result is a view of it. The tutorial's rules use these names, so renaming an
 * entry breaks the rules that still hold the old name.
 */
#include "client/ui/hud/HUDFlags.h"

#include <array>

// The value of the argument is ignored; it has no name because only its type matters, for choosing
// the overload.
std::span<const std::pair<std::string_view, HUDVisibilityFlags>> EnumNames(HUDVisibilityFlags) {
  using enum HUDVisibilityFlags;
  // Static storage keeps the table alive after the return, as the span only points into it.
  // ViewBaseOrWorld, Overview and CombatEnd share the value 0x400, so ViewBaseOrWorld stands ahead
  // of the other two; the test of MenuStore expects that name for the value.
  static constexpr auto names = std::to_array<std::pair<std::string_view, HUDVisibilityFlags>>({
      {"NUEOffRails", NUEOffRails}, {"None", None}, {"PlayerInfo", PlayerInfo}, {"Currency", Currency}, {"Chat", Chat},
      {"QuestsButton", QuestsButton}, {"UnlockedArmies", UnlockedArmies}, {"LockedArmies", LockedArmies},
      {"WindowHeaderBar", WindowHeaderBar}, {"Other", Other}, {"BuildUI", BuildUI},
      {"ViewBaseOrWorld", ViewBaseOrWorld}, {"Overview", Overview}, {"CombatEnd", CombatEnd}, {"Store", Store},
      {"DailiesButton", DailiesButton}, {"CommandersButton", CommandersButton}, {"LogButton", LogButton},
      {"BuildingImageUI", BuildingImageUI}, {"AllianceButton", AllianceButton}, {"BlurBackground", BlurBackground},
      {"StaticBackgroundA", StaticBackgroundA}, {"WindowHeaderNav", WindowHeaderNav}, {"WindowHeader", WindowHeader},
      {"MinimalNoBlur", MinimalNoBlur}, {"Bookmarks", Bookmarks}, {"ArmyCount", ArmyCount},
      {"ArmyRentals", ArmyRentals}, {"BuildQueue", BuildQueue}, {"HuntOverlay", HuntOverlay},
      {"SystemMessage", SystemMessage}, {"Settings", Settings}, {"Sidebar", Sidebar}, {"BattleDetails", BattleDetails},
      {"Combat", Combat}, {"AllArmies", AllArmies}, {"LockPicks", LockPicks}, {"RalliesButton", RalliesButton},
      {"NUEBaseWorldBG", NUEBaseWorldBG}, {"NUEMinimal", NUEMinimal}, {"AvEBuffsButton", AvEBuffsButton},
      {"PersistentTickerUI", PersistentTickerUI}, {"AvEDeckButton", AvEDeckButton},
      {"AvEOverviewButton", AvEOverviewButton}, {"AvE_Preview", AvE_Preview}, {"AvE_ViewOnly", AvE_ViewOnly},
      {"AvE", AvE}, {"ChaseScore", ChaseScore}, {"AvEButton", AvEButton}, {"MiniChatButtons", MiniChatButtons},
      {"Minimal_Base", Minimal_Base}, {"Minimal", Minimal}, {"Minimal_A", Minimal_A}, {"Campaign", Campaign},
      {"CampaignBattleOverview", CampaignBattleOverview}, {"Default", Default},
      {"ReplaySpeedButton", ReplaySpeedButton}, {"StaticBackgroundAvE", StaticBackgroundAvE},
      {"AvEKickOff", AvEKickOff}, {"TitleNavigation", TitleNavigation},
  });
  return names;
}

std::span<const std::pair<std::string_view, HUDCurrencyFlags>> EnumNames(HUDCurrencyFlags) {
  using enum HUDCurrencyFlags;
  // Presets can be equal here too: HC and Store_Currency are both 1, Minimal and four presets of
  // the store are 3, Region and World are both 1171. A name can therefore not always be recovered
  // from its value.
  static constexpr auto names = std::to_array<std::pair<std::string_view, HUDCurrencyFlags>>({
      {"None", None}, {"HC", HC}, {"Store_Currency", Store_Currency}, {"SC", SC}, {"Minimal", Minimal},
      {"Store_Offers", Store_Offers}, {"Store_DailyDeals", Store_DailyDeals}, {"Store_Recruit", Store_Recruit},
      {"Store_Item", Store_Item}, {"AC", AC}, {"PvP", PvP}, {"Store_Honor", Store_Honor}, {"CPvP", CPvP},
      {"Store_Social", Store_Social}, {"Rally", Rally}, {"Camp", Camp}, {"Store_Campaign", Store_Campaign},
      {"Campaign", Campaign}, {"PvE", PvE}, {"Default", Default}, {"AvEAP", AvEAP}, {"AvE", AvE}, {"AvEC", AvEC},
      {"AvEKickOff", AvEKickOff}, {"AllianceInfo", AllianceInfo}, {"AvEJoinOrContinue", AvEJoinOrContinue},
      {"Shield", Shield}, {"Region", Region}, {"World", World}, {"All", All},
  });
  return names;
}
