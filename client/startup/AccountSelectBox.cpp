/*
 * Init stores the callback and, while faction data loads, labels and shows the button. A press
 * hides the button and hands swapFaction to the callback. UpdateProgress moves the bar and, if
 * there is a debug label, also watches how long the hub has been connecting. buttonIsInit keeps
 * showing, hiding and pressing in step.
 */
#include "client/startup/AccountSelectBox.h"

#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "toolkit/motion/Tweens.h"

namespace WylApp {

REGISTER_CLASS(AccountSelectBox, engine::Component);

using Hux::Localizer;

static constexpr float kSecondsUntilSlowConnection = 60;

std::string AccountSelectBox::FactionText(std::string_view stringId, std::string_view faction) {
  return Localizer::Substitute(stringId, "faction", Localizer::ToUpper(PlayerFaction::Name(faction)));
}

void AccountSelectBox::Init(const Hux::Action<const std::string&>& callback, bool loadingFactionData) {
  buttonCallback = callback;
  // Lets ShowButton act again if the box is initialized a second time.
  buttonIsInit = false;
  if (!loadingFactionData) return;
  const std::string& faction = LocalPlayerUtils::Faction();
  swapFaction = PlayerFaction::Opposite(faction);
  if (loadingLabel) loadingLabel->SetText(FactionText("ID_LOADING_FACTION", faction));
  if (buttonLabel) buttonLabel->SetText(FactionText("ID_CHOOSE_FACTION_SWITCH", swapFaction));
  ShowButton();
}

void AccountSelectBox::SetLoadingLabelText(std::string_view stringId) {
  if (loadingLabel) loadingLabel->SetText(Localizer::GetString(stringId));
}

// Shows the button if the box can grow to make room for it.
void AccountSelectBox::ShowButton() {
  auto* heightTween = Owner().Get<toolkit::HeightTween>();
  // Without a tween the flag stays false, so OnSwitch ignores presses as well.
  if (!heightTween || buttonIsInit) return;
  buttonIsInit = true;
  heightTween->PlayForward();
  button->SetActive(true);
}

void AccountSelectBox::HideButton() {
  auto* heightTween = Owner().Get<toolkit::HeightTween>();
  if (!heightTween || !buttonIsInit) return;
  buttonIsInit = false;
  heightTween->PlayReverse();
  button->SetActive(false);
}

void AccountSelectBox::OnSwitch() {
  if (!buttonIsInit) return;
  // Clears buttonIsInit before the callback runs, so a second press does nothing until the button
  // is shown again.
  HideButton();
  if (buttonCallback) buttonCallback(swapFaction);
}

void AccountSelectBox::UpdateProgress(float percent) {
  if (progressBar) progressBar->SetValue(percent);
  if (vfxScroll) vfxScroll->Owner().SetLocalScale({percent, 1, 1});
  if (debugLabel) ShowSlowConnection();
}

void AccountSelectBox::ShowSlowConnection() {
  const auto* hub = Hux::Zentro::Hub::Instance();
  if (!hub || hub->State() != Hux::Zentro::HubState::Connecting) {
    // The next connection attempt gets the full 60 seconds again.
    connectingStartTime = 0;
    debugLabel->SetText("");
    return;
  }
  if (connectingStartTime == 0) connectingStartTime = engine::time::Real();
  if (engine::time::Real() - connectingStartTime <= kSecondsUntilSlowConnection) return;
  std::vector<bool> isConnected;
  std::string missing;
  for (const Hux::Zentro::SubSystem* system : hub->SubSystems()) {
    isConnected.push_back(system->State() == Hux::Zentro::SubSystemState::Connected);
    if (!isConnected.back()) missing += system->Name() + ",";
  }
  const std::string code = ConnectionCode(isConnected);
  // This runs each frame, so the error is logged only when the code changes. If all subsystems are
  // connected but the hub isn't, the label shows only zeros after the prefix and nothing is
  // logged.
  if (engine::SetIfChanged(lastDebugString, code) && !missing.empty()) {
    engine::log::Error("SLOW ZENTRO CONNECT: err={}, NotConnected={}", code, missing);
  }
  debugLabel->SetText(code);
}

std::string AccountSelectBox::ConnectionCode(const std::vector<bool>& isConnected) {
  std::string code = "E:";
  for (std::size_t i = 0; i < isConnected.size(); i += 4) {
    int digit = 0;
    // The first subsystem of a group of four is the highest bit, and places past the end count as
    // connected. With five subsystems of which the second and fifth are missing, the bits are 0100
    // and 1000, which gives "E:48".
    for (std::size_t j = i; j < i + 4; ++j) digit = digit * 2 + (j < isConnected.size() && !isConnected[j]);
    code += "0123456789ABCDEF"[digit];
  }
  return code;
}

}  // namespace WylApp
