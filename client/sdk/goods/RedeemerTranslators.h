#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/sdk/goods/RedeemerDisplayMapping.h"

namespace Hux::Zentro {

// Provides display mappings for the RedeemerManager.
class IRedeemerTranslator {
 public:
  virtual ~IRedeemerTranslator() = default;
  virtual RedeemerDisplayMappings DisplayMappings() const = 0;
};

// Shows gacha tokens ("gs") and their fragments ("gf").
class GachaRedeemerTranslator : public IRedeemerTranslator {
 public:
  explicit GachaRedeemerTranslator(std::string fallbackTexture) : FallbackTexture(std::move(fallbackTexture)) {}

  std::string FallbackTexture;
  RedeemerDisplayMappings DisplayMappings() const override;
};

// How the backend wants one item to be shown.
struct ServerRedeemerTranslation {
  struct TranslatorTaggedTexture {
    std::string Tag, Texture;

    explicit TranslatorTaggedTexture(const engine::Json& table);
    bool IsValid() const { return !Tag.empty() && !Texture.empty(); }
  };
  struct TranslatorTextureInfo {
    std::string GlobalTexture;
    std::map<std::string, std::string> TaggedTextures;

    explicit TranslatorTextureInfo(const engine::Json& table);
    bool IsValid() const { return !GlobalTexture.empty(); }
    std::string ToString() const;
  };

  std::string Type, Data;
  TranslatorTextureInfo Texture;
  std::string Label, Description;
  engine::Color BackgroundColour, QuantityColour;

  explicit ServerRedeemerTranslation(const engine::Json& table);
  bool IsValid() const { return !Type.empty() && !Data.empty() && !Label.empty() && Texture.IsValid(); }
  std::string ToString() const;
};

// Shows items as the backend specifies. Other items of the same types have neither a texture nor a label.
class ServerRedeemerTranslator : public IRedeemerTranslator {
 public:
  using TypeTranslations = std::vector<ServerRedeemerTranslation>;

  explicit ServerRedeemerTranslator(const TypeTranslations& translations);

  TypeTranslations Translations;

  RedeemerDisplayMappings DisplayMappings() const override;  // the mappings may outlive this object
  std::string ToString() const;

 private:
  std::map<std::string, std::shared_ptr<TypeTranslations>> TranslationMapper;  // by type, in the backend's order
};

}  // namespace Hux::Zentro
