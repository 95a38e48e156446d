#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

// A list of commanders to choose from, with what each can do.
class CombatLoaderCommanders : public engine::Component {
 public:
  using OnCallback = Hux::Action<const std::string&>;
  using SceneObject = engine::SceneObject;

  void setCommanders(const std::vector<std::string>& names, const OnCallback& callback);

  static void describe(auto& type) {
    using Self = CombatLoaderCommanders;
    Fields<&Self::Commanders, &Self::CommandersBackground, &Self::CommandersGrid>(type);
  }

 private:
  void OnCommanderClicked(SceneObject* item);
  void OnBackgroundClicked(SceneObject*);

  engine::Ref<SceneObject> Commanders, CommandersBackground, CommandersGrid;
  OnCallback m_onCallback;
  std::vector<std::string> m_list;
};

// Fills its object with copies of one item.
class CombatLoaderPopupGrid : public engine::Component {
 public:
  engine::Held<engine::SceneObject> GridItem;
  int NumGridItems = 30;

  static void describe(auto& type) {
    Fields<&CombatLoaderPopupGrid::GridItem, &CombatLoaderPopupGrid::NumGridItems>(type);
  }

 protected:
  void OnCreate() override;
};

// Sets the number of rows: adds copies of the first row, or removes surplus ones.
void SetRowCount(engine::SceneObject& grid, std::size_t count);
