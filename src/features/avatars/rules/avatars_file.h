// Reads and writes a file of the avatars feature, and reports errors to analytics.
#pragma once

#include "base/player_file.h"

namespace avatars {

class AvatarsFile {
 public:
  AvatarsFile(const base::Path& modulesFolder, std::string_view name);

  std::string Name() const { return _file.GetPath().filename().string(); }
  base::Path Folder() const { return _file.GetPath().parent_path(); }

  std::optional<base::Bytes> ReadAllBytes();  // std::nullopt if the file is missing, empty or unreadable
  void RenameAsDamaged(std::string_view reason) { _file.RenameAsDamaged(reason); }
  // Replaces the whole file. If writing fails, the old file stays until a later attempt succeeds.
  bool Write(std::span<const std::uint8_t> bytes);

 private:
  base::PlayerFile _file;
};

}  // namespace avatars
