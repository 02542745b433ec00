// The list of complete files in a cache folder. It is stored in "vdcs_content.data".
#pragma once

#include <set>

#include "core/saves/file_data_provider.h"
#include "core/scene/tasks.h"
#include "serialization/record.h"

namespace content {

struct VDCSCachedContentData {
  std::vector<std::string> CachedData;
};

class CachedContentProvider {
 public:
  CachedContentProvider(engine::Engine& engine, core::FileBinaryDataProvider files);

  bool HasContent(const std::string& contentName) const { return _cachedContent.contains(contentName); }
  // AddContent() and RemoveContent() save the changed list in the background.
  void AddContent(const std::string& contentName);
  void RemoveContent(const std::string& contentName);
  // Returns std::nullopt if the path points outside the folder, has no file name or is reserved for the
  // stored list.
  std::optional<base::Path> GetContentPath(const std::string& contentName) const;

 private:
  void LoadList();
  void SaveList();

  const core::FileBinaryDataProvider _files;
  std::set<std::string> _cachedContent;
  core::Tasks _tasks;
};

}  // namespace content

template <>
struct serialization::Record<content::VDCSCachedContentData> {
  static constexpr RecordInfo Info{.name = "VDCSCachedContentData", .classId = 1, .payloadType = 1};
  static constexpr std::tuple Fields{Field{1, &content::VDCSCachedContentData::CachedData}};
};
