/*
 * Declares a popup for levelling up one commander and a small modal that explains levels. The
 * popup keeps two Upgrade records, one for rank and one for training, so the same refresh,
 * animation and result methods can serve both ways. Handlers for changes in inventory, resources
 * and commanders lead to the shared OnChange. A level-up celebration has its own state and timers,
 * stepped by elapsed time.
 */
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/commanders/CommanderExperienceRow.h"
#include "client/army/commanders/CommanderInfoRow.h"
#include "client/army/commanders/CommanderPicture.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/NoxPopup.h"

namespace Hux::Zentro {
class ResourcesStatus;
}
struct CommanderConfig;
struct CommanderRankConfig;
struct CommanderTrainingConfig;

// Levels up a commander: by rank, for their own shards, or by training, for marks. Also unlocks commanders.
class CommanderInfoWindow2 : public NoxPopup {
 public:
  // Holds its own copy of the id, while Open accepts a view.
  struct InitInfo {
    std::string commanderId;
    bool debugMode = false;
  };

  static Hux::WindowInfoPtr Open(std::string_view commanderId, bool debugMode = false);

  bool ShowNextLevelAlways = false;  // shows the next level's stats even while it is out of reach
  float LevelUpNumScale = 3, LevelUpDuration = 1;

  void SetupWindow() override;
  void WindowReEntry() override;

  // Being a member, this function may take pointers to the private Picture and OnInfo; moved out
  // of the class, it would need friend access.
  static void describe(auto& type) {
    Fields<&CommanderInfoWindow2::LevelUpNumScale, &CommanderInfoWindow2::LevelUpDuration,
           &CommanderInfoWindow2::Picture>(type);
    type.method("OnInfo", &CommanderInfoWindow2::OnInfo);
  }

 protected:
  void OnUpdate() override;

 private:
  using Commander = std::shared_ptr<CommanderData>;
  using Costs = std::vector<RedeemerObject>;
  enum class LevelUpAnimState { idle, start, beatSwoosh, beatPop, beatDownSwoosh, beatFinish };

  // One of the two ways to level up, with its widgets.
  struct Upgrade {
    engine::Ref<CTAButton> button;
    engine::Ref<CommanderExperienceRow> row;
    engine::Ref<toolkit::Label> counter;
    engine::Ref<toolkit::Widget> pulse;
    engine::Vector3 pulseHome{0};
    float pulseSide = 0;  // -1: from the left, 1: from the right
    // Neither chip nor maxChips has a default, so each Upgrade must name both. Designated
    // initialisers follow declaration order, so chip has to stay before maxChips.
    const char* chip;     // part of the sprite name of the chips that fly from the costs to the level
    int maxChips;         // per cost
    float pulseSecondsLeft = 0, cooldownSeconds = 0;
    bool isPending = false;
  };

  void OnChange();
  // Which item changed and by how much is ignored here, and the two handlers below drop their
  // arguments as well.
  void OnInventoryChange(std::string_view, std::int32_t) { OnChange(); }
  void OnResourceChange(const Hux::Zentro::ResourcesStatus&) { OnChange(); }
  void OnCommandersChange(const std::vector<Commander>&) { OnChange(); }

  void FindParts();
  void Load(std::string_view commanderId);
  void RefreshData();
  void AddBonusCard(std::int32_t level, const std::string& statId);
  void Refresh();
  void RefreshStats();
  void RefreshUpgradeStatus();
  // The costs come as a pointer and so can be absent, unlike in OnLevelUp, which needs a list. The
  // signature of onClick fits OnRankUp and OnTrainUp.
  void RefreshUpgrade(Upgrade& upgrade, std::int32_t step, const Costs* costs, const std::string& buildingType,
                      std::int32_t buildingLevel, bool isPrimary, const char* maxLabel,
                      void (CommanderInfoWindow2::*onClick)());
  void RefreshUnlock();
  void RefreshLevelUpInfo();
  bool CanRankUp(bool ignoresSoftCurrency) const;
  bool CanTrainUp() const;

  void OnRankUp();
  void OnTrainUp();
  void OnLevelUp(Upgrade& upgrade, const Costs& costs, bool hasSucceeded);
  void AnimateUpgrade(Upgrade& upgrade);
  void SpawnCostDoobers(const Upgrade& upgrade, const Costs& costs) const;
  void OnUnlock();
  void OnUnlocked(bool hasSucceeded, const std::string& id);
  void OnInfo();

  void UpdateCelebration(float elapsed);
  void StartBeat(LevelUpAnimState next);
  void FlashRows();

  engine::Ref<CommanderPicture> Picture;

  // The three config pointers are borrowed: this class has no code to free them, and they start as
  // null.
  const CommanderConfig* m_commanderConfig = nullptr;
  Commander m_commander;  // null: not unlocked
  const CommanderRankConfig* m_rankConfig = nullptr;
  const CommanderTrainingConfig* m_trainingConfig = nullptr;
  std::vector<CommanderInfoRowData> m_bonusCardData;
  // Both arrays have the same size as baseInfoRows, so one index serves the current value, the
  // next value and the row.
  std::array<BaseInfoRow::Data, 2> m_defenseCardData, m_nextDefenseCardData;

  bool m_initialized = false;
  // The chip limit counts per cost: two costs would allow up to 10 chips for a rank-up and 6 for
  // training.
  Upgrade m_rankUpgrade{.chip = "cmdr", .maxChips = 5}, m_trainingUpgrade{.chip = "mat", .maxChips = 3};
  // There are four rows, but m_bonusCardData can grow beyond that, so an index must be checked
  // against both sizes.
  std::array<engine::Ref<CommanderInfoRow>, 4> commanderInfoRows;
  std::array<engine::Ref<BaseInfoRow>, 2> baseInfoRows;
  engine::Ref<toolkit::Label> CommanderName, LevelNumLabel, LevelUpInstructionsLabel, LevelUpLabel;
  engine::Ref<Hux::AlignUIElements> LevelUpContainer;
  engine::Ref<toolkit::Widget> SpendPulse;
  engine::Ref<engine::SceneObject> DooberPanel;
  engine::Vector3 m_spendPulseHome{0};

  LevelUpAnimState m_animState = LevelUpAnimState::idle;
  float m_levelUpAnimTimer = 0, m_spendPulseTimer = 0;
  bool isUnlocking = false;
  bool m_setLevelNum = true;  // whether the next refresh shows the level, even during a celebration
};

// Explains what levels are for.
class CommanderLevelUpInfoModal : public NoxModal {
 public:
  static void Open();
  void SetupWindow() override;

  static void describe(auto& type) { Fields<&CommanderLevelUpInfoModal::Description>(type); }

 private:
  engine::Ref<toolkit::Label> Description;
};
