/*
 * Fills a building's card with its current stats and, where the next level is better, with that
 * level's value and an arrow. Refresh sets texts and visibility first and realigns each line
 * afterwards; presses are handed on to the delegate together with the card.
 */
#include "client/combat/reports/cards/CombatDefenseCard.h"

#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "engine/core/Format.h"

REGISTER_CLASS(CombatDefenseCard, engine::Component);

void CombatDefenseCard::Refresh(const CommanderDefenseViewData& data, const CommanderDefenseViewData* next) {
  DefenseCardData = data;
  const auto* setup = RulesFacade::Instance().rules->EntitySetupConfigs.Find(data.configId);
  // Without a config row or a portrait the icon keeps its previous texture.
  if (setup && !setup->PortraitUrl.empty()) DefenseIcon->SetBaseTexturePath("Bundles/UITextures/" + setup->PortraitUrl);

  const auto show = [](toolkit::Label& label, bool isShown, const std::string& text) {
    label.Owner().SetActive(isShown);
    if (isShown) label.SetText(text);
  };
  const auto healthText = [](float health) { return engine::Printable(static_cast<std::int64_t>(health)).ToText("#"); };
  const auto damageOf = [](const CommanderDefenseViewData& of) {
    return CombatViewUtils::FormatDamage(of.damage, of.clipSize);
  };
  // Compares the raw values, so a rise from 100.2 to 100.7 shows the arrow although both labels
  // read 100.
  const bool growsHealth = next && next->health > data.health, growsDamage = next && next->damage > data.damage;
  show(*HealthLabel, /*isShown=*/true, healthText(data.health));
  // The arguments are evaluated before `show` checks `isShown`, so the condition is repeated here
  // to avoid dereferencing a null `next`.
  show(*HealthLabelNext, growsHealth, growsHealth ? healthText(next->health) : "");
  HealthArrow->SetActive(growsHealth);
  HealthAligner->Reposition();
  show(*DamageLabel, data.damage > 0, damageOf(data));
  show(*DamageLabelNext, growsDamage, growsDamage ? damageOf(*next) : "");
  DamageArrow->SetActive(growsDamage);
  DamageAligner->Reposition();
}

void CombatDefenseCard::OnPress(bool isDown) {
  if (OnPressDefenseCard) OnPressDefenseCard(this, isDown);
}
