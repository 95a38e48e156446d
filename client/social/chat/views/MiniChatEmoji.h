#pragma once

#include <cstdint>
#include <string>

#include "client/ui/widgets/UITextureRef.h"
#include "engine/scene/Component.h"

// An emoji from the chat: it flies out of the mini chat, stays for a while, then rises and fades.
class MiniChatEmoji : public engine::Component {
 public:
  static constexpr const char* SET_INFO = "MiniChatEmojiSetInfo";

  void MiniChatEmojiSetInfo(const std::string& texturePath) { m_info = texturePath; }

  static void describe(auto& type) { type.method(SET_INFO, &MiniChatEmoji::MiniChatEmojiSetInfo); }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  enum class State : std::uint8_t { Appear, Idle, Disappear };
  void Enter(State state);

  engine::Ref<Hux::UITextureRef> m_tex;
  engine::Vector3 m_source{0}, m_dest{0};
  std::string m_info;
  State m_state = State::Appear;
  float m_timeout = 0;  // seconds in this state
  float m_rotate = 0;   // seconds since the emoji appeared; determines its rotation
};
