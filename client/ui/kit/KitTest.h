#pragma once

#include "client/assets/BundleManager.h"
#include "client/core/runtime/HubLink.h"
#include "client/core/runtime/Util.h"
#include "client/ui/text/Localizer.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/window/WindowTest.h"

// For tests of the kit: its templates on a screen, and a player of a faction.
struct KitTest : Hux::WindowTest {
  KitTest() {
    Hux::SetUpTexts(Hux::Language::English);
    Hux::HubLink::Install(&hub);
  }
  ~KitTest() override {
    Hux::HubLink::Install(nullptr);
    Hux::Localizer::Clear();
  }

  template <class T>
  T* Show(std::string_view address) {
    return Hux::Util::AddChild(windows->GetUiRoot(), BundleManager::Load(address))->Get<T>();
  }

  struct Hub : Hux::HubLink {
    bool IsConnected() const override { return true; }
    std::string LocalUserFaction() const override { return faction; }
    std::string faction = "Tehlani";
  } hub;
};
