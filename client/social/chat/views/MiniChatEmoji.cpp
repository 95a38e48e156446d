/*
 * Animates one emoji through three states, Appear, Idle and Disappear, and destroys its object at
 * the end. The texture path must arrive through MiniChatEmojiSetInfo before OnStart, which
 * disables the component if the path is empty. OnUpdate then moves, fades and sways the emoji on
 * each frame, using m_source and m_dest as the ends of the current movement.
 */
#include "client/social/chat/views/MiniChatEmoji.h"

#include <cmath>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "engine/anim/Easing.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

using engine::Ease;
using engine::Easing;

REGISTER_CLASS(MiniChatEmoji, engine::Component);

// The section exists, because emojis are only created if the config has it.
static const ClientConfig::MiniChatEmojis& EmojiConfig() {
  return *BalanceDataFacade::Instance().Section(&BalanceData::client_config).MiniChatEmojis;
}

void MiniChatEmoji::OnStart() {
  if (m_info.empty()) return SetEnabled(false);  // the template is shown by itself, with no emoji set
  const float maxOffset = EmojiConfig().RandomOffset;
  m_source = {-445, 0, 0};
  // Only x is scattered: with a destination of 100 and an offset of 30, emojis land between 70 and
  // 130.
  m_dest = {EmojiConfig().Destination.x + engine::random::Range(-maxOffset, maxOffset), EmojiConfig().Destination.y, 0};
  Owner().SetLocalPosition(m_source);
  m_tex = Owner().Find("Icon")->Get<Hux::UITextureRef>();
  m_tex->SetBaseTexturePath(m_info);
  m_tex->SetAlpha(0);
}

// Restarts the time of the state but not m_rotate, so the sway goes on without a jump.
void MiniChatEmoji::Enter(State state) {
  m_state = state;
  m_timeout = 0;
}

void MiniChatEmoji::OnUpdate() {
  const float appearTime = EmojiConfig().AppearTime;
  m_timeout += engine::time::FrameTime();
  m_rotate += engine::time::FrameTime();
  float alpha = 1;
  if (m_state == State::Appear) {
    const auto ease = [&](Easing easing, float from, float to) {
      // The time is capped at appearTime, so a long last frame ends exactly at the destination
      // instead of beyond it.
      return Ease(easing, std::min(m_timeout, appearTime), from, to - from, appearTime);
    };
    alpha = ease(Easing::Linear, 0, 1);
    Owner().SetLocalPosition({ease(Easing::ExponentialOut, m_source.x, m_dest.x),
                              ease(Easing::QuadraticOut, m_source.y, m_dest.y), m_source.z});
    if (m_timeout >= appearTime) Enter(State::Idle);
  } else if (m_state == State::Idle) {
    if (m_timeout >= EmojiConfig().IdleTime) {
      constexpr float kRise = 50;
      // The second movement starts wherever the emoji now is.
      m_source = Owner().LocalPosition();
      m_dest = m_source + engine::Vector3(0, kRise, 0);
      Enter(State::Disappear);
    }
  } else {
    // The fade takes appearTime again and starts slowly: after half the time, progress is 0.125,
    // so the emoji has risen 6.25 of 50 units and its alpha is 0.875.
    const float progress = Ease(Easing::CubicIn, std::min(m_timeout, appearTime), 0, 1, appearTime);
    alpha = 1 - progress;
    Owner().SetLocalPosition(glm::mix(m_source, m_dest, progress));
    if (m_timeout >= appearTime) engine::Destroy(&Owner());
  }
  constexpr float kSwayDegrees = 20;
  constexpr float kSpeed = 10;  // in radians per second
  m_tex->SetAlpha(alpha);
  // Alpha scales the sway, too: at an alpha of 0.5, the emoji turns by at most 10 degrees to
  // either side.
  Owner().SetLocalRotation(engine::AngleAxis(alpha * std::sin(kSpeed * m_rotate) * kSwayDegrees, {0, 0, 1}));
}
