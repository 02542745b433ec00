// Where a file or folder lies. Earlier versions kept everything directly in the persistent folder; what is
// still there moves to its place when it is first asked for.
//
//   const base::Path file = saves.GetFilePath("hints.dat");
#pragma once

#include "core/saves/application_folders.h"

namespace core {

class DataPathProvider {
 public:
  base::Path GetFilePath(std::string_view name) const { return Find(name, Kind::regular); }
  base::Path GetDirectoryPath(std::string_view name) const { return Find(name, Kind::directory); }

 protected:
  DataPathProvider(base::Path oldFolder, base::Path folder);

 private:
  using Kind = std::filesystem::file_type;
  base::Path Find(std::string_view name, Kind kind) const;

  base::Path _oldFolder;
  base::Path _folder;
};

// Of the player's files.
class SaveDataPathProvider final : public DataPathProvider {
 public:
  explicit SaveDataPathProvider(const ApplicationFolders& folders)
      : DataPathProvider(folders.PersistentDirectory(), folders.SaveDirectory()) {}
};

// Of downloaded and derived data of the game.
class ResourcesDataPathProvider final : public DataPathProvider {
 public:
  explicit ResourcesDataPathProvider(const ApplicationFolders& folders)
      : DataPathProvider(folders.PersistentDirectory(), folders.GameResources()) {}
  void TryMigrateDirectory(std::string_view name) const { GetDirectoryPath(name); }
};

}  // namespace core
