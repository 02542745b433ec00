// Copies files that were installed with the game into one of its data folders, in the background. After an
// update of the game, replaces outdated copies.
//
//   StreamingAssetsMover mover(engine, files, {.Directory = folder, .GetCopyPath = …, .GetShippedPath = …});
//   mover.CopyAllFiles(/*deleteOld*/ false);
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "content/network/path_resolver.h"
#include "content/shipped/asset_request_provider.h"

namespace content {

class IFilesPathProvider {
 public:
  virtual ~IFilesPathProvider() = default;
  virtual std::vector<std::string> GetAllFileNames() const = 0;
  virtual std::string FolderName() const = 0;  // a subfolder of Paths::Directory
};

class StreamingAssetsMover {
 public:
  struct Paths {
    base::Path Directory;
    std::function<base::Path(const std::string& name)> GetCopyPath;
    std::function<std::string(const std::string& name)> GetShippedPath;  // relative to the game's assets
  };
  StreamingAssetsMover(engine::Engine& engine, const IFilesPathProvider& files, Paths paths);

  // If `deleteOld` is true, deletes all other files in the folder. Calls `onAllFilesExist` when all files
  // have been copied. If a file can't be read, an older copy is accepted instead. If there is none, or if a
  // copy can't be written, `onAllFilesExist` is never called.
  void CopyAllFiles(bool deleteOld, std::function<void()> onAllFilesExist = {});

 private:
  void Write(const base::Path& file, base::Bytes bytes, std::function<void()> onWritten);
  void DeleteFilesExcept(const std::vector<std::string>& names) const;

  const IFilesPathProvider& _files;
  Paths _paths;
  PathResolver _resolver;
  core::Tasks _tasks;
  AssetRequestProvider _requests;
};

}  // namespace content
