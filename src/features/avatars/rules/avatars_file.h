// A file in the module's folder. What goes wrong is reported to analytics under the file's name.
#pragma once

#include "base/player_file.h"

namespace avatars {

class AvatarsFile {
 public:
  AvatarsFile(const base::Path& modulesFolder, std::string_view name);

  std::string Name() const { return _file.GetPath().filename().string(); }
  base::Path Folder() const { return _file.GetPath().parent_path(); }

  std::optional<base::Bytes> ReadAllBytes();  // none when it is missing, empty or can't be read
  void SetAside(std::string_view reason) { _file.SetAside(reason); }
  bool Write(std::span<const std::uint8_t> bytes);  // whole or not at all

 private:
  base::PlayerFile _file;
};

}  // namespace avatars
