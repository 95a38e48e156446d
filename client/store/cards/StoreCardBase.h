#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/assets/TextureReference.h"
#include "client/core/runtime/Action.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/CTAButton.h"
#include "toolkit/sprites/TextureWidget.h"

// A card of the store, with a picture, the goods and a button with the price. A StoreCardController on the same object
// fills the card and handles its taps. Most parts stay hidden until they are set. No layout has all parts; setting a
// missing one does nothing. Texts can be text ids. An empty title, subtitle or description is ignored.
//
//   StoreCardBase* card = StoreCardBase::CreateCardPrefabInstance(StoreCardBase::Style::Wide, *section);
//   card->Owner().Add<IAPStoreCardController>()->Initialize(product, *card);
class StoreCardBase : public engine::Component {
 public:
  enum class Style { Large, Medium, Wide, Small, Tall };
  using Rewards = std::vector<Hux::Zentro::RedeemerItem>;
  struct Size {
    int width = 0, height = 0;
  };

  // Returns null and logs an error if there is no such style.
  static StoreCardBase* CreateCardPrefabInstance(Style style, engine::SceneObject& container);
  static std::optional<Style> GetStyle(std::string_view name);  // ignores case
  static Size GetDimensions(Style style);                       // 0 by 0 if there is no such style

  virtual Style style() const = 0;
  int Width() const { return GetDimensions(style()).width; }
  int Height() const { return GetDimensions(style()).height; }

  // ---- Taps
  Hux::Function<bool> EnableNotificationBadgeDelegate;  // whether the button has a badge; called by SetCTAClickCallback
  void SetCTAClickCallback(const Hux::Action<>& callback);
  void SetCardClickCallback(const Hux::Action<>& callback) { onClickCardBG = callback; }
  virtual void SetCloseButtonCallback(const Hux::Action<engine::SceneObject*>& /*cb*/) {}

  // ---- The button
  CTAButton* GetCtaButton() const { return m_ctaButton.Get(); }  // null when there is none
  void HideCtaButton();
  void ShowCtaButton();
  void RemoveCtaButtonCallback();  // the button ignores taps until ResetCtaCallback
  void ResetCtaCallback();
  void SetCtaButtonNoCost(std::string_view label);
  virtual void SetCost(std::string_view iconPath, std::string_view cost, bool canApplySpend);
  void SetCost(std::string_view iconPath, std::string_view slashedCost, std::string_view saleCost, bool canApplySpend);
  void SetCost(const RedeemerObject& item);
  void SetCost(const Hux::Zentro::RedeemerItem& item);
  void SetCost(const Hux::Zentro::RedeemerItem& slashedCost, const Hux::Zentro::RedeemerItem& saleCost);
  virtual void SetCostString(std::string_view costString) { SetCtaButtonNoCost(costString); }
  void SetCostString(std::string_view slashedCost, std::string_view saleCost);
  virtual void SetCanPurchase(bool /*canPurchase*/) {}  // false: shown as locked
  virtual void SetPurchased(bool /*purchased*/) {}

  // ---- Texts
  void SetTitle(std::string_view title);
  void SetSubtitle(std::string_view subtitle);
  void SetSubtitle(std::string_view subtitle, const engine::Color& color);
  void SetDescription(std::string_view description);
  virtual void SetTimer(std::string_view timerText);
  void SetPurchasesLeft(std::string_view msg);
  void SetDiscount(std::string_view percent);  // empty: no discount

  // ---- Rewards
  void SetProgress(std::int32_t have, std::int32_t need, std::string_view iconPath);  // hidden if `need` is 0
  virtual void SetReward(const std::string& itemId, std::int32_t count);
  bool CanShowFixedRewards() const { return !One.empty(); }
  void SetRewards(const Rewards& rewards);  // if not all fit, the last slot counts the rest; ignores an empty list

  // ---- Picture
  void SetBackgroundS3(const std::string& path);  // a tag of the KeyArtManager, or a URL
  void SetBackgroundByKeyArt(const std::string& backgroundTag);
  void SetBackgroundURL(const std::string& url) { SetBackgroundURL({}, url); }
  void SetBackgroundURL(const std::string& bgPath, const std::string& url);  // cached under `bgPath`; if empty, `url`
  void SetBackground(const std::string& imgPath);                            // a texture of the TexturePoolManager
  void ClearBackground();                                                    // restores the picture of the layout

  static void describe(auto& type) {
    using Card = StoreCardBase;
    Fields<&Card::DefaultKeyArt>(type);
    type.field("ctaButtonContainer", &Card::m_ctaButtonContainer).ref("CTAPlaceholder");
    type.field("title", &Card::m_title).ref("Title");
    type.field("subtitle", &Card::m_subtitle).ref("Subtitle");
    type.field("description", &Card::m_desciption).ref("Description");
    type.field("timer", &Card::m_timer).ref("Timer");
    type.field("purchasesLeft", &Card::m_purchasesLeft).ref("PurchasesLeft");
    type.field("tokenAligner", &Card::m_tokenAligner).ref("TokenRowAligner");
    type.field("tokenIcon", &Card::m_tokenIcon).ref("TokenRowAligner/Icon");
    type.field("tokenLabel", &Card::m_tokenLabel).ref("TokenRowAligner/Label1");
    type.field("keyart", &Card::m_keyart).ref("KeyArt");
    type.field("discountContainer", &Card::m_discountContainer).ref("Discount");
    type.field("discountLabel", &Card::m_discountLabel).ref("Discount/Label1");
    Fields<&Card::One, &Card::Twos, &Card::Threes, &Card::Fours, &Card::Fives, &Card::Sixes>(type);
  }

 protected:
  template <class T>
  using Ref = engine::Ref<T>;
  using Slots = std::vector<Ref<toolkit::Widget>>;

  virtual void Initialize();  // called once, before the card is filled
  virtual void OnClickCta();
  virtual void OnClickCard();
  void ShowInTokenRow(std::string_view iconPath, std::string_view text);
  static std::string IconOf(std::string_view goodId);  // returns the path of the good's icon for the player's faction

  Ref<toolkit::Label> m_title, m_subtitle, m_desciption, m_timer, m_purchasesLeft, m_tokenLabel, m_discountLabel;
  Ref<toolkit::Widget> m_tokenAligner;
  Ref<Hux::UITextureRef> m_tokenIcon;

 private:
  void AddCta();
  void OnTapCard(engine::SceneObject*) { OnClickCard(); }
  void MakeReward(toolkit::Widget& container, const Hux::Zentro::RedeemerItem& redeemer);
  void OnKeyArt(bool isLoaded);

  Ref<toolkit::Widget> m_ctaButtonContainer, m_discountContainer;
  Ref<CTAButton> m_ctaButton;
  Ref<toolkit::TextureWidget> m_keyart;
  engine::Held<engine::Texture> DefaultKeyArt;  // shown if a picture can't be loaded
  engine::Held<engine::Texture> m_defaultTexture;
  Hux::TextureReference m_pooledTexture;         // set by SetBackground
  Slots One, Twos, Threes, Fours, Fives, Sixes;  // positions for one to six rewards
  std::vector<Ref<engine::SceneObject>> m_rewardViews;

  Hux::Action<> onClickCTA, onClickCardBG;
};

class StoreCardLarge : public StoreCardBase {
 public:
  Style style() const override { return Style::Large; }
  void SetCloseButtonCallback(const Hux::Action<engine::SceneObject*>& cb) override;

  static void describe(auto& type) { type.field("closeButton", &StoreCardLarge::closeButton).ref("ButtonClose"); }

 protected:
  void Initialize() override;

 private:
  Ref<engine::SceneObject> closeButton;
};
class StoreCardMedium : public StoreCardBase {
 public:
  Style style() const override { return Style::Medium; }
};
class StoreCardWide : public StoreCardBase {
 public:
  Style style() const override { return Style::Wide; }
};
class StoreCardTall : public StoreCardBase {
 public:
  Style style() const override { return Style::Tall; }
};

// Shows a single good. The whole card is the button, with the price at the bottom.
class StoreCardSmall : public StoreCardBase {
 public:
  Style style() const override { return Style::Small; }
  using StoreCardBase::SetCost;
  using StoreCardBase::SetCostString;
  void SetCost(std::string_view iconPath, std::string_view firstCount, bool canApplySpend) override;
  void SetCostString(std::string_view costString) override;
  void SetCanPurchase(bool canPurchase) override;
  void SetPurchased(bool purchased) override;
  void SetReward(const std::string& itemId, std::int32_t count) override;
  void SetTimer(std::string_view) override {}

  static void describe(auto& type) {
    type.field("background", &StoreCardSmall::m_background).ref("Background");
    type.field("landscape", &StoreCardSmall::m_landscape).ref("Landscape");
    type.field("lockIcon", &StoreCardSmall::m_lockIcon).ref("LockIcon");
    type.field("footer", &StoreCardSmall::m_footer).ref("FooterContainer/FooterSprite");
    type.field("itemContainer", &StoreCardSmall::itemContainer).ref("ItemContainer");
  }

 protected:
  void OnClickCard() override { OnClickCta(); }

 private:
  void LoadCostItem(const std::string& itemId, std::int32_t count);
  void ShowAsOpen(bool isOpen);

  std::string m_itemId;
  Ref<CostButton> m_itemWidget;
  Ref<toolkit::Sprite> m_background, m_landscape, m_lockIcon, m_footer;
  Ref<engine::SceneObject> itemContainer;
};
