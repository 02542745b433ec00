#include "features/avatars/rules/avatars_file.h"

#include "features/avatars/avatars_analytics.h"

namespace avatars {

AvatarsFile::AvatarsFile(const base::Path& modulesFolder, std::string_view name)
    : _file(modulesFolder / AvatarsConstants::PackageId / name) {}

std::optional<base::Bytes> AvatarsFile::ReadAllBytes() {
  if (!base::FileExists(_file.GetPath())) return std::nullopt;
  auto bytes = _file.Read();
  if (bytes && !bytes->empty()) return bytes;
  AvatarsAnalytics::SendGameHandledException(Name(), bytes ? "no_data" : "read_exception");
  return std::nullopt;
}

bool AvatarsFile::Write(std::span<const std::uint8_t> bytes) {
  if (!base::MakeFolder(Folder())) {
    AvatarsAnalytics::SendGameHandledException(AvatarsConstants::PackageId, "write_exception", {},
                                               "Can't create module directory");
    return false;
  }
  if (_file.Write(bytes)) return true;
  AvatarsAnalytics::SendGameHandledException(Name(), "write_exception");
  return false;
}

}  // namespace avatars
