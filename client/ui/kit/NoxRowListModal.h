/*
 * Declares a modal that shows rows of text as a table, and the component for one such row. The
 * caller hands over all rows together, in an InitInfo or as the arguments of Open, and the first
 * of them serves as the header. Each row component is given its index, its RowData and whether it
 * is selected, and holds one background color each for header, selected, odd and even rows.
 */
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "client/ui/kit/NoxModal.h"
#include "client/ui/window/WindowInfo.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A table with a description and one to three values in each row.
class NoxRowListModal : public NoxModal {
 public:
  struct RowData {
    // Wraps the single value in a list of one, so that such a row has the same form as the others
    // and suits numColumns = 1.
    RowData(std::string description, std::string value)
        : description(std::move(description)), values{std::move(value)} {}
    RowData(std::string description, std::vector<std::string> values)
        : description(std::move(description)), values(std::move(values)) {}

    std::string description;
    std::vector<std::string> values;
  };
  struct InitInfo {
    std::string title, subTitle;
    std::vector<RowData> rowData;  // the first is the header
    // The description is not counted: with 2, a row has three texts.
    std::int32_t numColumns = 1;   // number of values in each row
    std::int32_t selectedIndex = 0;
    std::string infoText;
  };

  static Hux::WindowInfoPtr Open(const std::string& title, const std::string& subTitle, std::vector<RowData> rowData,
                                 std::int32_t numColumns, std::int32_t selectedIndex, const std::string& infoText = {});
  static Hux::WindowInfoPtr Init(const InitInfo& initInfo);

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&NoxRowListModal::Title, &NoxRowListModal::SubTitle, &NoxRowListModal::InfoText, &NoxRowListModal::HeaderRow,
           &NoxRowListModal::RowRoot, &NoxRowListModal::RowTable>(type);
  }

 private:
  void AddRows(const InitInfo& info);

  engine::Ref<toolkit::Label> Title, SubTitle, InfoText;
  engine::Ref<toolkit::Widget> HeaderRow, RowRoot, RowTable;
};

class NoxRowListItem : public engine::Component {
 public:
  static const char* GetPrefabPath(std::int32_t numColumns);  // template for rows with this number of values

  void Initialize(std::int32_t index, const NoxRowListModal::RowData& rowData, bool selected);
  void SetSelected(bool selected);
  void UpdateView();

  static void describe(auto& type) {
    Fields<&NoxRowListItem::BgColorHeader, &NoxRowListItem::BgColorSelected, &NoxRowListItem::BGColorOdd,
           &NoxRowListItem::BGColorEven, &NoxRowListItem::DescriptionLabel, &NoxRowListItem::Labels,
           &NoxRowListItem::Background>(type);
  }

 private:
  // With all four components at 0, BGColorEven is fully transparent by default, so even rows show
  // what lies behind them.
  engine::Color BgColorHeader{0, 0, 1, 1}, BgColorSelected{0, 1, 1, 1}, BGColorOdd{0.5f, 0.5f, 0.5f, 1},
      BGColorEven{0, 0, 0, 0};
  engine::Ref<toolkit::Label> DescriptionLabel;
  // A list because the number of values differs between templates; the description has its own
  // label, just as RowData keeps it apart from the values.
  std::vector<engine::Ref<toolkit::Label>> Labels;
  engine::Ref<toolkit::Sprite> Background;
  std::int32_t m_index = 0;
  bool m_selected = false;
};
