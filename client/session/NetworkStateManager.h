#pragma once

#include <array>
#include <optional>
#include <span>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/SubSystem.h"

// Knows how well each connection works, and what the player should hear of it. Who notices trouble says so here; the
// screens of the network show it. Main thread.
class NetworkStateManager : public Hux::Zentro::SubSystem {
 public:
  enum class Category { Zentro = 0, WorldServer = 1, Combat = 2 };
  enum class IssueState { Good = 0, Weak = 1, Bad = 2, Disconnected = 3 };  // each worse than the one before

  // What to show. Texts may be ids of the string table; an icon that has a texture needs no sprite.
  struct IssueProps {
    std::string Title = {}, Description = {};
    std::string IconSpriteName = {}, IconTextureName = {};
    std::string ButtonLabel = {};
    Hux::Action<> ButtonCallback = {};
    std::string DeveloperText = {};  // written here
    bool VisualBlock = false;        // dims the game behind
    bool UIInputBlock = false;       // and nothing there can be touched
  };
  struct Status {
    IssueState State = IssueState::Good;
    std::optional<NetworkStateManager::IssueProps> IssueProps;
  };

  // What a disconnection says to the player is chosen here, unless it is a well-known one; what the caller wrote
  // becomes the text for developers.
  void SetState(Category category, IssueState state, std::optional<IssueProps> props = {});
  IssueState GetIssueState(Category category) const { return StatusOf(category).State; }
  bool HasCategoriesWithIssueState(std::span<const Category> categories, IssueState issueState) const;
  // Of the first in the list that is in that state; null when none is, or it has none.
  const IssueProps* GetFirstIssueProps(std::span<const Category> categories, IssueState state) const;

  Hux::Action<> OnChanged;  // a category is in another state

  void Initialize(const Hux::Zentro::Config&) override { m_states = {}; }
  void Startup() override { SetState(Category::Zentro, IssueState::Good); }  // what ended the last session is over
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override {}

 private:
  static void FixProps(IssueState state, IssueProps& props);
  const Status& StatusOf(Category category) const { return m_states[static_cast<std::size_t>(category)]; }

  std::array<Status, 3> m_states;
};
