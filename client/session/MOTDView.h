/*
 * Declares the view for the messages of the day, whose own state is little more than the page
 * index and the sites that arrive later. The messages themselves come in through the props.
 */
#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/rules/world/EntityData.h"
#include "client/sdk/services/MOTDManager.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"
#include "toolkit/scroll/ScrollView.h"
#include "toolkit/sprites/TextureWidget.h"

struct MOTDViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<Hux::Zentro::MOTDTemplate> templates;
};

// The messages of the day, one at a time.
class MOTDView : public ReactiveViewLayer::View<MOTDViewProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  using Template = Hux::Zentro::MOTDTemplate;
  using Entities = std::vector<std::shared_ptr<WorldShared::EntityData>>;
  template <class T>
  using Child = ReactiveViewLayer::Child<T>;

  // Requires a list that is not empty, because the index is not checked. Callers test for that
  // first.
  const Template& CurrentTemplate() const { return props->templates[index]; }
  void TurnPages(int pages);
  void Close();
  void OnAction();
  void OnSites(const Entities* sites);
  void UpdateFromProps();
  void FadeTextsIn();
  std::optional<int> SecondsToNextSite() const;
  // The order of the array is the order in which the texts fade in.
  std::array<toolkit::Label*, 3> Texts() const { return {titleLabel.Get(), subtitleLabel.Get(), bodyLabel.Get()}; }

  // Supplied from outside the view, and may refer to no window.
  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
  // The names of these children have to match those that Render binds.
  Child<toolkit::ScrollView> scroller{this, "ScrollingText"};
  Child<toolkit::Label> titleLabel{this, "LabelTitle"}, subtitleLabel{this, "LabelSubtitle"},
      bodyLabel{this, "LabelBody"};
  Child<toolkit::TextureWidget> keyArtTexture{this, "SpriteKeyart"};

  Entities entities;  // the continent's sacred sites
  std::size_t index = 0;
  // Empty at first, so that even page 0 counts as a change.
  std::optional<std::size_t> shownIndex_;  // page whose picture is shown or loading
};
