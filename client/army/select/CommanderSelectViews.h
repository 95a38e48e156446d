/*
 * Declares the views for picking a commander, each with a record of the properties it draws from.
 * A parent fills the record, and presses go back to it through the `Hux::Action` fields. Grids and
 * pictures take whole `CommanderInfo` records, while the large portrait takes its values one by
 * one. The tags view works differently from a plain `Render`: it returns its bare root there and
 * leaves the labels to the mount and update hooks.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/widgets/layout/AlignUIElements.h"

struct CommanderIconProperties : ReactiveViewLayer::GameObjectProperties {
  enum class Style { Rectangle, Square, AvEBoss };

  std::optional<ArmySelect::CommanderInfo> commanderInfo;  // absent: an empty slot
  Style style = Style::Rectangle;
  bool showLevel = false, isSelected = false, isLocked = false;
  Hux::Action<const std::string&> onPressed;
  Hux::Action<> onLockPressed;
  std::int32_t armyPower = 0;  // 0: hidden
  float iconScale = 1, alpha = 1;
};

// A commander's icon with health, for grids and lists.
class CommanderIconView : public ReactiveViewLayer::View<CommanderIconProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidUpdate() override;

 private:
  ReactiveViewLayer::Child<Hux::AlignUIElements> alignUI{this, "Power"};
};

struct ProfileSelectCommanderIconProperties : ReactiveViewLayer::GameObjectProperties {
  std::optional<ArmySelect::CommanderInfo> commanderInfo;  // absent: nobody is shown
  bool isSelected = false, showRarity = false;
  Hux::Action<const std::string&> onPressed;
};

// A commander's round picture.
struct ProfileSelectCommanderIconView : ReactiveViewLayer::View<ProfileSelectCommanderIconProperties> {
  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties properties);

  ReactiveViewLayer::ElementPtr Render() override;
};

struct CommanderSelectGridProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<ArmySelect::CommanderInfo> commanders;
  // Holds ids, not indexes, so it stays valid when `commanders` is sorted or filtered.
  std::vector<std::string> selectedCommanderIds;
  Hux::Action<const std::string&> onCommanderPressed;
  bool showLevels = false;
};

// All commanders who can be chosen.
struct CommanderSelectGridView : ReactiveViewLayer::View<CommanderSelectGridProperties> {
  ReactiveViewLayer::ElementPtr Render() override;
};

struct CommanderSelectPortraitProperties : ReactiveViewLayer::GameObjectProperties {
  std::string commanderId;
  // Starts at full health, whereas `CommanderInfo::health` starts at 0, so a portrait with no
  // health set looks unhurt.
  float commanderHealth = 1;
  bool canRecover = false, isAvailable = false, isRecovering = false, showPageButtons = false;
  // Only the type is passed, not the shared `TargetInfo`. `Invalid` is 0, so it has no bit in
  // common with any flag.
  ArmySelect::TargetType targetType = ArmySelect::TargetType::Invalid;
};

// A large portrait of one commander, with arrows to the others.
class CommanderSelectPortraitView : public ReactiveViewLayer::View<CommanderSelectPortraitProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  std::string GetTexturePath() const;
  void OnHeal();
};

struct CommanderTagsProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<std::string> tags;
};

// Short labels that describe a commander.
class CommanderTagsView : public ReactiveViewLayer::View<CommanderTagsProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  // `Render` adds no labels, so both hooks must call `CreateTags`: this one for the first tags,
  // the next for tags that change later.
  void ComponentDidMount() override { CreateTags(); }
  void ComponentDidUpdate() override { CreateTags(); }

 private:
  void CreateTags();

  std::vector<std::string> shownTags_;
};
