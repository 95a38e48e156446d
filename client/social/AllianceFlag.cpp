/*
 * Paints an alliance badge onto objects in the world. SetBadgeId turns an id into texture paths
 * and colors with the lists that AllianceBadge finds, and Show requests each texture and applies
 * it when it arrives. The last id is shared by SetBadgeId and Hide, so repeated calls with the
 * same state cost little. LocalAllianceFlag relies on that, as it calls one of the two in each
 * update.
 */
#include "client/social/AllianceFlag.h"

#include <algorithm>
#include <vector>

#include "client/rules/data/BalanceSections.h"
#include "client/sdk/social/Alliance.h"
#include "client/social/AllianceBadge.h"
#include "client/social/AllianceUtils.h"
#include "engine/render/Renderer.h"
#include "engine/scene/InitialState.h"

REGISTER_CLASS(AllianceFlag, engine::Component);
REGISTER_CLASS(LocalAllianceFlag, AllianceFlag);

void AllianceFlag::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(m_lastBadgeId);
}

void AllianceFlag::SetBadgeId(std::int32_t id) {
  if (id == m_lastBadgeId) return;
  const auto* lists = AllianceBadge::FindPartLists(AllianceBadge::GetFactionString(id));
  if (!lists) return;
  // Recorded only once the lists are found, so that a call made before the balance data is loaded
  // can be repeated with the same id.
  m_lastBadgeId = id;
  const auto entryAt = [](const std::vector<std::string>& list, std::int32_t index) -> std::string {
    // Index 5 in a list of three entries selects the last one. For an empty list, size() - 1 would
    // wrap around to a huge number, hence the check.
    return list.empty() ? "" : list[std::min(static_cast<std::size_t>(index), list.size() - 1)];
  };
  const auto show = [&](std::size_t part, const std::vector<std::string>& textures, std::int32_t texture,
                        const std::vector<std::string>& colors, std::int32_t color) {
    Show(part, std::string(AllianceUtils::GetAllianceIconBasePath()) + entryAt(textures, texture),
         AllianceBadge::GetColor(entryAt(colors, color)));
  };
  show(0, lists->BackgroundTextures, AllianceBadge::GetBackground(id), lists->BackgroundColors,
       AllianceBadge::GetBackgroundColor(id));
  show(1, lists->IconTextures, AllianceBadge::GetIcon(id), lists->IconColors, AllianceBadge::GetIconColor(id));
  show(2, lists->FrameTextures, AllianceBadge::GetFrame(id), lists->FrameColors, AllianceBadge::GetFrameColor(id));
  if (!Banner) return;
  engine::PropertyBlock properties;
  properties.SetColor("_Color",
                      AllianceBadge::GetColor(entryAt(lists->BackgroundColors, AllianceBadge::GetBackgroundColor(id))));
  if (auto* renderer = Banner->Get<engine::Renderer>()) renderer->SetPropertyBlock(&properties);
  Banner->SetActive(true);
}

void AllianceFlag::Show(std::size_t part, const std::string& texture, const engine::Color& color) {
  const engine::Ref<engine::SceneObject> object = std::array{Background, Icon, Frame}.at(part);
  auto* pool = Hux::TexturePoolManager::Instance();
  if (!pool || !object) return;
  // Must be set before the request: the callback compares its texture with this name, and may find
  // a newer one from a later call.
  m_textures.at(part) = Hux::TextureReference(texture);
  pool->LoadTexture(texture, this, [this, part, texture, color, object](engine::Texture* loaded) {
    if (!loaded || !object || m_textures.at(part).Name() != texture) return;  // the part shows another texture by now
    engine::PropertyBlock properties;
    properties.SetTexture("_MainTex", loaded);
    properties.SetColor("_Color", color);
    if (auto* renderer = object->Get<engine::Renderer>()) renderer->SetPropertyBlock(&properties);
    object->SetActive(true);
  });
}

void AllianceFlag::Hide() {
  // Resetting the id makes a second Hide return early, and lets SetBadgeId show the same badge
  // again later.
  if (std::exchange(m_lastBadgeId, -1) == -1) return;
  for (const auto& part : {Background, Icon, Frame}) {
    if (part) part->SetActive(false);
  }
}

void LocalAllianceFlag::OnUpdate() {
  // Polling means that joining, leaving or a new badge shows up at the next update, without any
  // event.
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (alliance) {
    SetBadgeId(AllianceUtils::GetAllianceBadgeId(*alliance));
  } else {
    Hide();
  }
}
