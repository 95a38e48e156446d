#include "client/army/units/UnitInfoPopup.h"

#include "client/kernel/WylLogger.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"

REGISTER_CLASS(UnitInfoPopup, NoxPopup);

Hux::WindowInfoPtr UnitInfoPopup::Open(std::string_view unitId, std::int32_t sortMode, std::int32_t sortOrder) {
  if (UnitInfoPopup* open = Instance()) open->CloseWindow();
  const auto init = std::make_shared<Hux::WindowInitInfo>();
  init->sourceName = "UnitInfoPopup.Open";
  init->data = InitInfo{std::string(unitId), sortMode, sortOrder};
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "UnitInfoPopup", init);
}

void UnitInfoPopup::SetupWindow() {
  m_instance = this;
  const Hux::WindowInitInfoPtr info = Info()->initData;
  if (const auto* given = info ? info->data.If<InitInfo>() : nullptr) m_initInfo = *given;
  NoxPopup::SetupWindow();
}

void UnitInfoPopup::TeardownWindow() { NoxPopup::TeardownWindow(); }
