#include "content/cached/cached_content_provider.h"

#include "content/reports.h"
#include "serialization/serializer.h"

namespace content {

namespace {
constexpr std::string_view ListFileName = "vdcs_content.data";
constexpr const char* ReportedObject = "CachedContentProvider";
}  // namespace

CachedContentProvider::CachedContentProvider(engine::Engine& engine, core::FileBinaryDataProvider files)
    : _files(std::move(files)), _tasks(engine) {
  try {
    LoadList();
  } catch (const std::bad_alloc&) {  // an intact list is small, so the file must be damaged
    _cachedContent.clear();
    CachedPackageErrors.Report(FailureReason::read_exception, ReportedObject, "Issue with retrieving file");
  }
}

void CachedContentProvider::LoadList() {
  const std::optional<base::Bytes> bytes = _files.GetData(ListFileName);
  if (!bytes) return;
  if (bytes->empty())
    CachedPackageErrors.Report(FailureReason::no_data, ReportedObject, "data is null or empty");
  else if (const auto list = serialization::TryDeserialize<VDCSCachedContentData>(*bytes))
    _cachedContent.insert(list->CachedData.begin(), list->CachedData.end());
}

void CachedContentProvider::AddContent(const std::string& contentName) {
  if (_cachedContent.insert(contentName).second) SaveList();
}

void CachedContentProvider::RemoveContent(const std::string& contentName) {
  if (_cachedContent.erase(contentName) > 0) SaveList();
}

std::optional<base::Path> CachedContentProvider::GetContentPath(const std::string& contentName) const {
  const auto path = _files.GetSaveKey(contentName);
  const bool isFile = path && path->has_filename() && path->filename() != ".";
  return isFile && !path->filename().string().starts_with(ListFileName) ? path : std::nullopt;
}

void CachedContentProvider::SaveList() {
  auto list = serialization::Serialize(VDCSCachedContentData{{_cachedContent.begin(), _cachedContent.end()}});
  const auto write = [files = _files, list = std::move(list)] {
    return list && files.SaveData(ListFileName, *list);
  };
  _tasks.RunInBackground(write, [](bool isSaved) {
    if (!isSaved)
      CachedPackageErrors.Report(FailureReason::write_exception, ReportedObject, "issue with updating file");
  });
}

}  // namespace content
