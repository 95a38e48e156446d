/*
 * Fills a hint with the title, description and picture of a good, buff, building, unlock or clan,
 * and attaches it to a widget. The Add overloads that take content get the overlay from AddTo
 * first, then pass the content to the matching populate. That sets the stored texts and puts the
 * explained object into m_data; SetHint later copies the stored values into the parts of the hint.
 * Rows are kept as plain pointers, so they must stay alive for as long as the overlay refers to
 * them.
 */
#include "client/ui/items/ItemHintOverlay.h"

#include "client/core/text/Localizer.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/sdk/rewards/Buff.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

REGISTER_CLASS(ItemHintOverlay, HintOverlay);

// ---- Creation

ItemHintOverlay& ItemHintOverlay::Add(toolkit::Widget& target, std::string_view templatePath, bool useTooltip,
                                      bool hideCTA, bool hideIcon) {
  return AddTo<ItemHintOverlay>(target, templatePath, useTooltip, hideCTA, hideIcon);
}

ItemHintOverlay& ItemHintOverlay::Add(toolkit::Widget& target, const DisplayableGood& good, std::int32_t requiredAmount,
                                      bool useTooltip, std::string_view overrideItemIconId, bool hideCTA,
                                      bool hideIcon) {
  ItemHintOverlay& overlay = Add(target, m_prefabPath, useTooltip, hideCTA, hideIcon);
  overlay.populate(good, requiredAmount, overrideItemIconId);
  return overlay;
}

ItemHintOverlay& ItemHintOverlay::Add(toolkit::Widget& target, const Hux::Zentro::Buff& buff) {
  ItemHintOverlay& overlay = Add(target, m_prefabPath);
  overlay.populate(buff);
  return overlay;
}

ItemHintOverlay& ItemHintOverlay::Add(toolkit::Widget& target, const BuildingConfig& building, bool useTooltip,
                                      bool hideCTA, bool hideIcon) {
  ItemHintOverlay& overlay = Add(target, m_prefabPath, useTooltip, hideCTA, hideIcon);
  overlay.populate(building);
  return overlay;
}

ItemHintOverlay& ItemHintOverlay::Add(toolkit::Widget& target, const ClanConfig& clan, bool useTooltip, bool hideCTA,
                                      bool hideIcon) {
  ItemHintOverlay& overlay = Add(target, m_prefabPath, useTooltip, hideCTA, hideIcon);
  overlay.populate(clan);
  return overlay;
}

// ---- Content

void ItemHintOverlay::populate(const DisplayableGood& good, std::int32_t requiredAmount,
                               std::string_view overrideItemIconId) {
  const std::string& faction = LocalPlayerUtils::Faction();
  m_title = good.FlavorName();
  m_desc = good.FlavorInfo();
  m_overrideIcon.clear();
  if (!overrideItemIconId.empty()) {
    // The result is dereferenced at once, so the id must name an existing good. Just its icon is
    // taken: title and description stay those of `good`.
    m_overrideIcon = RulesFacade::Instance().GetDisplayableGoodById(overrideItemIconId, {})->IconPath(faction);
  }
  m_image = m_overrideIcon.empty() ? good.IconPath(faction) : m_overrideIcon;
  // Stored as a const DisplayableGood*, whatever the row really is. Code that needs the Item has
  // to cast down, as ItemModal::GetItem does.
  m_data = &good;
  m_requiredAmount = requiredAmount;
}

void ItemHintOverlay::populate(const Hux::Zentro::Buff& buff) {
  m_title.clear();
  m_desc.clear();
  // A copy, because the catalog is destroyed with the session.
  m_data = std::make_shared<const Hux::Zentro::Buff>(buff);
}

void ItemHintOverlay::populate(const BuildingConfig& building) {
  m_title = building.FlavorName();
  m_desc = building.FlavorInfo();
  m_image = PlayerFaction::IconTexturePathForCurrentFaction(building.spriteName);
  m_data = &building;
}

void ItemHintOverlay::populate(const UnlocksConfig& unlock) {
  // The hint takes the aspirational texts, whereas ItemModal::FillUnlock shows `title` and
  // `description`.
  m_title = unlock.aspirationalTitle;
  m_desc = unlock.aspirational;
  m_image = unlock.GetFullTexturePath();
  m_data = &unlock;
}

void ItemHintOverlay::populate(const ClanConfig& clan) {
  // A clan with the id "x" uses the text keys ID_x and ID_info_x, the same ones as
  // ItemModal::FillClanItem.
  m_title = Hux::Localizer::GetString("ID_" + clan.id);
  m_desc = Hux::Localizer::GetString("ID_info_" + clan.id);
  m_image = clan.IconPath();
  m_data = &clan;
}

// ---- The hint

void ItemHintOverlay::SetHint() {
  // The stored texts are read here, not when they are set. A SetDescription call therefore has to
  // come after populate, which overwrites m_desc, and before this runs.
  ShowPart<toolkit::Label>("Title", ShowTitle, [this](auto& label) { label.SetText(m_title); });
  ShowPart<toolkit::Label>("Description", ShowDesc, [this](auto& label) { label.SetText(m_desc); });
  ShowPart<Hux::UITextureRef>("Texture", ShowIcon, [this](auto& texture) { texture.SetBaseTexturePath(m_image); });
}
