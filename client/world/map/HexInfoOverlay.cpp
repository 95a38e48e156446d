/*
 * Fills a pooled panel prefab with the title, description, picture and extra lines of a hex, plus
 * a button to share its position. Parts without content are switched off explicitly, because a
 * pooled panel may still carry the state of an earlier use.
 */
#include "client/world/map/HexInfoOverlay.h"

#include "client/social/bookmarks/BookmarkOptionsView.h"

ReactiveViewLayer::ElementPtr HexInfoOverlay::Render() {
  auto root = GetComponentRoot();
  const auto panel = root->Add(Prefab("HexInfo", "UI/SharedComponents/Widgets/ui_hexInfo_01_pre", {}, Flags::PooledUI));
  panel->Add(Bind("Title", GOP().SetLabelText(props->title)));
  panel->Add(Bind("Description", GOP().SetLabelText(props->description)));
  panel->Add(Bind("Texture", GOP().SetTexturePath(props->texturePath).SetActive(!props->texturePath.empty())));
  const std::vector<std::string>& lines = props->additionals;
  const auto additional = panel->Add(Bind("Additional", GOP().SetActive(!lines.empty())));
  // The panel has two rows, and further lines are ignored. With one line, Add1 is shown with its
  // text and Add2 is hidden; its Desc is then left unbound, as there is no lines[1] to read.
  for (std::size_t i = 0; i < 2; ++i) {
    const auto line = additional->Add(Bind(i == 0 ? "Add1" : "Add2", GOP().SetActive(i < lines.size())));
    if (i < lines.size()) line->Add(Bind("Desc", GOP().SetLabelText(lines[i])));
  }
  panel->Add(BookmarkOptionsView::ShareButton("ShareButton", props->title, props->hexPos));
  // The backdrop depends on the continent data at the time of rendering, not on the properties.
  const bool hasObject = (*continentContext)->continent().GetObjectAt(props->hexPos) != nullptr;
  panel->Add(Bind("GridBG", GOP().SetActive(hasObject)));
  panel->Add(Bind("Grid", GOP().SetActive(false)));
  return root;
}
