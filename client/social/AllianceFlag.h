#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>

#include "client/assets/TextureReference.h"
#include "engine/scene/SceneObject.h"

// A flag in the world with the badge of an alliance, see AllianceBadge. Its parts are objects with a renderer. The
// banner behind the badge has the color of the badge's background; some flags have no banner.
class AllianceFlag : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Banner, Background, Icon, Frame;

  void SetBadgeId(std::int32_t id);
  void Hide();  // hides the badge; the flag itself stays, with its banner

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&AllianceFlag::Banner, &AllianceFlag::Background, &AllianceFlag::Icon, &AllianceFlag::Frame>(type);
  }

 private:
  void Show(std::size_t part, const std::string& texture, const engine::Color& color);

  std::int32_t m_lastBadgeId = -1;  // -1: hidden
  std::array<Hux::TextureReference, 3> m_textures;
};

// Shows the badge of the local player's alliance, if there is one.
class LocalAllianceFlag : public AllianceFlag {
 protected:
  void OnUpdate() override;
};
