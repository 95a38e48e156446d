#pragma once

#include <string>

#include "client/world/map/PinnedView.h"

struct NUEHexInfoOverlayProperties : PinnedProperties {
  std::string name, description;  // in the player's language
};

// Describes a hex in a few words, while the player looks around the map for the first time.
class NUEHexInfoOverlay : public PinnedView<NUEHexInfoOverlayProperties> {
 public:
  static constexpr const char* kPrefab = "UI/SharedComponents/Widgets/ui_nueHexInfo_01_pre";

  NUEHexInfoOverlay() : PinnedView("HexInfo") {}

  ReactiveViewLayer::ElementPtr Render() override {
    auto root = GetComponentRoot();
    const auto panel = root->Add(Prefab("HexInfo", kPrefab));
    panel->Add(Bind("Title", GOP().SetLabelText(props->name)));
    panel->Add(Bind("Description", GOP().SetLabelText(props->description)));
    return root;
  }
};
