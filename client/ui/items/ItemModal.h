#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "client/ui/items/CostButton.h"
#include "client/ui/kit/NoxModal.h"

struct CampaignConfig;
struct ClanConfig;
struct UnlocksConfig;
struct WorldHarvestableConfig;

// Explains one thing that the player can own, and leads to where he gets it:
//
//   const DisplayableGood* good = ...;
//   ItemModal::Open({.data = good, .handleFind = true});
class ItemModal : public NoxModal {
 public:
  struct InitInfo {
    // A pointer to a row: a const DisplayableGood*, BuildingConfig*, ClanConfig*, UnlocksConfig* or CampaignConfig*; or
    // a std::shared_ptr<const Buff>.
    engine::Value data = {};
    Hux::Action<const engine::Value&> cb = {};  // what the main button does with it; without it there mostly is none
    std::string iconOverride = {};              // the path of a texture
    std::string costIcon = {}, costVal = {};    // with a price the main button buys
    bool canPurchase = false;                   // the player has as much
    std::int32_t amount = 1;                    // that he gets for it
    bool requesting = false;                    // of the alliance
    int requiredAmount = -1;                    // -1: packs with it are not offered
    bool handleFind = false;                    // it may lead to the finder by itself
    bool hideCta = false, hideIcon = false;
  };

  enum class SuperSizeStyle { None, Style1, Style2 };  // how the card is enlarged
  struct ItemModalButtonData {
    Hux::Action<> OnClick;
    std::string Label1 = {}, Label2 = {}, IconPath = {};
    CTAButton::Mode Mode = CTAButton::Mode::OneLine;
    CTAButton::Style Style = CTAButton::Style::Active;
    CTAButton::StyleColor StyleColor = CTAButton::StyleColor::Secondary;
  };
  // Knows more of a resource, or can do more with it.
  struct IItemModalDataProvider {
    virtual ~IItemModalDataProvider() = default;
    virtual bool NeedsUpdate() const { return false; }  // its card and buttons change with each second
    virtual SuperSizeStyle Style() const { return SuperSizeStyle::Style1; }
    virtual std::optional<ItemModalButtonData> OneButtonData() const { return std::nullopt; }  // in place of the two
    virtual std::optional<ItemModalButtonData> LeftButtonData() const { return std::nullopt; }
    virtual std::optional<ItemModalButtonData> RightButtonData() const { return std::nullopt; }
    virtual CostButton::InitData IconData() const = 0;

   protected:
    static CostButton::InitData CardOf(std::string_view resource);  // without its text
  };

  static void Init();  // those that there are
  static void RegisterDataProvider(const std::string& displayableResourceId,
                                   std::unique_ptr<IItemModalDataProvider> dataProvider);

  static Hux::WindowInfoPtr Open(const InitInfo& initInfo);  // null while the tutorial does not allow it

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&ItemModal::Title, &ItemModal::InfoText, &ItemModal::ItemContainer, &ItemModal::Body, &ItemModal::RarityTag,
           &ItemModal::RarityLabel>(type);
  }

 private:
  static constexpr const char* kName = "ItemModal";

  // ---- What it shows, by what it is about
  void Fill();
  void FillGood(const DisplayableGood& good);
  void FillItem(const Item& item);
  void FillPlainGood(const DisplayableGood& good);
  void FillHarvestable(const WorldHarvestableConfig& harvestable);
  void FillBuilding(const BuildingConfig& building);
  void FillClanItem(const ClanConfig& clan);
  void FillUnlock(const UnlocksConfig& unlock);
  void FillBuff(const Hux::Zentro::Buff& buff);
  void FillCampaign(const CampaignConfig& campaign);
  void FillUnknown();

  void ShowGood(const DisplayableGood& good, const CostButton::InitData& card, SuperSizeStyle style);
  void ShowPicture(const std::string& texture);
  CostButton* AddCard(const CostButton::InitData& data, SuperSizeStyle style);
  void ShowRarity(const Item* item);

  // ---- What the player can do
  CTAButton* AddButton(std::string_view container);
  static void Say(CTAButton& button, std::string_view id);
  void OfferFind();
  void OfferFindOrPacks(const Item& item);
  void OfferPurchase();
  void SetOneButtonCallbackIfNeeded();
  void ShowButton(CTAButton& button, const Hux::Action<>& callback) const;
  void ShowButtons() const;
  void ApplyProviderButtons(const IItemModalDataProvider& provider);
  static Hux::Action<> Configure(CTAButton& button, const std::optional<ItemModalButtonData>& data);
  void OncePerSecond();
  void OnClickButton();
  void OnClickFillResourcePackButton();

  const Item* GetItem() const;                          // that it is about, or null
  const IItemModalDataProvider* FindProvider() const;  // likewise

  engine::Ref<toolkit::Label> Title, InfoText, RarityLabel;
  engine::Ref<toolkit::Widget> ItemContainer, Body, RarityTag;
  engine::Ref<CTAButton> OneButton, LeftButton, RightButton;
  InitInfo m_initInfo;
  Hux::Action<> m_oneButtonCallback, m_leftButtonCallback, m_rightButtonCallback;  // without one it is hidden
};
