/*
 * Keeps a sorted list of the existing HUDScreen objects: the constructor inserts, the destructor
 * removes, and All and Find read.
 */
#include "client/ui/hud/HUDScreen.h"

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"

// The list is created on first use, so screens defined as globals in other files can register in
// whatever order they are initialized.
static HUDScreen::List& RegisteredScreens() {
  static engine::NeverDestroyed<HUDScreen::List> all;
  return *all;
}

const HUDScreen::List& HUDScreen::All() { return RegisteredScreens(); }

HUDScreen::HUDScreen(const HUDButton& button) : HUDButton(button) {
  // Screens of equal order stay in the sequence of their construction.
  RegisteredScreens().insert(std::ranges::upper_bound(RegisteredScreens(), order, {}, &HUDScreen::order), this);
}

HUDScreen::~HUDScreen() { std::erase(RegisteredScreens(), this); }

const HUDScreen* HUDScreen::Find(std::string_view name) {
  return engine::Find(RegisteredScreens(), name, &HUDScreen::name);
}
