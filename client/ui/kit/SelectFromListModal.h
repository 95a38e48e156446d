#pragma once

#include <string>
#include <utility>
#include <vector>

#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/window/Window.h"

struct SelectFromListModalProps : ReactiveViewLayer::GameObjectProperties {
  std::vector<std::pair<std::string, std::string>> data;  // ids and labels, from top to bottom
  // Receives the chosen id, if any. When the dialog has closed, called again with an empty string.
  Hux::Action<const std::string&> onClose;
};

// A dialog in which the player chooses an entry of a list:
//
//   SelectFromListModal::Open("ID_LANGUAGE", "", {{"de", "Deutsch"}, {"en", "English"}},
//                             {this, &Settings::OnLanguage});
class SelectFromListModal : public ReactiveViewLayer::View<SelectFromListModalProps> {
 public:
  static constexpr const char* kLayoutPrefab = "UI/SharedComponents/List/SelectFromListWidget";
  static constexpr int kButtonHeight = 64;

  static void Open(const std::string& title, const std::string& subtitle,
                   std::vector<std::pair<std::string, std::string>> data,
                   const Hux::Action<const std::string&>& onClose);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  void OnEntrySelected(const std::string& id);

  ReactiveViewLayer::Child<SimpleScrollViewComponent> scrollViewComp{this, "ScrollViewComponent"};
  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
};

struct SelectFromListEntryViewProps : ReactiveViewLayer::GameObjectProperties {
  std::string id, label;
  Hux::Action<const std::string&> cb;
};

struct SelectFromListEntryView : ReactiveViewLayer::View<SelectFromListEntryViewProps> {
  static constexpr const char* kLayoutPrefab = "UI/SharedComponents/List/SelectFromListEntryView";

  ReactiveViewLayer::ElementPtr Render() override;
  void OnSelected();
};
