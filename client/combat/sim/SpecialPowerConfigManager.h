#pragma once

#include "client/rules/ConfigManager.h"

// How special powers look in battles: by the ids of their units, sections such as "Client" with their values.
class SpecialPowerConfigManager : public config::ConfigManagerOf<SpecialPowerConfigManager> {
 public:
  static constexpr std::string_view url = "/combat/special_powers.json";

  engine::Json m_data;

 protected:
  void LoadConfig(const engine::Json& config, const std::filesystem::path&) override { m_data = config; }
};
