#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "client/sdk/goods/RedeemerDisplayMapping.h"

namespace Hux::Zentro {

// Brings the RedeemerManager a set of display mappings.
class IRedeemerTranslator {
 public:
  virtual ~IRedeemerTranslator() = default;
  virtual RedeemerDisplayMappings DisplayMappings() const = 0;
};

// Shows the tokens that open boxes of chance ("gs"), and the fragments that they are made of ("gf").
class GachaRedeemerTranslator : public IRedeemerTranslator {
 public:
  explicit GachaRedeemerTranslator(std::string fallbackTexture) : FallbackTexture(std::move(fallbackTexture)) {}

  std::string FallbackTexture;
  RedeemerDisplayMappings DisplayMappings() const override;
};

// How one good is shown, as the backend says.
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

// Shows what the backend has told of. A good of the same kind that it did not tell of has neither picture nor label.
class ServerRedeemerTranslator : public IRedeemerTranslator {
 public:
  using TypeTranslations = std::vector<ServerRedeemerTranslation>;

  explicit ServerRedeemerTranslator(const TypeTranslations& translations);

  RedeemerDisplayMappings DisplayMappings() const override;  // these keep what they need
  std::string ToString() const;

 private:
  std::map<std::string, std::shared_ptr<TypeTranslations>> TranslationMapper;  // by type, in their order
};

}  // namespace Hux::Zentro
