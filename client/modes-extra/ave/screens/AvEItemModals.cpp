/*
 * Supplies the cards and buttons of two item windows, one for action points and one for the
 * alliance's currency. The providers hold no state: each call reads the local run or alliance data
 * again, so a card or button reflects the moment it was asked for. A button method returns nullopt
 * when its button does not apply. The click handlers are free functions and check the state once
 * more, as it can change while the window is open.
 */
#include "client/modes-extra/ave/screens/AvEItemModals.h"

#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEAddActionPointModalView.h"
#include "client/progression/dailies/DailyObjectivesWindow.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/social/alliance/AllianceMemberListPopup.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/NoxModal.h"
#include "engine/core/Saturate.h"

using ButtonData = ItemModal::ItemModalButtonData;
using Hux::Localizer;

// ---- Action points

std::string AvEActionPointsIMDP::PointIcon() {
  const auto* point = RulesFacade::Instance().GetDisplayableGoodById(RedeemerUtil::AVE_STAMINA_ID, {});
  return point ? point->IconPath(LocalPlayerUtils::Faction()) : "";
}

// Gives 0 when no run data is loaded, so callers can't tell that case from a player who has used
// up the points.
static std::int32_t AvailableActions(const AvE::RelevantLocalData& local) {
  return local.aveData ? AvEUtils::GetAvailableActions(*local.aveData, local.localParticipant.get()) : 0;
}

static void OnAddStamina() {
  const auto local = AvEUtils::GetRelevantLocalData();
  // The player may have left the run since the button was built, and then the click does nothing.
  if (!local.joinedInstance) return;
  const std::string& item = BalanceDataFacade::Instance().ave().actionConsumable.data;
  // A participant who owns the consumable gets the window for adding a point, and others get the
  // one that says there are none.
  if (local.localParticipant && LocalItemUtils::GetItemCount(item) > 0) {
    AvEAddActionPointModalView::Open(1, {});
  } else {
    AvEUtils::ShowNoActionPointsModal(*local.joinedInstance, 1);
  }
}

std::optional<ButtonData> AvEActionPointsIMDP::OneButtonData() const {
  const auto local = AvEUtils::GetRelevantLocalData();
  const bool hasRoom = AvailableActions(local) < BalanceDataFacade::Instance().ave().maxActionPoints;
  // Room alone is not enough, because missing run data counts as 0 points and so looks like room.
  if (!local.localParticipant || !local.joinedInstance || !hasRoom) return std::nullopt;
  return ButtonData{.OnClick = &OnAddStamina, .Label1 = "ID_AVE_STAMINA_ADD_AP"};
}

CostButton::InitData AvEActionPointsIMDP::IconData() const {
  CostButton::InitData card = MakeCard(RedeemerUtil::AVE_STAMINA_ID);
  const auto local = AvEUtils::GetRelevantLocalData();
  const std::int32_t available = AvailableActions(local);
  const std::int32_t maxActions = BalanceDataFacade::Instance().ave().maxActionPoints;
  Localizer::Substitutions values = {{"current", Localizer::FormatInteger(available)},
                                     {"max", Localizer::FormatInteger(maxActions)}};
  // At the maximum, or outside a run, there is no next point to wait for. The same flag picks the
  // text below, because only this branch supplies its "time" value.
  const bool isGrowing = local.joinedInstance && available < maxActions;
  if (isGrowing) {
    const std::int32_t secondsLeft = AvEUtils::GetTimeTillNextAction(*local.joinedInstance);
    values.push_back({"time", TimeUtils::GameFormatSeconds(secondsLeft)});
  }
  card.customLabelOverride =
      Localizer::Substitute(isGrowing ? "ID_AVE_STAMINA_NEXT_IN" : "ID_AVE_STAMINA_YOU_HAVE_MAX", values);
  return card;
}

// ---- Currency for runs

static void OnFindClicked() {
  // Closes the open modals first, so that this call can't also close the window opened next.
  NoxModal::CloseAll();
  DailyObjectivesWindow::Open();
}

static void OnContributionsClicked() {
  NoxModal::CloseAll();
  if (const auto alliance = AllianceUtils::GetLocalAlliance()) AllianceMemberListPopup::Open(*alliance, "davec");
}

std::optional<ButtonData> AvECurrencyIMDP::OneButtonData() const {
  // Players without an alliance get the find button alone. For members this is empty, and the same
  // button appears on the left with the contributions on the right.
  return AllianceUtils::IsInAlliance() ? std::nullopt : LeftButtonData();
}

std::optional<ButtonData> AvECurrencyIMDP::LeftButtonData() const {
  return ButtonData{
      .OnClick = &OnFindClicked, .Label1 = "ID_AVE_FIND_AVEC", .StyleColor = CTAButton::StyleColor::Primary};
}

std::optional<ButtonData> AvECurrencyIMDP::RightButtonData() const {
  if (!AllianceUtils::IsInAlliance()) return std::nullopt;
  return ButtonData{.OnClick = &OnContributionsClicked, .Label1 = "ID_AVE_AVEC_CONTRIBUTIONS"};
}

CostButton::InitData AvECurrencyIMDP::IconData() const {
  CostButton::InitData card = MakeCard(RedeemerUtil::AVE_CURRENCY_ID);
  if (!AllianceUtils::IsInAlliance()) return card;
  // Limits the balance to the range of the card's 32-bit number, so 3,000,000,000 becomes
  // 2,147,483,647 and does not wrap to a negative value.
  const auto count = engine::Saturate<std::int32_t>(static_cast<double>(AllianceUtils::GetLocalAllianceAVECurrency()));
  const auto* resources = Hux::Zentro::Hub::Find<Hux::Zentro::ResourcesManager>();
  const auto* limits = resources ? resources->Status().GetResource(RedeemerUtil::AVE_CURRENCY_ID) : nullptr;
  // With no resource data, or a maximum of kNoMax or more, the denominator stays 0.
  const bool hasLimit = limits && limits->Max < limits->kNoMax;
  card.number = count;
  card.denominator = hasLimit ? engine::Saturate<std::int32_t>(static_cast<double>(limits->Max)) : 0;
  card.labelStyle = CostButton::LabelStyle::Alliance_Has;
  return card;
}
