#pragma once

#include "engine/scene/Component.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// Shows the response time of the world server, measured at regular intervals.
class SettingsConnectionItem : public engine::Component {
 public:
  static inline float PING_TIMEOUT_SECONDS = 2;  // interval between pings

  static void describe(auto& type) {
    type.field("m_sprite", &SettingsConnectionItem::m_sprite).ref("Color");
    type.field("m_label", &SettingsConnectionItem::m_label).ref("Value");
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  void OnReply(float sentAt);

  engine::Ref<toolkit::Sprite> m_sprite;
  engine::Ref<toolkit::Label> m_label;
  float m_updateTimeout = 0;  // seconds until the next ping
};
