/*
 * Shows one ticker in a bar that slides through three stages: Initialize fills and opens it,
 * PlayTextScroll keeps it open for the ticker's time, and HideToaster closes it and reports
 * OnHidden. A tap on a button cuts the second stage short. One routine handle covers both stages,
 * so a new message or a tap replaces whatever was running. While m_hiding is set, taps have no
 * effect.
 */
#include "client/ui/hud/tickers/TickerUI.h"

#include <cmath>

#include "client/fx/AudioClick.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"

REGISTER_CLASS(TickerUI, engine::Component);

void TickerUI::Initialize(const EventTicker& ticker) {
  m_ticker = ticker;
  AcceptButton->SetActive(ticker.Ticker.GetCallToAction() != nullptr);
  IgnoreButton->SetActive(ticker.Ticker.AllowDismiss);
  Header->SetText(ticker.Ticker.Message);
  ShowToaster();
  // An override of zero or less means the default time.
  const float seconds = ticker.Ticker.DurationOverride > 0 ? ticker.Ticker.DurationOverride : DefaultDuration;
  // Without this, the routine of the previous message would go on and hide the new one too early.
  StopRoutine(m_routine);
  m_routine = StartRoutine(PlayTextScroll(seconds));
}

void TickerUI::ShowToaster() {
  ToasterMotion->Owner().SetActive(true);
  Move(ToasterIn);
  m_hiding = false;
}

engine::Routine TickerUI::PlayTextScroll(float seconds) {
  m_scrollStartTime = engine::time::Game();
  // The text is placed before the first wait, so it does not appear for a frame where the last
  // message left it.
  for (; engine::time::Game() - m_scrollStartTime < seconds; co_await engine::NextFrame()) UpdateScrollPosition();
  co_await HideToaster();
}

void TickerUI::UpdateScrollPosition() {
  const float width = Header->PrintedSize().x;
  // A text that fits stays at the left edge, at -350 for a width of 700.
  float left = -MinScrollContentWidth / 2;
  if (width >= MinScrollContentWidth) {
    const float distance = (engine::time::Game() - m_scrollStartTime) * ScrollSpeed;
    // Example with the default numbers and a text 1000 wide: it starts at 350, is at 50 after one
    // second, and jumps back to 350 after 1700 units, when its right end has reached the left edge
    // at -350.
    left = MinScrollContentWidth / 2 - std::fmod(distance, MinScrollContentWidth + width);
  }
  Header->Owner().SetLocalPosition({left, 0, 0});
}

engine::Routine TickerUI::HideToaster() {
  // Set before the motion starts, so that a second tap during it is ignored.
  m_hiding = true;
  Move(ToasterOut);
  co_await engine::Seconds(ToasterOutDuration);
  // Switched off before the listeners run, so that one of them can show the next message without
  // having it hidden again here.
  ToasterMotion->Owner().SetActive(false);
  engine::NotifyAll("TickerUI.OnHidden", OnHidden);
}

void TickerUI::Move(const engine::Curve& curve) {
  ToasterMotion->curve = curve;
  ToasterMotion->ResetToBeginning();
  ToasterMotion->PlayForward();
}

void TickerUI::OnClickAccept() {
  if (m_hiding) return;
  // Copied because OnClickIgnore calls listeners, and an Initialize from one of them would
  // overwrite m_ticker.
  const EventTicker ticker = m_ticker;
  OnClickIgnore();
  ticker.OpenScreen();
}

void TickerUI::OnClickIgnore() {
  if (m_hiding) return;
  AudioClick::Play();
  UserClose();
  StopRoutine(m_routine);
  m_routine = StartRoutine(HideToaster());
}

void TickerUI::UserClose() { engine::NotifyAll("TickerUI.OnUserClose", OnUserClose); }
