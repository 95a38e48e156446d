#pragma once

#include <string>

#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/HexPos.h"
#include "client/ui/view/GameObjectProperties.h"

// Helpers for the screens about bookmarks.
struct BookmarkUtils {
  using Props = ReactiveViewLayer::GameObjectProperties;

  static const ClientConfig::BookmarkConfig& Config();
  static Props Icon(const ClientConfig::Bookmark& category);  // properties for the category's sprite
  static std::string Coordinates(HexPos hex);
  static void ApplyFeatureSwitch();                // allows the BookmarkManager to fetch only while the feature is on
  static void Fetch();                             // fetches the bookmarks of the player and of their alliance
  static void ShowMessageLater(const char* text);  // waits until no celebration is open

  // Only an alliance's leaders may change its bookmarks.
  static bool CanManageAllianceMarks();

  // Posts the hex to the alliance's chat. If `name` is empty, names the hex after what is on it.
  static void ShareBookmark(const std::string& name, HexPos hex);
};
