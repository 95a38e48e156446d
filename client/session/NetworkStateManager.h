#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <span>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/SubSystem.h"

// Tracks how well each connection works, and what to tell the player about it. Code that notices problems reports them
// here, and NetworkStateComponent shows them. Main thread only.
class NetworkStateManager : public Hux::Zentro::SubSystem {
 public:
  enum class Category { Zentro = 0, WorldServer = 1, Combat = 2 };
  enum class IssueState { Good = 0, Weak = 1, Bad = 2, Disconnected = 3 };  // each worse than the one before

  // What the player sees. Texts may be text ids. IconTextureName takes precedence over IconSpriteName.
  struct IssueProps {
    std::string Title = {}, Description = {};
    std::string IconSpriteName = {}, IconTextureName = {};
    std::string ButtonLabel = {};
    Hux::Action<> ButtonCallback = {};
    std::string DeveloperText = {};  // the caller's text, for developers; set by this class
    bool VisualBlock = false;        // dims the game behind
    bool UIInputBlock = false;       // blocks touches of the game behind it
  };
  struct Status {
    IssueState State = IssueState::Good;
    std::optional<NetworkStateManager::IssueProps> IssueProps;
  };

  // Reports how well a connection works. For most disconnections, the player sees a standard text, and the caller's
  // text is kept for developers only.
  void SetState(Category category, IssueState state, std::optional<IssueProps> props = {});
  IssueState GetIssueState(Category category) const { return StatusOf(category).State; }
  bool HasCategoriesWithIssueState(std::span<const Category> categories, IssueState issueState) const;
  // Returns the props of the first category in the list with that state; null if there is none, or if it has no props.
  const IssueProps* GetFirstIssueProps(std::span<const Category> categories, IssueState state) const;

  Hux::Action<> OnChanged;  // a category's state has changed

  void Initialize(const Hux::Zentro::Config&) override { m_states = {}; }
  // Clears the problem that ended the last session.
  void Startup() override { SetState(Category::Zentro, IssueState::Good); }
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override {}

 private:
  static void FixProps(IssueState state, IssueProps& props);
  const Status& StatusOf(Category category) const { return m_states[static_cast<std::size_t>(category)]; }

  std::array<Status, 3> m_states;
};
