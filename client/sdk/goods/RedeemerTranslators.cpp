/*
 * Produces the display mappings for gacha tokens and fragments and for the translations that the
 * backend sends. Both translators return dynamic mappings that cover a whole type, so the item's
 * data is looked up when a text or picture is asked for, not when the mapping is made. The gacha
 * mappings ask the gacha manager each time and use a fallback if it has nothing. The backend's
 * translations are grouped by type, and each mapping searches the list of its type.
 */
#include "client/sdk/goods/RedeemerTranslators.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Find.h"

namespace Hux::Zentro {

using engine::Json;

namespace {

const engine::Color kGold(0.867f, 0.714f, 0, 1);

std::shared_ptr<RedeemerDynamicDisplayMapping> MakeGoldMapping(std::string type,
                                                               RedeemerDynamicDisplayMapping::TextureCallback texture,
                                                               RedeemerDynamicDisplayMapping::TextCallback label) {
  // With "*" as data the mapping serves each item of the type that has no mapping of its own.
  auto mapping =
      std::make_shared<RedeemerDynamicDisplayMapping>(std::move(type), "*", std::move(texture), std::move(label));
  // Replaces the Colour(0) defaults of the constructor.
  mapping->QuantityColour = mapping->BackgroundColour = kGold;
  return mapping;
}

// Returns a token's image or label from the gacha manager, or `fallback` if there is none.
template <std::string (GachaManager::*getText)(std::string_view) const>
std::string GachaText(const RedeemerItem& item, const std::string& fallback) {
  const auto* gacha = Hub::Find<GachaManager>();
  // A missing manager and an empty answer take the same path to the fallback, so mappings can be
  // used before the gacha manager exists.
  std::string text = gacha ? (gacha->*getText)(item.Data) : std::string();
  return text.empty() ? fallback : text;
}

}  // namespace

// ---- RedeemerStaticDisplayMapping

RedeemerStaticDisplayMapping::RedeemerStaticDisplayMapping(const Json& table)
    : RedeemerStaticDisplayMapping(Dot::String("type", table), Dot::String("data", table),
                                   Dot::String("texture", table), Dot::String("label", table)) {
  // The constructor delegated to has already set the default colours, and passing them in keeps
  // them if the table has none.
  QuantityColour = Dot::Colour("color_quantity", table, QuantityColour);
  BackgroundColour = Dot::Colour("color_background", table, BackgroundColour);
}

// ---- GachaRedeemerTranslator

RedeemerDisplayMappings GachaRedeemerTranslator::DisplayMappings() const {
  // The callbacks capture a copy because they outlive this translator: RedeemerManager::Initialize
  // passes a temporary one. Capturing the member through the object would leave them with a
  // dangling pointer.
  const std::string fallback = FallbackTexture;
  const auto tokens = MakeGoldMapping(
      "gs", [fallback](const auto& item, auto) { return GachaText<&GachaManager::GetTokenTexture>(item, fallback); },
      [](const auto& item) { return GachaText<&GachaManager::GetTokenLabel>(item, item.Data); });
  const auto fragments = MakeGoldMapping(
      "gf", [fallback](const auto& item, auto) { return GachaText<&GachaManager::GetFragmentTexture>(item, fallback); },
      [](const auto& item) { return GachaText<&GachaManager::GetFragmentLabel>(item, item.Data); });
  // Only fragments get a count, which is 0 without a gacha manager. Tokens have no callback, so
  // their total is -1, unknown.
  fragments->CurrentTotal = [](const RedeemerItem& item) -> std::int64_t {
    const auto* gacha = Hub::Find<GachaManager>();
    return gacha ? gacha->GetFragmentCount(item.Data) : 0;
  };
  return {tokens, fragments};
}

// ---- ServerRedeemerTranslation

ServerRedeemerTranslation::TranslatorTaggedTexture::TranslatorTaggedTexture(const Json& table)
    : Tag(Dot::String("tag", table)), Texture(Dot::String("texture", table)) {}

ServerRedeemerTranslation::TranslatorTextureInfo::TranslatorTextureInfo(const Json& table)
    : GlobalTexture(Dot::String("gbl", table)) {
  for (const auto& tagged : Dot::List<TranslatorTaggedTexture>("tags", table)) {
    TaggedTextures.emplace(tagged.Tag, tagged.Texture);
  }
}

std::string ServerRedeemerTranslation::TranslatorTextureInfo::ToString() const {
  std::string text = GlobalTexture + "\nTags:\n";
  for (const auto& [tag, texture] : TaggedTextures) text += fmt::format("{}->{}\n", tag, texture);
  return text;
}

ServerRedeemerTranslation::ServerRedeemerTranslation(const Json& table)
    : Type(Dot::String("type", table)),
      Data(Dot::String("data", table)),
      Texture(table["texture"]),
      Label(Dot::String("label", table)),
      Description(Dot::String("desc", table)),
      BackgroundColour(Dot::Colour("bgc", table, engine::Color(1))),
      QuantityColour(Dot::Colour("qc", table, engine::Color(1))) {
  // The short keys are read only if the long ones gave nothing. RedeemerItem does the reverse:
  // there the short key comes first.
  if (Type.empty()) Type = Dot::String("t", table);
  if (Data.empty()) Data = Dot::String("n", table);
}

// The text is for diagnostics. It includes the result of IsValid and shows colours with three
// decimals, so 0.5 reads 0.500.
std::string ServerRedeemerTranslation::ToString() const {
  const auto text = [](const engine::Color& color) {
    return fmt::format("RGBA({:.3f}, {:.3f}, {:.3f}, {:.3f})", color.r, color.g, color.b, color.a);
  };
  return fmt::format(
      "Type:{}\nData:{}\nValid:{}\nTexture:{}\nLabel:{}\nDescription:{}\nBackgroundColour:{}\nQuantityColour:{}\n",
      Type, Data, IsValid() ? "True" : "False", Texture.ToString(), Label, Description, text(BackgroundColour),
      text(QuantityColour));
}

// ---- ServerRedeemerTranslator

ServerRedeemerTranslator::ServerRedeemerTranslator(const TypeTranslations& translations) : Translations(translations) {
  for (const ServerRedeemerTranslation& translation : translations) {
    auto& ofType = TranslationMapper[translation.Type];
    // The first translation of a type finds a null pointer and creates the list. The lists are
    // shared so that mappings can keep them alive.
    if (!ofType) ofType = std::make_shared<TypeTranslations>();
    ofType->push_back(translation);
  }
}

// Returns one mapping for each type, however many translations the type has. With two for "inv"
// and one for "res" there are two mappings.
RedeemerDisplayMappings ServerRedeemerTranslator::DisplayMappings() const {
  RedeemerDisplayMappings mappings;
  for (const auto& [type, translations] : TranslationMapper) {
    // Copies the shared pointer into the callback. The list then lives as long as the mapping,
    // even after RedeemerManager has replaced this translator with a newer one.
    const auto find = [translations = translations](const RedeemerItem& item) {
      return engine::Find(*translations, item.Data, &ServerRedeemerTranslation::Data);
    };
    mappings.push_back(MakeGoldMapping(
        type,
        [find](const auto& item, auto) {
          const auto* found = find(item);
          // Data without a translation gives an empty path, and an empty label below. The manager
          // does not look further, since the type does have a mapping.
          return found ? found->Texture.GlobalTexture : std::string();
        },
        [find](const auto& item) {
          const auto* found = find(item);
          return found ? found->Label : std::string();
        }));
  }
  return mappings;
}

std::string ServerRedeemerTranslator::ToString() const {
  std::string text;
  // Goes through the plain list and not the grouped one, which keeps the order in which the
  // translations were given.
  for (const ServerRedeemerTranslation& translation : Translations) text += translation.ToString();
  return text;
}

}  // namespace Hux::Zentro
