/*
 * Declares a commander card and the list that creates, sorts and selects such cards. The list
 * fills each card through Set, then reads back its status, recovery time and index to sort the
 * grid and to notice changes. Init should come before the first Set, since it only stores the
 * selection and health option that a later refresh uses.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/render/Shader.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/scroll/ScrollView.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A card in a list: the commander, their health and their status.
class CommanderListCard : public engine::Component {
 public:
  Hux::Action<> onClicked;
  // Position in the owner's list, not on the screen. It breaks ties in sorting and leads back to
  // the commander.
  std::int32_t SortIndex = 0;
  std::string commanderId;

  // Fills the card from a record, including the recovery time used for sorting.
  void Set(CommanderData& commander, CmdrDisplayStatus status, bool isEnabled, bool showHealth);
  // Shows a commander by plain values: always enabled and without a status.
  void Set(std::string_view id, std::int32_t level, float health, bool showHealth);
  void SetEmpty();
  void UpdateStatus(std::string_view id, CmdrDisplayStatus status);

  // The status last shown, which the list compares with the current one to see whether a refresh
  // is needed.
  CmdrDisplayStatus DisplayStatus() const { return m_displayStatus; }
  std::int32_t GetSortByStatusVal() const { return m_sortByStatusVal; }
  std::int64_t GetInitialRecoveryTime() const { return m_initialRecoveryTime; }  // in seconds

  static void describe(auto& type) {
    Fields<&CommanderListCard::DefaultShader, &CommanderListCard::DisabledShader>(type);
  }

 protected:
  void OnCreate() override;

 private:
  void OnClick(engine::SceneObject*);
  void ShowParts(bool areShown) const;
  void UpdateState(std::string_view id, std::int32_t level, float health, CmdrDisplayStatus status, bool isEnabled,
                   bool showHealth);
  void ShowCommander(std::string_view id, bool isEnabled);

  // The icon is drawn with DisabledShader when the commander is not enabled.
  engine::Held<engine::Shader> DefaultShader, DisabledShader;
  engine::Ref<Hux::UITextureRef> icon;
  engine::Ref<toolkit::Sprite> classIcon, rarityBorder, knockedOutIcon;
  engine::Ref<toolkit::Widget> commanderClass, levelBadgeAnchor;
  engine::Ref<toolkit::Label> statusLabel, levelLabel;
  engine::Ref<toolkit::ProgressBar> healthBar;
  CmdrDisplayStatus m_displayStatus = CmdrDisplayStatus::None;
  // Derived from the status in UpdateStatus; lower values come first.
  std::int32_t m_sortByStatusVal = 0;
  std::int64_t m_initialRecoveryTime = 0;
};

// A list of commanders to choose from: available ones first, then by status and recovery time. One is always selected.
class CommanderListWidget : public engine::Component {
 public:
  using Commander = std::shared_ptr<CommanderData>;
  using Commanders = std::vector<Commander>;
  using IsEnabledFor = Hux::Function<bool, const Commander&>;

  Hux::Action<const Commander&> onClicked;  // also called for automatic selections

  // Sets the initial selection; empty: the first commander.
  void Init(std::string_view commanderId, bool showHealth);
  // May be called before the start; the commanders are then shown in OnStart.
  void Set(Commanders newCommanders, const IsEnabledFor& isEnabled = {});
  CommanderListCard* FindCard(std::string_view commanderId) const;  // or null

  static void describe(auto& type) {
    Fields<&CommanderListWidget::Grid, &CommanderListWidget::ScrollView, &CommanderListWidget::CardPrefab>(type);
  }

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void OnMapChanged();
  void RefreshCards();
  CommanderListCard& CardAt(std::size_t index);
  void RestoreSelection();
  void ScrollToCard(const CommanderListCard& card);
  void OnCardClicked(std::size_t index);
  void Select(const Commander& commander);

  engine::Ref<toolkit::Grid> Grid;
  engine::Ref<toolkit::ScrollView> ScrollView;
  engine::Held<engine::SceneObject> CardPrefab;
  Commanders commanders;
  // If empty, every commander is enabled.
  IsEnabledFor isCommanderEnabled;
  std::vector<engine::Ref<CommanderListCard>> cards;  // same order as `commanders`
  std::string selected;  // id of the selected commander, who stays selected while in the list
  // True until something is selected; only a first selection that is found in the list scrolls to
  // its card.
  bool isFirstSelection = true;
  // Set in OnStart. Until then no cards are made and no map changes are heard.
  bool started = false;
  bool shouldShowHealth = false;
};
