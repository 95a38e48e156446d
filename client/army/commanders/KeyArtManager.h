#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "client/sdk/hub/ReadySubSystem.h"
#include "client/ui/widgets/ImageUtils.h"

// Loads promotional pictures. They do not ship with the game: the login data lists them by tag, and screens refer to
// the tags.
class KeyArtManager : public Hux::Zentro::ReadySubSystem {
 public:
  struct KAAsset {
    std::string tag, path, url;  // path: name in the local cache

    static void describe(auto& type) { Fields<&KAAsset::tag, &KAAsset::path, &KAAsset::url>(type); }
  };

  static KeyArtManager& Instance();

  bool IsValidTag(std::string_view tag) const { return GetAsset(tag) != nullptr; }
  const KAAsset* GetAsset(std::string_view tag) const;  // or null
  std::string GetPath(std::string_view tag) const;      // or empty
  // Loads a picture, and shows it in `texture` unless that is null. Returns the download, if one was needed. Callers
  // that receive a picture must unload it.
  Hux::Coroutines::RoutineHandle LoadImage(std::string_view tag, const ImageUtils::Widget& texture,
                                           const ImageUtils::Loaded& callback) const;
  void UnloadImage(std::string_view tag, const ImageUtils::Widget& texture) const;

  void Connect() override;

 private:
  std::map<std::string, KAAsset, std::less<>> m_assetPaths;
};
