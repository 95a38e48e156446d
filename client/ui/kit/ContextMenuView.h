/*
 * Declares the data of a menu dialog, the view that shows it and the builder that assembles it.
 * StartGroup appends a group and returns a small handle that adds buttons to it; EndGroup leads
 * back to the builder for the next group.
 */
#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "client/ui/kit/CTAButton.h"
#include "client/ui/view/ViewComponent.h"

struct ContextMenuProperties : ReactiveViewLayer::GameObjectProperties {
  struct ButtonProperties {
    std::string label;
    // May be null; the button then only closes the menu.
    Hux::Action<> onClick;
    CTAButton::Style style = CTAButton::Style::Active;
  };
  struct ButtonGroup {
    std::vector<ButtonProperties> buttons;
  };

  std::function<ReactiveViewLayer::ElementPtr()> topContent;  // shown above the buttons; may be null
  std::vector<ButtonGroup> buttonGroups;                      // from the top to the bottom
  int numColumns = 1;
};

// A dialog with a choice of actions, which closes when one is chosen:
//
//   ContextMenuView::Builder menu;
//   menu.StartGroup().AddButton("ID_MESSAGE", {this, &Row::OnMessage}).AddButton("ID_INVITE", {this, &Row::OnInvite});
//   ContextMenuView::Open(player.name, "", menu.Build());
class ContextMenuView : public ReactiveViewLayer::View<ContextMenuProperties> {
 public:
  using ButtonGroup = Properties::ButtonGroup;
  using ButtonProperties = Properties::ButtonProperties;
  // A grid cell is a button plus its padding, 408 by 72, while the group padding is added once
  // after each group.
  static constexpr int kButtonWidth = 400, kButtonHeight = 64, kButtonPadding = 8, kGroupPadding = 16;

  class Builder {
   public:
    // Refers to the builder, which must outlive it. StartGroup returns this handle by value but
    // AddButton returns a reference, so keep a copy of the handle, not a reference to the result
    // of a chain that began with a temporary.
    class GroupBuilder {
     public:
      GroupBuilder(Builder& b, std::size_t g) : b(b), g(g) {}
      GroupBuilder& AddButton(ButtonProperties button);
      GroupBuilder& AddButton(std::string label, const Hux::Action<>& onClick,
                              CTAButton::Style style = CTAButton::Style::Active) {
        return AddButton({std::move(label), onClick, style});
      }
      Builder& EndGroup() { return b; }

     private:
      Builder& b;
      std::size_t g;  // index of the group
    };

    explicit Builder(int numColumns = 1, std::function<ReactiveViewLayer::ElementPtr()> topContent = {});
    GroupBuilder StartGroup();
    // Refers to the builder's own data, so it is valid only as long as the builder and also shows
    // buttons added later.
    const Properties& Build() const { return properties_; }

   private:
    Properties properties_;
  };

  static void Open(const std::string& title, const std::string& subtitle, const Properties& props);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  static void HandleClick(const Hux::Action<>& onClick);
};
