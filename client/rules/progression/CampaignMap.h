#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "client/rules/data/ProgressionRows.h"

// The single-player battles of a faction's campaign. Each is a node that leads to others. A chapter consists of the
// nodes found from its first node until the first node of the next chapter.
class CampaignMap {
 public:
  struct Chapter {
    std::string_view id;
    const CampaignChapterConfig* config;
    std::vector<const CampaignConfig*> nodes;
  };
  struct Node {
    const CampaignConfig* config;
    std::size_t chapter;  // index in Chapters()
    std::int32_t index;   // number of nodes found before this one, in all chapters
  };

  CampaignMap() = default;                         // without any nodes
  explicit CampaignMap(std::string_view faction);  // keeps pointers to rows of the current rules

  // Returns null and logs the reason if the faction has no campaign.
  static const CampaignChapterConfig* FirstChapterOf(std::string_view faction);

  const std::vector<Chapter>& Chapters() const { return chapters_; }
  const Node* Find(std::string_view nid) const;           // or null
  const Chapter* ChapterOf(std::string_view nid) const;   // or null
  const Chapter* FindChapter(std::string_view id) const;  // or null
  bool IsChapterStart(std::string_view nid) const { return starts_.contains(nid); }
  const std::vector<const CampaignConfig*>& ParentsOf(std::string_view nid) const;  // the nodes that lead to it
  std::string_view FindByHash(std::int32_t hash) const;                             // empty if unknown

  static std::int32_t HashOf(std::string_view nid);
  static std::vector<std::string_view> NextNodeIds(const CampaignConfig& node);  // ids, in the order of the row

 private:
  void Visit(const CampaignConfig& node);

  std::vector<Chapter> chapters_;
  std::unordered_map<std::string_view, Node> nodes_;
  std::unordered_map<std::string_view, std::vector<const CampaignConfig*>> parents_;
  std::unordered_map<std::int32_t, std::string_view> hashes_;
  std::unordered_set<std::string_view> starts_;
};
