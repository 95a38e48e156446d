/*
 * Declares the view of one logged battle and the properties it is drawn from. Render builds the
 * element tree; the mount and update hooks then fill the widgets, which the Child members find by
 * name.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/combat/reports/log/CombatLogData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/layout/Grid.h"

struct CombatLogEntryProperties : ReactiveViewLayer::GameObjectProperties {
  // Must be set before the view renders, since the view dereferences it without a check.
  std::shared_ptr<CombatLogData> logEntry;
  bool canClaim = false;

  bool operator==(const CombatLogEntryProperties&) const = default;
};

// A battle in the player's log: opponents, result, gains and losses, and buttons to replay and share it.
class CombatLogEntryView : public ReactiveViewLayer::View<CombatLogEntryProperties> {
 public:
  // Static, so the type of a battle can be worded without a view.
  static std::string GetCombatTypeFromTags(const CombatLogData& entry);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }

 protected:
  bool ShouldComponentUpdate(const Properties& newProps, const State& newState) override;

 private:
  void AddOutcome(ReactiveViewLayer::ViewElement& root) const;
  void AddSide(ReactiveViewLayer::ViewElement& root, const std::string& icon, const std::string& commanderId,
               std::int32_t armyPower) const;
  void AddHealth(ReactiveViewLayer::ViewElement& root) const;
  void UpdateFromProps();
  void UpdateShareLabel();
  void OnReplay();
  void OnReplayFailed();
  void OnShare();

  template <class T>
  using Child = ReactiveViewLayer::Child<T>;
  // These names must match the ones bound in Render. A child may be null, so each is tested before
  // use.
  Child<Hux::UITextureRef> icon1{this, "Icon1Texture"}, icon2{this, "Icon2Texture"};
  Child<toolkit::Label> icon1Lbl{this, "Icon1Lbl"}, icon2Lbl{this, "Icon2Lbl"}, shareLbl{this, "ShareButton/Text"};
  Child<toolkit::Grid> lootGrid{this, "LootGrid"}, rewardsGrid{this, "RewardGrid"};
  // The button that starts the replay, despite its name.
  Child<engine::SceneObject> claimButton{this, "ClaimButton"};
};
