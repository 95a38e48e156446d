#pragma once

#include <string>
#include <string_view>

#include "client/store/cards/ChestSale.h"
#include "client/store/cards/CommanderStoreOfferConfig.h"
#include "client/store/cards/StoreCardController.h"
#include "client/store/GachaModal.h"

// A card for a chest with commanders, with the price of a draw. What was drawn appears in a GachaModal, which also
// sells the next draw.
class CommanderStoreCardController : public StoreCardController, public Hux::Listening {
 public:
  void Initialize(const CommanderStoreOfferConfig& offer, StoreCardBase& storeCard, const ChestSale::Chest& gachaBox);

 private:
  void InitData();
  void ShowTokens();
  void ShowPrice(const ChestSale::Price& price);
  void RefreshGachaCta(const ChestSale::Price& price);
  bool CanBuyForHC() const;  // whether hard currency buys the chest or its token
  void Tick();

  void OnBuyClicked();
  static void OnMissing(std::string_view good);
  void OnDrawn(const ChestSale::Items* items);
  void OnGachaModalLoaded(const Hux::WindowInfoPtr& windowInfo);
  static void OnCloseGachaModal(const engine::Ref<CommanderStoreCardController>& card);

  CommanderStoreOfferConfig offer;
  std::string gachaBoxIconPath;  // empty unless the chest takes tokens
  engine::Ref<ChestSale> sale_;
  engine::Ref<GachaModal> gachaModal;  // null unless it is open
};
