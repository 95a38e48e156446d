/*
 * Declares the card that shows one entry of the battle list. The entry comes in with the props and
 * the continent through a context; the state helpers read from these, and the rendering helpers
 * add parts to the card passed to them. Between renders, the countdown part changes the texts of
 * the two labels in place, so that a tick of the clock needs no new render.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "client/combat/reports/details/BattleDetailsStore.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/text/Label.h"

struct BattleDetailsEntryProperties : ReactiveViewLayer::GameObjectProperties {
  BattleDetails::BattleDetailsEntry entry;
};

// A battle that involves the player: who takes part and where, its status, and a button to join.
class BattleDetailsEntryView : public ReactiveViewLayer::View<BattleDetailsEntryProperties> {
 public:
  using EntryType = BattleDetails::EntryType;
  static constexpr const char* kEntryPrefab = "UI/SharedComponents/BattleDetails/BattleDetailsEntryWidget";

  static bool IsRallyEntry(const BattleDetails::BattleDetailsEntry& entry);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  using ViewElement = ReactiveViewLayer::ViewElement;
  using EntityData = WorldShared::EntityData;
  using Entity = std::shared_ptr<EntityData>;

  EntryType Type() const { return props->entry.type; }
  // Relies on the rule that localEntity is never null, which a hand-built entry has to keep as
  // well.
  EntityData& Own() const { return *props->entry.localEntity; }
  // Null when the entry has no second party or its record is not known yet, so check before use.
  // The pointer does not own the entity; the props keep it alive.
  EntityData* Other() const { return props->entry.otherEntity.get(); }
  // The first dereference yields the shared_ptr in the context, the second the continent itself.
  // Both must be set before this is called.
  const ClientContinentContext& Continent() const { return **continentContext; }

  // ---- State
  EntityData* FindRally(EntityData& entity) const;
  bool IsCombat() const;  // whether a battle of any kind has begun
  bool IsTargetNPC() const;
  bool IsDefending() const;
  bool CanJoin() const;
  bool IsCommanderOut() const;  // whether the player's commander was defeated in the rally, or is exhausted
  engine::Color GetActionBackgroundColor() const;
  std::string GetActionText() const;
  std::string_view GetStatusText() const;
  std::string GetRallyStatusText(EntityData& entity) const;

  // ---- Rendering
  void AddHeader(ViewElement& card) const;
  void AddRallyHeader(ViewElement& card) const;
  void AddJoinButton(ViewElement& card);
  void AddLocalSide(ViewElement& card);
  void AddOtherSide(ViewElement& card);
  void AddNPC(ViewElement& card);
  void AddRallyOpponent(ViewElement& card);
  void AddOtherEntity(ViewElement& card);
  void AddOtherHero(ViewElement& card, const std::string& name, const std::string& commanderId, std::int32_t level,
                    float health);
  void AddOtherBadge(ViewElement& card);
  static void AddNoOpponent(ViewElement& card);
  void AddOtherTarget(ViewElement& card);

  // ---- Status and countdown
  void OncePerSecond();
  void ShowRallyRound();
  std::optional<std::int64_t> GetSecondsLeft() const;  // empty: unknown
  // The key is remembered in shownStatus as a view, not a copy, so its characters must outlive
  // this call; a key built in a temporary string would dangle.
  void ShowStatus(std::string_view text);

  // ---- Taps
  void OnJoinCombatClicked();
  void OnLocalIconClicked();
  void OnOtherlIconClicked();
  void OnLocalTargetClicked();
  void OnOtherTargetClicked();
  void OnObjectDataReceived(const std::shared_ptr<WorldShared::ObjectData>& object);

  // Key of the text that ShowStatus showed last; reset when the view is rendered.
  std::optional<std::string_view> shownStatus;
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};
  ReactiveViewLayer::Child<toolkit::Label> statusLabel{this, "StatusLabel"};
  ReactiveViewLayer::Child<toolkit::Label> timerLabel{this, "TimerLabel"};
};
