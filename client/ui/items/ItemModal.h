#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "client/ui/items/CostButton.h"
#include "client/ui/kit/NoxModal.h"

struct CampaignConfig;
struct ClanConfig;
struct UnlocksConfig;
struct WorldHarvestableConfig;

// Explains one thing that the player can own, and offers ways to get more of it:
//
//   const DisplayableGood* good = ...;
//   ItemModal::Open({.data = good, .handleFind = true});
class ItemModal : public NoxModal {
 public:
  struct InitInfo {
    // A pointer to a row: a const DisplayableGood*, BuildingConfig*, ClanConfig*, UnlocksConfig* or CampaignConfig*; or
    // a std::shared_ptr<const Buff>.
    engine::Value data = {};
    Hux::Action<const engine::Value&> cb = {};  // called by the main button, which is usually hidden without it
    std::string iconOverride = {};              // the path of a texture
    std::string costIcon = {}, costVal = {};    // price; if set, the main button buys the good
    bool canPurchase = false;                   // the player can afford the price
    bool requesting = false;                    // the main button asks the alliance for the good
    int requiredAmount = -1;                    // amount that the player needs; -1: don't offer packs with the good
    bool handleFind = false;                    // the window may open the finder itself instead of calling `cb`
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
  // Provides the card and the buttons for a special resource.
  struct IItemModalDataProvider {
    virtual ~IItemModalDataProvider() = default;
    virtual bool NeedsUpdate() const { return false; }  // true: refreshes the card and buttons every second
    virtual SuperSizeStyle Style() const { return SuperSizeStyle::Style1; }
    // If set, replaces the left and the right button.
    virtual std::optional<ItemModalButtonData> OneButtonData() const { return std::nullopt; }
    virtual std::optional<ItemModalButtonData> LeftButtonData() const { return std::nullopt; }
    virtual std::optional<ItemModalButtonData> RightButtonData() const { return std::nullopt; }
    virtual CostButton::InitData IconData() const = 0;

   protected:
    static CostButton::InitData MakeCard(std::string_view resource);  // the caller adds the text
  };

  static void Init();  // registers all data providers
  static void RegisterDataProvider(const std::string& displayableResourceId,
                                   std::unique_ptr<IItemModalDataProvider> dataProvider);

  static Hux::WindowInfoPtr Open(const InitInfo& initInfo);  // null while the tutorial does not allow it

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&ItemModal::Title, &ItemModal::InfoText, &ItemModal::ItemContainer, &ItemModal::Body, &ItemModal::RarityTag,
           &ItemModal::RarityLabel>(type);
  }

 private:
  // ---- Content, by type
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

  // ---- Buttons
  CTAButton* AddButton(std::string_view container);
  static void LabelButton(CTAButton& button, std::string_view id);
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

  const Item* GetItem() const;                         // null if `data` is not an item
  const IItemModalDataProvider* FindProvider() const;  // null for most goods

  engine::Ref<toolkit::Label> Title, InfoText, RarityLabel;
  engine::Ref<toolkit::Widget> ItemContainer, Body, RarityTag;
  engine::Ref<CTAButton> OneButton, LeftButton, RightButton;
  InitInfo m_initInfo;
  Hux::Action<> m_oneButtonCallback, m_leftButtonCallback, m_rightButtonCallback;  // null: the button is hidden
};
