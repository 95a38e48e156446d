#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/ui/hud/NotificationJewel.h"
#include "engine/core/Json.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

struct TabInfo;

// How a row of tabs looks: as buttons with gaps, or as one bar.
enum class TabsStyle { HorizontalButtons, HorizontalBar };

// One tab, of the template UI/SharedComponents/Widgets/ui_tab_01_pre. TabsWidget makes a row of them.
class NoxTab : public engine::Component {
 public:
  enum class Mode { OneLine, OneLineWithIcon };
  enum class BannerStyle { None, FirstTimeReward, Completed };  // shown over a corner of the tab
  using Style = TabsStyle;

  static constexpr int MinSize = 40, LabelBuffer = 4, IconMargin = 8;

  void Initialize(const TabInfo& info, int wid, int hei, int fontSize, Style style);
  const TabInfo& Info() const { return *m_info; }
  bool Visible() const { return m_isVisible; }  // a change takes effect with TabsWidget::Reposition
  void SetVisible(bool visible) { m_isVisible = visible; }

  void SetText(const std::string& str);
  void SetFontSize(int size);
  void SetSelected(bool selected);
  void SetDimensions(int wid, int hei);
  void SetStyle(Style style);
  void ShowBadge() { Badge->SetRendering(true); }
  void HideBadge() { Badge->SetRendering(false); }
  void UpdateDividerVis(bool isFirst);
  void UpdateBanner();
  engine::SceneObject& GetFace() const { return *Face; }  // all visible parts; moves while the tab is pressed

  static void describe(auto& type) {
    Fields<&NoxTab::Container, &NoxTab::Face, &NoxTab::OneLine, &NoxTab::LabelSelected, &NoxTab::LabelUnselected,
           &NoxTab::OneLineWithIcon, &NoxTab::LabelSelectedWithIcon, &NoxTab::LabelUnselectedWithIcon,
           &NoxTab::OneLineIcon, &NoxTab::TabUnselected, &NoxTab::TabSelected, &NoxTab::DropShadow, &NoxTab::Badge,
           &NoxTab::DividerLeft, &NoxTab::DividerRight, &NoxTab::Flare, &NoxTab::Banners, &NoxTab::DropShadowOffset>(
        type);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  bool HasIcon() const;
  toolkit::Label& SelectedLabel() const { return HasIcon() ? *LabelSelectedWithIcon : *LabelSelected; }
  toolkit::Label& UnselectedLabel() const { return HasIcon() ? *LabelUnselectedWithIcon : *LabelUnselected; }
  void SetMode(int wid);

  Ref<engine::SceneObject> Face;
  Ref<toolkit::Widget> Container, OneLine, OneLineWithIcon;
  Ref<toolkit::Label> LabelSelected, LabelUnselected, LabelSelectedWithIcon, LabelUnselectedWithIcon;
  Ref<toolkit::Sprite> OneLineIcon, TabUnselected, TabSelected, DropShadow, Badge, DividerLeft, DividerRight, Flare;
  std::vector<Ref<toolkit::Widget>> Banners;  // by BannerStyle, without None
  engine::Vector3 DropShadowOffset{3, -5, 0};

  std::shared_ptr<const TabInfo> m_info;
  Style m_style = Style::HorizontalButtons;
  int m_width = 0, m_height = 0;
  bool m_isVisible = true;
};

// What a tab shows, and what it stands for.
struct TabInfo {
  TabInfo() = default;
  TabInfo(std::string id, std::string title, NoxTab::Mode tabMode = NoxTab::Mode::OneLine, std::string spriteName = {},
          NoxTab::BannerStyle bannerStyle = NoxTab::BannerStyle::None)
      : id(std::move(id)),
        title(std::move(title)),
        spriteName(std::move(spriteName)),
        bannerStyle(bannerStyle),
        tabMode(tabMode) {}

  engine::Json data;  // any data that the screen attaches to the tab
  int index = 0;      // position in the row; set by TabsWidget
  std::string id, title, spriteName;
  NoxTab::BannerStyle bannerStyle = NoxTab::BannerStyle::None;
  std::optional<NotificationJewel::DisplayValue> notificationJewel;
  NoxTab::Mode tabMode = NoxTab::Mode::OneLine;
};
