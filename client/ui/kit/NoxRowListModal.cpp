/*
 * Shows a table in a dialog. The data travels as an InitInfo through the window manager to
 * SetupWindow, which fills in the texts, moves the rows below the info text and creates one item
 * per entry. The number of columns selects both the dialog's template and the template of its
 * rows. Each item then picks its background from its index and whether it is selected.
 */
#include "client/ui/kit/NoxRowListModal.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/kernel/WylLogger.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "engine/assets/Resources.h"

REGISTER_CLASS(NoxRowListModal, NoxModal);
REGISTER_CLASS(NoxRowListItem, engine::Component);

using WylCommon::WylLogger;

Hux::WindowInfoPtr NoxRowListModal::Open(const std::string& title, const std::string& subTitle,
                                         std::vector<RowData> rowData, std::int32_t numColumns,
                                         std::int32_t selectedIndex, const std::string& infoText) {
  return Init({title, subTitle, std::move(rowData), numColumns, selectedIndex, infoText});
}

Hux::WindowInfoPtr NoxRowListModal::Init(const InitInfo& initInfo) {
  AudioClick::Play();
  const auto info = std::make_shared<Hux::WindowInitInfo>();
  info->sourceName = "NoxRowListModal.Open";
  info->data = initInfo;
  // The template's name ends in the number of columns, such as "NoxRowListModal2", so it differs
  // from the class name that NoxModal::Show would use.
  const std::string name = "NoxRowListModal" + std::to_string(initInfo.numColumns);
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), name, info);
}

void NoxRowListModal::SetupWindow() {
  if (!RowRoot) throw std::runtime_error("NoxRowListModal.SetupWindow RowRoot == null");
  if (!InfoText) throw std::runtime_error("NoxRowListModal.SetupWindow InfoText == null");
  const auto info = Window::InitData<InitInfo>();
  Title->SetText(info.title);
  SubTitle->SetText(info.subTitle);
  if (info.infoText.empty()) {
    // Without a height, the empty text takes no space in the calculation below.
    InfoText->SetDimensions(0, 0);
  } else {
    InfoText->SetText(info.infoText);
  }
  constexpr float kGap = 10;
  engine::Vector3 position = RowRoot->Owner().LocalPosition();
  // Puts the rows below the text: with the text at y = -100 and a height of 40, they start at -100
  // - 40 - 10 = -150.
  position.y = InfoText->Owner().LocalPosition().y - static_cast<float>(InfoText->Height()) - kGap;
  RowRoot->Owner().SetLocalPosition(position);
  RowRoot->UpdateAnchors();
  AddRows(info);
  InitBackground();
  // Skips NoxModal::SetupWindow, which would call InitBackground a second time.
  Hux::Window::SetupWindow();
}

void NoxRowListModal::AddRows(const InitInfo& info) {
  // Must come before the rows are added, because the header reads entry 0.
  if (info.rowData.empty()) return WylLogger::GetLogger<NoxRowListModal>().Warn("Why no rows?");
  engine::SceneObject* row = engine::resources::LoadTemplate(NoxRowListItem::GetPrefabPath(info.numColumns));
  const auto addRow = [&](engine::SceneObject& parent, std::int32_t index, bool selected) {
    Hux::Util::AddChild(&parent, row)->Get<NoxRowListItem>()->Initialize(index, info.rowData[index], selected);
  };
  addRow(HeaderRow->Owner(), 0, false);
  // Entry 0 is the header, so selectedIndex counts from there: 2 marks the second row below the
  // header, and 0 or a negative index marks none.
  for (std::int32_t i = 1; i < std::ssize(info.rowData); ++i) addRow(RowTable->Owner(), i, i == info.selectedIndex);
}

// ---- Rows

const char* NoxRowListItem::GetPrefabPath(std::int32_t numColumns) {
  switch (numColumns) {
    case 1: return "UI/SharedComponents/UI01/NoxListItem";
    case 2: return "UI/SharedComponents/UI01/NoxRowListItem2";
    case 3: return "UI/SharedComponents/UI01/NoxRowListItem3";
    default: break;
  }
  WylLogger::GetLogger<NoxRowListItem>().Error("Unsupported number of columns trying to be displayed: {0}", numColumns);
  // Other counts are logged as an error and fall back to this template.
  return "UI/SharedComponents/UI01/NoxRowListItem";
}

void NoxRowListItem::Initialize(std::int32_t index, const NoxRowListModal::RowData& rowData, bool selected) {
  // Must be set before SetSelected, whose update of the view derives the color from it.
  m_index = index;
  DescriptionLabel->SetText(rowData.description);
  // Stops at the shorter list: with two labels, a third value is ignored, and labels without a
  // value keep their text.
  for (std::size_t i = 0; i < std::min(rowData.values.size(), Labels.size()); ++i) {
    Labels[i]->SetText(rowData.values[i]);
  }
  SetSelected(selected);
}

void NoxRowListItem::SetSelected(bool selected) {
  m_selected = selected;
  UpdateView();
}

void NoxRowListItem::UpdateView() {
  // Index 0 gets the header's color, 1 and 3 the odd one, 2 the even one. Selection overrides all
  // of them.
  const engine::Color& unselectedColor = m_index == 0 ? BgColorHeader : m_index % 2 == 1 ? BGColorOdd : BGColorEven;
  Background->SetColor(m_selected ? BgColorSelected : unselectedColor);
}
