#pragma once

#include <string>
#include <vector>

// A switch on a page of the settings.
struct SettingsConfig {
  std::string id;    // under which the player's choice is kept
  std::string page;  // "general", "notifications"
  std::string group;
  bool header = false;  // heads its group
  bool defaultValue = false;
  std::string featureKill;  // the feature without which it is hidden, if there is one

  static void describe(auto& type) {
    type.field("id", &SettingsConfig::id);
    type.field("page", &SettingsConfig::page);
    type.field("group", &SettingsConfig::group);
    type.field("header", &SettingsConfig::header);
    type.field("defaultValue", &SettingsConfig::defaultValue);
    type.field("featureKill", &SettingsConfig::featureKill);
  }
};

// A camera of the unit viewer, which developers use. Lists are three numbers.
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
  float use = 0;  // 1: the first camera

  static void describe(auto& type) {
    type.field("id", &ZooCameraConfig::id);
    type.field("configName", &ZooCameraConfig::configName);
    type.field("distance", &ZooCameraConfig::distance);
    type.field("rotation", &ZooCameraConfig::rotation);
    type.field("bounds_position", &ZooCameraConfig::bounds_position);
    type.field("min_bounds", &ZooCameraConfig::min_bounds);
    type.field("max_bounds", &ZooCameraConfig::max_bounds);
    type.field("is_ortho", &ZooCameraConfig::is_ortho);
    type.field("orth_size", &ZooCameraConfig::orth_size);
    type.field("pers_fov", &ZooCameraConfig::pers_fov);
    type.field("angle_range", &ZooCameraConfig::angle_range);
    type.field("zoom_extents", &ZooCameraConfig::zoom_extents);
    type.field("zoom_start", &ZooCameraConfig::zoom_start);
    type.field("zoom_range", &ZooCameraConfig::zoom_range);
    type.field("use", &ZooCameraConfig::use);
  }
};
