/*
 * Turns the stored m_initData of a button into the text and color of its count label. The SetLabel
 * overloads and UpdateLabel first write to m_initData and then run SetLabel_Internal, which resets
 * the color and picks the text. Buildings take a path of their own; other types go through
 * GetLabelText, which chooses by label style and falls back to GetCurrencyText or GetAmountText.
 * Some of these text getters also recolor the label, so they must run after the color reset and
 * only when m_countLabel exists.
 */
#include "client/core/text/Localizer.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/sdk/rewards/Buff.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/CostButton.h"
#include "engine/core/Enum.h"
#include "engine/core/Saturate.h"

// The label of a CostButton: an amount, a ratio such as 3/10, or a custom text.

using Hux::Localizer;

// Amounts beyond the 32-bit range are clamped instead of wrapping: 3,000,000,000 is stored as
// 2,147,483,647. The denominator keeps its earlier value, so a style that shows a ratio needs it
// set beforehand.
void CostButton::SetLabel(std::int64_t number, LabelStyle style) {
  m_initData.number = engine::Saturate<std::int32_t>(number);
  m_initData.labelStyle = style;
  SetLabel_Internal();
}

void CostButton::SetLabel(std::string_view message) {
  m_initData.customLabelOverride = message;
  m_initData.labelStyle = LabelStyle::Custom;
  SetLabel_Internal();
}

void CostButton::SetLabel(std::int32_t numerator, std::int32_t denominator) {
  // Must be stored first, because the call below draws the label at once and reads the denominator
  // while doing so.
  m_initData.denominator = denominator;
  SetLabel(numerator, LabelStyle::Requirement);
}

// Replaces the whole data, so values from earlier setter calls are lost. m_ResourceType is not
// derived again here, so the new data should fit the type the button already has.
void CostButton::UpdateLabel(InitData initData) {
  m_initData = std::move(initData);
  SetLabel_Internal();
}

// This setter and those below it, down to SetText, change the label directly and store nothing in
// m_initData. On a button without a count label they do nothing.
void CostButton::SetLabelScale(float scale) {
  if (m_countLabel) m_countLabel->Owner().SetLocalScale(engine::Vector3(scale));
}
void CostButton::SetLabelWidth(int width) {
  if (m_countLabel) m_countLabel->SetWidth(width);
}
void CostButton::SetLabelAlignment(toolkit::Label::Alignment alignment) {
  if (m_countLabel) m_countLabel->SetAlignment(alignment);
}
void CostButton::SetLabelPivot(toolkit::Pivot pivot) {
  if (m_countLabel) m_countLabel->SetPivot(pivot);
}
void CostButton::SetLabelPosition(const engine::Vector3& position) {
  if (m_countLabel) m_countLabel->Owner().SetLocalPosition(position);
}

// Bypasses m_initData, so the next SetLabel_Internal with a style other than None overwrites this
// text.
void CostButton::SetText(std::string_view text) {
  if (m_countLabel) m_countLabel->SetText(text);
}

void CostButton::SetLabel_Internal() {
  SetupNotificationJewel();
  if (!m_countLabel) return;
  // Start from the normal color, since the code below sets another one only in some cases and a
  // red left by an earlier label would otherwise stay. LabelStyle::None gets this reset too, but
  // keeps its old text.
  m_countLabel->SetColor(NormalColor());
  if (m_ResourceType == ResourceType::Building) return SetLabelOfBuilding();
  if (m_initData.labelStyle != LabelStyle::None) m_countLabel->SetText(GetLabelText());
}

// Buildings can show only a custom text. None keeps the current text; any other style is logged
// and blanks the label.
void CostButton::SetLabelOfBuilding() {
  const LabelStyle style = m_initData.labelStyle;
  if (style == LabelStyle::None) return;
  if (style != LabelStyle::Custom) {
    WylCommon::WylLogger::GetLogger<CostButton>().Error("Type not handeled: {0}", engine::EnumName(style));
    return m_countLabel->SetText("");
  }
  m_countLabel->SetColor(m_initData.customColorOverride.value_or(NormalColor()));
  m_countLabel->SetText(m_initData.customLabelOverride);
}

std::string CostButton::GetLabelText() {
  const InitData& data = m_initData;
  const bool isBuyThrough = m_ResourceType == ResourceType::BuyThrough;
  // A buy-through shows the player's hc instead of the stored number, but only in the styles that
  // use number or owned below. The reward overview, GetCurrencyText and GetAmountText read
  // m_initData.number.
  const auto owned = isBuyThrough ? engine::Saturate<std::int32_t>(LocalPlayerUtils::hc()) : data.number;
  const std::string number = StyleGuide::FormatInt(owned);
  switch (data.labelStyle) {
    case LabelStyle::PlainNumber: return number;
    case LabelStyle::Percent: return Localizer::Substitute("ID_GENERIC_PERCENT", "number", number);
    case LabelStyle::YouHave:
      return Localizer::Substitute(
          "ID_YOU_HAVE_AMOUNT",
          {{"color", StyleGuide::ColorToHex(owned < 1 ? BadColor() : NormalColor())}, {"number", number}});
    case LabelStyle::YouHave_Capped: return GetOwnedText("ID_YOU_HAVE_AMOUNT", owned);
    case LabelStyle::Alliance_Has: return GetOwnedText("ID_ALLIANCE_HAVE_AMOUNT", owned);
    case LabelStyle::Buff: return GetBuffText();
    // The empty result is still written to the count label, after ShowOverviewOfBuff has run.
    case LabelStyle::SS_Overview_Buff: ShowOverviewOfBuff(); return {};
    case LabelStyle::SS_Overview_Reward:
      ShowOverviewOfReward();
      return StyleGuide::FormatInt(data.number, /*abbreviate=*/true);
    case LabelStyle::Custom:
      m_countLabel->SetColor(data.customColorOverride.value_or(NormalColor()));
      return data.customLabelOverride;
    default: break;
  }
  // The ids sc and hc count as currency whatever the button's type, so a requirement of 4/5 sc
  // shows just the price, 5.
  const bool isCurrency =
      m_ResourceType == ResourceType::Currency || (data.item && (data.item->id == "sc" || data.item->id == "hc"));
  return isCurrency ? GetCurrencyText() : GetAmountText();
}

// Returns a text such as "You have: 3/10".
std::string CostButton::GetOwnedText(std::string_view textId, std::int32_t owned) const {
  // Built in two steps so that the owned number can have a color of its own within the sentence:
  // for 0/10 only the 0 takes the bad color.
  const std::string ratio = Localizer::Substitute(
      "ID_COLORED_RATIO", {{"color", StyleGuide::ColorToHex(owned < 1 ? BadColor() : NormalColor())},
                           {"number1", StyleGuide::FormatInt(owned)},
                           {"number2", std::to_string(m_initData.denominator)}});
  return Localizer::Substitute(textId, {{"color", StyleGuide::ColorToHex(NormalColor())}, {"number", ratio}});
}

std::string CostButton::GetBuffText() const {
  const auto& buff = m_initData.buff;
  if (!buff) return {};
  // The value comes from the redeem data, not from m_initData.number, and is 1 if there is none.
  const std::string value = std::to_string(RedeemData() ? RedeemData()->quantity : 1);
  const bool isPercent = buff->valueType == Hux::Zentro::Buff::ValueType::Percent;
  return isPercent ? Localizer::Substitute("ID_GENERIC_PERCENT", "number", value) : value;
}

// Returns the text for a currency. A requirement shows only the price, in red unless the player has more.
std::string CostButton::GetCurrencyText() {
  const std::int32_t number = m_initData.number, denominator = m_initData.denominator;
  const std::string amount = StyleGuide::FormatInt(number, /*abbreviate=*/true);
  const std::string limit = StyleGuide::FormatInt(denominator, /*abbreviate=*/true);
  switch (m_initData.labelStyle) {
    case LabelStyle::Requirement:
      if (number <= denominator) m_countLabel->SetColor(BadColor());
      return limit;
    // The reward styles recolor the whole label here, whereas GetAmountText colors the string it
    // returns. Both then share the text at the end.
    case LabelStyle::Reward_Buffed: m_countLabel->SetColor(StyleGuide::textBuffed()); break;
    case LabelStyle::Reward_Debuffed: m_countLabel->SetColor(BadColor()); break;
    case LabelStyle::Reward: break;
    case LabelStyle::Gain_Capped:
    // The cap is not shown for currencies: a gain of 2 with a denominator of 9 reads "+2", while
    // GetAmountText gives "2/9".
    case LabelStyle::Gain_Uncapped: return Localizer::Substitute("ID_GENERIC_APPLY", "number", amount);
    case LabelStyle::Loss_Capped:
    case LabelStyle::Loss_Uncapped: return amount;
    case LabelStyle::Missing:
      m_countLabel->SetColor(BadColor());
      // With 2 of 9, 7 are missing. A denominator below 1 leaves nothing to subtract from and is
      // shown as it is.
      return denominator < 1 ? limit : StyleGuide::FormatInt(denominator - number, /*abbreviate=*/true);
    default: return {};
  }
  return Localizer::Substitute("ID_GENERIC_AMOUNT", "number", amount);
}

std::string CostButton::GetAmountText() {
  constexpr int kMinLengthForTwoLines = 8;  // characters
  const std::int32_t number = m_initData.number, denominator = m_initData.denominator;
  const std::string amount = StyleGuide::FormatInt(number, /*abbreviate=*/true);
  const auto reward = [&amount] { return Localizer::Substitute("ID_GENERIC_AMOUNT", "number", amount); };
  switch (m_initData.labelStyle) {
    case LabelStyle::Requirement:
      // The progress string colors the owned number itself, so the label keeps its normal color.
      // 12,500 of 25,000 is long enough to break into "12.5K" and "/25K"; 4/5 stays on one line.
      return StyleGuide::FormatProgressString(number, denominator, /*abbreviate=*/true, kMinLengthForTwoLines);
    case LabelStyle::Reward: return reward();
    case LabelStyle::Reward_Buffed: return StyleGuide::FormatStringWithColor(reward(), StyleGuide::textBuffed());
    case LabelStyle::Reward_Debuffed: return StyleGuide::FormatStringWithColor(reward(), BadColor());
    case LabelStyle::Gain_Capped:
    case LabelStyle::Loss_Capped:
      return StyleGuide::FormatProgressString(number, denominator, /*abbreviate=*/true, kMinLengthForTwoLines,
                                              /*colorize=*/false);
    case LabelStyle::Gain_Uncapped: return Localizer::Substitute("ID_GENERIC_APPLY", "number", amount);
    case LabelStyle::Loss_Uncapped: return amount;
    case LabelStyle::Missing:
      m_countLabel->SetColor(BadColor());
      // 2 of 9 gives 7. With a denominator below 1 the amount is shown instead, so 2 of 0 gives 2,
      // where GetCurrencyText would give 0.
      return denominator < 1 ? amount : StyleGuide::FormatInt(denominator - number, /*abbreviate=*/true);
    default: return {};
  }
}
