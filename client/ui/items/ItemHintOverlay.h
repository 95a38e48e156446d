#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/ui/kit/HintOverlay.h"

struct BuildingConfig;
struct ClanConfig;
struct DisplayableGood;
struct UnlocksConfig;

namespace Hux::Zentro {
struct Buff;
}

// Explains a good that a widget shows:
//
//   ItemHintOverlay::Add(*icon, *item, 0);
//
// A widget has at most one overlay. Adding another good replaces the first one, but keeps the overlay's other settings.
class ItemHintOverlay : public HintOverlay {
 public:
  static constexpr const char* m_prefabPath = "UI/SharedComponents/Widgets/ui_itemInfo_01_pre";

  bool ShowTitle = true, ShowDesc = true, ShowIcon = true;  // parts of the hint that appears while the widget is held

  static ItemHintOverlay& Add(toolkit::Widget& target, std::string_view templatePath, bool useTooltip = false,
                              bool hideCTA = false, bool hideIcon = false);
  // `overrideItemIconId`: a good whose icon is shown instead.
  static ItemHintOverlay& Add(toolkit::Widget& target, const DisplayableGood& good, std::int32_t requiredAmount,
                              bool useTooltip = false, std::string_view overrideItemIconId = {}, bool hideCTA = false,
                              bool hideIcon = false);
  static ItemHintOverlay& Add(toolkit::Widget& target, const Hux::Zentro::Buff& buff);
  static ItemHintOverlay& Add(toolkit::Widget& target, const BuildingConfig& building, bool useTooltip = false,
                              bool hideCTA = false, bool hideIcon = false);
  static ItemHintOverlay& Add(toolkit::Widget& target, const ClanConfig& clan, bool useTooltip = false,
                              bool hideCTA = false, bool hideIcon = false);
  static void Remove(toolkit::Widget& target) { RemoveFrom(target); }
  static ItemHintOverlay* Get(toolkit::Widget& target) {
    return target.Owner().GetInChildren<ItemHintOverlay>(engine::Inactive::Included);
  }

  void SetDescription(std::string_view description) { m_desc = description; }
  void SetHandleFind(bool canFind) { m_wantsFinder = canFind; }

  // Each of these sets what the overlay explains.
  void populate(const DisplayableGood& good, std::int32_t requiredAmount = 0, std::string_view overrideItemIconId = {});
  void populate(const Hux::Zentro::Buff& buff);
  void populate(const BuildingConfig& building);
  void populate(const UnlocksConfig& unlock);
  void populate(const ClanConfig& clan);

 protected:
  void SetHint() override;

 private:
  std::string m_title, m_desc, m_image;
};
