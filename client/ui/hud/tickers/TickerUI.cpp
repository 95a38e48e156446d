#include "client/ui/hud/tickers/TickerUI.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "engine/core/TellAll.h"
#include "engine/core/Time.h"

REGISTER_CLASS(TickerUI, engine::Component);

void TickerUI::Initialize(const EventTicker& ticker) {
  m_ticker = ticker;
  AcceptButton->SetActive(ticker.Ticker.GetCallToAction() != nullptr);
  Header->SetText(ticker.Ticker.Message);
  ToasterMotion->Owner().SetActive(true);
  Move(ToasterIn);
  m_hiding = false;
  StopRoutine(m_routine);
  m_routine = StartRoutine(Show(ticker.Ticker.DurationOverride > 0 ? ticker.Ticker.DurationOverride : DefaultDuration));
}

// Text that scrolls pauses at its beginning and its end, so that both can be read, and then shows its beginning again:
// players who only see the end of a shout must not take it for a message of the game. Arabic begins on the right.
engine::Routine TickerUI::Show(float seconds) {
  constexpr float kToRead = 1.5f;  // seconds
  const float beyond = std::max(0.f, Header->PrintedSize().x - MinScrollContentWidth);
  const float start = engine::time::Game();
  if (beyond > 0) seconds = std::max(seconds, beyond / ScrollSpeed + 3 * kToRead);
  for (float shown = 0; shown < seconds; shown = engine::time::Game() - start) {
    const float scrolled = shown < seconds - kToRead ? std::clamp((shown - kToRead) * ScrollSpeed, 0.f, beyond) : 0;
    const float hidden = Hux::Localizer::CurrentLanguageIsRightToLeft() ? beyond - scrolled : scrolled;  // on the left
    Header->Owner().SetLocalPosition({-MinScrollContentWidth / 2 - hidden, 0, 0});
    co_await engine::NextFrame();
  }
  co_await Hide();
}

engine::Routine TickerUI::Hide() {
  m_hiding = true;
  Move(ToasterOut);
  co_await engine::Seconds(ToasterOutDuration);
  ToasterMotion->Owner().SetActive(false);
  engine::TellAll("TickerUI.OnHidden", OnHidden);
}

void TickerUI::Move(const engine::Curve& curve) {
  ToasterMotion->curve = curve;
  ToasterMotion->ResetToBeginning();
  ToasterMotion->PlayForward();
}

void TickerUI::OnClickAccept() {
  if (m_hiding) return;
  const EventTicker ticker = m_ticker;
  OnClickIgnore();
  ticker.Follow();
}

void TickerUI::OnClickIgnore() {
  if (m_hiding) return;
  AudioClick::Play();
  StopRoutine(m_routine);
  m_routine = StartRoutine(Hide());
}
