#pragma once

#include <cstdint>
#include <string>

#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/HexPos.h"
#include "client/ui/view/GameObjectProperties.h"

// What the screens about marks have in common.
struct BookmarkUtils {
  using Props = ReactiveViewLayer::GameObjectProperties;

  static const ClientConfig::BookmarkConfig& Config();
  static Props Icon(const ClientConfig::Bookmark& category);  // for its sprite
  static std::string Coordinates(HexPos hex);
  static void FollowSwitch();          // none are fetched while the feature is off
  static void Fetch();                 // the player's, and those of his alliance
  static void Tell(const char* text);  // the player, once he has no celebration before him

  // Those of his alliance the player may change only if he leads it.
  static bool CanManageAllianceMarks();

  // With the alliance, which reads it in its chat. Without a name the place is called after what is there.
  static bool CanShare();
  static void ShareBookmark(const std::string& name, HexPos hex);
};
