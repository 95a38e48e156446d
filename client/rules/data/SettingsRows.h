#pragma once

#include <string>
#include <vector>

// A switch on a page of the settings.
struct SettingsConfig {
  std::string id;    // key under which the player's choice is stored
  std::string page;  // "general", "notifications"
  std::string group;
  bool header = false;  // true: heads its group, whose other switches unfold below it
  bool defaultValue = false;
  std::string featureKill;  // feature without which this switch is hidden; empty: none

  static void describe(auto& type) {
    Fields<&SettingsConfig::id, &SettingsConfig::page, &SettingsConfig::group, &SettingsConfig::header,
           &SettingsConfig::defaultValue, &SettingsConfig::featureKill>(type);
  }
};

// A camera of the unit viewer, a developer tool. Lists hold three numbers.
struct ZooCameraConfig {
  std::string id;
  std::string configName;  // "Zoo", "Combat", "World"
  float distance = 0;
  std::vector<std::string> rotation;
  std::vector<std::string> bounds_position;
  std::vector<std::string> min_bounds;
  std::vector<std::string> max_bounds;
  bool is_ortho = false;
  float orth_size = 0;
  float pers_fov = 0;
  float angle_range = 0;
  std::vector<std::string> zoom_extents;
  float zoom_start = 0;
  float zoom_range = 0;
  float use = 0;  // 1: the default camera

  static void describe(auto& type) {
    Fields<&ZooCameraConfig::id, &ZooCameraConfig::configName, &ZooCameraConfig::distance, &ZooCameraConfig::rotation,
           &ZooCameraConfig::bounds_position, &ZooCameraConfig::min_bounds, &ZooCameraConfig::max_bounds,
           &ZooCameraConfig::is_ortho, &ZooCameraConfig::orth_size, &ZooCameraConfig::pers_fov,
           &ZooCameraConfig::angle_range, &ZooCameraConfig::zoom_extents, &ZooCameraConfig::zoom_start,
           &ZooCameraConfig::zoom_range, &ZooCameraConfig::use>(type);
  }
};
