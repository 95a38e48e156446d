/*
 * Scrolls layers of slots sideways and creates or destroys their content on the way.
 * ScrollContainer::Move scales the distance by the layer's speed and hands it to the slots; a slot
 * moves its container object, judges from the new position whether it is in view, and loads or
 * destroys accordingly. A slot counts as out of view until its first Move, so content added before
 * that is only stored; a Move by 0 is enough to load it.
 */
#include "client/progression/campaign/map/ScrollContainer.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Find.h"

using engine::SceneObject;
using engine::Vector3;

// ---- A slot

ContainerSlot::ContainerSlot(std::string cid, const Vector3& start, SceneObject& parent, Instantiated onInstantiated)
    : Cid(std::move(cid)),
      m_containerOffset(start),
      m_containerPosition(start),
      m_instanceContainer(SceneObject::Create("Container_" + Cid, &parent)),
      OnInstantiated(std::move(onInstantiated)) {
  m_instanceContainer->SetLocalPosition(start);
}

void ContainerSlot::Add(Content content) {
  m_content.push_back(std::move(content));
  if (m_isVisible) Load(m_content.back());
}

const Content* ContainerSlot::Get(std::string_view id) const { return engine::Find(m_content, id, &Content::Id); }

bool ContainerSlot::IsAllContentLoaded() const { return std::ranges::all_of(m_content, &Content::IsLoaded); }

void ContainerSlot::Move(float deltaX) {
  constexpr float kVisibleDistance = 5000;
  m_containerPosition.x += deltaX;
  m_instanceContainer->SetLocalPosition(m_containerPosition);
  // Measured from the parent's origin: a slot at 4900 keeps its content, one at 5000 loses it.
  m_isVisible = std::abs(m_containerPosition.x) < kVisibleDistance;
  if (m_isVisible) {
    for (Content& content : m_content) Load(content);
  } else {
    for (Content& content : m_content) content.Destroy();
    // These parts belonged to the destroyed instances; Load collects them again.
    m_movingParts.clear();
  }
}

void ContainerSlot::Load(Content& content) {
  if (content.IsLoaded()) return;
  SceneObject* instance = content.Load();
  if (!instance) return;  // not loaded yet; the next Move tries again
  instance->SetParent(m_instanceContainer.Get(), SceneObject::Keep::Local);
  // World positions count from where the slot began, not from where it has scrolled to: in a slot
  // that began at x = 6000, content at 7500 gets the local x 1500. Depth is not shifted.
  const Vector3 start(content.IsWorldPosition ? engine::Vector2(m_containerOffset) : engine::Vector2(0), 0);
  instance->SetLocalPosition(content.Position - start);
  instance->SetLocalScale(content.Scale);
  std::vector<UIReactiveBackgroundElement*> parts;
  instance->GetAllInChildren(parts);
  m_movingParts.insert(m_movingParts.end(), parts.begin(), parts.end());
  if (OnInstantiated) OnInstantiated(content, instance);
}

void ContainerSlot::ToggleUISelected(bool isSelected) {
  for (const auto& part : m_movingParts) {
    if (part) part->GoToMovePosition(isSelected);
  }
}

// ---- A layer

ContainerSlot& ScrollContainer::AddSlot(std::string cid, const Vector3& start,
                                        ContainerSlot::Instantiated onInstantiated) {
  return *m_config.Slots.emplace_back(
      std::make_unique<ContainerSlot>(std::move(cid), start, *m_config.Parent, std::move(onInstantiated)));
}

void ScrollContainer::Add(std::string_view cid, Content content) {
  constexpr float kHalfOfSlot = 3000;
  ContainerSlot* nearestSlot = nullptr;
  float shortestDistance = std::numeric_limits<float>::max();
  for (const auto& slot : m_config.Slots) {
    if (slot->Cid != cid) continue;
    if (!nearestSlot) nearestSlot = slot.get();
    // Distance from the slot's left edge, 3000 before its position; the smallest one that is not
    // negative wins. With slots at 0 and 6000, content at 3500 gives 6500 and 500 and goes to the
    // second. Content left of all edges goes to the chapter's first slot.
    const float distance = content.Position.x - slot->ContainerPosition().x + kHalfOfSlot;
    if (distance < 0 || distance >= shortestDistance) continue;
    nearestSlot = slot.get();
    shortestDistance = distance;
  }
  if (nearestSlot) nearestSlot->Add(std::move(content));
}

void ScrollContainer::Move(float deltaX) {
  for (const auto& slot : m_config.Slots) slot->Move(m_config.Speed * deltaX);
}

void ScrollContainer::ToggleUISelected(bool isSelected) {
  for (const auto& slot : m_config.Slots) slot->ToggleUISelected(isSelected);
}

// The views point into the slots' own strings, so they must not outlive the layer.
void ScrollContainer::AddVisibleCids(std::set<std::string_view>& cids) const {
  for (const auto& slot : m_config.Slots) {
    if (slot->IsVisible()) cids.insert(slot->Cid);
  }
}
