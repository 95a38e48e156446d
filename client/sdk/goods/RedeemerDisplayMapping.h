/*
 * Turns a reward or cost into what the player sees: a picture path, texts, colours and amounts.
 * Each mapping carries a type and data as its key, and RedeemerManager::AddRedeemerTranslator
 * files the valid ones under that key in shared ownership. The manager's getters later find the
 * mapping for an item and call the virtual method of the same purpose. The static mapping answers
 * with its stored values whichever item is asked about, while the dynamic one hands the item to
 * callbacks and fills in a default where a callback is missing.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/Math.h"

namespace Hux::Zentro {

// Describes how rewards and costs of one type are shown. If `Data` is "*", applies to all of them, otherwise only to
// items with the same data.
class IRedeemerDisplayMapping {
 public:
  using Item = RedeemerItem;
  using Colour = engine::Color;

  IRedeemerDisplayMapping(std::string type, std::string data) : Type(std::move(type)), Data(std::move(data)) {}
  virtual ~IRedeemerDisplayMapping() = default;

  // The key of the mapping. RedeemerManager reads it once, when the mapping is added, so a later
  // change does not move the mapping to another type or item.
  std::string Type, Data;
  // Only the exact text "*" stands for all data. Something like "a*" is compared as ordinary data
  // and matches just an item whose data is "a*".
  bool UseForAllData() const { return Data == "*"; }
  // AddRedeemerTranslator skips a mapping that returns false here, so it never replaces one that
  // was added before.
  virtual bool IsValid() const = 0;

  // The tag is a hint for the mapping. The static mapping ignores it and the dynamic one passes it
  // on to its callback.
  virtual std::string GetTexture(const Item& item, std::string_view tag) const = 0;  // a path
  virtual Colour GetQuantityColour(const Item& item) const = 0;
  virtual Colour GetBackgroundColour(const Item& item) const = 0;
  virtual std::string GetLabel(const Item& item) const = 0;
  virtual std::string GetDescription(const Item& item) const = 0;
  virtual std::string GetTooltip(const Item& item) const = 0;
  virtual std::string GetNSFErrorMessage(const Item& item) const = 0;  // shown if the player cannot pay
  virtual bool DoVerifyRedeem(const Item& item) const = 0;
  virtual std::int64_t GetCurrentTotal(const Item& item) const = 0;  // the player's amount
  virtual std::int64_t GetMaxQuantity(const Item& item) const = 0;   // the maximum that the player can have
};
using RedeemerDisplayMappings = std::vector<std::shared_ptr<IRedeemerDisplayMapping>>;

// Shows all items of the mapping in the same way.
class RedeemerStaticDisplayMapping : public IRedeemerDisplayMapping {
 public:
  explicit RedeemerStaticDisplayMapping(const engine::Json& table);
  // Tooltip has no parameter and stays empty until it is assigned. The colours default to
  // Colour(1) here but to Colour(0) in the dynamic mapping, so moving a mapping from one class to
  // the other changes how it looks unless the colours are given.
  RedeemerStaticDisplayMapping(std::string type, std::string data, std::string texture, std::string label,
                               std::string description = {}, std::string nsfErrorMessage = {},
                               const Colour& quantityColour = Colour(1), const Colour& backgroundColour = Colour(1),
                               bool verifyRedeem = false, std::int64_t currentTotal = 0, std::int64_t maxQuantity = 0)
      : IRedeemerDisplayMapping(std::move(type), std::move(data)),
        Texture(std::move(texture)),
        Label(std::move(label)),
        Description(std::move(description)),
        NSFErrorMessage(std::move(nsfErrorMessage)),
        QuantityColour(quantityColour),
        BackgroundColour(backgroundColour),
        VerifyRedeem(verifyRedeem),
        CurrentTotal(currentTotal),
        MaxQuantity(maxQuantity) {}

  std::string Texture, Label, Description, Tooltip, NSFErrorMessage;
  Colour QuantityColour, BackgroundColour;
  bool VerifyRedeem;
  std::int64_t CurrentTotal, MaxQuantity;

  // Only the key, the picture and the label are required; description, tooltip and error message
  // may be empty. For example "inv", "a", "mine.png" with an empty label is invalid and would be
  // left out by the manager, while "*" as data passes because it is not empty.
  bool IsValid() const override { return !Texture.empty() && !Label.empty() && !Type.empty() && !Data.empty(); }
  std::string GetTexture(const Item&, std::string_view) const override { return Texture; }
  Colour GetQuantityColour(const Item&) const override { return QuantityColour; }
  Colour GetBackgroundColour(const Item&) const override { return BackgroundColour; }
  std::string GetLabel(const Item&) const override { return Label; }
  std::string GetDescription(const Item&) const override { return Description; }
  std::string GetTooltip(const Item&) const override { return Tooltip; }
  std::string GetNSFErrorMessage(const Item&) const override { return NSFErrorMessage; }
  bool DoVerifyRedeem(const Item&) const override { return VerifyRedeem; }
  std::int64_t GetCurrentTotal(const Item&) const override { return CurrentTotal; }
  std::int64_t GetMaxQuantity(const Item&) const override { return MaxQuantity; }
};

// Gets its values from callbacks, with defaults for missing callbacks.
class RedeemerDynamicDisplayMapping : public IRedeemerDisplayMapping {
 public:
  using TextureCallback = Function<std::string, const Item&, std::string_view>;
  using TextCallback = Function<std::string, const Item&>;
  using CheckCallback = Function<bool, const Item&>;
  using CountCallback = Function<std::int64_t, const Item&>;

  // Only the texts, the checks and the counts can depend on the item; the two colours are fixed
  // for the whole mapping. Tooltip has to be assigned afterwards, as it has no parameter.
  RedeemerDynamicDisplayMapping(std::string type, std::string data, TextureCallback texture, TextCallback label,
                                TextCallback description = {}, TextCallback nsfErrorMessage = {},
                                const Colour& quantityColour = Colour(0), const Colour& backgroundColour = Colour(0),
                                CheckCallback verifyRedeem = {}, CountCallback currentTotal = {},
                                CountCallback maxQuantity = {})
      : IRedeemerDisplayMapping(std::move(type), std::move(data)),
        Texture(std::move(texture)),
        Label(std::move(label)),
        Description(std::move(description)),
        NSFErrorMessage(std::move(nsfErrorMessage)),
        QuantityColour(quantityColour),
        BackgroundColour(backgroundColour),
        VerifyRedeem(std::move(verifyRedeem)),
        CurrentTotal(std::move(currentTotal)),
        MaxQuantity(std::move(maxQuantity)) {}

  TextureCallback Texture;
  TextCallback Label, Description, Tooltip, NSFErrorMessage;
  Colour QuantityColour, BackgroundColour;
  CheckCallback VerifyRedeem;
  CountCallback CurrentTotal, MaxQuantity;

  // Valid even without callbacks, since each getter copes with a missing one. Such a mapping
  // therefore replaces an earlier one for the same key when it is added.
  bool IsValid() const override { return true; }
  std::string GetTexture(const Item& item, std::string_view tag) const override {
    return Texture ? Texture(item, tag) : std::string();
  }
  Colour GetQuantityColour(const Item&) const override { return QuantityColour; }
  Colour GetBackgroundColour(const Item&) const override { return BackgroundColour; }
  std::string GetLabel(const Item& item) const override { return CallOrDefault(Label, item, {}); }
  std::string GetDescription(const Item& item) const override { return CallOrDefault(Description, item, {}); }
  std::string GetTooltip(const Item& item) const override { return CallOrDefault(Tooltip, item, {}); }
  std::string GetNSFErrorMessage(const Item& item) const override {
    // This default applies when a mapping exists but has no callback for the message. If there is
    // no mapping at all, RedeemerManager answers with its own common text id instead.
    return CallOrDefault(NSFErrorMessage, item, "nsf");
  }
  // A missing callback means true, which is also what RedeemerManager returns for items without a
  // mapping. The static mapping differs: its default is false.
  bool DoVerifyRedeem(const Item& item) const override { return !VerifyRedeem || VerifyRedeem(item); }
  // Without a callback the amount is -1, which means unknown. A 0 would claim that the player has
  // none.
  std::int64_t GetCurrentTotal(const Item& item) const override { return CurrentTotal ? CurrentTotal(item) : -1; }
  std::int64_t GetMaxQuantity(const Item& item) const override { return MaxQuantity ? MaxQuantity(item) : -1; }

 private:
  // The default replaces a missing callback, not an empty result: a callback that returns an empty
  // text is taken at its word.
  static std::string CallOrDefault(const TextCallback& callback, const Item& item, std::string_view defaultValue) {
    return callback ? callback(item) : std::string(defaultValue);
  }
};

}  // namespace Hux::Zentro
