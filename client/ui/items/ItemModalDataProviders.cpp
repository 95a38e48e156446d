/*
 * Fills the item modal for stamina, a PvP currency and the season score. Each provider lets
 * MakeCard() build a card for its good, then adds live player data as a number or a label. The
 * stamina provider also offers a button, which leads from the modal to the selector of stamina
 * items.
 */
#include "client/ui/items/ItemModalDataProviders.h"

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/items/StaminaISDP.h"
#include "client/ui/kit/NoxModal.h"

using Hux::Localizer;

// A selector that is already in the window stack is not opened a second time. The modals close in
// both cases, so the tap leads to the selector either way.
static void OpenStaminaSelector() {
  if (!ItemSelectorPopup::IsOpen()) ItemSelectorPopup::Open(std::make_shared<StaminaISDP>(0));
  NoxModal::CloseAll();
}

std::optional<ItemModal::ItemModalButtonData> PvEStaminaIMDP::OneButtonData() const {
  return ItemModal::ItemModalButtonData{.OnClick = &OpenStaminaSelector, .Label1 = "ID_ADD_PVE_STAMINA"};
}

// The card stays as MakeCard() built it while the resources manager or the resource is missing.
// With 80 of 100 and 90 seconds to the next growth, the label is the "next in" text; with no
// growth ahead it is "80/100".
CostButton::InitData PvEStaminaIMDP::IconData() const {
  CostButton::InitData card = MakeCard("pve");
  const auto* resources = Hux::Zentro::Hub::Find<Hux::Zentro::ResourcesManager>();
  const auto* stamina = resources ? resources->Status().GetResource("pve") : nullptr;
  if (!stamina) return card;
  // In seconds. Zero or negative when the estimated growth time is not in the future.
  const std::int64_t nextIn = stamina->EstimateNextGrowthTime() - Hux::Time::Now();
  const Localizer::Substitutions values = {{"current", Localizer::FormatLong(stamina->Amount())},
                                           {"max", Localizer::FormatLong(stamina->Max)},
                                           {"time", TimeUtils::GameFormatSeconds(nextIn)}};
  // An amount above the maximum counts as full too, and being full takes precedence over the
  // countdown.
  const bool isFull = stamina->Amount() >= stamina->Max;
  card.customLabelOverride =
      isFull || nextIn > 0
          ? Localizer::Substitute(isFull ? "ID_AVE_STAMINA_YOU_HAVE_MAX" : "ID_AVE_STAMINA_NEXT_IN", values)
          : values[0].second + "/" + values[1].second;  // stamina without regeneration
  return card;
}

CostButton::InitData PvPCurrencyIMDP::IconData() const {
  CostButton::InitData card = MakeCard("cpvp");
  card.number = LocalPlayerUtils::GetCount(card.displayableGood);
  // Below 1, nothing is protected and the label is the plain, abbreviated count.
  const std::int32_t protection = BuffUtils::GetBuffedProtection("res", "cpvp", 0);
  card.customLabelOverride = protection < 1 ? StyleGuide::FormatInt(card.number, /*abbreviate=*/true)
                                            : LocalItemUtils::GetProtectedString(card.number, protection);
  return card;
}

CostButton::InitData SeasonScoreIMDP::IconData() const {
  CostButton::InitData card = MakeCard(RedeemerUtil::SEASON_SCORE_STAT);
  card.labelStyle = CostButton::LabelStyle::YouHave;
  card.number = LocalPlayerUtils::GetStat(RedeemerUtil::SEASON_SCORE_STAT);
  return card;
}
