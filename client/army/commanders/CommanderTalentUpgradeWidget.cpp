/*
 * Fills a panel about one talent of a commander. Refresh first gathers the commander, the rank
 * reached, the rows of that rank and the next, the costs and the requirement check in a Step; the
 * Show helpers then write texts and buttons from it, so they agree on one state. The parts for the
 * next rank appear only if that rank has a row and the caller passed an action. The upgrade button
 * is built from a prefab at first use and then reused.
 */
#include "client/army/commanders/CommanderTalentUpgradeWidget.h"

#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/goods/RedeemerManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/Text.h"
#include "toolkit/controls/Button.h"
#include "toolkit/input/Listener.h"

using Hux::Localizer;

REGISTER_CLASS(CommanderTalentUpgradeWidget, engine::Component);

// A snapshot for a single call of Refresh; nothing keeps it afterwards, so changed data needs a
// new Refresh to show up.
struct CommanderTalentUpgradeWidget::Step {
  CommanderUtils::Commander commander;  // null: not unlocked
  std::int32_t rank = 0;
  const CommanderTalentConfig *current = nullptr, *next = nullptr;  // null if there is no such rank
  const std::vector<RedeemerObject>* costs = nullptr;               // null if there is nothing to pay
  bool meetsRequirements = false;

  Step(const CommanderConfig& config, std::int32_t level, const std::string& talentId)
      : commander(CommanderUtils::GetCommanderData(config.id)) {
    // Without a commander, `rank` stays 0 and `costs` stays null. The lookups below then use ranks
    // 0 and 1, so the panel can still describe the first rank of a talent that the player cannot
    // buy yet.
    if (commander) {
      rank = ClientCommanderUtils::GetTalentRank(*commander, talentId);
      costs = ClientCommanderUtils::GetTalentUpgradeCost(*commander, talentId, -1);
      // An empty list becomes null, so the code below needs just one test for "nothing to pay".
      if (costs && costs->empty()) costs = nullptr;
    }
    current = ClientCommanderUtils::GetTalentConfig(talentId, rank);
    next = ClientCommanderUtils::GetTalentConfig(talentId, rank + 1);
    // All three limits come from the row of the next rank. Commander and row are tested first
    // because the comparisons read through them; a locked commander or a talent at its top rank
    // therefore gives false.
    meetsRequirements = commander && next && next->reqCmdrRank <= commander->rank &&
                        next->reqCmdrTraining <= commander->trainingLevel && next->reqCmdrLvl <= level;
  }
};

void CommanderTalentUpgradeWidget::OnCreate() {
  toolkit::Listener::Get(DimmerWidget->Owner()).onClick += {this, &CommanderTalentUpgradeWidget::Hide};
}

void CommanderTalentUpgradeWidget::HideDimmer() { DimmerWidget->Owner().SetActive(false); }

// Refresh calls this even when it only hides the button, so the button exists from the first
// Refresh on.
CurrencyButton& CommanderTalentUpgradeWidget::UpgradeButton() {
  if (!upgradeButton) {
    auto* button =
        UIHelper::InstantiateUIChild("UI/SharedComponents/Widgets/ui_buttonCurrency_01_pre", buttonContainer);
    UIHelper::AddDepthOffsetToWidgets(button, buttonContainer->Get<toolkit::Widget>()->Depth());
    upgradeButton = button->Get<CurrencyButton>();
  }
  return *upgradeButton;
}

void CommanderTalentUpgradeWidget::Refresh(const CommanderConfig& commander, std::int32_t commanderLevel,
                                           std::int32_t talentIndex, const Hux::Action<>& upgrade) {
  // `at` throws for an index outside the list, such as -1, before anything on screen has changed.
  const CommanderConfig::TalentInfo& talent = commander.talents.at(talentIndex);
  const Step step(commander, commanderLevel, talent.talentId);
  const bool showsNext = step.next && upgrade;

  TalentCard->Refresh(commander, commanderLevel, talentIndex);
  TitleLabel->SetText(talent.Name());
  ShowCurrentRank(step, talent);
  NextRankContainer->Owner().SetActive(showsNext);
  UpgradeButton().Owner().SetActive(showsNext && step.costs);
  // Provisional: ShowCosts hides the meter again if the costs consist of coins alone.
  TokenMeter->Owner().SetActive(showsNext && step.costs);
  ErrorLabel->Owner().SetActive(showsNext && !step.meetsRequirements);
  // Below this line `step.next` is not null, which the texts and both helpers rely on.
  if (!showsNext) return BackgroundWidget->SetHeight(MaxRankHeight);

  // Rank 0 covers both a commander that is not unlocked and an owned one whose talent has not been
  // bought.
  BackgroundWidget->SetHeight(step.rank == 0 ? LockedHeight : DefaultHeight);
  NextRankDescLabel->SetText(step.next->Description());
  if (!step.meetsRequirements) ShowMissingRequirement(step);
  if (step.costs) ShowCosts(step, upgrade);
}

void CommanderTalentUpgradeWidget::ShowCurrentRank(const Step& step, const CommanderConfig::TalentInfo& talent) {
  if (step.rank != 0) {
    CurrentRankLabel->SetText("ID_CURRENT_RANK");
    // A rank without a row clears the text, so that the description of a talent shown earlier does
    // not stay.
    return CurrentRankDescLabel->SetText(step.current ? step.current->Description() : std::string());
  }
  CurrentRankLabel->SetText("ID_TALENT_LOCKED");
  CurrentRankDescLabel->SetText(Localizer::Substitute("ID_TALENT_LOCKED_DESC", "number", talent.unlockLevel));
}

void CommanderTalentUpgradeWidget::ShowMissingRequirement(const Step& step) {
  const char* text = "ID_TALENT_UPGRADE_LVL_LOCKED_DESC";
  if (step.commander && step.commander->rank < step.next->reqCmdrRank) {
    text = "ID_TALENT_UPGRADE_RANK_LOCKED_DESC";
  } else if (step.commander && step.commander->trainingLevel >= step.next->reqCmdrTraining) {
    text = "ID_TALENT_UPGRADE_TRAINING_LOCKED_DESC";
  }
  ErrorLabel->SetText(Localizer::Substitute(text, "number", step.next->reqCmdrLvl));
}

void CommanderTalentUpgradeWidget::ShowCosts(const Step& step, const Hux::Action<>& upgrade) {
  constexpr std::string_view kCoins = RedeemerUtil::SOFT_CURRENCY_ID;
  const auto isCoins = [](const RedeemerObject& cost) { return cost.data == kCoins; };
  // The meter has room for one item, so it shows the first cost that is not coins. With costs of
  // 500 coins and 10 tokens, the button gets the coins and the meter gets 10 tokens.
  const auto tokens = std::ranges::find_if_not(*step.costs, isCoins);

  const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGoodById(kCoins, {});
  // The button gets its caption only from rank 1 on and with all requirements met; otherwise the
  // caption is empty.
  UpgradeButton().Initialize(step.rank != 0 && step.meetsRequirements ? "ID_RANK_UP_TALENT" : "",
                             RedeemerUtil::GetSCCost(*step.costs),
                             good ? good->IconPath(LocalPlayerUtils::Faction()) : std::string(), upgrade);
  TokenMeter->Owner().SetActive(tokens != step.costs->end());
  if (tokens != step.costs->end()) TokenMeter->Refresh(tokens->data, engine::Saturate<std::int32_t>(tokens->quantity));

  const auto* redeemers = Hux::Zentro::Hub::Find<Hux::Zentro::RedeemerManager>();
  // The complete list is checked here, including goods that neither button nor meter shows.
  // Without a manager the answer is false, which leaves the button visible but disabled.
  const bool canPay = redeemers && redeemers->VerifySpend(ClientRedeemerUtils::ToRedeemerItems(*step.costs));
  UpgradeButton().Owner().Get<toolkit::Button>()->SetEnabled(step.meetsRequirements && canPay);
}
