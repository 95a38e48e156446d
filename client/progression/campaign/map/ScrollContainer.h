#pragma once

#include <deque>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/kit/Behaviours.h"
#include "client/ui/kit/Content.h"

// A section of a landscape that scrolls sideways. Its content is loaded only while it is in view.
class ContainerSlot {
 public:
  using Instantiated = Hux::Action<const Content&, engine::SceneObject*>;

  ContainerSlot(std::string cid, const engine::Vector3& start, engine::SceneObject& parent,
                Instantiated onInstantiated = {});

  const std::string Cid;  // the chapter that it belongs to
  bool IsVisible() const { return m_isVisible; }
  const engine::Vector3& ContainerPosition() const { return m_containerPosition; }

  void Add(Content content);
  const Content* Get(std::string_view id) const;  // null if the slot has no such content
  void Move(float deltaX);
  void ToggleUISelected(bool isSelected);  // moves the movable parts out of the way, or back
  bool IsAllContentLoaded() const;

 private:
  void Load(Content& content);

  const engine::Vector3 m_containerOffset;
  engine::Vector3 m_containerPosition;
  engine::Ref<engine::SceneObject> m_instanceContainer;
  Instantiated OnInstantiated;  // called after content has been loaded; may be empty
  bool m_isVisible = false;
  std::deque<Content> m_content;
  std::vector<engine::Ref<UIReactiveBackgroundElement>> m_movingParts;
};

// A layer of the landscape. The nearer it is, the faster it scrolls.
struct LayerConfig {
  float Speed;
  engine::Ref<engine::SceneObject> Parent;
  std::vector<std::unique_ptr<ContainerSlot>> Slots;
};

class ScrollContainer {
 public:
  ScrollContainer(float speed, engine::Ref<engine::SceneObject> parent) : m_config{speed, parent, {}} {}

  const LayerConfig& Config() const { return m_config; }
  ContainerSlot& AddSlot(std::string cid, const engine::Vector3& start,
                         ContainerSlot::Instantiated onInstantiated = {});
  // Adds content to the chapter, in the slot at the content's position. Does nothing if the chapter has no slot.
  void Add(std::string_view cid, Content content);
  void Move(float deltaX);  // moves the content by `deltaX`, multiplied by the layer's speed
  void ToggleUISelected(bool isSelected);
  void AddVisibleCids(std::set<std::string_view>& cids) const;

 private:
  LayerConfig m_config;
};
