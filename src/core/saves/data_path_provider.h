// Returns the paths of the game's files and folders. Moves files of older versions to their new folder when
// their path is first requested.
//
//   const base::Path file = saves.GetFilePath("hints.dat");
#pragma once

#include "core/saves/application_folders.h"

namespace core {

class DataPathProvider {
 public:
  base::Path GetFilePath(std::string_view name) const { return MigrateAndGetPath(name, FileType::regular); }
  base::Path GetDirectoryPath(std::string_view name) const {
    return MigrateAndGetPath(name, FileType::directory);
  }

 protected:
  DataPathProvider(base::Path oldFolder, base::Path folder);

 private:
  using FileType = std::filesystem::file_type;
  // Returns the path in the new folder. If the file or folder is still in the old one, first moves it, and
  // returns its old path if that fails.
  base::Path MigrateAndGetPath(std::string_view name, FileType fileType) const;

  base::Path _oldFolder;
  base::Path _folder;
};

// Provides the paths of the player's own files, such as settings.
class SaveDataPathProvider final : public DataPathProvider {
 public:
  explicit SaveDataPathProvider(const ApplicationFolders& folders)
      : DataPathProvider(folders.PersistentDirectory(), folders.SaveDirectory()) {}
};

// Provides the paths of downloaded data, and of other data that the game can recreate.
class ResourcesDataPathProvider final : public DataPathProvider {
 public:
  explicit ResourcesDataPathProvider(const ApplicationFolders& folders)
      : DataPathProvider(folders.PersistentDirectory(), folders.GameResources()) {}
  void TryMigrateDirectory(std::string_view name) const { GetDirectoryPath(name); }
};

}  // namespace core
