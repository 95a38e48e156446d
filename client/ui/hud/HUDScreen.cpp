#include "client/ui/hud/HUDScreen.h"

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"

static HUDScreen::List& Entered() {
  static engine::NeverDestroyed<HUDScreen::List> all;
  return *all;
}

const HUDScreen::List& HUDScreen::All() { return Entered(); }

HUDScreen::HUDScreen(const HUDButton& button) : HUDButton(button) {
  Entered().insert(std::ranges::upper_bound(Entered(), order, {}, &HUDScreen::order), this);
}

HUDScreen::~HUDScreen() { std::erase(Entered(), this); }

const HUDScreen* HUDScreen::Find(std::string_view name) { return engine::Find(Entered(), name, &HUDScreen::name); }
