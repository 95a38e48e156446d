#pragma once

#include <cstdint>
#include <string>

#include "client/ui/view/ViewComponent.h"

struct BlockUserProps : ReactiveViewLayer::GameObjectProperties {
  std::int64_t uid = 0;
  std::string name;
};

// Asks whether the player really wants to hear no more of somebody.
class BlockUserView : public ReactiveViewLayer::View<BlockUserProps> {
 public:
  static void Open(std::int64_t uid, const std::string& playerName);
  static void Unblock(std::int64_t uid, const std::string& playerName);  // at once
  static bool CanBlock(std::int64_t uid);  // not the player himself, nor who is blocked already

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnNoClicked();
  void OnYesClicked();
};
